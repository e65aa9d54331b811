import { isMobilePhone, isTel } from '@/core/checks'
import { getSysRelativeImgUrl } from '@/core/pictures'
import { strLeft } from '@/core/text'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, pathsOf, type RawRow } from '@/services/rows'
import type { CompanyAllInfo } from '@/services/merchant/shopRecords'
import {
  detailsOf,
  detailsRowOf,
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

/** The records that go back. Where money goes and who confirms refunds is left out: that takes a code, and another phone may have changed it. */
export function shopRowOf({
  wxWithdrawClientUserId: _wechat,
  alipayWithdrawClientUserId: _alipay,
  refundPhone: _phone,
  ...shop
}: ShopSettings['shop']) {
  return {
    ...profileRowOf(shop),
    shop_qrcode: getSysRelativeImgUrl(shop.shop_qrcode),
    photos: shop.photos.map(getSysRelativeImgUrl).join(),
  }
}

const rowsOf = ({ shop, details }: ShopSettings): RawRow[] => [shopRowOf(shop), detailsRowOf(details)]
/** What would be lost if it were left now, to compare. */
export const unsavedIn = (settings: ShopSettings) => JSON.stringify(rowsOf(settings))
/** The two records to save: what was changed here, over how they are by now. Another phone may have changed the rest. */
export function changedOver(now: ShopSettings, { settings, stored }: { settings: ShopSettings; stored: string }): RawRow[] {
  const before: RawRow[] = JSON.parse(stored)
  const changes = rowsOf(settings).map((row, at) => Object.entries(row).filter(([name, value]) => value !== before[at][name]))
  return rowsOf(now).map((row, at) => ({ ...row, ...Object.fromEntries(changes[at]) }))
}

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
