import { getCommonRestAPI, postCommonRestAPI, type RestResponse } from '@/core/requestApi'
import { pendingGet, pendingPage, pendingPost } from './rest'

// Money is in cents here, a discount in tenths: 85 takes 15 % off.

/** What a person has told about himself, once for all shops. `getMbrInfo` reads it. */
export interface MemberProfile {
  id: number
  userId: number
  nickName: string
  mobile: string
  /** 1 male, 0 female. */
  sex: number
  /** YYYY-MM-DD, left out when none was entered. */
  birthday?: string
  email: string
  idNumber: string
  career: string
  address: string
}

/** A person's card at one shop. */
export interface ShopMbrInfo {
  id: number
  userId: number
  /** The id of the person's profile. */
  memberId: number
  companyId: number
  companyName: string
  /** 0 or missing: no level. */
  memberLevelId: number
  levelName: string
  balance: number
  points: number
  /** 0 in use, 1 deleted, 2 frozen. */
  delFlag: number
  mobile: string
  /** Where the balance may pay, as numbers joined by commas: 0 at the shop, 1 take-away, 2 cash register. */
  memberTakeOut: string
  createDate: string
  lasttime: string
}

export interface MemberLevel {
  memberLevelId: number
  companyId: number
  levelName: string
  /** How members get there: -1 not by themselves, 0 by recharging, 1 by spending, 2 by the sum of both, 3 by either. */
  upgradeType: number
  requiredAmount: number
  /** 1: the discount holds for whole orders. */
  preMode: number
  discount: number
  giftPoints: number
  /** 1: new members begin here. */
  isDefault: number
  /** What the discount leaves out. */
  dishesList: { dishType: number; dishIds: string[] }[] | null
}

/** What a shop gives for a recharge: money (type 0), or an order up to an amount (type 1). */
export interface MemberRechargeItem {
  id: number
  type: number
  pay_amount: number
  give_amount: number
  free_order_amount: number
}

/** An order up to an amount that a member has free. */
export interface MemberFreeOrder {
  id: number
  freeOrderAmount: number
  /** The recharge that brought it. */
  memberRecordDto?: { money: number } | null
  createDate: string
}

type Row = Record<string, unknown>

export const getMbrLevel = (levelId: number) =>
  getCommonRestAPI<RestResponse<MemberLevel | null>>('获取会员等级', `member/level/${levelId}`)

export const registerMbrInfo = pendingPost<Omit<MemberProfile, 'id'>>('注册会员信息', 'member/register')
export const updateMbrInfo = pendingPost<MemberProfile>('修改会员信息', 'member/update')
export const bindMbrInfo = pendingPost<{ memberId: number; companyId: number }>('绑定会员信息', 'memberCompany/bind')

export const getMbrInfoList = pendingPage<ShopMbrInfo>('获取会员列表', 'memberCompany/list', 'pageSize')
/** A negative `delflag` finds the card in whatever state it is. */
export const getMbrInfoSingle = (companyId: number, memberId: number, delflag: number) =>
  getCommonRestAPI<RestResponse<ShopMbrInfo | null>>('获取会员信息', 'memberCompany/selectOne', {
    companyId,
    memberId,
    delflag: delflag >= 0 ? delflag : undefined,
  })

export const getMbrRechgItemList = pendingGet<Row[]>('会员充值项列表', 'member/memberRule/selectList')
export const getMbrRechargeItemList = pendingGet<MemberRechargeItem[]>('获取充值项列表', 'memberCompany/QueryRuleAmount')
export const getMbrRechargeStat = (tradeNo: string) =>
  postCommonRestAPI<RestResponse<{ payStatus: number } | null>>('查询会员充值状态', 'app/pay/getPayResult', { tradeNo, orderType: 18 })
export const getMbrShopRechgFreeList = pendingPost<
  { companyId: number; memberId: number; status: number; delFlag: number },
  MemberFreeOrder[]
>('获取店铺会员免单记录列表', 'member/memberFreeOrder/selectList')

export const getMbrRecordList = pendingPage<Row>('获取充值/消费记录', 'memberCompany/records', 'pageSize')
export const getMbrConsRecord = pendingGet<Row[]>('获取消费记录', 'memberCompany/QueryOrdRecords')
/** The code is the `msg` of the answer. */
export const getMbrPayforCode = pendingGet<unknown>('获取会员支付码', 'memberCompany/GenMemberCode')
export const getMbrShopStat = (companyId: number) =>
  getCommonRestAPI<RestResponse<Row | null>>('获取店铺会员功能状态信息', 'companyMsg/selectMsgById', { companyId })
