import { clsCall, dataOf, ownCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Value } from '@/core/query'
import { getDBColInt, getDBColStr } from '@/core/values'
import { headPicture, listOf, type RawRow } from './rows'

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

/** Somebody whom a user has brought in. */
export type PromotedUser = ReturnType<typeof promotedUserOf>
const promotedUserOf = (row: RawRow) => ({
  id: getDBColInt(row.id),
  contact: getDBColStr(row.contact),
  headerImg: headPicture(row.headerImg),
  /** "已购" or "未购". */
  buyinfo: getDBColStr(row.buyinfo),
})

/** Whom a user has won, and what that brought him. */
export const getTGCommissionInfo = clsCall('getTGCommissionInfo', {
  cls: 'redEnvelope_changePurse',
  action: 'tgCommissionInfo',
  label: '获取推广佣金',
  before: ['userId'],
  record: sent<Fields>('params'),
  answer: ({ data }: { data: { userList?: unknown; tgCommission?: unknown } | null }) => ({
    userList: listOf(data?.userList).map(promotedUserOf),
    tgCommission: listOf(data?.tgCommission),
  }),
})

/** Whom a commander has won. */
export const getGWHeaderExtUserList = clsCall('getGWHeaderExtUserList', {
  cls: 'redEnvelope_changePurse',
  action: 'tgUserList',
  label: '获取团长推广用户列表',
  before: ['userId'],
  answer: ({ data }: { data: { userList?: unknown } | null }) => listOf(data?.userList).map(promotedUserOf),
})
