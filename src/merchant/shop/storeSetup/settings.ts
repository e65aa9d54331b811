import { isMobilePhone, isTel } from '@/core/checks'
import { getDateTimeStr } from '@/core/dates'
import { getSysRelativeImgUrl } from '@/core/pictures'
import { getStrlengthB, strLeft } from '@/core/text'
import { getDBColInt, getDBColStr, isNull } from '@/core/values'
import { dateOrNull, fields, pathsOf, type RawRow } from '@/services/rows'
import type { CompanyAllInfo } from '@/services/shops/shop'

/** Everything that a merchant sees of his own shop. */
export type ShopSettings = NonNullable<ReturnType<typeof settingsOf>>

/** In half-width units. */
export const longestProfile = 600

const shopTexts = [
  'companyLogo',
  'shop_qrcode',
  'companyName',
  'province',
  'city',
  'area',
  'companySite',
  'leading',
  'companyPhone',
  'leadingTel', // Codes for what is delicate go there, and those for refunds to the next one.
  'refundPhone',
  'lable1',
  'lable2',
  'wxWithdrawClientUserId',
  'alipayWithdrawClientUserId',
] as const
const pictures = [
  'shop_sign_url',
  'business_place_url',
  'cashier_desktop_url',
  'license',
  'hygienic_license',
  'cardPositive',
  'cardBack',
] as const

const shopOf = (row: RawRow) => {
  const hours = getDBColStr(row.businessTime).split('-')
  const [label = '', secondLabel = '', thirdLabel = '', ...others] = getDBColStr(row.lable).split(',')
  return {
    ...fields(row, ['id', 'state' /* 1: its papers have been reviewed. */], getDBColInt),
    ...fields(row, shopTexts, getDBColStr),
    photos: pathsOf(row.photos),
    hours: hours.length > 1 ? hours.slice(0, 2).map(time => time.trim()) : ['', ''],
    labels: [label, secondLabel, thirdLabel],
    otherLabels: others,
    setupTime: getDateTimeStr(dateOrNull(row.setupTime), '-'),
    companyProfile: strLeft(getDBColStr(row.companyProfile), longestProfile),
  }
}
const detailsOf = (row: RawRow) => ({
  id: getDBColInt(row.id),
  ...fields(row, ['code', 'other', ...pictures], getDBColStr),
  subjectType: isNull(row.subjectType) ? 1 : getDBColInt(row.subjectType),
})
export const settingsOf = ({ companyMsg, companyMsgInfo }: CompanyAllInfo) =>
  getDBColInt(companyMsg.id) > 0 ? { shop: shopOf(companyMsg), details: detailsOf(companyMsgInfo) } : null

/** The records that go back. Where money goes and who confirms refunds is left out: that takes a code, and another phone may have changed it. */
export function shopRowOf({
  hours,
  labels,
  otherLabels,
  photos,
  wxWithdrawClientUserId: _wechat,
  alipayWithdrawClientUserId: _alipay,
  refundPhone: _phone,
  ...shop
}: ShopSettings['shop']) {
  return {
    ...shop,
    companyLogo: getSysRelativeImgUrl(shop.companyLogo),
    shop_qrcode: getSysRelativeImgUrl(shop.shop_qrcode),
    photos: photos.map(getSysRelativeImgUrl).join(),
    businessTime: hours.join(' - '),
    lable: [...labels, ...otherLabels].filter(label => label.trim()).join(),
  }
}
export const detailsRowOf = (details: ShopSettings['details']) => ({
  ...details,
  ...fields(details, pictures, picture => getSysRelativeImgUrl(String(picture))),
})
/** What would be lost if it weren't saved: it differs from what was read. */
export const unsavedIn = ({ shop, details }: ShopSettings) => JSON.stringify([shopRowOf(shop), detailsRowOf(details)])

type Field =
  'companyLogo' | 'companyName' | 'leading' | 'companyProfile' | 'labels' | 'companyPhone' | 'companySite' | 'cardPositive' | 'cardBack'

/** What has to be mended first. What can't be changed here is said of the whole form. */
export function settingsFault({ shop, details }: ShopSettings, username: string): string | { [Name in Field]?: string } | undefined {
  const { companyName, companyProfile, companyPhone, leadingTel } = shop
  if (!shop.companyLogo) return { companyLogo: '商家Logo不能为空！' }
  if (!companyName.trim()) return { companyName: '商家名称不能为空！' }
  if (getStrlengthB(companyName) > 64) return { companyName: '商家名称不能超过64个字符长度！' }
  if (getStrlengthB(shop.leading) > 200) return { leading: '经营者不能超过200个字符长度！' }
  if (!companyProfile.trim()) return { companyProfile: '商家介绍不能为空！' }
  if (getStrlengthB(companyProfile) > longestProfile) return { companyProfile: `商家介绍不能超过${longestProfile}个字符长度！` }
  if (!shop.labels.some(label => label.trim())) return { labels: '商家标签不能为空！' }
  if (shop.labels.some(label => getStrlengthB(label) > 250)) return { labels: '商家标签不能超过250个字符长度！' }
  if (companyPhone.length > 13) return { companyPhone: '商户电话不能超过13位！' }
  if (companyPhone.trim() && !isTel(companyPhone)) return { companyPhone: '商户电话不正确！' }
  if (!leadingTel) return '商户绑定手机号不能为空！'
  if (leadingTel.length > 11) return '商户绑定手机号不能超过11位！'
  if (!isMobilePhone(leadingTel)) return '商户绑定手机号不正确！'
  if (getStrlengthB(shop.companySite) > 250) return { companySite: '详细地址不能超过250个字符长度！' }
  if (!details.code) return '统一社会信用代码不能为空！'
  if (getStrlengthB(details.code) > 50) return '统一社会信用代码不能超过50个字符长度！'
  if (!details.cardPositive) return { cardPositive: '身份证正面照不能为空！' }
  if (!details.cardBack) return { cardBack: '身份证反面照不能为空！' }
  if (getStrlengthB(username) > 64) return '商家后台登录名不能超过64个字符长度！'
}
