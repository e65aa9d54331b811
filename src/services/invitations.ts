import { clsCall, dataOf, ownCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Value } from '@/core/query'
import { listOf } from './rows'

type Fields = Readonly<Record<string, Value | undefined>>

const drawPoster = clsCall('getWXPicture', {
  cls: 'main_WXQRCode',
  action: 'getWXPicture',
  label: '获取分享图片',
  before: ['page'],
  record: sent<Fields>('params'),
  answer: dataOf<{ imageAddress?: string } | null>(),
})
/** A poster with the code of a page on it, drawn by the server. */
export const getWXPicture = ownCall('getWXPicture', (poster: Fields & { page: string }) =>
  ask(drawPoster, { ...poster, page: encodeURIComponent(poster.page) }, { page: poster.page }),
)

/** Whom a user has won, and what that brought him. */
export const getTGCommissionInfo = clsCall('getTGCommissionInfo', {
  cls: 'redEnvelope_changePurse',
  action: 'tgCommissionInfo',
  label: '获取推广佣金',
  before: ['userId'],
  record: sent<Fields>('params'),
  answer: ({ data }: { data: { userList?: unknown; tgCommission?: unknown } | null }) => ({
    userList: listOf(data?.userList),
    tgCommission: listOf(data?.tgCommission),
  }),
})
