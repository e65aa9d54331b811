import { settings } from '@/settings'
import { setErrorLogMsg } from './errorLog'
import { clsQuery, endpoint, type Extra, type Kind, type Pairs, sign, signedAddress, wireExtra, wireQuery } from './query'
import { http, type HttpAnswer } from './http'
import { type Asker, requestClient, type RequestOptions, RequestFailure } from './requestClient'

/** The answer of the query protocol. `rspCode` 0 is success. */
export interface OldApiResponse<T = unknown> {
  rspCode: number | string
  rspMsg?: string
  data: T
}
/** The answer of the REST protocol. `code` 0 or 200 is success. */
export interface RestResponse<T = unknown> {
  code: number | string
  msg?: string
  data: T
}
type WholeAnswer<Body> = Promise<HttpAnswer<Body>>

/** What lets somebody in, or moves his money (passwords, SMS codes, the id of a phone), is nobody's to read in a log. */
const secret = /password|pwd|code|uuid|token/i
const withoutSecrets = (address: string) => address.replace(/([?&]([^=&]*)=)[^&]*/g, (pair, name, of) => (secret.test(of) ? name : pair))
/** What is text already can't be looked through, and stays out whole. */
const openText = (body: unknown) =>
  typeof body === 'string' ? '' : JSON.stringify(body, (name, value: unknown) => (secret.test(name) ? undefined : value))

function send<Body>(label: string, options: RequestOptions, detail = options.url): WholeAnswer<Body> {
  const answer = requestClient<HttpAnswer<Body>>({ method: 'POST', custom: { respondAll: true }, ...options })
  answer.catch(failure => setErrorLogMsg(`${label && `${label}，`}出错：${JSON.stringify(failure)}`, withoutSecrets(detail), false))
  return answer
}

export const postCommonClsAPI = <Body = OldApiResponse>(
  label: string,
  kind: Kind,
  query: Pairs,
  extra: Extra = '',
  needSign = true,
  role?: Asker,
) => send<Body>(label, { url: signedAddress(kind, query, extra, needSign), role })

/** Sends a record as JSON, or as JSON text in one field of a form. Its content never reaches the error log. */
export function postCommonClsDataAPI<Body = OldApiResponse>(
  _label: string,
  kind: Kind,
  query: Pairs,
  fieldName: string,
  data: unknown,
  extra: Extra = '',
  needSign = true,
  role?: Asker,
): WholeAnswer<Body> {
  const text = JSON.stringify(data) ?? '{}'
  return requestClient({
    url: signedAddress(kind, query, extra, needSign),
    method: 'POST',
    custom: { respondAll: true },
    role,
    ...(fieldName ? { data: new URLSearchParams({ [fieldName]: text }) } : { data: text, headers: { 'Content-Type': 'application/json' } }),
  })
}

export const postCommonClsFileAPI = <Body = OldApiResponse>(
  label: string,
  kind: Kind,
  query: Pairs,
  formData: FormData,
  extra: Extra = '',
  needSign = true,
  onUploadProgress?: RequestOptions['onUploadProgress'],
) => send<Body>(label, { url: signedAddress(kind, query, extra, needSign), data: formData, onUploadProgress })

/** Some operations want what is not signed behind the signature. */
export const postSignUrlClsAPI = <Body = OldApiResponse>(kind: 'bb' | 'm', query: Pairs, extra: Extra = '', data?: unknown, role?: Asker) =>
  send<Body>('', { url: settings.serverRoot + endpoint(kind) + wireQuery(query) + sign(query) + wireExtra(extra), data, role })

/** Resolves with the body alone. The query is completed here. */
export const postQuickClsAPI = async <Body = OldApiResponse>(kind: 'web' | 'mall', cls: string, action: string, extra: Extra = '') =>
  (await send<Body>('', { url: signedAddress(kind, clsQuery(cls, action), extra) })).data

/** What WeChat's JS-SDK needs to trust a page of this site. */
export const getWXShareConfigAPI = (pageAddress: string) => {
  const query = clsQuery('main_WXSign', 'getWXgghConfig')
  const url = endpoint('w') + wireQuery(query) + sign(query) + wireExtra({ url: exchangeCurHost(pageAddress) })
  return send<OldApiResponse<{ timestamp: number; nonceStr: string; signature: string }>>('微信分享', { url })
}

/** The same site can run under several hosts: addresses that come back must name the one that is open. */
export function exchangeCurHost(address: string): string {
  const isIP = /(?:\d+\.){3}\d+|:/.test(location.hostname)
  return isIP || address.includes(location.host) ? address : address.replace(new URL(settings.serverRoot).host, location.host)
}

function rest<Body>(label: string, path: string, options: Partial<RequestOptions>): WholeAnswer<Body> {
  if (!path.trim()) {
    setErrorLogMsg(`${label}，出错：apiPartUrl:${path}。apiPartUrl不能为空`, options.method, false)
    return Promise.reject(new RequestFailure('apiPartUrl不能为空'))
  }
  const url = `spell/${path}`
  const withBody = options.data && !(options.data instanceof FormData)
  return send<Body>(label, { url, ...options }, withBody ? `${url} ${openText(options.data)}` : url)
}

/** An address with parameters; as it is when there are none. */
export function withParameters(address: string, params: Extra): string {
  const query = wireExtra(params).replace(/^&/, '')
  return address && query ? `${address}?${query}` : address
}

export const getCommonRestAPI = <Body = RestResponse>(label: string, path: string, params: Extra = '', role?: Asker) =>
  rest<Body>(label, withParameters(path, params), { method: 'GET', role })
export const postCommonRestAPI = <Body = RestResponse>(label: string, path: string, data: unknown, role?: Asker) =>
  rest<Body>(label, path, { data, role })
export const putCommonRestAPI = <Body = RestResponse>(label: string, path: string, data: unknown, role?: Asker) =>
  rest<Body>(label, path, { method: 'PUT', data, role })
export const deleteCommonRestAPI = <Body = RestResponse>(label: string, path: string, role?: Asker) =>
  rest<Body>(label, path, { method: 'DELETE', role })
export const postFormRestAPI = <Body = RestResponse>(label: string, path: string, formData: FormData, role?: Asker) =>
  rest<Body>(label, path, { data: formData, role })

/** For a body that is neither JSON nor a form. */
export const postTypedRestAPI = <Body = RestResponse>(label: string, contentType: string, path: string, data: unknown) =>
  rest<Body>(label, path, { data, headers: { 'Content-Type': contentType } })

export const getBlobAPI = (label: string, address: string) => send<Blob>(label, { url: address, method: 'GET', responseType: 'blob' })
export const getUrlAPI = <Body = unknown>(label: string, address: string, params: Extra = '') =>
  send<Body>(label, { url: withParameters(address, params), method: 'GET' })

/** Outside servers get neither our headers nor our tokens. */
export async function GetWXAPI<Body = unknown>(address: string): WholeAnswer<Body> {
  try {
    return (await http.send({ url: address })) as HttpAnswer<Body>
  } catch (failure) {
    console.error('GetWXAPI error:', failure)
    throw failure
  }
}
/** The record stands in the address, which has to end with "?", and in the body. */
export const postQueryStringAPI = <Body = unknown>(address: string, data: Record<string, string>) =>
  http.send({ url: address + new URLSearchParams(data), method: 'POST', data: JSON.stringify(data) }) as WholeAnswer<Body>
