import { clsQuery } from './query'
import { type OldApiResponse, postCommonClsAPI } from './requestApi'
import { byItself } from './requestClient'
import { routes } from './routes'
import { kept, parsed } from './storage'
import { type DtLimitCashOut, type LoginTypeSwitch, type MapAccount, type RouterVersion, store } from './store'
import { once } from './timing'

/** A parameter that the server sets for every client. */
export interface SysParam {
  param: string
  remarks: string
}

/** Asks for one parameter, or for all of them when none is named. The defaults serve as well: nobody hears of a failure. */
export function getSysInfo(param = '', xcxId = '') {
  const query = clsQuery('product_shopapply', 'QuerySysInfo')
  const named = { param: param.trim() || undefined, xcxId: xcxId.trim() || undefined }
  return postCommonClsAPI<OldApiResponse<SysParam[]>>('获取系统设置信息', 'm', query, named, true, byItself)
}

const whole = (text: string) => Number.parseInt(text, 10) || 0
const isOn = (value: unknown) => Number(value) === 1
function list(text: string): Record<string, unknown>[] {
  const rows = parsed<unknown>(text)
  return Array.isArray(rows) ? rows : []
}

function limitOfCashOut(text: string): DtLimitCashOut {
  const parts = text.split('~')
  const date = (part: string) => new Date(part.replaceAll('-', '/'))
  const now = new Date()
  return parts.length < 3
    ? { isOpen: true, dtStart: now, dtEnd: now }
    : { isOpen: true, dtStart: date(parts[0]), dtEnd: date(parts[1]), alert: parts[2] }
}

/** After a new version every route is to be entered once more with a fresh address. */
function applyVersion(version: string) {
  const fresh = (): RouterVersion[] => {
    const lastVersion = kept.lastVersion.read() ?? ''
    return routes.map(({ name }) => ({ name, lastVersion, newVersion: version }))
  }
  const isNew = (kept.nowVersion.read() ?? '') !== version
  const known = isNew ? [] : (kept.routerVersionList.read() ?? [])
  const clear = isNew || isOn(kept.isClearRouterCache.read())
  if (isNew) kept.nowVersion.write(version)
  store.toggleVersion(version)
  store.togglerOuterVersionList(known.length ? known : fresh())
  if (clear !== store.sidebar.isClearRouterCache) store.toggleIsClearRouterCache(clear)
}

/** What each parameter changes. Names that are not here belong to other clients. */
const apply: Record<string, (remarks: string) => void> = {
  version: applyVersion,
  applyRCCTag: text => store.toggleIsApplyClearRouterCache(whole(text)),
  curMapType: text => store.toggleCurMapType(whole(text)),
  curAMapAccount: text => ifReadable<MapAccount>(text, store.toggleIsCurAMapAccount),
  curTMapAccount: text => ifReadable<MapAccount>(text, store.toggleIsCurTMapAccount),
  dtLimitCashOut: text => store.toggleDtLimitCashOut(limitOfCashOut(text)),
  isOpenH5WXBrowserCheck: text => store.toggleIsOpenH5WXBrowserCheck(isOn(whole(text))),
  isUseSelfSildeVerifyPop: text => store.toggleIsUseSelfSildeVerifyPop(isOn(whole(text))),
  wxPayMode: text => store.toggleWXPayMode(whole(text)),
  aliPayMode: text => store.toggleAliPayMode(whole(text)),
  loginTypeList: text =>
    ifReadable<LoginTypeSwitch>(text, open =>
      store.toggleIsOpenLoginType({
        wxLogin: isOn(open.wxLogin),
        mbLogin: isOn(open.mbLogin),
        qqLogin: isOn(open.qqLogin),
        iosLogin: isOn(open.iosLogin),
      }),
    ),
  payforTypeList: text => store.togglePayforTypeList(list(text)),
  h5PayTypeList: text => store.toggleH5PTList(list(text)),
  appPayTypeList: text => store.toggleAppPTList(list(text)),
  h5AppUsers: text => store.toggleH5AppUsers(text),
  withdrawTypeList: text => store.toggleWithdrawTypeList(list(text) as never),
  isOpenGWGroup: text => store.toggleIsOpenGWGroup(whole(text)),
  payAPI: text => store.togglePayAPI(whole(text)),
}

function ifReadable<T>(text: string, use: (value: T) => void) {
  const value = parsed<T>(text)
  if (value) use(value)
}

/** Answers whether the server has named any. */
export function setSysInfo({ data: body }: { data: OldApiResponse<SysParam[]> }): boolean {
  if (Number(body?.rspCode) !== 0 || !Array.isArray(body.data)) return false
  for (const { param, remarks } of body.data) apply[String(param ?? '').trim()]?.(String(remarks ?? '').trim())
  return true
}

let areKnown = false
let tellKnown: () => void
/** Fulfilled once all of them are in force. */
export const parametersKnown = new Promise<void>(resolve => (tellKnown = resolve))

/** Asked at the start, and again by whoever can't do without them: that answer can have been lost. Then the defaults stay in force. */
export const loadSysInfo = once(async () => {
  if (areKnown) return
  areKnown = await getSysInfo('', store.sidebar.wxId).then(setSysInfo, () => false)
  if (areKnown) tellKnown()
})

/** What an iPhone may show of the group buys. The home pages ask for it by itself, and take a text without a number for a yes. */
export async function loadGWGroup() {
  // All of them together mean a no by that, and must not come last.
  await loadSysInfo()
  const answer = await getSysInfo('isOpenGWGroup', store.sidebar.wxId)
  const [row] = setSysInfo(answer) ? answer.data.data : []
  if (row && Number.isNaN(parseInt(row.remarks, 10))) store.toggleIsOpenGWGroup(1)
}
