import { clsCall, dataOf, ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Value } from '@/core/query'
import { getDBColDecimal, getDBColInt, getDBColStr } from '@/core/values'
import { fields, type ListBody, listOf, money, type RawRow, rowsOf } from '../rows'
import { shopGoodsOf } from './shopGoods'

const texts = [
  'companyName',
  'companyShopName',
  'companyProfile',
  'companyPhone',
  'companyPhotos',
  'photos',
  'companyLogo',
  'lable', // Words about the shop, joined by commas.
  'lable2',
  'companySite',
  'companySiteSub',
  'province',
  'city',
  'area',
  'businessTime',
  'alipayWithdrawClientUserId',
  'wxWithdrawClientUserId',
  'weChatQrCodeMerge', // The picture of its owner's WeChat.
  'refundPhone', // Where the shop is sent the codes for refunds, else to `leadingTel`. Nobody else is told.
  'leadingTel',
] as const

const wholes = [
  'id',
  'business', // 3 = not yet open.
  'ccnt', // Sold so far, and by take-away this month.
  'ywmcnt',
  'type', // 3: its goods have special prices.
  'shopType', // 4: what it sells is used at the shop.
  'distribution', // Who delivers.
  'ifAttention', // 1 = followed by the user that the query named.
  'ysMerchantApplyStatus',
  'state', // Of an application for a shop: 0 looked through, 1 passed, 2 refused, 4 withdrawn.
  // Switches, 1 = on
  'menuSwitch',
  'verifySwitch', // 0 = orders are taken at once.
  'peopleSwitch', // It counts who eats.
  'scanCodeSwitch',
  'payLaterSwitch',
  'rewTableSwitch',
  'takeOutSwitch',
  'takeAwaySwitch',
  'posSwitch',
  'coverChargeSwitch',
  'tissueSwitch',
  'weChatQrCodeSwitch',
  'tissueNum',
  'coverCostUse',
] as const

const amounts = [
  'shippingFree',
  'minPrice',
  'bgfee',
  'packingCharges',
  'coverChargeMoney',
  'tissueMoney',
  'finalMaxRedMoney', // The largest prize in its draws.
] as const

const numbers = [
  'longitude',
  'latitude',
  'distance', // Kilometres, where the query named a place.
] as const

/** A shop. Money is in yuan. */
export type CompanyRecord = ReturnType<typeof companyOf>
export const companyOf = (row: RawRow) => ({
  ...fields(row, texts, getDBColStr),
  // A merchant who has named no hours has saved two empty ends.
  businessTime: getDBColStr(row.businessTime).replace(/^-$/, ''),
  ...fields(row, wholes, getDBColInt),
  ...fields(row, amounts, money),
  ...fields(row, numbers, value => getDBColDecimal(value, 0)),
})
const companiesOf = (body: ListBody) => listOf(body.data).map(companyOf)

export interface CompanyType {
  id: number
  name: string
  icon: string
  chanUrl: string
  parentid: number
  sort: number
}
const typeOf = (row: RawRow): CompanyType => ({
  ...fields(row, ['id', 'parentid', 'sort'], getDBColInt),
  ...fields(row, ['name', 'icon', 'chanUrl'], getDBColStr),
})

export const getCompanyTypeList = clsCall('getCompanyTypeList', {
  cls: 'product_shopapply',
  action: 'QueryCompanyType',
  label: '获取公司类型列表',
  answer: (body: ListBody) => rowsOf(body).map(typeOf),
})
export const getCompanyList = clsCall('getCompanyList', {
  cls: 'product_shopapply',
  action: 'QueryCompany',
  label: '获取公司列表',
  paging: 'pSize',
  answer: companiesOf,
})
type Filters = Readonly<Record<string, Value | undefined>>
const byFilters = clsCall('queryCompany', {
  cls: 'product_shopapply',
  action: 'QueryCompany',
  label: '获取公司列表',
  record: sent<Filters>('params'),
  answer: companiesOf,
})
const nearest = restCall('queryCompany', {
  path: 'companyMsg/queryCompany',
  label: '获取公司列表',
  record: sent<{ params: Filters }>(),
  answer: companiesOf,
})
/** Shops by filters that travel in the body. With `sort` 1 the nearest come first, which another operation knows. */
export const queryCompany = ownCall('queryCompany', (filters: Filters) =>
  Number(filters.sort) === 1 ? ask(nearest, { params: filters }) : ask(byFilters, filters),
)

export const sendSmsInfo = clsCall('sendSmsInfo', {
  cls: 'main_user',
  action: 'sendSms',
  label: '发送短信',
  before: ['companyId', 'userId'],
  answer: dataOf<unknown>(),
})

/** Follows the shop, or no longer. */
export const getSChop = clsCall('getSChop', {
  cls: 'stone_UserGCompanyMsg',
  action: 'attention',
  label: '收藏店铺',
  callback: 'doSCShop',
  answer: dataOf<unknown>(),
})

/** The shops that a user follows, with some of their goods. */
export const getGZDPShopList = clsCall('getGZDPShopList', {
  cls: 'stone_UserGCompanyMsg',
  action: 'queryAttention',
  label: '获取关注的店铺列表',
  paging: 'pageSize',
  callback: 'doGZDPShopList',
  answer: (body: ListBody) =>
    rowsOf(body).map(row => ({
      ...companyOf(row),
      lable: [row.lable, row.lable1].map(getDBColStr).filter(Boolean).join(),
      goods: listOf(row.goods).map(shopGoodsOf),
    })),
})

export const getShopActivityDataList = clsCall('getShopActivityDataList', {
  cls: 'product_custservice',
  action: 'QuerySpellActivity',
  label: '获取店铺活动信息',
  answer: rowsOf,
})
