/*
 * Undoes HTML escaping, swaps characters above U+FFFF for numeric references and back, and turns
 * rich text into a tree of plain objects. The parser cuts the text into tokens with one regular
 * expression and keeps a stack of open elements. An element joins its parent, or the top list,
 * only once it is closed.
 */
import { textOf } from './values'

type Text = string | null | undefined

/** The order counts: texts that were escaped twice come out plain. */
const entities = [
  ['&amp;quot;', '"'],
  ['&amp;amp;', '&'],
  ['&amp;lt;', '<'],
  ['&amp;gt;', '>'],
  ['&quot;', '"'],
  ['&amp;', '&'],
  ['&lt;', '<'],
  ['&gt;', '>'],
]
export const replaceHtmlChar = (text: Text) => entities.reduce((plain, [entity, char]) => plain.replaceAll(entity, char), textOf(text))

export const utf16ToEntities = (text: Text) => textOf(text).replace(/[\u{10000}-\u{10FFFF}]/gu, char => `&#${char.codePointAt(0)};`)
/**
 * The code points 65536 to 1114111 have five to seven digits. The bounds also keep
 * `String.fromCodePoint` from throwing on a larger number.
 */
export const entitiesToUtf16 = (text: Text) =>
  textOf(text).replace(/&#(\d{5,7});/g, (entity, code) => (code > 0xffff && code <= 0x10ffff ? String.fromCodePoint(code) : entity))

export interface HtmlElement {
  name: string
  attrs: Record<string, string | string[]>
  children: HtmlNode[]
}
export type HtmlNode = HtmlElement | { type: 'text'; text: string } | { node: 'comment'; text: string }

/**
 * Quoted values are taken whole, so a `>` inside them doesn't end the tag. The last alternative
 * keeps a lone `<` as text; without it the character would vanish.
 */
const token = /<!--([^]*?)-->|<\/([a-z][^\s>]*)[^>]*>|<([a-z][^\s/>]*)((?:[^>"']|"[^"]*"|'[^']*')*)>|[^<]+|</gi
const voidTag = /^(?:area|base|br|col|embed|hr|img|input|link|meta|source|track|wbr)$/

function attrsOf(text: string): HtmlElement['attrs'] {
  const values = new Map<string, string[]>()
  for (const [, name, ...quoted] of text.matchAll(/([^\s=/"']+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"']+)))?/g)) {
    const value = quoted.find(part => part !== undefined) ?? ''
    values.set(name, [...(values.get(name) ?? []), ...(name === 'style' ? [value] : value.split(' '))])
  }
  // `data-a="1 2"` ends as ['1', '2'], while the parts of a class are joined again. A repeated
  // attribute adds its parts to the earlier ones.
  const valueOf = (name: string, parts: string[]) => (name === 'class' || parts.length === 1 ? parts.join(' ') : parts)
  return Object.fromEntries([...values].map(([name, parts]) => [name, valueOf(name, parts)]))
}

/** The nodes of a rich text, to be drawn by other means than the browser's. An element left open ends with the text. */
export function html2json(html: Text): HtmlNode[] {
  const top: HtmlNode[] = []
  const open: HtmlElement[] = []
  const add = (node: HtmlNode) => (open.at(-1)?.children ?? top).push(node)
  const close = () => {
    const element = open.pop()
    if (element) add(element)
  }
  const source = textOf(html).replace(/^\s*(?:<\?xml[^>]*>\s*)?(?:<!doctype[^>]*>\s*)?/i, '')
  for (const [text, comment, endTag, name, attrs] of source.matchAll(token)) {
    if (comment !== undefined) add({ node: 'comment', text: comment })
    else if (endTag) {
      // A mismatch is only reported. The innermost element is closed anyway: in `<b><i>x</b>` the
      // end tag closes `i`, and `b` stays open until the text ends.
      if (open.at(-1)?.name !== endTag.toLowerCase()) console.warn('invalid state: mismatch end tag')
      close()
    } else if (name) {
      open.push({ name: name.toLowerCase(), attrs: attrsOf(attrs), children: [] })
      if (attrs.endsWith('/') || voidTag.test(name.toLowerCase())) close()
    } else add({ type: 'text', text })
  }
  while (open.length) close()
  return top
}
