import { clsQuery, type Extra, type Value } from './query'
import {
  getCommonRestAPI,
  type OldApiResponse,
  postCommonClsAPI,
  postCommonClsDataAPI,
  postCommonRestAPI,
  type RestResponse,
  type WholeAnswer,
  withParameters,
} from './requestApi'

/**
 * What a page is told: the data with status 1; nothing with -1 (the server refused, the message is the server's)
 * or 0 (the request failed). The tag comes back as the caller gave it, and so does the index of a page.
 */
export type Told<Data, Index extends number[] = []> =
  [data: Data, status: 1, message: '', tag: number, ...Index] | [data: null, status: -1 | 0, message: string, tag: number, ...Index]

/** The page that asks: it owes the method that is told the answer. */
export type Page<Callback extends string, Data, Index extends number[] = []> = {
  [K in Callback]: (...answer: Told<Data, Index>) => unknown
}

/** What can be shown of a message: the server's own words. That of a failed request is for the log. */
export const refusalText = (status: number, message: string) => (status === -1 ? (message ?? '').trim() : '')

type CallbackOf<Name extends string> = `dowith${Capitalize<Name>}`
type Values<Names extends readonly string[]> = { [K in keyof Names]: Value }
type PagingArguments<Paging> = Paging extends string ? [size: number, index: number] : []
type IndexOf<Paging> = Paging extends string ? [index: number] : []
type BodyArgument<Body> = [Body] extends [never] ? [] : [record: Body]

/** How the body of an answer becomes what the page is told. A tag can ask for another form. */
type Reader<Data> = (body: never, tag: number) => Data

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
/** Names the type of the record that an operation sends, and the form field that carries it. */
/* @__NO_SIDE_EFFECTS__ */
export const sent = <Body>(field: 'data' | 'datajson' = 'data') => field as typeof field & { readonly body?: Body }

interface Paged<Paging> {
  /** The words of the class for size and index. With "?" they are left out unless both are above 0. */
  paging?: Paging
}
interface ClsOperation<Data, Before, Between, After, Body, Paging, Callback> extends Paged<Paging> {
  cls: string
  action: string
  label: string
  /** The operation's own signed values: before the application id, between it and the time stamp, or behind that. */
  before?: Before
  between?: Between
  signed?: After
  record?: ('data' | 'datajson') & { readonly body?: Body }
  /** Where the name does not follow the rule. */
  callback?: Callback
  answer: Reader<Data>
}

export type PagingWord = 'pSize' | 'pageSize' | 'pSize?' | 'pageSize?'

export function pagingText(word: PagingWord, size: number, index: number): string {
  if (word.endsWith('?') && !(size > 0 && index > 0)) return ''
  return word.startsWith('pSize') ? `&pSize=${size}&pIndex=${index}` : `&pageSize=${size}&pageIndex=${index}`
}

const joined = (extra: Extra, paging: string): Extra =>
  typeof extra === 'string' ? extra + paging : { ...extra, ...Object.fromEntries(new URLSearchParams(paging)) }

/**
 * Declares an operation of the query protocol. Called with the page, the signed values, the record if there is one,
 * further parameters, a tag and the paging if there is any.
 */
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
  type Signed = [...Values<Before>, ...Values<Between>, ...Values<After>]
  type Arguments = [...Signed, ...BodyArgument<Body>, extra: Extra, tag: number, ...PagingArguments<Paging>]
  const { cls, action, label, before = [], between = [], signed = [], record, paging } = operation
  const kind = cls.startsWith('product_') ? 'm' : 'w'

  return (page: Page<Callback, Data, IndexOf<Paging>> | null, ...given: Arguments) => {
    const rest: unknown[] = [...given]
    const named = (names: readonly string[]) => names.map(key => [key, rest.shift() as Value] as const)
    const [first, second, last] = [before, between, signed].map(named)
    const query = clsQuery(cls, action, first, last, second)
    const body = record && rest.shift()
    const [extra, tag, size, index] = rest as [Extra, number, number, number]
    const parameters = paging ? joined(extra, pagingText(paging, size, index)) : extra
    const asked = record
      ? postCommonClsDataAPI(label, kind, query, record, body, parameters)
      : postCommonClsAPI(label, kind, query, parameters)
    tell(page, operation.callback ?? callbackOf(name), asked, operation.answer, tag, paging ? [index] : [])
  }
}

