import type { Failure, Outcome } from './outcome'
import { toast } from './toast'

/**
 * Asks the server: `const { data, failure } = await ask(AppCommon.getOrderList, { status: 0 }, page)`. What an operation takes is the record
 * that it sends, if there is one, then its parameters by name, then the page of a list. Screens ask through `useVisit`.
 */
export const ask = <Given extends unknown[], Data>(operation: { ask(...given: Given): Promise<Outcome<Data>> }, ...given: Given) =>
  operation.ask(...given)

/** What the server says about its refusal counts for more than our own text. Whose session has ended is told so already. */
export const toastFailure = ({ message, code, refused }: Failure, ownText: string) =>
  !refused && code === 401 ? undefined : toast(message || ownText)
