import type { Outcome, WantedPage } from './outcome'
import { clsQuery, type Pairs, type Value } from './query'
import {
  deleteCommonRestAPI,
  getCommonRestAPI,
  postCommonClsAPI,
  postCommonClsDataAPI,
  postCommonRestAPI,
  postSignUrlClsAPI,
  putCommonRestAPI,
  withParameters,
} from './requestApi'
import { type Asker, type HttpAnswer, RequestFailure } from './requestClient'

// ---- An operation, as it is called ----

/** What a page that is called back is told: the data with status 1; nothing with -1 (refused) or 0 (no answer that could be read). */
export type Told<Data, Index extends number[] = []> =
  [data: Data, status: 1, message: '', tag: number, ...Index] | [data: null, status: -1 | 0, message: string, tag: number, ...Index]

/** The page that is called back owes the method that is told the answer. */
export type Page<Callback extends string, Data, Index extends number[] = []> = {
  [K in Callback]: (...answer: Told<Data, Index>) => unknown
}

/**
 * An operation of the server. Screens ask it (`core/ask.ts`). Called with a page and a number of the caller's own, it answers through the
 * page's method instead, which gets that number back, and the index of the page of a list.
 */
export interface Operation<Given extends unknown[], Data, Callback extends string> {
  (page: Page<Callback, Data, IndexOf<Given>> | null, tag: number, ...given: Given): void
  ask(...given: Given): Promise<Outcome<Data>>
}
type IndexOf<Given extends unknown[]> = Given extends [...unknown[], WantedPage] ? [index: number] : []

type CallbackOf<Name extends string> = `dowith${Capitalize<Name>}`

type Free = Readonly<Record<string, Value | undefined>>
/** The values that the server must have stand by name among all that are given. */
type Parameters<Needed extends string> = { readonly [K in Needed]: Value } & Free
type ParametersGiven<Needed extends string> = [Needed] extends [never] ? [parameters?: Free] : [parameters: Parameters<Needed>]
type RecordGiven<Body> = [Body] extends [never] ? [] : [record: Body]
type PageGiven<Paging> = Paging extends `${string}?` ? [page?: WantedPage] : Paging extends string ? [page: WantedPage] : []

// ---- How it is declared ----

/** How the body of an answer becomes the data. */
type Reader<Data> = (body: never) => Data

/* @__NO_SIDE_EFFECTS__ */
export const wholeBody =
  <Body>() =>
  (body: Body & { rspCode?: number | string }) =>
    body
/* @__NO_SIDE_EFFECTS__ */
export const dataOf =
  <Data>() =>
  (body: { data: Data }) =>
    body.data
/** Names the type of the record that an operation sends, and the field that carries it. `params` lies in a JSON body, the others in a form. */
/* @__NO_SIDE_EFFECTS__ */
export const sent = <Body>(field: 'data' | 'datajson' | 'params' = 'data') => field as typeof field & { readonly body?: Body }

/** The server's words for size and index. With "?" they are left out unless both are above 0. */
type PagingWord = 'pSize' | 'pageSize' | 'pageNo' | 'pageNum' | 'pSize?' | 'pageSize?'
const pagingWords: Record<string, [size: string, index: string]> = {
  pSize: ['pSize', 'pIndex'],
  pageSize: ['pageSize', 'pageIndex'],
  pageNo: ['pageSize', 'pageNo'],
  pageNum: ['pageSize', 'pageNum'],
}

function pagingOf(word: PagingWord | undefined, page?: WantedPage): Record<string, number> {
  if (!word || !page || (word.endsWith('?') && !(page.size > 0 && page.index > 0))) return {}
  const [size, index] = pagingWords[word.replace('?', '')]
  return { [size]: page.size, [index]: page.index }
}

const without = (parameters: Free, names: readonly string[]) =>
  Object.fromEntries(Object.entries(parameters).filter(([key]) => !names.includes(key)))

/** A verdict that is missing or blank comes as NaN. */
type Success = (code: number, body: Pick<Verdict, 'data' | 'msg'>) => boolean
/** REST knows two codes of success. */
const usual: Success = code => code === 0 || code === 200
/** Some operations say yes with many a code, and no by 500 or a negative one alone. Each of them names this rule as its `success`. */
export const notRefused = (code: number) => code >= 0 && code !== 500
/** The same for those that are asked for something: an answer that comes with another code and without data tells why there is none. */
export const broughtData: Success = (code, { data }) => usual(code, { data }) || (notRefused(code) && data != null)

