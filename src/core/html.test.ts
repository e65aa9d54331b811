/*
 * Pins down how escaped text comes out plain, how characters above U+FFFF become numeric
 * references and back, and how markup becomes a tree of nodes.
 */
import { expect, test } from 'vitest'
import { entitiesToUtf16, html2json, replaceHtmlChar, utf16ToEntities } from './html'

test('entities', () => {
  expect(replaceHtmlChar('&amp;quot;a&quot; &amp;lt;b&gt; &amp;')).toBe('"a" <b> &')
  expect(utf16ToEntities('a😀')).toBe('a&#128512;')
  // 65 is too short and too small to match, and 9999999 lies above the last code point, so both
  // stay as written.
  expect(entitiesToUtf16('a&#128512;&#65;&#9999999;')).toBe('a😀&#65;&#9999999;')
})

test('rich text as nodes', () => {
  const html = '<!DOCTYPE html>\n<p class="big red" style="color: red" data-a="1 2">a > b<br><img src="x>y.png"/></p><!--end--><b>open'
  expect(html2json(html)).toEqual([
    {
      name: 'p',
      attrs: { class: 'big red', style: 'color: red', 'data-a': ['1', '2'] },
      children: [
        { type: 'text', text: 'a > b' },
        { name: 'br', attrs: {}, children: [] },
        { name: 'img', attrs: { src: 'x>y.png' }, children: [] },
      ],
    },
    { node: 'comment', text: 'end' },
    { name: 'b', attrs: {}, children: [{ type: 'text', text: 'open' }] },
  ])
})
