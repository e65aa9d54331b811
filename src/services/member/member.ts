import { broughtData, dataOf, restCall, sent } from '@/core/answer'
import type { MemberProfile } from '@/core/user'
import { getDBColDecimal, getDBColInt, getDBColIntDecimal, getDBColStr, idOf } from '@/core/values'
import { fields, type ListBody, listOf, type RawRow } from '../rows'
import type { PayKind } from '../terms'

// The server counts a member's money in cents, and a discount in tenths: 85 takes 15 % off. Everything that is read here is in yuan, and 8.5.

export const yuanOf = (cents: unknown) => getDBColIntDecimal(cents, 2)
/** 85 gives 8.5, and 85.5 gives 8.55. */
export const discountOf = (tenths: unknown) => getDBColDecimal(getDBColDecimal(tenths, 0) / 10, 2)

/** A person's card at one shop. */
export type ShopMbrInfo = ReturnType<typeof cardOf>
const cardOf = (row: RawRow) => ({
  ...fields(
    row,
    [
      'id',
      'userId',
      'memberId', // The id of the person's profile.
      'companyId',
      'memberLevelId', // 0: no level.
      'premode', // 1: the discount of the level holds for whole orders.
      'points',
      'delFlag', // 0 in use, 1 deleted, 2 frozen.
    ],
    getDBColInt,
  ),
  ...fields(row, ['companyName', 'levelName', 'mobile', 'createDate', 'lasttime'], getDBColStr),
  /** Where the balance may pay, as numbers joined by commas: 0 at the shop, 1 take-away, 2 the till. */
  memberTakeOut: getDBColStr(row.memberTakeOut),
  balance: yuanOf(row.balance),
})

export type MemberLevel = ReturnType<typeof levelOf>
/** What else the server says of it stays with it: a shop that changes its level sends all of it back. */
export const levelOf = (row: RawRow) => ({
  ...(row as object),
  ...fields(
    row,
    [
      'memberLevelId',
      'companyId',
      'upgradeType', // How members get there: -1 not by themselves, 0 by recharging, 1 by spending, 2 by the sum of both, 3 by either.
      'preMode', // 1: the discount holds for whole orders.
      'giftPoints',
      'isDefault', // 1: new members begin here.
    ],
    getDBColInt,
  ),
  levelName: getDBColStr(row.levelName),
  requiredAmount: yuanOf(row.requiredAmount),
  discount: discountOf(row.discount),
  /** What the discount leaves out. */
  dishesList: listOf(row.dishesList).map(({ dishType, dishIds }) => ({
    dishType: getDBColInt(dishType),
    dishIds: Array.isArray(dishIds) ? dishIds.map(String) : [],
  })),
})

/** What a shop gives for a recharge: money (type 0), or an order up to an amount (type 1). */
export type MemberRechargeItem = ReturnType<typeof rechargeItemOf>
const rechargeItemOf = (row: RawRow) => ({
  ...fields(row, ['id', 'type'], getDBColInt),
  ...fields(row, ['pay_amount', 'give_amount', 'free_order_amount'], yuanOf),
})

/** An order up to an amount that a member has free. */
export type MemberFreeOrder = ReturnType<typeof freeOrderOf>
const freeOrderOf = (row: RawRow) => ({
  id: idOf(row.id),
  freeOrderAmount: yuanOf(row.freeOrderAmount),
  /** What was recharged for it. */
  money: yuanOf((row.memberRecordDto as RawRow | null)?.money),
  createDate: getDBColStr(row.createDate),
})

/** Reads them. Who chooses among them wants them unmarked (`withSel`). */
export const getMbrOrderFreeList = (rows: readonly RawRow[], withSel = false) =>
  rows.map(row => ({ ...freeOrderOf(row), ...(withSel && { isSel: false }) }))

const one =
  <Row>(read: (row: RawRow) => Row) =>
  ({ data }: { data: RawRow | null }) =>
    data ? read(data) : null

export const getMbrLevel = restCall('getMbrLevel', {
  path: 'member/level/{levelId}',
  label: '获取会员等级',
  success: broughtData,
  answer: one(levelOf),
})

export const registerMbrInfo = restCall('registerMbrInfo', {
  path: 'member/register',
  label: '注册会员信息',
  record: sent<Omit<MemberProfile, 'id'>>(),
  answer: dataOf<unknown>(),
})
export const updateMbrInfo = restCall('updateMbrInfo', {
  path: 'member/update',
  label: '修改会员信息',
  record: sent<MemberProfile>(),
  answer: dataOf<unknown>(),
})
export const bindMbrInfo = restCall('bindMbrInfo', {
  path: 'memberCompany/bind',
  label: '绑定会员信息',
  record: sent<{ memberId: number; companyId: number }>(),
  answer: dataOf<unknown>(),
})

/** A card in a list. Shops also see there whose it is, and what he has recharged (`czamt`) and spent (`xfamt`) by it. */
export type ShopMember = ReturnType<typeof memberOf>
export const memberOf = (row: RawRow) => ({
  ...cardOf(row),
  ...fields(row, ['nickName', 'address'], getDBColStr),
  sex: getDBColInt(row.sex),
  ...fields(row, ['czamt', 'xfamt'], yuanOf),
})
export const getMbrInfoList = restCall('getMbrInfoList', {
  path: 'memberCompany/list',
  label: '获取会员列表',
  paging: 'pageSize',
  answer: (body: ListBody) => listOf(body.data).map(memberOf),
})
/** The card of a person at a shop. Without `delflag` it is found in whatever state it is. */
export const getMbrInfoSingle = restCall('getMbrInfoSingle', {
  path: 'memberCompany/selectOne',
  label: '获取会员信息',
  success: broughtData,
  answer: one(cardOf),
})

export const getMbrRechgItemList = restCall('getMbrRechgItemList', {
  path: 'member/memberRule/selectList',
  label: '会员充值项列表',
  answer: (body: ListBody) => listOf(body.data),
})
export const getMbrRechargeItemList = restCall('getMbrRechargeItemList', {
  path: 'memberCompany/QueryRuleAmount',
  label: '获取充值项列表',
  answer: (body: ListBody) => listOf(body.data).map(rechargeItemOf),
})
/** What a member or a merchant recharges at a shop is paid to it, so the server follows both payments. */
export type Recharged = typeof PayKind.member | typeof PayKind.shop
/** Of the payment `tradeNo`. */
export const getMbrRechargeStat = restCall('getMbrRechargeStat', {
  path: 'app/pay/getPayResult',
  label: '查询会员充值状态',
  record: sent<{ tradeNo: string; orderType: Recharged }>(),
  answer: dataOf<{ payStatus: number } | null>(),
})
export const getMbrShopRechgFreeList = restCall('getMbrShopRechgFreeList', {
  path: 'member/memberFreeOrder/selectList',
  label: '获取店铺会员免单记录列表',
  record: sent<{ companyId: number; memberId: number; status: number; delFlag: number }>(),
  answer: (body: ListBody) => getMbrOrderFreeList(listOf(body.data)),
})

/** The code that a member pays with. */
export const getMbrPayforCode = restCall('getMbrPayforCode', {
  path: 'memberCompany/GenMemberCode',
  label: '获取会员支付码',
  answer: ({ msg }: { msg?: string }) => msg ?? '',
})
/** Whether the platform has opened the member function for a shop: 1 it has, 2 it has run out or is paused, any other number it has not. */
export const getMbrShopStat = restCall('getMbrShopStat', {
  path: 'companyMsg/selectMsgById',
  label: '获取店铺会员功能状态信息',
  answer: ({ data }: { data: unknown }) => getDBColInt(data),
})
