import { clsCall, sent } from '@/core/answer'
import { getDateTimeStr3, getDBColDate } from '@/core/dates'
import { roundToDecimals } from '@/core/money'
import type { Value } from '@/core/query'
import { getDBColDecimal, getDBColInt, getDBColStr } from '@/core/values'
import { fields, headPicture, listOf, money, type RawRow } from '../rows'

type Fields = Readonly<Record<string, Value | undefined>>

/** Somebody whom a user has brought in. */
export type PromotedUser = ReturnType<typeof promotedUserOf>
const promotedUserOf = (row: RawRow) => ({
  id: getDBColInt(row.id),
  contact: getDBColStr(row.contact),
  headerImg: headPicture(row.headerImg),
  /** "已购" or "未购". */
  buyinfo: getDBColStr(row.buyinfo),
})

/** What the purchase of a friend has brought. */
export type PromotionRebateRow = ReturnType<typeof rebateOf>
const rebateOf = (row: RawRow) => ({
  ...fields(row, ['shareuserId', 'status'], getDBColInt),
  ...fields(row, ['sharecontact', 'typeValue', 'productName', 'partner_trade_no'], getDBColStr),
  headerImg: headPicture(row.headerImg),
  money: money(row.money),
  createDateStr: timeOf(row.createDate),
})
const timeOf = (date: unknown) => (date ? getDateTimeStr3(getDBColDate(date), '/', 0) : '')

/** Whom a user has won, and what that brought him. */
export const getTGCommissionInfo = clsCall('getTGCommissionInfo', {
  cls: 'redEnvelope_changePurse',
  action: 'tgCommissionInfo',
  label: '获取推广佣金',
  before: ['userId'],
  record: sent<Fields>('params'),
  answer: ({ data }: { data: { userList?: unknown; tgCommission?: unknown } | null }) => ({
    userList: listOf(data?.userList).map(promotedUserOf),
    tgCommission: listOf(data?.tgCommission).map(rebateOf),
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

/** Whom a user has invited, whether they have logged in since, and what all of them have brought him. */
export type InviteRebateInfo = ReturnType<typeof inviteRebatesOf>
const inviteRebatesOf = (row: RawRow) => ({
  ...fields(row, ['totalmoney', 'dffmoney', 'yffmoney'], sum => roundToDecimals(getDBColDecimal(sum, 0), 2)),
  dataList: listOf(row.dataList).map(friend => ({
    id: getDBColInt(friend.id),
    contact: getDBColStr(friend.contact) || getDBColStr(friend.um),
    headerImg: headPicture(friend.headerImg),
    /** "1" once he has logged in, "0" until then. */
    cz: getDBColStr(friend.cz),
  })),
})
export const getInviteRebateInfo = clsCall('getInviteRebateInfo', {
  cls: 'redEnvelope_changePurse',
  action: 'tgCInfo',
  label: '获取邀请用户返佣信息',
  before: ['userId'],
  answer: ({ data }: { data: RawRow | null }) => inviteRebatesOf(data ?? {}),
})
