import { ask, takeFrom, toastFailure } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { getSysImgUrl } from '@/core/pictures'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { YsMerchantApply } from '@/services/merchant/ysApplication'
import { fields, type RawRow } from '@/services/rows'
import { isAsStored, storedText } from '../stored'
import type { Submitted } from '../submission'
import type { ProofPicture } from './settlement'

/** Papers that the shop has given to the platform already. They belong to its own record. */
export interface ShopPapers {
  busLicenseSrc: string
  legalIDFrontSrc: string
  legalIDBackSrc: string
}
export interface YsDraft extends Submitted {
  application: YsMerchantApply
  papers: ShopPapers
  /** Those of them that were taken for this application. The shop's own record can have refused them. */
  taken?: Partial<ShopPapers>
  /** Who runs the shop, as it has told the platform. */
  leading?: string
  /** What has been typed in each section and not been saved yet. */
  typed?: { [Section in YsSection]?: object }
}

/** What a section has changed. */
export interface SectionEvents {
  save: [parts: Partial<YsMerchantApply>, papers?: Partial<ShopPapers>]
  back: []
}

/** The place of a business by its codes, from the province down. */
export const codesIn = ({ busProviceCode, busCityCode, busAreaCode }: YsMerchantApply['busInfo']) =>
  [busProviceCode, busCityCode, busAreaCode].filter(Boolean)
export const placeOf = ([busProviceCode = '', busCityCode = '', busAreaCode = '']: readonly string[]) => ({
  busProviceCode,
  busCityCode,
  busAreaCode,
})

/** Without a licence: no section for one, and photos of the home in place of those of the shop. */
export const isMicro = ({ custInfo }: YsMerchantApply) => custInfo.mercType === 2

// ---- What is still missing ----

const isFilled = <Data extends object>(data: Data, names: readonly (keyof Data)[]) => names.every(name => data[name])

const cardPictures = ['cardFrontUrl', 'cardBackUrl'] as const
/** What proves whose account it is. */
export const settlementPictures: Record<string, readonly ProofPicture[]> = {
  public: ['publicLicenseUrl'],
  private_crp: cardPictures,
  private_noncrp: [...cardPictures, 'authIdFrontUrl', 'authIdBackUrl', 'authLetterUrl', 'crpHoldAuthUrl'],
}

const isComplete = {
  custInfo: (application: YsMerchantApply) =>
    isFilled(application.custInfo, ['mercType', 'mercName', 'mercShortName', 'mccCd', 'contactMail', 'cusMgrNm']) &&
    (!isMicro(application) || isFilled(application.busInfo, ['busProviceCode', 'busCityCode', 'busAddr'])),
  crpInfo: ({ crpInfo }: YsMerchantApply) => isFilled(crpInfo, ['crpNm', 'crpCertNo', 'certBgn', 'certExpire', 'crpPhone']),
  busInfo: (application: YsMerchantApply) =>
    !isMicro(application) &&
    isFilled(application.busInfo, ['busLicNo', 'busNm', 'busCertBgn', 'busCertExpire', 'busProviceCode', 'busCityCode', 'busAddr']),
  stlAccInfo({ stlAccInfo, imgInfo, crpInfo }: YsMerchantApply) {
    const pictures = settlementPictures[stlAccInfo.settleType]
    if (!pictures) return false
    const isOthers = stlAccInfo.settleType === 'private_noncrp'
    return (
      isFilled(stlAccInfo, ['stlAccNm', 'stlAccNo', 'bankSubCode', 'bankName']) &&
      isFilled(imgInfo, pictures) &&
      (!isOthers || (isFilled(stlAccInfo, ['bankMobile', 'openCertNo', 'standbyStlAccInfo']) && Boolean(crpInfo.authInfo)))
    )
  },
  imgInfo: (application: YsMerchantApply) =>
    isFilled(application.imgInfo, ['shopSignUrl', 'businessPlaceUrl', 'cashierDesktopUrl']) &&
    (!isMicro(application) || Boolean(application.imgInfo.evidenceUrl)),
}
export type YsSection = keyof typeof isComplete

