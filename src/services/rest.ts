import { pagingText } from '@/core/answer'
import { type Extra, wireExtra } from '@/core/query'
import { getCommonRestAPI, postCommonRestAPI, type RestResponse } from '@/core/requestApi'

/**
 * Declare operations of the REST protocol that give the pending answer. It resolves with the whole answer, whose `data` is the body:
 * the caller looks at its `code`. (`restCall` declares those that tell their page.)
 */

/* @__NO_SIDE_EFFECTS__ */
export const pendingGet =
  <Data>(label: string, path: string) =>
  (parameters: Extra = '') =>
    getCommonRestAPI<RestResponse<Data | null>>(label, path, parameters)

/** Sends a record. */
/* @__NO_SIDE_EFFECTS__ */
export const pendingPost =
  <Record, Data = unknown>(label: string, path: string) =>
  (record: Record) =>
    postCommonRestAPI<RestResponse<Data | null>>(label, path, record)

/** Asks for one page of a list. The words are those that the server has for size and index here. */
/* @__NO_SIDE_EFFECTS__ */
export const pendingPage =
  <Row>(label: string, path: string, words: 'pSize' | 'pageSize') =>
  (parameters: Extra, size: number, index: number) =>
    getCommonRestAPI<RestResponse<Row[] | null>>(label, path, wireExtra(parameters) + pagingText(words, size, index))
