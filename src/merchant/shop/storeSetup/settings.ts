import { laidOver } from '@/components/forms/editing'
import { isMobilePhone, isTel } from '@/core/checks'
import { getSysRelativeImgUrl } from '@/core/pictures'
import { strLeft } from '@/core/text'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, pathsOf, type RawRow } from '@/services/rows'
import type { CompanyAllInfo } from '@/services/merchant/shopRecords'
import {
  detailsOf,
  firstFault,
  labelsFault,
  longestProfile,
  missing,
  phoneFault,
  profileOf,
  profileRowOf,
  textFault,
  tooLong,
} from '../shopRecord'

/** Everything that a merchant sees of his own shop. */
export type ShopSettings = NonNullable<ReturnType<typeof settingsOf>>

const shopOf = (row: RawRow) => ({
  ...profileOf(row),
  state: getDBColInt(row.state), // 1: its papers have been reviewed.
  ...fields(row, ['shop_qrcode', 'refundPhone', 'wxWithdrawClientUserId', 'alipayWithdrawClientUserId'], getDBColStr),
  photos: pathsOf(row.photos),
  companyProfile: strLeft(getDBColStr(row.companyProfile), longestProfile),
})
export const settingsOf = ({ companyMsg, companyMsgInfo }: CompanyAllInfo) =>
  getDBColInt(companyMsg.id) > 0
    ? { shop: shopOf(companyMsg), details: { ...detailsOf(companyMsgInfo), other: getDBColStr(companyMsgInfo.other) } }
    : null

/** What is saved here. Where money goes and who confirms refunds takes a code, and is saved by that. */
export function ownSettings({ shop, details }: ShopSettings) {
  const { wxWithdrawClientUserId: _wechat, alipayWithdrawClientUserId: _alipay, refundPhone: _phone, ...own } = shop
  return { shop: own, details }
}
const regionOf = ({ shop: { province, city, area } }: ShopSettings) => ({ province, city, area })
/** Lays the merchant's changes over the shop as it is by now. Its region is one choice: a city belongs to its province. */
export function settingsOver(now: ShopSettings, mine: ShopSettings, before: ShopSettings): ShopSettings {
  const { shop, details } = laidOver(now, mine, before)
  const isMoved = JSON.stringify(regionOf(mine)) !== JSON.stringify(regionOf(before))
  return { shop: { ...shop, ...regionOf(isMoved ? mine : now) }, details }
}
/** The shop's record as it goes back. */
export const shopRowOf = (shop: ReturnType<typeof ownSettings>['shop']) => ({
  ...profileRowOf(shop),
  shop_qrcode: getSysRelativeImgUrl(shop.shop_qrcode),
  photos: shop.photos.map(getSysRelativeImgUrl).join(),
})

/** What has to be mended first. Some of it can't be changed here, and is said all the same. */
export function settingsFault({ shop, details }: ShopSettings, username: string) {
  const { companyPhone, leadingTel } = shop
  return firstFault({
    companyLogo: missing('商家Logo', shop.companyLogo),
    companyName: textFault('companyName', shop.companyName),
    leading: tooLong('leading', shop.leading),
    companyProfile: textFault('companyProfile', shop.companyProfile),
    labels: labelsFault(shop.labels),
    companyPhone: companyPhone ? phoneFault('商户电话', companyPhone, 13, isTel) : undefined,
    leadingTel: phoneFault('商户绑定手机号', leadingTel, 11, isMobilePhone),
    companySite: tooLong('companySite', shop.companySite),
    code: textFault('code', details.code),
    cardPositive: missing('身份证正面照', details.cardPositive),
    cardBack: missing('身份证反面照', details.cardBack),
    username: tooLong('username', username),
  })
}
