import type { LocationQuery } from 'vue-router'
import { urlOf } from '@/platform/outside'
import { settings } from '@/settings'
import { findLast } from './lists'
import { isNull, textOf } from './values'

type Text = string | null | undefined
type Fields = Readonly<Record<string, unknown>> | null | undefined

export const getUrlNoParam = (url: Text) => textOf(url).split('?')[0]

export const existUrlParam = (url: Text, name: string) =>
  ['?', '&'].some(start => textOf(url).includes(`${start}${encodeURIComponent(name)}=`))

const pairsOf = (query: string) =>
  query
    .split('&')
    .map(pair => [pair.split('=', 1)[0], pair.slice(pair.indexOf('=') + 1 || pair.length)])
    .filter(([name]) => name.trim())

/** Values stay encoded. */
export const getToJson = (query: Text): Record<string, string> => Object.fromEntries(pairsOf(textOf(query).replace(/^\?/, '')))

/** Values stay encoded and end at the next "=". */
export const getJsonFromUrlParam = (url: Text): Record<string, string> =>
  Object.fromEntries(pairsOf(textOf(url).replace(/^[^?]*\?/, '')).map(([name, value]) => [name, value.split('=')[0]]))

/** One parameter of a link, as it stands there: still encoded. Of several the last one counts, and one that is missing is empty. */
export const getUrlParamValue = (link: string, name: string): string =>
  findLast([...link.matchAll(/[?&]+([^=&]+)=([^&]*)/g)], ([, found]) => found === name)?.[2] ?? ''

const fieldsOf = (object: Fields) => Object.entries(object ?? {}).filter(([, value]) => value != null)
const encodedPair = ([name, value]: [string, unknown]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`

/** Missing values are left out. */
export const getUrlParamFromJson = (object: Fields) => fieldsOf(object).map(encodedPair).join('&')
export const jsonToUrlQueryString = (object: Fields) =>
  fieldsOf(object)
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(encodedPair)
    .join('&')
export const getURLSearchParamsFromJson = (object: Fields) =>
  new URLSearchParams(fieldsOf(object).map(([name, value]) => [name, String(value)]))

/** What is badly encoded comes back as it is. */
export function decoded(value: string): string {
  try {
    return decodeURIComponent(value)
  } catch {
    return value
  }
}

/** What a shared link, a poster or a code carries. */
export type EntryParameters = Record<string, string>

/** A code has little room: its parameters can be packed into one, as in content=mutag=10|gid=3, or mutag=10|gid=3 on the pictures of wins. */
export function parametersOf(query: LocationQuery): EntryParameters {
  const params = Object.fromEntries(Object.entries(query).map(([name, value]) => [name, String([value].flat()[0] ?? '')]))
  const packed = params.content?.trim() || (params.mutag?.includes('|') && `mutag=${params.mutag}`)
  return packed
    ? getToJson(
        decoded(packed)
          .replaceAll('|', '&')
          .replace(/^[^=?]*\?/, ''),
      )
    : params
}

/** Path and query of a route, from "#/path?a=1", "/path?a=1" or a whole address. */
export function getPathQuerybyHashUrl(url: Text) {
  const text = textOf(url)
  const route = /^https?:\/\/|^#/i.test(text) ? text.replace(/^[^#]*#?/, '') : text
  const [path, ...query] = route.split('?')
  return {
    path,
    query: Object.fromEntries(pairsOf(query.join('?')).map(([name, value]) => [name, decoded(value)])) as Record<string, string>,
  }
}

export const getDomain = (url: Text) => urlOf(textOf(url))?.hostname ?? ''

/** The text that is signed, so nothing in it is encoded. Empty texts and numbers up to 0 are left out. */
export function getSignUrl(parameters: string | Readonly<Record<string, unknown>>, sort: boolean): string {
  const counts = (value: unknown) => (typeof value === 'string' ? value.trim() : typeof value !== 'number' || value > 0)
  const parts =
    typeof parameters === 'string'
      ? parameters.split('&')
      : Object.entries(parameters)
          .filter(([, value]) => counts(value))
          .map(([name, value]) => `${name}=${value}`)
  return (sort ? parts.sort() : parts).join('&')
}

export const isPicture = (path = '') => /\.(?:png|jpe?g|webp|avif)$/i.test(path)

/** Complete addresses stay, pictures just taken (data:) among them. */
export function getSysImgSrc(DataUrl: string, path: Text): string {
  if (isNull(path)) return ''
  if (/http|^data:/i.test(path)) return path
  const root = /(?:lmv_upload|gw_upload|images)\//.test(path) ? DataUrl.replace('/lmv_upload', '') : DataUrl
  return root + (path.startsWith('/') ? '' : '/') + path
}

export const isWXMinProm = () => /^miniprogram$/i.test(textOf((globalThis as { __wxjs_environment?: string }).__wxjs_environment))

/** In this order, for most browsers name others too. */
const browsers = [
  ['Firefox', 'Mozilla Firefox'],
  ['Opera Mini', 'Opera Mini'],
  ['Opera', 'Opera'],
  ['MSIE', 'Microsoft Internet Explorer'],
  ['Chrome', 'Google Chrome'],
  ['Safari', 'Apple Safari'],
  ['Trident', 'Microsoft Internet Explorer 11'],
  ['Edge', 'Microsoft Edge'],
]
export const getBrowserName = () => browsers.find(([word]) => navigator.userAgent.includes(word))?.[1] ?? 'Unknown'

function ipPattern(): string {
  const four = '(?:(?:25[0-5]|2[0-4]\\d|[01]?\\d?\\d)\\.){3}(?:25[0-5]|2[0-4]\\d|[01]?\\d?\\d)'
  const group = '[\\da-f]{1,4}'
  const shortened = [1, 2, 3, 4, 5, 6].map(after => `(?:${group}:){1,${7 - after}}(?::${group}){1,${after}}`)
  const forms = [
    `fe80:(?::?${group}){0,7}%[\\da-z]+`,
    `(?:${group}:){6}${four}`,
    `(?:${group}:){1,4}:${four}`,
    `::(?:ffff(?::0{1,4})?:)?${four}`,
    `(?:${group}:){7}${group}`,
    ...shortened,
    `:(?::${group}){1,7}`,
    `(?:${group}:){1,7}:`,
    '::',
    four,
  ]
  return `(?:${forms.join('|')})`
}
/** An IPv4 or IPv6 address and nothing else. */
export const isIP = (text: Text) => new RegExp(`^${ipPattern()}$`, 'i').test(textOf(text))
export const containsIP = (text: Text) => new RegExp(`\\b${ipPattern()}\\b`, 'i').test(textOf(text))

/** Whether an address is on our own site, which can be open under several hosts. */
export function isOurAddress(address: string): boolean {
  const hosts = [location.host, new URL(settings.serverRoot).host, settings.normalDomain, settings.innerDomain]
  const host = urlOf(address, location.href)?.host
  // A script has no host, and a deployment can have no inner domain.
  return !!host && hosts.includes(host)
}
