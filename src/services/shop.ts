import { clsCall, dataOf, sent } from '@/core/answer'
import type { Extra } from '@/core/query'

/** A shop as the server sends it. Any field can be missing. */
export interface CompanyRecord {
  id: number
  companyName: string
  companyProfile: string
  companyPhone: string
  companyPhotos: string
  photos: string
  companyLogo: string
  lable: string
  lable2: string
  companySite: string
  companySiteSub: string
  province: string
  city: string
  area: string
  longitude: number
  latitude: number
  /** 3 = not yet open. */
  business: number
  businessTime: string
  /** Sold so far, and by take-away this month. */
  ccnt: number
  ywmcnt: number
  shopType: number
  /** 1 = followed by the user that the query named. */
  ifAttention: number
  /** The largest prize in its draws, in yuan. */
  finalMaxRedMoney: number
  /** Kilometres, where the query named a place. */
  distance: number

  // Switches, 1 = on
  menuSwitch: number
  /** 0 = orders are taken at once. */
  verifySwitch: number
  peopleSwitch: number
  scanCodeSwitch: number
  payLaterSwitch: number
  rewTableSwitch: number
  takeOutSwitch: number
  takeAwaySwitch: number
  posSwitch: number
  coverChargeSwitch: number
  tissueSwitch: number
  weChatQrCodeSwitch: number
  weChatQrCodeMerge: number

  // Yuan
  shippingFree: number
  minPrice: number
  bgfee: number
  coverChargeMoney: number
  tissueMoney: number
  tissueNum: number
  coverCostUse: number

  ysMerchantApplyStatus: number
  alipayWithdrawClientUserId: string
  wxWithdrawClientUserId: string
}
type Companies = Partial<CompanyRecord>[]

export interface CompanyType {
  id: number
  name: string
  icon: string
  chanUrl: string
  parentid: number
  sort: number
}

export const getCompanyTypeList = clsCall('getCompanyTypeList', {
  cls: 'product_shopapply',
  action: 'QueryCompanyType',
  label: '获取公司类型列表',
  answer: dataOf<Partial<CompanyType>[]>(),
})
export const getCompanyList = clsCall('getCompanyList', {
  cls: 'product_shopapply',
  action: 'QueryCompany',
  label: '获取公司列表',
  paging: 'pSize',
  answer: dataOf<Companies>(),
})

// The merchant's own record and its review
export const getCompanyAllInfoList = clsCall('getCompanyAllInfoList', {
  cls: 'main_companyMsg',
  action: 'companyMsgList',
  label: '获取公司列表',
  answer: dataOf<Companies>(),
})
export const saveCompanyAllInfo = clsCall('saveCompanyAllInfo', {
  cls: 'main_companyMsg',
  action: 'addorUpdateCompanyMsg',
  label: '更新商家公司信息',
  before: ['userId'],
  record: sent<Partial<CompanyRecord>>('datajson'),
  answer: dataOf<unknown>(),
})
export const saveCompanyStatInfo = clsCall('saveCompanyStatInfo', {
  cls: 'main_companyMsg',
  action: 'updateStateById',
  label: '更新商家状态信息',
  answer: dataOf<unknown>(),
})
export const sendSmsInfo = clsCall('sendSmsInfo', {
  cls: 'main_user',
  action: 'sendSms',
  label: '发送短信',
  before: ['companyId', 'userId'],
  answer: dataOf<unknown>(),
})

/** Follows the shop, or no longer. */
const attention = clsCall('getSChop', {
  cls: 'stone_UserGCompanyMsg',
  action: 'attention',
  label: '收藏店铺',
  callback: 'doSCShop',
  answer: dataOf<unknown>(),
})
export const getSChop = (page: Parameters<typeof attention>[0], parameters: Extra) => attention(page, parameters, 0)

const followedShops = clsCall('getGZDPShopList', {
  cls: 'stone_UserGCompanyMsg',
  action: 'queryAttention',
  label: '获取关注的店铺列表',
  paging: 'pageSize',
  callback: 'doGZDPShopList',
  answer: dataOf<(Partial<CompanyRecord> & { goods?: { photos?: string }[] })[]>(),
})
/** Its page is told the index where others are told a tag. */
export const getGZDPShopList = (page: Parameters<typeof followedShops>[0], parameters: Extra, size: number, index: number) =>
  followedShops(page, parameters, index, size, index)

export const getShopActivityDataList = clsCall('getShopActivityDataList', {
  cls: 'product_custservice',
  action: 'QuerySpellActivity',
  label: '获取店铺活动信息',
  answer: dataOf<Record<string, unknown>[]>(),
})
