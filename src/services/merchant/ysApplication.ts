import { broughtData, ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import { formatDateToYYYYMMDD, formatYYYYMMDDToDate } from '@/core/writtenDates'
import { getSysImgUrl, getSysRelativeImgUrl } from '@/core/pictures'
import { getDBColInt, getDBColStr, idOf, replaceEmptyStrByNull } from '@/core/values'
import { regionsOnWay } from '../location/regions'
import { fields, type ListBody, listOf, type RawRow } from '../rows'

// ---- The application for an account at Yinsheng Pay ----

const dates = {
  crpInfo: ['certBgn', 'certExpire'],
  busInfo: ['busCertBgn', 'busCertExpire'],
} as const
const pictures = [
  'publicLicenseUrl',
  'crpFrontUrl',
  'crpBackUrl',
  'cardFrontUrl',
  'cardBackUrl',
  'authIdFrontUrl',
  'authIdBackUrl',
  'authLetterUrl',
  'crpHoldAuthUrl',
  'authCardFrontUrl',
  'shopSignUrl',
  'businessPlaceUrl',
  'cashierDesktopUrl',
] as const

const dateOf = (value: unknown) => formatYYYYMMDDToDate(getDBColStr(value), '.')
/** A paper can be good for ever. */
const dateBody = (text: string) => formatDateToYYYYMMDD(text === '长期' ? '29991231' : text)

const part = <Name extends string>(row: unknown, names: readonly Name[]) => {
  const record = { ...(row as RawRow | null) }
  return { ...fields(record, ['id', 'applyId'], idOf), ...fields(record, names, getDBColStr) }
}

/** An application for an account at Yinsheng. Dates are written as 2026.01.31, and pictures are addresses. */
export type YsMerchantApply = ReturnType<typeof applyOf>
function applyOf(row: RawRow) {
  const { crpInfo, busInfo, picInfo } = row as Record<string, RawRow | null>
  const status = getDBColInt(row.status)
  return {
    id: idOf(row.id),
    ...fields(row, ['companyId', 'delFlag'], getDBColInt),
    /** 0 to 3 while the platform looks at it itself, and gives a reason of its own. */
    status,
    rejectReason: getDBColStr(status <= 3 ? row.rejectReasonQzv : row.rejectReason),
    /** Where the contract is signed. */
    singleLink: getDBColStr((row.auditResult as RawRow | null | undefined)?.singleLink),
    custInfo: {
      id: idOf(row.id),
      /** 4 a company, 3 a sole trader, 2 without a licence. */
      mercType: getDBColInt(row.mercType),
      ...fields(row, ['mercName', 'mercShortName', 'mccCd', 'contactMail', 'cusMgrNm'], getDBColStr),
    },
    crpInfo: {
      ...part(crpInfo, ['crpNm', 'crpCertNo', 'crpPhone', 'actContrInfo', 'authInfo', 'bnfList']),
      ...fields(crpInfo ?? {}, dates.crpInfo, dateOf),
    },
    busInfo: {
      ...part(busInfo, ['busLicNo', 'busNm', 'busProviceCode', 'busCityCode', 'busAreaCode', 'busAddr']),
      ...fields(busInfo ?? {}, dates.busInfo, dateOf),
    },
    stlAccInfo: part(row.stlInfo, [
      'settleType',
      'isUncrpSett',
      'stlAccType',
      'stlAccNo',
      'stlAccNm',
      'bankName',
      'bankSubCode',
      'bankProvince',
      'bankCity',
      'bankMobile',
      'openCertNo',
      'standbyStlAccInfo',
    ]),
    imgInfo: {
      /** The pages of a lease, as paths joined by commas. */
      ...part(picInfo, ['evidenceUrl']),
      ...fields(picInfo ?? {}, pictures, path => getSysImgUrl(getDBColStr(path))),
    },
  }
}
/** Of a shop that has none yet. */
export const newYSMerchantApply = (companyId: number) => applyOf({ companyId })

const requestOf = ({ companyId, custInfo, crpInfo, busInfo, stlAccInfo, imgInfo }: YsMerchantApply) => ({
  applyInfo: { ...custInfo, companyId, status: 0 },
  crpInfo: { ...crpInfo, ...fields(crpInfo, dates.crpInfo, date => dateBody(String(date))), crpCertType: '00' },
  busInfo: {
    ...busInfo,
    ...fields(busInfo, dates.busInfo, date => dateBody(String(date))),
    busCertType: custInfo.mercType === 2 ? '' : '19',
  },
  stlInfo: { ...stlAccInfo },
  picInfo: { ...imgInfo, ...fields(imgInfo, pictures, path => getSysRelativeImgUrl(String(path))) },
})

/** Nothing when the shop `companyId` has not applied. */
export const getYSMerchantApply = restCall('getYSMerchantApply', {
  path: 'ys/merchant/apply/selectWithSubTables/{companyId}',
  label: '银盛商户进件信息获取',
  answer: ({ data }: { data: RawRow | null }) => data && applyOf(data),
})
const sending = <Name extends string, Path extends string>(name: Name, path: Path, label: string) => {
  const operation = restCall(name, {
    path: `ys/merchant/apply/${path}`,
    label,
    record: sent<ReturnType<typeof requestOf>>(),
    success: code => code === 0,
    answer: () => true,
  })
  return ownCall(name, (application: YsMerchantApply) => ask(operation, replaceEmptyStrByNull(requestOf(application))))
}
/** The first time. From then on it has an id, and is only changed. */
export const addYSMerchantApply = /* @__PURE__ */ sending('addYSMerchantApply', 'save', '银盛商户进件信息添加')
export const updateYSMerchantApply = /* @__PURE__ */ sending('updateYSMerchantApply', 'update', '银盛商户进件信息修改')

// ---- What can be chosen in it ----

/** Kinds of business in their groups, for a company (`mccType` 2), a sole trader (1) or somebody without a licence (3). */
export const getYSMccList = restCall('getYSMccList', {
  path: 'ys/merchant/apply/mcc',
  label: '获取行业类别',
  success: broughtData,
  answer: ({ data }: { data: RawRow | null }) =>
    Object.entries(data ?? {})
      .filter(([, kinds]) => Array.isArray(kinds))
      .map(([name, kinds]) => ({ name, list: listOf(kinds).map(kind => fields(kind, ['mccCd', 'mercClsNm'], getDBColStr)) })),
})

export interface YsRegionNode extends Record<'cityCode' | 'cityName' | 'pinyin', string> {
  /** 1 a province, 2 a city, 3 a district. */
  level: number
  children: YsRegionNode[]
}
const regionOf = (row: RawRow): YsRegionNode => ({
  ...fields(row, ['cityCode', 'cityName', 'pinyin'], getDBColStr),
  level: getDBColInt(row.level),
  children: listOf(row.children).map(regionOf),
})
export const getYSAreaList = restCall('getYSAreaList', {
  path: 'ys/merchant/apply/getAreaInfoList',
  label: '获取省市区',
  success: broughtData,
  answer: ({ data }: ListBody) => listOf(data).map(regionOf),
})
/** The regions that a stored code names, such as "44-4403-440305", from the province down. */
export const getSelCodeListByCurPCACode = (code: string, regions: readonly YsRegionNode[]) =>
  regionsOnWay(code.split('-'), regions, ({ cityCode }, part) => cityCode === part)
/** Branches, by `provinceCode`, `cityCode` and a part of their name (`bankName`). */
export const getYSBankList = restCall('getYSBankList', {
  path: 'ys/merchant/apply/getBankInfoList',
  label: '获取银行列表',
  success: broughtData,
  answer: ({ data }: ListBody) => listOf(data).map(row => fields(row, ['bankCode', 'bankName'], getDBColStr)),
})
