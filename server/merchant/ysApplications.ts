/*
 * Leads a shop's application for a Yinsheng account from the first save to the open account.
 * Saving sets status 0, and each call of `decideYs` moves it on: 0, 2, 20, 31, 30, 41. On the way
 * it can fail with 3, 7, 22, 33 or 42, and all but the last can be corrected, which starts again
 * at 0. Every change of status goes through `become`, which writes it to the shop as well, so the
 * two stay equal.
 */
import { longId, nextId } from '../lists'
import { type Asked, onlyAtCounter, type Operations, refuse } from '../operation'
import { type Fields, onDesk, type YsApplication } from '../rows/applications'
import type { State } from '../state'
import { contractLink, signed } from './contracts'
import { papersOf } from './shopRecords'

const ofShop = (companyId: unknown, { ysApplications }: State) => ysApplications.find(row => row.companyId === Number(companyId))

/** The shop knows it too: customers can pay once it is done. */
function become(application: YsApplication, status: number, state: State, more: Partial<YsApplication> = {}) {
  // `more` is what goes with the new status, such as a reason or a contract.
  Object.assign(application, { status, ...more })
  const { companyId, stlInfo } = application
  // The shop must exist, as it is used without a check.
  const shop = state.shops.find(({ id }) => id === companyId)!
  shop.ysMerchantApplyStatus = status
  // Only an open account touches the shop's papers: from then on they show the bank account of the
  // application.
  if (status !== 41) return
  if (shop.business === 3) shop.business = 0
  Object.assign(papersOf(companyId, state), { bankName: stlInfo.bankName, bankAccount: stlInfo.stlAccNo })
}

/** The platform looks whether the papers still hold, Yinsheng whose account it is. */
function reasonAgainst({ status, applyInfo, crpInfo, busInfo, stlInfo }: YsApplication): string {
  if (status === 0) {
    // The Swedish form of a date is 2026-01-31, which becomes 20260131 without its dashes. Days of
    // eight digits can be compared as text. A paper that ends today still holds, and one without
    // an end never expires.
    const today = new Date().toLocaleDateString('sv-SE').replaceAll('-', '')
    const hasEnded = (date: string | number | null) => Boolean(date) && String(date) < today
    return hasEnded(crpInfo.certExpire) ? '法人身份证已过期，请上传有效证件' : hasEnded(busInfo.busCertExpire) ? '营业执照已过期' : ''
  }
  // Who must own the account depends on settleType. For any type but these two there is no owner
  // to compare with, and the name is let through.
  const owners: Record<string, unknown> = { public: busInfo.busNm ?? applyInfo.mercName, private_crp: crpInfo.crpNm }
  const owner = owners[String(stlInfo.settleType)]
  return owner && owner !== stlInfo.stlAccNm ? `开户户名应为“${String(owner)}”` : ''
}

/** How applications fail once they are signed: as a word in the name of the merchant says. All but the last can be corrected. */
const lateRefusals = [
  { after: 20, word: '签约失败', status: 22, rejectReason: '商户名称与合同不符，请核对后重新提交' },
  { after: 31, word: '报备未通过', status: 33, rejectReason: '商户名称与工商登记不符，请按营业执照填写' },
  { after: 31, word: '终审未通过', status: 42, rejectReason: '商户不符合准入条件' },
]

/**
 * Any status without a branch of its own ends at 41, even one that stands for a refusal. The
 * caller may therefore pass only applications that wait for a decision.
 */
export function decideYs(application: YsApplication, state: State) {
  const { status, applyInfo } = application
  // False at other statuses and empty when nothing is wrong, so both go on to the steps below.
  const reason = [0, 2].includes(status) && reasonAgainst(application)
  if (reason) return become(application, status === 0 ? 3 : 7, state, { [status === 0 ? 'rejectReasonQzv' : 'rejectReason']: reason })
  if (status === 0) return become(application, 2, state, onDesk())
  if (status === 2) return become(application, 20, state, { contract: crypto.randomUUID() })
  // Has to stand before the steps for 20 and 31, which would move the application on. A name with
  // 报备未通过 in it passes 20 and fails at 31, with status 33.
  const refusal = lateRefusals.find(({ after, word }) => after === status && String(applyInfo.mercName).includes(word))
  if (refusal) return become(application, refusal.status, state, { rejectReason: refusal.rejectReason })
  // The merchant has signed, and is entered in the registers.
  if (status === 20) return become(application, 31, state, onDesk())
  // Its account is there, and can't share payments with the platform yet.
  if (status === 31) return become(application, 30, state, onDesk())
  become(application, 41, state)
}

