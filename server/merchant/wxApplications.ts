/*
 * Takes in a shop's application for WeChat payments, decides on it and reports how it stands.
 * There is one row for a shop: submitting creates it or overwrites it and sets it to CHECKING.
 * Each call of `decideWx` then moves it one step, to REJECTED with the faults found or to
 * NEED_SIGN with a contract, and from there to FINISH. Only a rejected application, or one whose
 * account number was refused at once, can be submitted again.
 */
import type { WxApplymentRequest } from '@/services/merchant/wxApplication'
import { longId } from '../lists'
import { type Operations, refuse } from '../operation'
import { onDesk, type WxApplication, wxSections } from '../rows/applications'
import type { State } from '../state'
import { contractLink } from './contracts'

type WxRecord = WxApplication['record']

/** What WeChat can tell by itself. */
function faultsIn({ accountInfo, businessLicenseInfo, idCardInfo, idDocInfo }: WxRecord): WxApplication['errorMsg'] {
  const isPublic = accountInfo?.bankAccountType === '74'
  // A public account must bear the merchant's name, another one the name on the identity card or,
  // without a card, on the other document.
  const owner = isPublic ? businessLicenseInfo?.merchantName : (idCardInfo?.idCardName ?? idDocInfo?.idDocName)
  // A licence or identity card that was not sent is no fault here; only one that is there has its
  // number checked. A small x at the end of an identity number is refused.
  const faults = [
    {
      isThere: businessLicenseInfo && !/^[\dA-Z]{18}$/.test(String(businessLicenseInfo.businessLicenseNumber)),
      field: 'businessLicenseNumber',
      fieldName: '注册号/统一社会信用代码',
      rejectReason: '与工商登记信息不符，请按营业执照填写',
    },
    {
      isThere: idCardInfo && !/^\d{17}[\dX]$/.test(String(idCardInfo.idCardNumber)),
      field: 'idCardNumber',
      fieldName: '身份证号码',
      rejectReason: '号码与身份证照片不一致，请核对',
    },
    {
      isThere: accountInfo?.accountName !== owner,
      field: 'accountName',
      fieldName: '开户名称',
      rejectReason: `须与${isPublic ? '营业执照上的商户名称' : '法人/经营者姓名'}一致`,
    },
  ]
  return faults.flatMap(({ isThere, ...fault }) => (isThere ? [fault] : []))
}

export function decideWx(application: WxApplication) {
  // This has to come first: a signed application would otherwise be examined again and get a new
  // contract.
  if (application.applymentState === 'NEED_SIGN') return void (application.applymentState = 'FINISH')
  const errorMsg = faultsIn(application.record)
  // The list of faults is written in both cases, so a pass also clears the old ones.
  const next = errorMsg.length ? { applymentState: 'REJECTED' } : { applymentState: 'NEED_SIGN', contract: crypto.randomUUID() }
  Object.assign(application, { errorMsg, ...next })
}

/**
 * The number comes as text from the path and as a number from the body; both find the same row.
 */
const ofShop = (companyId: unknown, { wxApplications }: State) => wxApplications.find(row => row.companyId === Number(companyId))

export const wxApplicationOperations: Operations = {
  'POST applyments/checkApplymentsStatus/:companyId': {
    shop: 'companyId',
    answer(asked, state) {
      const application = ofShop(asked.params.companyId, state)
      if (!application) return { status: 0 }
      const { id, record, businessCode, contract, errorMsg } = application
      // What was signed just now is looked through once more.
      const applymentState = application.applymentState === 'NEED_SIGN' && !contract ? 'AUDITING' : application.applymentState
      const progress = { businessCode, applymentState, signUrl: contractLink(application, asked), errorMsg }
      // The id stands after the record, so it replaces the one that the form was sent with.
      return { status: 1, applymentsInfo: { ...record, id: longId(id), ...progress } }
    },
  },
  'POST applyments/submitApplyments': {
    shop: 'companyId',
    answer({ body }, state) {
      const { companyId } = body as WxApplymentRequest
      const record = body as WxRecord
      const known = ofShop(companyId, state)
      if (known && !['', 'REJECTED'].includes(known.applymentState)) refuse('该店铺的进件申请正在处理或已经完成，请勿重复提交')
      if (!record.accountInfo || !record.contactInfo || !record.salesSceneInfo) refuse('进件资料不完整')
      // A corrected application keeps its number. A new one counts on from the length of the list,
      // which holds only while no row is taken out.
      const id = known?.id ?? state.wxApplications.length + 1
      // What is changed is sent with the number that it was read with.
      const numberOf = (name: (typeof wxSections)[number], at: number) => known?.record[name]?.id ?? longId(id * 10 + at)
      // A section that is new to the record may come with any id, as it is numbered below; one
      // that is known must bring its own.
      const isMeant = wxSections.every(name => !record[name] || !known?.record[name] || record[name].id === known.record[name].id)
      if (!isMeant || (record.id ?? 0) !== (known ? longId(known.id) : 0)) refuse('进件资料编号有误')
      // New sections are numbered from the application and their place in the list: the one at
      // index 3 of application 2 gets longId(23).
      const numbered = Object.fromEntries(
        wxSections.flatMap((name, at) => (record[name] ? [[name, { ...record[name], id: numberOf(name, at) }]] : [])),
      )
      const application: WxApplication = {
        id,
        companyId,
        contract: '',
        businessCode: `HMJ${String(companyId)}${String(id).padStart(6, '0')}`,
        applymentState: 'CHECKING',
        errorMsg: [],
        record: { ...record, ...numbered },
        ...onDesk(),
      }
      // WeChat refuses an account number that isn't one at once. The application is kept, to be corrected.
      const isTaken = /^\d*$/.test(String(record.accountInfo.accountNumber ?? ''))
      // The empty state is one of the two that can be submitted again, so the shop can correct the
      // number.
      if (!isTaken) Object.assign(application, { applymentState: '', dueAt: 0 })
      if (known) Object.assign(known, application)
      else state.wxApplications.push(application)
      // Refusing throws, so it has to wait until the row is stored.
      if (!isTaken) refuse('银行账号格式不正确，请修改后重新提交')
    },
  },
}
