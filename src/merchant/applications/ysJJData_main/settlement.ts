import { fields } from '@/services/rows'
import type { YsMerchantApply } from '@/services/merchant/ysApplication'
import { periodIn, periodText } from '../validity'

/** Where the money goes: `stlAccType` is what the account is, and the holder is known already, unless it is somebody else. */
export const settleTypes = [
  { value: 'public', text: '对公结算', isUncrpSett: 'N', stlAccType: '21' },
  { value: 'private_crp', text: '对私结算（法人）', isUncrpSett: 'N', stlAccType: '11' },
  { value: 'private_noncrp', text: '对私结算（非法人）', isUncrpSett: 'Y', stlAccType: '11' },
] as const

export const holderOf = ({ custInfo, crpInfo }: YsMerchantApply, settleType: string) =>
  ({ public: custInfo.mercName, private_crp: crpInfo.crpNm })[settleType] ?? ''

/** With parts of it changed. An account whose holder was only taken over from the names there follows them. */
export function changed(application: YsMerchantApply, parts: Partial<YsMerchantApply>): YsMerchantApply {
  const { stlAccNm, settleType } = application.stlAccInfo
  const now = { ...application, ...parts }
  const isTakenOver = !parts.stlAccInfo && stlAccNm !== '' && stlAccNm === holderOf(application, settleType)
  return isTakenOver ? { ...now, stlAccInfo: { ...now.stlAccInfo, stlAccNm: holderOf(now, settleType) } } : now
}

function recordIn(text: string): Record<string, string | undefined> {
  try {
    return { ...(JSON.parse(text) as object | null) }
  } catch {
    return {}
  }
}

/** All that the section asks for: the account, and who else may have it, with the period of his identity card as one text. */
export type Settlement = ReturnType<typeof settlementOf>
export function settlementOf(application: YsMerchantApply) {
  const { stlAccInfo, crpInfo } = application
  const isOthers = stlAccInfo.settleType === 'private_noncrp'
  const { name = '', certNo = '', certBgn = '', certExpire = '' } = isOthers ? recordIn(crpInfo.authInfo) : {}
  const standby = isOthers ? recordIn(stlAccInfo.standbyStlAccInfo) : {}
  const holder = stlAccInfo.id ? '' : holderOf(application, stlAccInfo.settleType || 'public')
  return {
    ...stlAccInfo,
    stlAccNo: stlAccInfo.stlAccNo || standby.stlAccNo || '',
    stlAccNm: stlAccInfo.stlAccNm || standby.stlAccNm || holder,
    bankSubCode: stlAccInfo.bankSubCode || standby.bankSubCode || '',
    bankProvince: standby.bankProvince || stlAccInfo.bankProvince,
    bankCity: standby.bankCity || stlAccInfo.bankCity,
    name,
    certNo,
    period: periodText(certBgn, certExpire),
  }
}

/** Another type has another account, other proofs and nobody else. */
export const emptied = {
  stlAccNo: '',
  bankName: '',
  bankSubCode: '',
  bankProvince: '',
  bankCity: '',
  bankMobile: '',
  openCertNo: '',
  standbyStlAccInfo: '',
  name: '',
  certNo: '',
  period: '',
}
export const emptiedPictures = {
  publicLicenseUrl: '',
  cardFrontUrl: '',
  cardBackUrl: '',
  authIdFrontUrl: '',
  authIdBackUrl: '',
  crpHoldAuthUrl: '',
  authLetterUrl: '',
  authCardFrontUrl: '',
}

export type ProofPicture = keyof typeof emptiedPictures
export const picturesOf = ({ imgInfo }: YsMerchantApply): Record<ProofPicture, string> =>
  fields(imgInfo, Object.keys(emptiedPictures) as ProofPicture[], String)

/** What becomes of it in the application. */
export function partsOf({ crpInfo }: YsMerchantApply, { name, certNo, period, ...account }: Settlement): Partial<YsMerchantApply> {
  const { isUncrpSett, stlAccType } = settleTypes.find(({ value }) => value === account.settleType)!
  const stlAccInfo = { ...account, isUncrpSett, stlAccType, standbyStlAccInfo: '', openCertNo: '' }
  if (account.settleType !== 'private_noncrp') return { stlAccInfo }

  const { stlAccNo, stlAccNm, bankSubCode, bankProvince, bankCity } = account
  const standby = { stlAccType, stlAccNo, stlAccNm, bankSubCode, bankProvince, bankCity }
  const [certBgn, end] = periodIn(period) ?? ['', '']
  const person = { name, certType: '00', certNo, certBgn, certExpire: end === '长期' ? '29991231' : end }
  return {
    stlAccInfo: { ...stlAccInfo, standbyStlAccInfo: JSON.stringify(standby), openCertNo: certNo },
    crpInfo: { ...crpInfo, authInfo: JSON.stringify(person) },
  }
}
