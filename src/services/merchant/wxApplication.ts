import { clsCall, dataOf, ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import { getSysImgUrl } from '@/core/pictures'
import { getDBColInt, getDBColStr, type Id, idOf, replaceEmptyStrByNull } from '@/core/values'
import { wxJJOrgTypeList } from '../choices'
import { fields, type ListBody, listOf, type RawRow } from '../rows'

// ---- The application for an account at WeChat Pay, as it is filled in ----

/** What each section holds beside its `id`. A name that ends in "Src" is the address of the picture whose WeChat id has the name before it. */
const texts = {
  business_license_info: [
    'business_license_copy',
    'business_license_copySrc',
    'business_license_number',
    'merchant_name',
    'legal_person',
    'company_address',
    'business_time',
  ],
  id_card_info: [
    'id_card_copy',
    'id_card_copySrc',
    'id_card_national',
    'id_card_nationalSrc',
    'id_card_name',
    'id_card_number',
    'id_card_address',
    'id_card_valid_time_begin',
    'id_card_valid_time',
  ],
  account_info: [
    'bank_account_type',
    'account_bank',
    'account_name',
    'bank_address_code',
    'bcCityCode',
    'bank_branch_id',
    'bank_name',
    'account_number',
  ],
  contact_info: [
    'contact_type',
    'contact_name',
    'mobile_phone',
    'contact_email',
    'business_authorization_letter',
    'business_authorization_letterSrc',
    'contact_id_doc_type',
    'contact_id_card_number',
    'contact_id_doc_copy',
    'contact_id_doc_copySrc',
    'contact_id_doc_copy_back',
    'contact_id_doc_copy_backSrc',
    'contact_id_doc_period_begin',
    'contact_id_doc_period_end',
  ],
  sales_scene_info: ['store_name', 'store_url', 'store_qr_code', 'store_qr_codeSrc'],
  other_info: ['business_addition_pics', 'business_addition_picsSrc', 'business_addition_desc'],
} as const
type Texts = typeof texts
export type WxSectionName = keyof Texts
export const wxSections = Object.keys(texts) as WxSectionName[]
/** What is told elsewhere in the server's record, or can be made of the rest. */
interface More {
  business_license_info: 'business_time_begin' | 'business_time_end'
  id_card_info: 'id_doc_type'
  sales_scene_info: 'merchant_shortname'
}
export type WxSectionData = {
  [Name in WxSectionName]: { id: Id } & Record<Texts[Name][number] | (Name extends keyof More ? More[Name] : never), string>
}

/** A part of an application that is filled in by itself. */
interface JJSection<Data> {
  /** Nothing is missing. */
  isSet: boolean
  data: Data
}
export interface WxJJData extends WxSections {
  /** 0 until the server knows it, under the number `out_request_no`. */
  id: Id
  out_request_no: string
  /** "2" a company, "4" a sole trader; "2401" and "2500" have no licence. */
  organization_type: string
  organization_typeName: string
  finance_institution: boolean
  id_holder_type: string
  id_doc_type: string
  owner: boolean
  merchant_shortname: string
}
type WxSections = { [Name in WxSectionName]: JJSection<WxSectionData[Name]> }

const hasLicence = (organizationType: string) => !['2401', '2500'].includes(organizationType)
const identityCard = 'IDENTIFICATION_TYPE_MAINLAND_IDCARD'

// ---- The same as the server has it ----

type KeyOf = (name: string) => string
const keyOf: KeyOf = name =>
  name === 'store_qr_codeSrc'
    ? 'storeQrCodeUrl'
    : name.replace(/Src$/, 'Img').replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())
/** A document that is no identity card lies in a record of its own. */
const otherDocument: Record<string, string> = {
  id_card_copy: 'idDocCopy',
  id_card_copySrc: 'idDocCopyImg',
  id_card_national: 'idDocCopyBack',
  id_card_nationalSrc: 'idDocCopyBackImg',
  id_card_name: 'idDocName',
  id_card_number: 'idDocNumber',
  id_card_address: 'idDocAddress',
  id_card_valid_time_begin: 'docPeriodBegin',
  id_card_valid_time: 'docPeriodEnd',
}

