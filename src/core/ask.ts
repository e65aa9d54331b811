import type { Failure, Outcome } from './outcome'
import { notice } from './question'
import { toast } from './toast'

/**
 * Asks the server: `const { data, failure } = await ask(AppCommon.getOrderList, { status: 0 }, page)`. What an operation takes is the record
 * that it sends, if there is one, then its parameters by name, then the page of a list. Screens ask through `useVisit`.
 */
export const ask = <Given extends unknown[], Data>(operation: { ask(...given: Given): Promise<Outcome<Data>> }, ...given: Given) =>
  operation.ask(...given)

/** The part of an answer that is wanted: `takeFrom(ask(AppCommon.getOrderList, { payNo }), orders => orders[0])`. */
export async function takeFrom<Data, Part>(
  answer: Outcome<Data> | Promise<Outcome<Data>>,
  read: (data: Data) => Part,
): Promise<Outcome<Part>> {
  const { data, failure } = await answer
  return failure ? { failure } : { data: read(data) }
}

/**
 * For what there can be nothing of yet: many a server says that by a refusal. Silence and an ended session stay failures, for nobody knows then
 * whether there is something.
 */
export async function orNone<Data>(answer: Promise<Outcome<Data>>): Promise<Outcome<Data | null>> {
  const outcome = await answer
  return outcome.failure?.refused ? { data: null } : outcome
}

/** What the server says about its refusal counts for more than our own text. A user whose session has ended was told so already. */
export const toastFailure = ({ message, code, refused }: Failure, ownText: string) =>
  !refused && code === 401 ? undefined : toast(message || ownText)

/** The same for what changes something: where no answer came, it may have been done. */
export function tellUndone(failure: Failure, ownText: string) {
  if (failure.refused) toastFailure(failure, ownText)
  // A user whose session has ended was told so already.
  else if (failure.code < 400 || failure.code >= 500)
    void notice('没有收到服务器的答复，这次提交可能已经成功。请先核对，再决定是否重新提交。')
}