const parts = ['crpInfo', 'busInfo', 'stlInfo', 'picInfo'] as const
type Sent = Pick<YsApplication, 'applyInfo' | (typeof parts)[number]>
/** What has no number of its own yet gets one. What is changed is sent with the one that it was read with. */
function numbered(sent: Sent, id: number, known?: YsApplication): Pick<Sent, (typeof parts)[number]> {
  // A first application has to send 0 for every number. Leaving one out is refused, as undefined
  // is not 0.
  const own = known ? longId(id) : 0
  const isMeant = parts.every(part => sent[part].id === (known?.[part].id ?? 0) && sent[part].applyId === own)
  if (!isMeant || sent.applyInfo.id !== own) refuse('进件资料编号有误')
  // For application 2 the parts get longId(20) to longId(23) in the order of `parts`. Known parts
  // keep their numbers, and applyId is written to all of them.
  const entries = parts.map((part, at) => [part, { ...sent[part], id: known?.[part].id ?? longId(id * 10 + at), applyId: longId(id) }])
  return Object.fromEntries(entries) as Pick<Sent, (typeof parts)[number]>
}
/** Yinsheng reads days that are written as 20260131, and no others. */
const isDay = (day: Fields[string] | undefined) => day == null || /^\d{8}$/.test(String(day))

function save(asked: Asked, state: State, known?: YsApplication) {
  const sent = asked.body as Sent
  const { applyInfo, crpInfo, busInfo } = sent
  // Checked before anything is stored, so a refused form leaves the old application as it was.
  if (![crpInfo.certBgn, crpInfo.certExpire, busInfo.busCertBgn, busInfo.busCertExpire].every(isDay)) refuse('证件有效期格式有误')
  const companyId = Number(applyInfo.companyId)
  const id = known?.id ?? nextId(state.ysApplications)
  const application: YsApplication = {
    id,
    companyId,
    contract: '',
    status: 0,
    rejectReason: '',
    rejectReasonQzv: '',
    applyInfo,
    ...numbered(sent, id, known),
    ...onDesk(),
  }
  // The row in the list is overwritten in place. Old reasons and the old contract go with it,
  // since the new application has them empty.
  if (known) Object.assign(known, application)
  else state.ysApplications.push(application)
  // It must be the row in the list that is passed: after a correction `application` is only the
  // source it was copied from.
  become(known ?? application, 0, state)
}
/**
 * Read before the form is checked, so applyInfo may still be missing.
 */
const companyIn = ({ body }: Asked) => (body as { applyInfo?: Fields }).applyInfo?.companyId

export const ysApplicationOperations: Operations = {
  'GET ys/merchant/apply/selectWithSubTables/:companyId': {
    shop: 'companyId',
    answer(asked, state) {
      const application = ofShop(asked.params.companyId, state) ?? refuse('该店铺还没有进件申请')
      // dueAt is taken out here so that it isn't sent to the shop.
      const { applyInfo, contract, dueAt: _, ...row } = application
      // `decideYs` sets 20 together with a contract, so 20 without one is reported as signed.
      const status = row.status === 20 && !contract ? signed : row.status
      return {
        ...applyInfo,
        delFlag: 0,
        ...row,
        id: longId(row.id),
        status,
        auditResult: contract ? { singleLink: contractLink(application, asked) } : null,
      }
    },
  },
  'POST ys/merchant/apply/save': {
    role: 'personal',
    answer(asked, state) {
      // The company stands inside the form and not in the path, so the right to act for it is
      // checked here, before the answer tells whether an application exists.
      onlyAtCounter(companyIn(asked), asked)
      if (ofShop(companyIn(asked), state)) refuse('该店铺已提交过进件申请，请刷新后修改')
      save(asked, state)
    },
  },
  'POST ys/merchant/apply/update': {
    role: 'personal',
    answer(asked, state) {
      onlyAtCounter(companyIn(asked), asked)
      const known = ofShop(companyIn(asked), state) ?? refuse('该店铺还没有进件申请')
      // 0 is still unread and can be replaced; 3, 7, 22 and 33 are refusals that can be corrected.
      // 42 is missing because it is final.
      if (![0, 3, 7, 22, 33].includes(known.status)) refuse('进件申请正在处理或已经完成，不能修改')
      save(asked, state, known)
    },
  },
}