function read<Name extends WxSectionName>(name: Name, row: unknown, key = keyOf) {
  const record = { ...(row as RawRow | null) }
  const entries = texts[name].map(text => [text, getDBColStr(record[key(text)])])
  return { id: idOf(record.id), ...(Object.fromEntries(entries) as Record<Texts[Name][number], string>) }
}

/** From when until when, as the JSON text of a list. */
function periodIn(text: string): [begin: string, end: string] {
  try {
    const [begin, end] = JSON.parse(text) as unknown[]
    return [getDBColStr(begin), getDBColStr(end)]
  } catch {
    return ['', '']
  }
}

/** An application that the server has, or an empty one. */
export function initWXJJDataInfo(record?: RawRow | null): WxJJData {
  const row: RawRow = record ?? { idHolderType: 'LEGAL', owner: 1 }
  const isKnown = Boolean(record)
  const { organizationType, idDocType, merchantShortname } = fields(
    row,
    ['organizationType', 'idDocType', 'merchantShortname'],
    getDBColStr,
  )
  const isLicensed = isKnown && hasLicence(organizationType)
  const licence = read('business_license_info', isLicensed && row.businessLicenseInfo)
  const [business_time_begin, business_time_end] = periodIn(licence.business_time)
  const person =
    !isKnown || idDocType === identityCard
      ? read('id_card_info', row.idCardInfo)
      : read('id_card_info', row.idDocInfo, name => otherDocument[name])
  return {
    id: idOf(row.id),
    out_request_no: getDBColStr(row.businessCode),
    organization_type: organizationType,
    organization_typeName: wxJJOrgTypeList.find(({ value }) => value === getDBColInt(organizationType))?.text ?? '',
    finance_institution: getDBColInt(row.financeInstitution) === 1,
    id_holder_type: getDBColStr(row.idHolderType),
    id_doc_type: idDocType,
    owner: getDBColInt(row.owner) === 1,
    merchant_shortname: merchantShortname,
    business_license_info: { isSet: isLicensed, data: { ...licence, business_time_begin, business_time_end } },
    id_card_info: { isSet: isKnown, data: { ...person, id_doc_type: idDocType } },
    account_info: { isSet: isKnown, data: read('account_info', row.accountInfo) },
    contact_info: { isSet: isKnown, data: read('contact_info', row.contactInfo) },
    sales_scene_info: { isSet: isKnown, data: { ...read('sales_scene_info', row.salesSceneInfo), merchant_shortname: merchantShortname } },
    other_info: { isSet: false, data: { ...read('other_info', row), id: 0 } },
  }
}

function written<Name extends WxSectionName>(name: Name, { isSet: _, data }: WxJJData[Name], key = keyOf, left: readonly string[] = []) {
  const values: RawRow = data
  const kept = texts[name].filter(text => !left.includes(text))
  return { ...(data.id !== 0 && { id: data.id }), ...Object.fromEntries(kept.map(text => [key(text), values[text]])) }
}

/** What an agent shows of himself. For the legal person it stands elsewhere. */
const ofAgent = texts.contact_info.filter(text => text.startsWith('contact_id_'))

