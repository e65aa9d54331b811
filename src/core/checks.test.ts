/*
 * Runs the text checks over sample tables, then looks closer at the e-mail check. That one is
 * compared with a simpler pattern over many generated domains, and is finally timed on very long
 * wrong addresses. The tests share no state, so their order doesn't matter.
 */
import { expect, test } from 'vitest'
import * as checks from './checks'

type Check = (text: string) => boolean

// Good means that the check returns true, not that the text is welcome: 'a#' is good for signs
// because it has one. The money rows wrap their check to fix its mode.
test.each<[name: string, check: Check, good: string[], bad: string[]]>([
  ['mobile', checks.isMobilePhone, ['13800138000', '+8613800138000', '(+86)13800138000'], ['12800138000', '138001380001', '']],
  ['phone', checks.isPhoneNumber, ['13800138000', '0755-26001234', '02026001234'], ['26001234', '']],
  ['any phone', checks.isTel, ['13800138000', '0755—26001234', '26001234'], ['07552600123456']],
  ['identity card', checks.isCardNo, ['', '11010119900101123x', '110101900101123'], ['1101011990010112', '11010119900101123a']],
  ['float', checks.isFloat, ['', '-1.5', ' .5 '], ['1.', '1.2.3']],
  ['numeric', checks.isNumeric, ['1.', '+.5'], ['', '.', '1e3']],
  ['money', text => checks.checkMoney(text, 0), ['0', '0.50', '12'], ['-1', '01', '1.234', '.5', '']],
  ['money that may be negative', text => checks.checkMoney(text, 1), ['-1.5'], ['--1']],
  [
    'pay number',
    checks.checkPayNo,
    ['T20240913144453845', 'T2024090913144453845'],
    ['t20240913144453845', 'T20241313144453845', 'T2024090230144453845'],
  ],
  ['letters and digits', checks.isAlphanumeric, ['a1'], ['', 'a 1', '中']],
  ['with a space', checks.isIncludeSpace, ['a b', '\t'], ['', 'ab']],
  ['with signs', checks.checkStr, ['a#', '为什么？', 'a—b'], ['', 'a,b', '100%']],
  ['with punctuation', checks.checkStrNoPunc, ['a,b', '100%'], ['', 'a—b', '（中）']],
  [
    'harmless as a page',
    checks.checkXSS,
    ['1 < 2', 'on time'],
    ['<script>a()</script>', 'javascript:a(1)', "onclick='a()'", '<img src=x onerror="a>b">', 'eval (1)'],
  ],
  [
    'harmless as a query',
    checks.checkSQLInjection,
    ['Oreo and milk', 'drop by'],
    ["x' OR '1'='1", 'a union all select b', 'x; drop users', 'DROP TABLE orders', '1 or 1=1', 'a -- b'],
  ],
  [
    'harmless as a command',
    checks.checkCommandInjection,
    ['rm', 'system'],
    ['; rm -rf /', '&& rm -rf /', '$(rm -rf /)', '`mv -rf /`', 'exec(a)'],
  ],
])('%s', (_, check, good, bad) => {
  // Filtering leaves the offending texts, so a failure prints them and not just false.
  expect(good.filter(text => !check(text))).toEqual([])
  expect(bad.filter(check)).toEqual([])
})

test('e-mail: the quick pattern takes what the plain one takes', () => {
  // The last dot is unescaped and takes any character but a line end. So a@aaaa passes without a
  // dot, while a@aaa is one letter short.
  const plain = /^[a-z0-9]+([._-]*[a-z0-9])*@([a-z0-9]+[-a-z0-9]*[a-z0-9]+.){1,63}[a-z0-9]+$/
  let texts = ['']
  for (let length = 1; length <= 8; length++) {
    // Each round makes every text one character longer: 4 texts, then 16, up to 65,536 at length
    // 8.
    texts = texts.flatMap(text => ['a', '-', '.', '\n'].map(char => text + char))
    expect(texts.map(text => `a@${text}`).filter(text => plain.test(text) !== checks.isEMail(text))).toEqual([])
  }
  const domain = (parts: number) => `a.b_c@${'ab.'.repeat(parts)}c`
  // The last repetition is matched apart from the 62 before it, which makes 63 the limit.
  expect([63, 64].map(parts => checks.isEMail(domain(parts)))).toEqual([true, false])
  expect(checks.isEMail('Wang@example.com')).toBe(false)
})

// Three of these go wrong only at their last character, where a pattern with many ways to split
// the text would retry them all.
test.each(['a'.repeat(50_000), `a@${'a'.repeat(50_000)}!`, `a@${'aa.'.repeat(50_000)}!`, `a@${'a-'.repeat(50_000)}`])(
  'a long wrong e-mail address is refused at once',
  text => {
    const start = performance.now()
    expect(checks.isEMail(text)).toBe(false)
    expect(performance.now() - start).toBeLessThan(2000)
  },
)
