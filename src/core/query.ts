import { settings } from '@/settings'
import { getMD5Sign } from './signing'

export type Value = string | number
/** Names and values in their order, as they are signed. */
export type Pairs = readonly (readonly [name: string, value: Value])[]
/** What a caller adds unsigned: a record, or a text of parts like "&status=1". Free text belongs into a record, which is encoded. */
export type Extra = string | Readonly<Record<string, Value | undefined>>

const plainQuery = (pairs: Pairs) => pairs.map(([name, value]) => `${name}=${value}`).join('&')
export const wireQuery = (pairs: Pairs) => pairs.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')

/** In a text the parts are already joined: what is encoded stays, and nothing can end the address early. */
const encodedText = (text: string) => text.replace(/%(?![0-9a-f]{2})|[^\w%&=.~!*'()+,:;@/?$-]+/gi, part => encodeURIComponent(part))

export function wireExtra(extra: Extra | null | undefined): string {
  if (!extra) return ''
  if (typeof extra === 'string') return encodedText(extra.trim())
  const given = Object.entries(extra).filter((pair): pair is [string, Value] => pair[1] !== undefined)
  return given.length ? `&${wireQuery(given)}` : ''
}

export const appId = '1'

/** The signed part of a call. Its order is part of what the server checks. */
export const clsQuery = (cls: string, action: string, before: Pairs = [], after: Pairs = [], between: Pairs = []): Pairs => [
  ['cls', cls],
  ['action', action],
  ...before,
  ['appId', appId],
  ...between,
  ['timestamp', Math.floor(Date.now() / 1000)],
  ...after,
]

export type Kind = 'w' | 'web' | 'bb' | 'm' | 'mall'
export const endpoint = (kind: Kind) => (kind === 'm' || kind === 'mall' ? 'spell/mall?' : 'spell/webAPI?')

/** The key of the build, not the store's: the first call goes out before the configuration has been written there. */
export const sign = (query: Pairs) => `&sign=${getMD5Sign(plainQuery(query), settings.signKey)}`

export const signedAddress = (kind: Kind, query: Pairs, extra: Extra, needSign = true) =>
  endpoint(kind) + wireQuery(query) + wireExtra(extra) + (needSign ? sign(query) : '')