function requestOf(companyId: number, application: WxJJData) {
  const { id, organization_type, finance_institution, id_holder_type, owner } = application
  const { id_doc_type } = application.id_card_info.data
  const isAgent = application.contact_info.data.contact_type === '66'
  return {
    ...(id !== 0 && { id }),
    companyId,
    organizationType: organization_type,
    financeInstitution: Number(finance_institution),
    idHolderType: id_holder_type,
    idDocType: id_doc_type,
    owner: Number(owner),
    merchantShortname: application.sales_scene_info.data.merchant_shortname,
    ...written('other_info', application.other_info),
    submitFlag: '1',
    ...(hasLicence(organization_type) && {
      businessLicenseInfo: written('business_license_info', application.business_license_info),
    }),
    ...(id_doc_type === identityCard
      ? { idCardInfo: written('id_card_info', application.id_card_info) }
      : { idDocInfo: written('id_card_info', application.id_card_info, name => otherDocument[name]) }),
    accountInfo: written('account_info', application.account_info),
    contactInfo: written('contact_info', application.contact_info, keyOf, isAgent ? [] : ofAgent),
    salesSceneInfo: written('sales_scene_info', application.sales_scene_info),
  }
}
export type WxApplymentRequest = ReturnType<typeof requestOf>

// ---- Whether a section is filled in ----

const all = (data: object, names: readonly string[]) => names.every(name => getDBColStr((data as RawRow)[name]))
const isComplete: { [Name in WxSectionName]: (data: WxSectionData[Name]) => boolean } = {
  business_license_info: data => all(data, texts.business_license_info),
  id_card_info: data => all(data, [...texts.id_card_info, 'id_doc_type']),
  account_info: data => all(data, ['bank_account_type', 'account_bank', 'account_name', 'bank_address_code', 'account_number']),
  contact_info: data =>
    all(data, ['contact_type', 'contact_name', 'mobile_phone', 'contact_email', 'contact_id_card_number']) &&
    (data.contact_type !== '66' || all(data, ofAgent)),
  sales_scene_info: data =>
    all(data, ['store_name', 'merchant_shortname']) && (Boolean(data.store_url) || all(data, ['store_qr_code', 'store_qr_codeSrc'])),
  other_info: data => Boolean(data.business_addition_desc) || all(data, ['business_addition_pics', 'business_addition_picsSrc']),
}
export const getJJDataInCludeISSet2 = <Name extends WxSectionName>(
  name: Name,
  data: WxSectionData[Name],
): JJSection<WxSectionData[Name]> => ({
  isSet: isComplete[name](data),
  data,
})

// ---- Questions ----

export type WxJJStat = ReturnType<typeof statOf>
function statOf(data: RawRow | null) {
  const record = data?.applymentsInfo as RawRow | null | undefined
  return {
    status: getDBColInt(data?.status),
    /** WeChat's word for its state, and where its super administrator signs. */
    ...fields(record ?? {}, ['applymentState', 'signUrl'], getDBColStr),
    /** Why it was refused, as WeChat says it: a text, or a list with a reason for each field. */
    errorMsg: record?.errorMsg,
    application: record ? initWXJJDataInfo(record) : null,
  }
}
/** How far the application of the shop `companyId` is. `status` 0: there is none. */
export const getWXJJStat = restCall('getWXJJStat', {
  path: 'applyments/checkApplymentsStatus/{companyId}',
  method: 'POST',
  label: '获取商家微信进件状态',
  answer: ({ data }: { data: RawRow | null }) => statOf(data),
})
const submit = restCall('submitWXJJApply', {
  path: 'applyments/submitApplyments',
  label: '提交微信商户进件',
  record: sent<WxApplymentRequest>(),
  answer: dataOf<unknown>(),
})
export const submitWXJJApply = ownCall('submitWXJJApply', (companyId: number, application: WxJJData) =>
  ask(submit, replaceEmptyStrByNull(requestOf(companyId, application))),
)

/** The pictures of its papers that the shop `companyId` has given already. */
export const getCompanyMsgInfo = clsCall('getCompanyMsgInfo', {
  cls: 'main_companyMsgInfo',
  action: 'companyMsgInfoList',
  label: '获取商家关联公司信息',
  before: ['companyId'],
  answer: ({ data }: ListBody) => {
    const [row] = listOf(data)
    return row ? fields(row, ['license', 'cardPositive', 'cardBack'], path => getSysImgUrl(getDBColStr(path))) : null
  },
})