interface Declared<Data, Paging, Callback> {
  label: string
  /** Whose session it goes out in; the consumer's when none is named, also on merchant pages. */
  role?: Asker
  paging?: Paging
  /** Where the name does not follow the rule. */
  callback?: Callback
  /** Which codes mean success, where they are others than usual: whatever else comes is a refusal. */
  success?: Success
  answer: Reader<Data>
}
interface ClsOperation<Data, Before, Between, After, Body, Paging, Callback> extends Declared<Data, Paging, Callback> {
  cls: string
  action: string
  /** The operation's own signed values: before the application id, between it and the time stamp, or behind that. */
  before?: Before
  between?: Between
  signed?: After
  record?: ('data' | 'datajson' | 'params') & { readonly body?: Body }
}

/** Declares an operation of the query protocol. It takes the record, if there is one, the parameters by name and the page of a list. */
/* @__NO_SIDE_EFFECTS__ */
export function clsCall<
  Name extends string,
  Data,
  const Before extends readonly string[] = [],
  const Between extends readonly string[] = [],
  const After extends readonly string[] = [],
  Body = never,
  Paging extends PagingWord | undefined = undefined,
  Callback extends string = CallbackOf<Name>,
>(name: Name, operation: ClsOperation<Data, Before, Between, After, Body, Paging, Callback>) {
  type Needed = Before[number] | Between[number] | After[number]
  type Given = [...RecordGiven<Body>, ...ParametersGiven<Needed>, ...PageGiven<Paging>]
  const { cls, action, label, before = [], between = [], signed = [], record, paging, role, answer, success } = operation
  const kind = cls.startsWith('product_') || cls.startsWith('shoppingSource_') ? 'm' : 'w'
  const names: readonly string[] = [...before, ...between, ...signed]

  function ask(...given: unknown[]) {
    const body = record && given.shift()
    const [parameters = {}, page] = given as [Free?, WantedPage?]
    const valuesOf = (wanted: readonly string[]): Pairs => wanted.map(key => [key, parameters[key]!])
    const query = clsQuery(cls, action, valuesOf(before), valuesOf(signed), valuesOf(between))
    const rest = { ...without(parameters, names), ...pagingOf(paging, page) }
    if (record === 'params') return read(postSignUrlClsAPI(kind === 'm' ? 'm' : 'bb', query, rest, { params: body }, role))
    if (record) return read(postCommonClsDataAPI(label, kind, query, record, body, rest, true, role))
    return read(postCommonClsAPI(label, kind, query, rest, true, role))
  }
  const read = (asked: Promise<HttpAnswer<unknown>>) => answered(asked, answer, success)
  return ownCall(name, ask as unknown as (...given: Given) => Promise<Outcome<Data>>, operation.callback)
}

/** The names that a path has in braces, as `member/level/{id}`. */
type NamesIn<Path extends string> = Path extends `${string}{${infer Name}}${infer Rest}` ? Name | NamesIn<Rest> : never

interface RestOperation<Path, Data, Body, Paging, Callback> extends Declared<Data, Paging, Callback> {
  /** What stands in braces comes from the parameters, or else from the record. */
  path: Path
  /** Sends a record by POST, unless another method is named. Without it the operation has parameters in its address, and is a GET. */
  record?: { readonly body?: Body }
  method?: 'POST' | 'PUT' | 'DELETE'
  /** The record travels as the fields of a form, not as JSON. */
  form?: boolean
}

/** Declares an operation of the REST protocol. */
/* @__NO_SIDE_EFFECTS__ */
export function restCall<
  Name extends string,
  Data,
  const Path extends string,
  Body = never,
  Paging extends PagingWord | undefined = undefined,
  Callback extends string = CallbackOf<Name>,