export const isSet = (section: YsSection, application: YsMerchantApply) => isComplete[section](application)
const sectionsOf = (application: YsMerchantApply) =>
  (Object.keys(isComplete) as YsSection[]).filter(section => section !== 'busInfo' || !isMicro(application))
/** How much is done, of 100. A section with something typed and not saved isn't done. */
export function allPercent(application: YsMerchantApply, typed: YsDraft['typed'] = {}): number {
  const sections = sectionsOf(application)
  return (sections.filter(section => !typed[section] && isSet(section, application)).length * 100) / sections.length
}

// ---- Where it begins ----

/** What the shop has told the platform need not be typed again. */
function takeOver({ custInfo, crpInfo, imgInfo }: YsMerchantApply, company: RawRow, details: RawRow) {
  const type = getDBColInt(details.subjectType) === 1 ? 3 : 4
  custInfo.mercType ||= getDBColInt(details.id) > 0 ? type : 0
  custInfo.mercShortName ||= getDBColStr(company.companyName)
  crpInfo.crpNm ||= getDBColStr(company.leading)
  const pictures = fields(details, ['shop_sign_url', 'business_place_url', 'cashier_desktop_url'], path => getSysImgUrl(getDBColStr(path)))
  imgInfo.shopSignUrl ||= pictures.shop_sign_url
  imgInfo.businessPlaceUrl ||= pictures.business_place_url
  imgInfo.cashierDesktopUrl ||= pictures.cashier_desktop_url
}

/** As the server has it. Where it is signed can be told anew each time, and doesn't belong to what is filled in. */
export const readYsApplication = (companyId: number) =>
  takeFrom(
    ask(MerchantApi.getYSMerchantApply, { companyId }),
    known => known && { ...known, companyId: known.companyId || companyId, singleLink: '' },
  )

/** The application of a shop as the server has it, with what has been typed since (`held`), or a new one. */
export async function loadYsApplication(companyId: number, held?: YsDraft): Promise<Outcome<YsDraft>> {
  const [{ data: known = null, failure }, shop] = await Promise.all([
    readYsApplication(companyId),
    ask(MerchantApi.getCompanyAllInfoList, { id: companyId }),
  ])
  // A refusal says that there is none yet. It can have other reasons, so what was typed stays all the same.
  if (failure && !failure.refused) return { failure }
  if (shop.failure) toastFailure(shop.failure, '获取公司信息失败！')

  const stored = failure && held ? held.stored : storedText(known)
  const isGoingOn = held && (failure || isAsStored(known, held.stored))
  const application = isGoingOn ? held.application : (known ?? MerchantApi.newYSMerchantApply(companyId))
  const { companyMsg = {}, companyMsgInfo = {} } = shop.data ?? {}
  if (!application.id && shop.data) takeOver(application, companyMsg, companyMsgInfo)
  const { license, cardPositive, cardBack } = fields(companyMsgInfo, ['license', 'cardPositive', 'cardBack'], path =>
    getSysImgUrl(getDBColStr(path)),
  )
  const ofShop = { busLicenseSrc: license, legalIDFrontSrc: cardPositive, legalIDBackSrc: cardBack }
  const { taken, typed } = isGoingOn ? held : {}
  const papers = { ...(shop.data || !held ? ofShop : held.papers), ...taken }
  const leading = shop.data ? getDBColStr(companyMsg.leading) : held?.leading
  return { data: { application, papers, taken, leading, stored, typed } }
}

/** As it is sent. The identity card of the legal person is the one that the shop shows now: he may have a new one since. */
export function submittedOf({ application, papers }: YsDraft): YsMerchantApply {
  const { imgInfo } = application
  const card = {
    crpFrontUrl: papers.legalIDFrontSrc || imgInfo.crpFrontUrl,
    crpBackUrl: papers.legalIDBackSrc || imgInfo.crpBackUrl,
  }
  return { ...application, imgInfo: { ...imgInfo, ...card } }
}
