import { type LocationQueryRaw, parseQuery } from 'vue-router'
import { callBack, clsCall, sent, wholeBody } from './answer'
import { ask } from './ask'
import { goTo, setRoutePageList } from './navigation'
import { pages } from './pageHistory'
import { byItself } from './requestClient'
import { instead, isReturn, router } from './router'
import { kept } from './storage'
import { store } from './store'
import { scanShopRemoveCache } from './tables'
import { type EntryParameters, parametersOf } from './urls'
import { creditNotedSharer } from './user'
import { getDBColInt } from './values'

/** A page that links lead to. */
export interface LandingPage {
  /** The product page says where it stands: a link to it does not open it again. */
  currentPath?: string
  queryJsonObj?: EntryParameters
  /** Loads the page. `jumped` is 1 when another one was opened above it. */
  dowithAppInit(jumped: 0 | 1, params: EntryParameters): unknown
}

/** Reads what the link says that led to this page. */
export function getAppShareData(page: LandingPage) {
  const params = parametersOf(router.currentRoute.value.query)
  page.queryJsonObj = params

  const tag = getDBColInt(params.mutag)
  if (tag > 0) dowithModuleTag(page, params, tag)
  else callBack(page, 'dowithAppInit', 0, params)
}

// ---- Whom a link is thanked for ----

/** Notes who shared a link, and whose code it was, until the visitor is a user. Answers whether there is a sharer to credit. */
function noteSender({ suid, sqrid }: EntryParameters, url: string): boolean {
  const { curUserId: userId } = store.sidebar
  const promoter = getDBColInt(sqrid)
  if (promoter > 0) {
    kept.promoterCode.write(String(promoter))
    void tieToPromoter(userId)
  }
  const sharer = getDBColInt(suid)
  if (sharer <= 0 || sharer === userId) return false
  if (String(sharer) !== kept.shareSaveUserId.read()) {
    kept.shareSaveUserId.write(String(sharer))
    kept.shareSaveUserIdUrl.write(url)
  }
  return true
}

/** The link by which the client was opened. It counts although the visitor may have tapped the tab bar before any script ran. */
export function noteFirstLink() {
  const [visit] = performance.getEntriesByType('navigation')
  const url = visit?.name.includes('#') ? visit.name : location.href
  noteSender(parametersOf(parseQuery(/#[^?]*\?(.*)/.exec(url)?.[1] ?? '')), url)
}

/** A link that is opened later on. It counts although its page may be left before it has loaded. */
router.beforeEach((to, from) => {
  const { curUserId: userId } = store.sidebar
  if (!from.matched.length || isReturn()) return
  const isShared = noteSender(parametersOf(to.query), new URL(router.resolve(to.fullPath).href, location.href).href)
  if (isShared && userId > 0) void creditNotedSharer(userId)
})

const dowithUserQRID = clsCall('dowithUserQRID', {
  cls: 'main_promoteoruser',
  action: 'savegpromoteoruser',
  label: '二维码处理',
  between: ['userId', 'promoteId'],
  role: byItself,
  answer: wholeBody<object>(),
})
/** Ties the user to the promoter whose code he scanned, unless the server refuses. A guest (0) is reported as well, and tied once he has logged in. */
export async function tieToPromoter(userId: number) {
  const promoteId = getDBColInt(kept.promoterCode.read())
  if (promoteId <= 0) return
  const { failure } = await ask(dowithUserQRID, { userId, promoteId })
  if (userId > 0 && (!failure || failure.refused)) kept.promoterCode.remove()
}

const lotteryCode = ({ cd = '', tid = '' }: EntryParameters) => ({
  scanType: 1,
  qrCode: encodeURIComponent(cd),
  qrCodeType: 0,
  curProductTypeID: tid,
  curProductTypeName: '',
})

/** The pages that links name by number. Where nothing else is said a page gets the link's own parameters. */
const modules: Record<number, [path: string, query?: (params: EntryParameters) => LocationQueryRaw]> = {
  1: ['/kuaipinqu'],
  2: ['/dpshopmall'],
  10: ['/spxiangq', params => ({ ...params, lsuid: getDBColInt(params.suid), suid: store.sidebar.curUserId })],
  11: ['/sharingSpell'],
  12: ['/lotteryList', lotteryCode],
  13: ['/lotteryList'],
  14: ['/lotteryList', params => ({ ...lotteryCode(params), lt: 1 })],
  15: ['/chongzhihuidan'],
  16: ['/lifeList', scannedShop],
  17: ['/writeoff'],
  18: ['/exchangeRecharge'],
  19: ['/wxJJStep04_sure'],
  20: ['/mbrDetail'],
}

/** A table or an invitation that was scanned elsewhere no longer counts. */
function scannedShop(params: EntryParameters): LocationQueryRaw {
  kept.scanGotoShop.write('1')
  scanShopRemoveCache()
  return { ...params, scn: 1, rdm: String(Math.floor(Math.random() * 1000)).padStart(3, '0') }
}

/** The page that a tag names, unless the user stands there: a link to a product can lead to the product page itself. */
function pageOfTag(tag: number, { mutag: _mutag, ...params }: EntryParameters, standing = '') {
  const [path, query = () => params] = modules[tag] ?? []
  return path && !(path === '/spxiangq' && standing.includes(path)) ? { path, query: query(params) } : undefined
}

function dowithModuleTag(page: LandingPage, given: EntryParameters | null, tag: number) {
  const { mutag: _mutag, ...params } = given ?? page.queryJsonObj ?? {}
  const opened = pageOfTag(tag, params, page.currentPath)
  if (opened) void goTo(opened.path, opened.query)
  callBack(page, 'dowithAppInit', opened ? 1 : 0, params)
}

/** Pages that links from outside name. */
const landingPages = '/ /mysyold /shoplist /bendishuo /lotteryList /headgwlist /dpshopmall /shoppinggive /kuaipinqu /spxiangq'.split(' ')

/** A link that means another page than it names opens that one at once, also where the other is on the screen already. */
router.beforeEach((to, from) => {
  if (!landingPages.includes(to.path)) return true
  const params = parametersOf(to.query)
  const opened = pageOfTag(getDBColInt(params.mutag), params, to.path)
  if (!opened) return true
  if (!from.matched.length && opened.path !== to.path) layBelow(to.path)
  return instead(opened)
})

/** Who came by the link goes back to the page that it names. That one is loaded only then. */
function layBelow(path: string) {
  pages.replace(path)
  setRoutePageList(null, null, { path, query: {} })
  pages.push(path)
}

const typeRelation = {
  cls: 'product_goodtype',
  action: 'SaveTypesUser',
  label: '批量更新店铺分类与用户关联',
  record: sent<{ productTypeId: number; userId: number }[]>('data'),
  answer: wholeBody<object>(),
} as const
/** Tells the server which product types the user came to through the codes of shops. */
export const updateStoreProductTypeUserRelate = clsCall('updateStoreProductTypeUserRelate', typeRelation)
const relateScanned = clsCall('updateStoreProductTypeUserRelate', { ...typeRelation, role: byItself })
export function saveScanPidtoUser(userId: number) {
  const types = (kept.scanShopPidList.read() ?? []).flatMap(({ pidList }) => pidList)
  const relations = types.map(productTypeId => ({ productTypeId, userId }))
  if (relations.length) void ask(relateScanned, relations)
}
