import { restCall, sent, wholeBody } from './answer'
import type { Extra } from './query'
import { getCommonRestAPI, type RestResponse } from './requestApi'
import { requestClient } from './requestClient'

/** A text that the server keeps for some seconds. It is read back as the `msg` of the answer, which is empty for none. */
export interface CacheEntry {
  key: string
  time: number
  value: string
}

const label = '获取redis内容信息'
export const getRedisInfo = restCall('getRedisInfo', { path: 'get', label, answer: wholeBody<RestResponse>() })
export const setRedisInfo = restCall('setRedisInfo', {
  path: 'insert',
  label: '存储redis内容',
  record: sent<CacheEntry>(),
  answer: wholeBody<RestResponse>(),
})

/** Resolves with the whole answer: whether it agrees is the caller's to read. */
export const getSyncRedisInfo = (_page: unknown, params: Extra, _tag?: number) => getCommonRestAPI(label, 'get', params)

/** For a page that is closing: the request outlives it, and nobody hears what came of it. */
export const setRedisInfoOnClose = (entry: CacheEntry) =>
  void requestClient({ url: 'spell/insert', method: 'POST', data: entry, keepalive: true }).catch(() => undefined)
