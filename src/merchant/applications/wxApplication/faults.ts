import { isEMail, isMobilePhone } from '@/core/checks'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { WxJJData, WxSectionData, WxSectionName } from '@/services/merchant/wxApplication'
import { needsLicence } from './application'

// What has to be mended first in a section, in the order of its fields.

const isDay = (text: string) => /^\d{4}-(0[1-9]|1[0-2])-(0[1-9]|[12]\d|3[01])$/.test(text)

/** The first field that lacks something, with the words for it. */
function missing<Field extends string>(data: Record<NoInfer<Field>, string>, words: Record<Field, string>) {
  const field = (Object.keys(words) as Field[]).find(name => !data[name])
  return field && ({ [field]: words[field] } as { [Name in Field]?: string })
}
const periodFault = (begin: string, end: string) => {
  if (!begin) return { begin: '有效期开始时间不能为空！' }
  if (!end) return { end: '有效期结束时间不能为空！' }
  if (!isDay(begin)) return { begin: '有效期开始时间为“YYYY-MM-DD”格式！' }
  if (end !== '长期' && !isDay(end)) return { end: '有效期结束时间为“长期”或“YYYY-MM-DD”格式！' }
}

export const licenceFault = (data: WxSectionData['business_license_info']) =>
  missing(data, {
    business_license_copySrc: '营业执照照片不能为空！',
    merchant_name: '商户名称不能为空！',
    business_license_number: '注册号不能为空！',
    legal_person: '法人/经营者姓名不能为空！',
    company_address: '注册地址不能为空！',
  }) ?? periodFault(data.business_time_begin, data.business_time_end)

export function personFault(data: WxSectionData['id_card_info']) {
  if (!data.id_doc_type) return { id_doc_type: '证件类型不能为空！' }
  if (!data.id_card_copySrc || !data.id_card_nationalSrc) return { photos: '身份证照片不能为空！' }
  return (
    missing(data, { id_card_name: '姓名不能为空！', id_card_number: '证件号码不能为空！', id_card_address: '证件地址不能为空！' }) ??
    periodFault(data.id_card_valid_time_begin, data.id_card_valid_time)
  )
}

/** For the legal person the type and the number of his document come from his own section. */
export function adminFault(data: WxSectionData['contact_info']) {
  const isAgent = data.contact_type === '66'
  const first = missing(data, {
    contact_type: '超级管理员类型不能为空！',
    contact_name: '超级管理员姓名不能为空！',
    contact_id_doc_type: '超级管理员证件类型不能为空！',
    contact_id_card_number: '超级管理员证件号码不能为空！',
    mobile_phone: '超级管理员手机不能为空！',
    contact_email: '超级管理员邮箱不能为空！',
  })
  if (first) return first
  if (!isMobilePhone(data.mobile_phone)) return { mobile_phone: '手机号码格式不正确！' }
  if (!isEMail(data.contact_email)) return { contact_email: '邮箱格式不正确！' }
  if (!isAgent) return undefined
  if (!data.contact_id_doc_copySrc || !data.contact_id_doc_copy_backSrc) return { photos: '身份证照片不能为空！' }
  const { contact_id_doc_period_begin: begin, contact_id_doc_period_end: end } = data
  if (begin && end && !data.business_authorization_letterSrc) return { letter: '业务办理授权函不能为空！' }
  return periodFault(begin, end)
}

export const accountFault = (data: WxSectionData['account_info']) =>
  missing(data, {
    bank_account_type: '请选择账户类型！',
    bank_address_code: '请选择省市编码！',
    account_bank: '请先选择开户行！',
    account_name: '开户名称不能为空！',
    account_number: '银行账户不能为空！',
  })

export function shopFault({ store_name, store_url, store_qr_code, merchant_shortname }: WxSectionData['sales_scene_info']) {
  if (!store_name) return { store_name: '店铺信息不能为空！' }
  if (!store_url && !store_qr_code) return { link: '店铺链接/店铺二维码不能为空！' }
  if (!merchant_shortname) return { merchant_shortname: '商家简称不能为空！' }
}

// ---- The application as a whole ----

/** The sections that have to be complete before it is sent, in the order of their list. */
const required: { [Name in WxSectionName]?: { faultOf: (data: WxSectionData[Name]) => unknown; open: string } } = {
  business_license_info: { faultOf: licenceFault, open: '营业执照信息必须填写完整！' },
  id_card_info: { faultOf: personFault, open: '法人/经营者证件信息必须填写完整！' },
  account_info: { faultOf: accountFault, open: '结算账户信息必须填写完整！' },
  contact_info: { faultOf: adminFault, open: '超级管理员信息必须填写完整！' },
  sales_scene_info: { faultOf: shopFault, open: '店铺信息/商户简称必须填写完整！' },
}

/** Whether nothing is missing or wrong. A section that was left by the arrow has told of no fault, so the list has to. */
export function isComplete<Name extends WxSectionName>(name: Name, application: WxJJData): boolean {
  const data = application[name].data as WxSectionData[Name]
  return MerchantApi.getJJDataInCludeISSet2(name, data).isSet && !required[name]?.faultOf(data)
}
/** Why it can't be sent yet. */
export const applicationFault = (application: WxJJData) =>
  (Object.keys(required) as WxSectionName[])
    .filter(name => !isComplete(name, application) && (name !== 'business_license_info' || needsLicence(application)))
    .map(name => required[name]!.open)[0]
