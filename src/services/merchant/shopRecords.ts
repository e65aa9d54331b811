import { clsCall, dataOf, notRefused, restCall, sent } from '@/core/answer'
import { listOf, type RawRow } from '../rows'

// The records that a shop keeps of itself. Passwords travel as digests, and no log ever holds one.

/** All that a merchant has told of his shop. It goes back whole when he changes it, so nothing of it is left out. */
export interface CompanyAllInfo {
  companyMsg: RawRow
  companyMsgInfo: RawRow
  /** Who can log in to its back office. */
  guser: RawRow
}
export const getCompanyAllInfoList = clsCall('getCompanyAllInfoList', {
  cls: 'main_companyMsg',
  action: 'companyMsgList',
  label: '获取公司列表',
  answer: ({ data }: { data: RawRow | null }): CompanyAllInfo => {
    const first = (name: string) => listOf(data?.[name])[0] ?? {}
    return { companyMsg: first('companyMsg'), companyMsgInfo: first('companyMsgInfo'), guser: first('guserlist') }
  },
})
export const saveCompanyAllInfo = clsCall('saveCompanyAllInfo', {
  cls: 'main_companyMsg',
  action: 'addorUpdateCompanyMsg',
  label: '更新商家公司信息',
  before: ['userId'],
  record: sent<CompanyAllInfo>('datajson'),
  answer: dataOf<unknown>(),
})
export const saveCompanyStatInfo = clsCall('saveCompanyStatInfo', {
  cls: 'main_companyMsg',
  action: 'updateStateById',
  label: '更新商家状态信息',
  answer: dataOf<unknown>(),
})
/** Some fields of its details. */
export const updateShopInfo = restCall('updateShopInfo', {
  path: 'companyMsgInfo/update',
  label: '店铺信息修改',
  record: sent<{ companyId: number } & RawRow>(),
  answer: dataOf<unknown>(),
})
/** The phone that confirms refunds. `code` was sent to the number that the shop is bound to, `leadingTel`. */
export const updateShopRefundPhone = restCall('updateShopRefundPhone', {
  path: 'companyMsg/updateRefundPhone',
  label: '店铺退款手机号修改',
  record: sent<{ companyId: number; leadingTel: string; code: string; refundPhone: string }>(),
  success: notRefused,
  answer: dataOf<unknown>(),
})

/** In the name of the merchant's account. `id` is that of the record. */
export const saveCompanyInfo = clsCall('saveCompanyInfo', {
  cls: 'main_companyMsg',
  action: 'updateCompanyMsg',
  label: '更新商家公司信息',
  before: ['userId', 'username', 'password'],
  record: sent<RawRow>('datajson'),
  answer: dataOf<{ dataModel?: RawRow } | null>(),
})
export const saveCompanyDetailInfo = clsCall('saveCompanyDetailInfo', {
  cls: 'main_companyMsgInfo',
  action: 'updateCompanyInfo',
  label: '更新商家公司详情信息',
  before: ['userId', 'username', 'password'],
  record: sent<RawRow>('datajson'),
  answer: dataOf<unknown>(),
})
export const setPasswordStoreAdmin = clsCall('setPasswordStoreAdmin', {
  cls: 'main_guser',
  action: 'saveGuser',
  label: '商家账户密码修改',
  before: ['username', 'ypassword', 'newpassword'],
  answer: dataOf<unknown>(),
})
