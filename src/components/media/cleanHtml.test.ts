// @vitest-environment node
import { createRequire } from 'node:module'
import { chromium } from 'playwright-core'
import { afterAll, expect, test } from 'vitest'
import { chromiumPath } from '../../../scripts/chromium.mjs'
import { fewTags, rules } from './cleanHtml'

// Needs a real browser: no stand-in reads broken markup as a browser does.
const browser = await chromium.launch({ executablePath: chromiumPath() })
/**
 * All cases share this page. They only pass strings in and out, so none leaves anything behind for
 * the next.
 */
const page = await browser.newPage()
// Loads the browser build as a script, which makes DOMPurify a global that the evaluated
// expressions can reach.
await page.addScriptTag({ path: createRequire(import.meta.url).resolve('dompurify/dist/purify.min.js') })
afterAll(() => browser.close())

/**
 * Expected to come back unchanged, so it is spelled as a browser writes it out. Without the tbody,
 * for instance, the parser would add one and the comparison would fail.
 */
const formatted = '<h2 style="text-align: center">规则</h2><ol><li>一</li></ol><table><tbody><tr><td>88元</td></tr></tbody></table>'
const links = '<a href="https://example.com/a?b=1">详情</a><a href="/spxiangq?id=5">商品</a><a href="tel:075526001234">电话</a>'

test.each([
  ['formatting stays', formatted, formatted],
  ['links stay', links, links],
  ['no script', '<p>a<script>alert(1)</script></p>', '<p>a</p>'],
  ['no handler', '<img src="a.png" onerror="alert(1)">', '<img src="a.png">'],
  ['no script address', '<a href="java&#10;script:alert(1)">a</a>', '<a>a</a>'],
  ['no style sheet for the whole app', 'a<style>#app { display: none }</style>', 'a'],
  ['no form that asks for a password', '<form action="https://example.com">密码<input type="password"></form>', '密码'],
  ["none of the app's own names", '<p id="app" class="van-overlay">a</p>', '<p>a</p>'],
])('%s', async (_, html, clean) => {
  // The expression runs inside the page, where variables of this test do not exist. JSON turns the
  // markup and the rules into literals; that works because the rules are plain data.
  const sanitize = `DOMPurify.sanitize(${JSON.stringify(html)}, ${JSON.stringify(rules)})`
  expect(await page.evaluate(sanitize)).toBe(clean)
})

test('plain content keeps its text, links and pictures', async () => {
  // The heading and the bold tag go but their text remains, and the link loses its script address
  // while keeping its target.
  const html = '<h2 class="a">规则<b data-a="1">一</b></h2><a href="javascript:a()" target="_blank">a</a><img src="a.png" width="9">'
  const sanitize = `DOMPurify.sanitize(${JSON.stringify(html)}, ${JSON.stringify(fewTags)})`
  expect(await page.evaluate(sanitize)).toBe('规则一<a target="_blank">a</a><img src="a.png">')
})
