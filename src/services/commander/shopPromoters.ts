import { clsCall, dataOf } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, firstPicture, headPicture, type ListBody, listOf, money, type RawRow, rowsOf } from '../rows'
import { rewardOf } from '../wallet/payouts'

// What a user who promotes a shop is told and can do. Which shops these are, `promotions.ts` knows.

/** What a shop (`companyId`) pays to its promoters. */
export type ShopPublicizeInfo = ReturnType<typeof termsOf>
const termsOf = (row: RawRow) => ({
  ...fields(row, ['companyName', 'companySite', 'remark'], getDBColStr),
  companyLogo: firstPicture(row.companyLogo),
  /** Yuan for each payment. */
  money: money(row.money),
  /** How many payments count, 0 for all. */
  num: getDBColInt(row.num),
  /** 1: the shop pays rewards. */
  openswitch: getDBColInt(row.openswitch),
})
/** Nothing when the shop has no promoters. */
export const getShopPublicizeInfo = clsCall('getShopPublicizeInfo', {
  cls: 'stone_GPromoCodeRec',
  action: 'queryCompany',
  label: '获取店铺推广信息',
  answer: ({ data }: { data?: RawRow | null }) => (data?.companyName ? termsOf(data) : undefined),
})

/** What somebody says of himself who wants to promote a shop. `companyId` 0: none is chosen yet. `position` -1 neither. */
export interface PromoterApplication {
  userId: number
  companyId: number
  companyName: string
  name: string
  phone: string
  position: number
}
declare module '@/core/store/types' {
  interface KeptRecords {
    promoterApplication: PromoterApplication
  }
}
/** Takes `userId`, `companyId`, `name`, `phone` and `position`. The shop looks at it before it counts. */
export const applyUserShopPublicize = clsCall('applyUserShopPublicize', {
  cls: 'stone_GPromoCodeRec',
  action: 'bind',
  label: '申请店铺推广',
  answer: dataOf<unknown>(),
})
export const cancelUserShopPublicize = clsCall('cancelUserShopPublicize', {
  cls: 'stone_GPromoCodeRec',
  action: 'secureBind',
  label: '取消店铺推广',
  answer: dataOf<unknown>(),
})

/** In yuan, but for the users invited (`yq`) and the payments that were rewarded (`cnt`). */
export type ShopRewardCnt = ReturnType<typeof figuresOf>
const figuresOf = (row: RawRow) => ({
  ...fields(row, ['yq', 'cnt'], getDBColInt),
  ...fields(row, ['tday', 'pday', 'day7', 'tmonth', 'amt'], money),
})
export const getQueryShopRewardCnt = clsCall('getQueryShopRewardCnt', {
  cls: 'product_shopapply',
  action: 'QueryShopRewardCnt',
  label: '获取查询店员订单奖励明细',
  answer: (body: ListBody) => figuresOf(rowsOf(body)[0] ?? {}),
})

/** What a user (`userid`) has got for the orders that he has brought a shop (`companyId`), each by itself. */
export const getQueryShopReward = clsCall('getQueryShopReward', {
  cls: 'product_shopapply',
  action: 'QueryShopReward',
  label: '获取查询店员订单奖励明细',
  paging: 'pSize',
  callback: 'dowithQueryShopReward',
  answer: ({ list }: { list?: unknown }) => listOf(list).map(rewardOf),
})

/** The code of the promoter who has brought a user (`userId`) to a shop (`companyId`); empty for none. */
export const getRelateUserShopPubInvCode = clsCall('getRelateUserShopPubInvCode', {
  cls: 'stone_GPromoCodeRec',
  action: 'queryInvitation',
  label: '查询用户推广码',
  answer: ({ data }: { data?: unknown }) => getDBColStr(data),
})

/** A customer whom the promoter has brought to the shop. */
export type InvitedUser = ReturnType<typeof invitedOf>
const invitedOf = (row: RawRow) => ({
  id: getDBColInt(row.ouserid),
  contact: getDBColStr(row.contact) || '匿名用户',
  headerImg: headPicture(row.headerImg),
  hasBought: ![0, 3, 4, -1].includes(getDBColInt(row.status)),
})
export const getShopPubInvRelateUserList = clsCall('getShopPubInvRelateUserList', {
  cls: 'stone_GPromoCodeRec',
  action: 'queryUserList',
  label: '查询推广用户邀请人列表',
  answer: (body: ListBody) => rowsOf(body).map(invitedOf),
})