>(name: Name, operation: RestOperation<Path, Data, Body, Paging, Callback>) {
  // The page of a list belongs to the record, where there is one.
  type Given = [Body] extends [never]
    ? [...ParametersGiven<NamesIn<Path>>, ...PageGiven<Paging>]
    : Paging extends string
      ? [record: Body, page: WantedPage]
      : [record: Body, parameters?: Free]
  const { path, label, record, method = record ? 'POST' : 'GET', form, paging, role, answer, success } = operation

  function ask(...given: unknown[]) {
    const body = record && given.shift()
    // Behind a record stands the page of a list, and no parameters.
    const [parameters = {}, wanted] = (record && paging ? [undefined, ...given] : given) as [Free?, WantedPage?]
    const page = pagingOf(paging, wanted)
    const values = { ...(body as Free), ...parameters }
    const inPath = [...path.matchAll(/\{(\w+)\}/g)].map(([, key]) => key)
    const whole = inPath.reduce((text, key) => text.replace(`{${key}}`, encodeURIComponent(String(values[key]))), path as string)
    const address = withParameters(whole, { ...without(parameters, inPath), ...(!record && page) })
    return answered(send(address, record && paging ? { ...(body as object), ...page } : body), answer, success)
  }
  function send(address: string, body: unknown): Promise<HttpAnswer<unknown>> {
    if (method === 'GET') return getCommonRestAPI(label, address, '', role)
    if (method === 'DELETE') return deleteCommonRestAPI(label, address, role)
    const words = form ? new URLSearchParams(body as Record<string, string>) : body
    return (method === 'PUT' ? putCommonRestAPI : postCommonRestAPI)(label, address, words, role)
  }
  return ownCall(name, ask as unknown as (...given: Given) => Promise<Outcome<Data>>, operation.callback)
}

/** Declares an operation that is more than one request, or has something to do with the answer, by how it is asked. */
/* @__NO_SIDE_EFFECTS__ */
export function ownCall<Name extends string, Given extends unknown[], Data, Callback extends string = CallbackOf<Name>>(
  name: Name,
  ask: (...given: Given) => Promise<Outcome<Data>>,
  callback?: Callback,
): Operation<Given, Data, Callback> {
  async function call(page: object | null, tag: number, ...given: Given) {
    const { data, failure } = await ask(...given)
    const method = callback ?? `dowith${name[0].toUpperCase()}${name.slice(1)}`
    const { size, index } = { ...(given.at(-1) as Partial<WantedPage> | undefined) }
    const back = size && index ? [tag, index] : [tag]
    if (failure) callBack(page, method, null, failure.refused ? -1 : 0, failure.message, ...back)
    else callBack(page, method, data, 1, '', ...back)
  }
  return Object.assign(call, { ask })
}

// ---- The answer ----

interface Verdict {
  rspCode?: number | string | null
  rspMsg?: string | null
  code?: number | string | null
  msg?: string | null
  data?: unknown
  /** Withdrawals have words of their own. */
  txcode?: number | string | null
  txmsg?: string | null
}

/** Why the server has not agreed, nothing when it has. */
export function refusal(
  { rspCode, rspMsg, code, msg, data, txcode, txmsg }: Verdict,
  success: Success = rspCode == null ? usual : given => given === 0,
) {
  const verdict = String(rspCode ?? code ?? txcode ?? '').trim()
  const number = verdict === '' ? NaN : Number(verdict)
  return success(number, { data, msg }) ? undefined : { refused: true, message: (rspMsg ?? msg ?? txmsg ?? '').trim(), code: number || 0 }
}

/** Waits for an answer and reads it. It always comes to an end: the sender waits for a limited time only. */
export async function answered<Data>(asked: Promise<HttpAnswer<unknown>>, read: Reader<Data>, success?: Success): Promise<Outcome<Data>> {
  try {
    const { data: body } = await asked
    if (typeof body !== 'object' || body === null) throw new Error('unreadable answer')
    const failure = refusal(body, success)
    return failure ? { failure } : { data: read(body as never) }
  } catch (failure) {
    console.info(failure)
    const status = failure instanceof RequestFailure && failure.status
    return { failure: { refused: false, message: '', code: status || 0 } }
  }
}

/** Calls the page's method, if it has one. Its own fault is reported and goes no further: a second, failed answer would only hide it. */
export function callBack(page: object | null, callback: string, ...answer: unknown[]) {
  try {
    ;(page as Record<string, ((...answer: unknown[]) => unknown) | undefined> | null)?.[callback]?.(...answer)
  } catch (failure) {
    console.error(`${callback}:`, failure)
  }
}
