import { useDraft } from '@/components/forms/draft'
import { goback } from '@/core/navigation'
import { decoded, isOurAddress } from '@/core/urls'
import { isWebAddress } from '@/platform/outside'
import { personIDTypeList } from '@/services/choices'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { WxJJData, WxJJStat, WxSectionData, WxSectionName } from '@/services/merchant/wxApplication'
import type { RawRow } from '@/services/rows'
import { storedText } from '../stored'
import type { Submitted } from '../submission'

export interface WxDraft extends Submitted {
  application: WxJJData
  /** Why it was refused: what has to be mended. */
  reasons: string[]
  /** New photos that were not read before their section was left. */
  unread?: string[]
  /** It was sent, and how the server has it since is not known yet. */
  isSent?: boolean
}

/** Without a licence. */
export const isMicro = ({ organization_type }: WxJJData) => organization_type === '2401'
export const needsLicence = ({ organization_type }: WxJJData) => !['2401', '2500'].includes(organization_type)

/** The application on all of its pages. */
export const useWxDraft = (options?: Parameters<typeof useDraft<'wxApplication'>>[1]) =>
  useDraft('wxApplication', { ...options, blank: () => ({ application: MerchantApi.initWXJJDataInfo(), reasons: [] }) })

/** The part of the application that a page is about. What is typed there stays, whichever way the page is left. */
export function useWxSection<Name extends WxSectionName>(name: Name) {
  const { record } = useWxDraft()
  // Without one the page leads back.
  const application = record.value?.application ?? MerchantApi.initWXJJDataInfo()
  if (record.value) record.value.unread ??= []
  const unread = record.value?.unread ?? []
  return { application, data: application[name].data as WxSectionData[Name], unread, done: () => void goback() }
}

/** The legal person, where he manages the account himself, is known from his own section. */
export function takeOwner({ contact_info, id_card_info }: WxJJData) {
  const [admin, owner] = [contact_info.data, id_card_info.data]
  if (admin.contact_type !== '65') return
  admin.contact_name = owner.id_card_name || admin.contact_name
  admin.contact_id_card_number = owner.id_card_number
  admin.contact_id_doc_type = owner.id_doc_type || personIDTypeList[0].value
}

/** Somebody else is to manage the account: the name and the number of the person before him are taken out. */
export function chooseAdmin(application: WxJJData, contact_type: string) {
  const admin = application.contact_info.data
  if (admin.contact_type === contact_type) return
  const [{ value: contact_id_doc_type }] = personIDTypeList
  Object.assign(admin, { contact_type, contact_name: '', contact_id_card_number: '', contact_id_doc_type })
  takeOwner(application)
}

export const documentType = (code: string) => personIDTypeList.find(({ value }) => value === code)

// ---- How far it is ----

/** What WeChat calls each stage: 0 can be filled in, 1 is looked through, 2 refused, 3 done, 10 waits for a signature. */
const stages: Record<string, number | undefined> = {
  '': 0,
  FROZEN: 0,
  CANCELED: 0,
  CHECKING: 1,
  ACCOUNT_NEED_VERIFY: 1,
  AUDITING: 1,
  REJECTED: 2,
  FINISH: 3,
  NEED_SIGN: 10,
}
export const stageOf = (status: number, applymentState: string, isKnown: boolean) =>
  isKnown && status ? (stages[applymentState] ?? status) : status

/**
 * What WeChat has refused at once can be kept by the server all the same, and is corrected there: what was typed stays, and is sent again
 * under the numbers that it has there.
 */
export function goOnFrom(draft: WxDraft, now: WxJJStat) {
  if (!draft.isSent) return
  draft.isSent = false
  const kept = now.application
  if (!kept || ![0, 2].includes(stageOf(now.status, now.applymentState, true))) return
  delete draft.unanswered
  const { application } = draft
  Object.assign(application, { id: kept.id, out_request_no: kept.out_request_no })
  for (const name of MerchantApi.wxSections) application[name].data.id = kept[name].data.id
  draft.stored = storedText(kept)
  draft.reasons = reasonsOf(now)
}

/** A reason that names its field otherwise is shown as it came. */
function reasonOf(told: unknown): string {
  const { fieldName, rejectReason } = { ...(told as RawRow) }
  if (fieldName && rejectReason) return `${String(fieldName)}：${String(rejectReason)}`
  return typeof told === 'string' ? told : JSON.stringify(told)
}
/** Why it was refused: a text, or a reason for each field. */
export function reasonsIn(text: string): string[] {
  try {
    const told = JSON.parse(text) as unknown
    if (!Array.isArray(told)) return [typeof told === 'string' ? told : text]
    return told.map(reasonOf)
  } catch {
    return text ? [text] : []
  }
}
export const reasonsOf = ({ errorMsg }: WxJJStat) => reasonsIn(errorMsg ? JSON.stringify(errorMsg) : '')
/** Contracts are signed on pages of WeChat; the local server has a page of its own for it. */
export const isSigningPage = (address: string) =>
  isWebAddress(address) && (isOurAddress(address) || /(^|\.)weixin\.qq\.com$/.test(new URL(address, location.href).host))
/** An address can arrive encoded once or twice. */
export const addressIn = (text: string) => (/^https?:/i.test(text) ? text : decoded(text))
