import { isMobilePhone, isTel } from '@/core/checks'
import { getDateTimeStr } from '@/core/dates'
import { encryptByMD5 } from '@/core/signing'
import { getDBColInt, getDBColStr } from '@/core/values'
import {
  detailsOf,
  detailsRowOf,
  labelsFault,
  missing,
  profileOf,
  profileRowOf,
  phoneFault,
  shopPhotos,
  textFault,
} from '@/merchant/shop/shopRecord'
import { fields } from '@/services/rows'
import type { CompanyType } from '@/services/shops/shop'
import type { CompanyAllInfo } from '@/services/merchant/shopRecords'

/** What an applicant for a shop fills in. His password is not part of it: nothing keeps that. */
export type Entry = ReturnType<typeof entryOf>
export const entryOf = ({ companyMsg, companyMsgInfo, guser }: CompanyAllInfo) => ({
  shop: {
    ...profileOf(companyMsg),
    /** Its line of business, then the one above that. */
    typeids: getDBColStr(companyMsg.typeids),
    // A shop of a chain names its head store, unless it is that itself.
    ...fields(companyMsg, ['chainType', 'chainPid'], getDBColInt),
  },
  details: detailsOf(companyMsgInfo),
  login: { id: getDBColInt(guser.id), username: getDBColStr(guser.username) },
})
export function newEntry(): Entry {
  const { shop, ...rest } = entryOf({ companyMsg: {}, companyMsgInfo: {}, guser: {} })
  return { ...rest, shop: { ...shop, setupTime: getDateTimeStr(new Date(), '-') } }
}

// ---- Lines of business ----

/** Those that have no others below them, in the order of the tree. */
export function industriesOf(types: readonly CompanyType[], parent = 0): CompanyType[] {
  const below = types.filter(({ id, parentid }) => parentid === parent && id !== parent).sort((a, b) => a.sort - b.sort)
  return below.flatMap(type => (types.some(({ parentid }) => parentid === type.id) ? industriesOf(types, type.id) : type))
}
export const typeidsOf = ({ id, parentid }: CompanyType) => (parentid > 0 ? `${id},${parentid}` : String(id))

// ---- The password ----

/** `stored` is the digest of the password that the applicant has chosen before. It stays while he types no other. */
interface Password {
  typed: string
  again: string
  stored: string
}
const isNew = ({ typed, again, stored }: Password) => Boolean(typed || again || !stored)
function passwordFaults(password: Password) {
  if (!isNew(password)) return {}
  const [typed, again] = [password.typed.trim(), password.again.trim()]
  const isWellFormed = /^[A-Za-z0-9]{6,11}$/.test(typed)
  return {
    typed: missing('商家后台登录密码', typed) ?? (again && !isWellFormed ? '密码必须为数字或字母,长度为6~11位！' : undefined),
    again: missing('确认密码', again) ?? (again === typed ? undefined : '确认密码不一致！'),
  }
}

// ---- What is missing, and what is sent ----

/** What is wrong with each answer, in the order in which the user hears of it. */
export const entryFaults = ({ shop, details, login }: Entry, password: Password) => ({
  typeids: missing('所属行业', shop.typeids),
  companyName: textFault('companyName', shop.companyName),
  companyLogo: missing('商家Logo', shop.companyLogo),
  companyPhone: phoneFault('商户电话', shop.companyPhone, 13, isTel, '应为“XXXX-XXXXXXX”或正确手机格式'),
  hours: shop.hours.every(Boolean) ? undefined : missing('营业时间', ''),
  region: missing('营业场所', shop.province + shop.city + shop.area),
  companySite: textFault('companySite', shop.companySite),
  leading: textFault('leading', shop.leading),
  leadingTel: phoneFault('法人手机号', shop.leadingTel, 11, isMobilePhone),
  labels: labelsFault(shop.labels),
  companyProfile: textFault('companyProfile', shop.companyProfile),
  code: textFault('code', details.code),
  cardPositive: missing('身份证正面照', details.cardPositive),
  cardBack: missing('身份证反面照', details.cardBack),
  license: missing('营业执照', details.license),
  hygienic_license: missing('食品/卫生许可证', details.hygienic_license),
  username: textFault('username', login.username),
  typed: undefined as string | undefined,
  again: undefined as string | undefined,
  ...passwordFaults(password),
})
export type EntryField = keyof ReturnType<typeof entryFaults>

/** An application that was sent before is looked through anew. */
export function recordOf({ shop, details, login }: Entry, password: Password): CompanyAllInfo {
  const companyMsgInfo = detailsRowOf(details)
  const photos = shopPhotos.map(photo => companyMsgInfo[photo]).filter(Boolean)
  return {
    companyMsg: { ...profileRowOf(shop), photos: photos.join(), ...(shop.id > 0 && { state: 0 }) },
    companyMsgInfo,
    guser: { ...login, password: isNew(password) ? encryptByMD5(password.typed.trim()) : password.stored },
  }
}