interface RestOperation<Data, Body, Paging, Callback> extends Paged<Paging> {
  path: string
  label: string
  /** Sends a record by POST. Without it the operation has parameters in its address, as a GET unless it says POST. */
  record?: { readonly body?: Body }
  method?: 'POST'
  callback?: Callback
  answer: Reader<Data>
}

/** Declares an operation of the REST protocol that answers like the others. */
/* @__NO_SIDE_EFFECTS__ */
export function restCall<Name extends string, Data, Body = never, Callback extends string = CallbackOf<Name>>(
  name: Name,
  operation: RestOperation<Data, Body, undefined, Callback>,
) {
  type Arguments = [parameters: [Body] extends [never] ? Extra : Body, tag: number]
  const { path, label, record, method } = operation
  return (page: Page<Callback, Data> | null, ...[parameters, tag]: Arguments) => {
    const asked = record
      ? postCommonRestAPI(label, path, parameters)
      : method
        ? postCommonRestAPI(label, withParameters(path, parameters as Extra), undefined)
        : getCommonRestAPI(label, path, parameters as Extra)
    tell(page, operation.callback ?? callbackOf(name), asked, operation.answer, tag, [])
  }
}

const callbackOf = (name: string) => `dowith${name[0].toUpperCase()}${name.slice(1)}`

/** What the server says to its refusal, nothing when it has agreed. Each protocol has its own words for that. */
export function refusal(body: Partial<OldApiResponse & RestResponse>): string | undefined {
  const agreed = body.rspCode !== undefined ? Number(body.rspCode) === 0 : [0, 200].includes(Number(body.code ?? -1))
  return agreed ? undefined : (body.rspMsg ?? body.msg ?? '')
}

/** Calls the page's method, if it has one. Its own fault is reported and goes no further: a second, failed answer would only hide it. */
export function callBack(page: object | null, callback: string, ...answer: unknown[]) {
  try {
    ;(page as Record<string, ((...answer: unknown[]) => unknown) | undefined> | null)?.[callback]?.(...answer)
  } catch (failure) {
    console.error(`${callback}:`, failure)
  }
}

/** Waits for an answer and tells it to the page, exactly once. */
export async function tell(
  page: object | null,
  callback: string,
  asked: WholeAnswer<unknown>,
  read: Reader<unknown>,
  tag: number,
  index: number[],
) {
  callBack(page, callback, ...(await told(asked, read, tag)), tag, ...index)
}

async function told(asked: WholeAnswer<unknown>, read: Reader<unknown>, tag: number): Promise<[unknown, number, string]> {
  try {
    const { data: body } = await asked
    if (typeof body !== 'object' || body === null) throw new Error('unreadable answer')
    const refused = refusal(body)
    return refused === undefined ? [read(body as never, tag), 1, ''] : [null, -1, refused]
  } catch (failure) {
    return [null, 0, failureText(failure)]
  }
}

/** Why a request has failed, for the log. */
export const failureText = (failure: unknown) =>
  JSON.stringify(failure instanceof Error && !('toJSON' in failure) ? { message: failure.message } : failure)

/** What an operation tells the page that asks it. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type AnswerOf<Operation> = Operation extends (page: infer P, ...given: any[]) => unknown
  ? Exclude<P, null>[keyof Exclude<P, null>] extends (...answer: infer Answer) => unknown
    ? Answer
    : never
  : never

/** Turns the answer of an operation into a promise, for a road of several steps that reads downwards. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export const answerOf = <Operation extends (page: any, ...given: any[]) => unknown>(
  operation: Operation,
  ...given: Parameters<Operation> extends [unknown, ...infer Given] ? Given : never
) =>
  new Promise<AnswerOf<Operation>>(resolve => {
    const anyCallback = {
      get:
        () =>
        (...answer: AnswerOf<Operation>) =>
          resolve(answer),
    }
    operation(new Proxy({}, anyCallback), ...given)
  })
