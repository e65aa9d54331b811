import { notRefused, restCall, sent, wholeBody } from './answer'
import type { Extra } from './query'
import { getCommonRestAPI, type RestResponse } from './requestApi'
import { byItself, requestClient } from './requestClient'

/** A text that the server keeps for some seconds. */
export interface CacheEntry {
  key: string
  time: number
  value: string
}

const reading = { path: 'get', label: '获取redis内容信息', answer: ({ msg }: RestResponse) => msg ?? '' } as const
/** The kept text, empty for none. */
export const getRedisInfo = restCall('getRedisInfo', reading)
/**
 * The same for locks. Where none was ever set, the server may say so by any code but that of a fault, and has no words for it: whatever comes
 * with words is a refusal, and tells nothing of the lock.
 */
export const getLockInfo = restCall('getLockInfo', {
  ...reading,
  success: (code, { msg }) => code === 0 || code === 200 || (notRefused(code) && !msg?.trim()),
})
/** The same for carts: where a user has none yet, the server may say so by any code but that of a fault. */
export const getCartInfo = restCall('getCartInfo', { ...reading, success: notRefused })
/** For the app itself: the user hears nothing. */
export const lookForCartInfo = restCall('getCartInfo', { ...reading, success: notRefused, role: byItself })
/** The whole answer, for whoever reads its verdict himself. Neither page nor tag count. */
export const getSyncRedisInfo = (_page: unknown, params: Extra, _tag?: number) => getCommonRestAPI(reading.label, reading.path, params)
const writing = { path: 'insert', label: '存储redis内容', record: sent<CacheEntry>(), answer: wholeBody<RestResponse>() } as const
export const setRedisInfo = restCall('setRedisInfo', writing)
/** For the app itself, likewise. */
export const keepRedisInfo = restCall('setRedisInfo', { ...writing, role: byItself })

/** For a page that is closing: the request outlives it, and nobody hears what came of it. */
export const setRedisInfoOnClose = (entry: CacheEntry) =>
  void requestClient({ url: 'spell/insert', method: 'POST', data: entry, keepalive: true }).catch(() => undefined)
