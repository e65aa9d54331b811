import type { LocationQuery, LocationQueryRaw } from 'vue-router'
import { callBack, clsCall, sent, wholeBody } from './answer'
import { ask } from './ask'
import { gotoCommonPage } from './navigation'
import { replace, router } from './router'
import { kept } from './storage'
import { store } from './store'
import { scanShopRemoveCache } from './tables'
import { decoded, getToJson } from './urls'
import { saveShareUserId } from './user'
import { getDBColInt } from './values'

/** What a shared link, a poster or a code carries. */
export type EntryParameters = Record<string, string>

/** A page that links lead to. */
export interface LandingPage {
  /** The product page says where it stands: a link to it does not open it again. */
  currentPath?: string
  queryJsonObj?: EntryParameters
  shareUserId?: number
  curShareUserId?: number
  /** Loads the page. `jumped` is 1 when another one was opened above it. */
  dowithAppInit(jumped: 0 | 1, params: EntryParameters): unknown
}

/** A code has little room: its parameters can be packed into one, as in content=mutag=10|gid=3. */
function parametersOf(query: LocationQuery): EntryParameters {
  const params = Object.fromEntries(Object.entries(query).map(([name, value]) => [name, String([value].flat()[0] ?? '')]))
  const packed = params.content?.trim()
  return packed
    ? getToJson(
        decoded(packed)
          .replaceAll('|', '&')
          .replace(/^[^=?]*\?/, ''),
      )
    : params
}

/** Reads the link that led to this page: who shared it, whose code it was, and which page it means. */
export function getAppShareData(page: LandingPage) {
  const params = parametersOf(router.currentRoute.value.query)
  page.queryJsonObj = params
  rememberSharer(page, getDBColInt(params.suid))
  const promoter = getDBColInt(params.sqrid)
  if (promoter > 0) void ask(dowithUserQRID, { userId: store.sidebar.curUserId, promoteId: promoter })

  const tag = getDBColInt(params.mutag)
  if (tag > 0) dowithModuleTag(page, params, tag)
  else callBack(page, 'dowithAppInit', 0, params)
}

/** A guest's sharer waits until the guest logs in. */
function rememberSharer(page: LandingPage, sharer: number) {
  const userId = store.sidebar.curUserId
  if (sharer <= 0 || sharer === userId) return
  if (userId > 0) {
    Object.assign(page, { shareUserId: sharer, curShareUserId: sharer })
    void saveShareUserId(userId, sharer, location.href)
  } else {
    kept.shareSaveUserId.write(String(sharer))
    kept.shareSaveUserIdUrl.write(location.href)
  }
}

/** Ties the user to the promoter whose code he scanned. */
const dowithUserQRID = clsCall('dowithUserQRID', {
  cls: 'main_promoteoruser',
  action: 'savegpromoteoruser',
  label: '二维码处理',
  between: ['userId', 'promoteId'],
  answer: wholeBody<object>(),
})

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

/** Opens the page that a link names above the landing page. */
export function dowithModuleTag(page: LandingPage, given: EntryParameters | null, tag: number) {
  const { mutag: _mutag, ...params } = given ?? page.queryJsonObj ?? {}
  const [path, query = () => params] = modules[tag] ?? []
  const jumps = path && !(path === '/spxiangq' && page.currentPath?.includes(path))
  if (jumps) void openAbove(path, query(params))
  callBack(page, 'dowithAppInit', jumps ? 1 : 0, params)
}

async function openAbove(path: string, query: LocationQueryRaw) {
  // Whoever comes back to the landing page wants that page, not to follow its link once more.
  await replace(router.currentRoute.value.path)
  await gotoCommonPage(null, path, query)
}

/** Tells the server which product types the user came to through the codes of shops. */
export const updateStoreProductTypeUserRelate = clsCall('updateStoreProductTypeUserRelate', {
  cls: 'product_goodtype',
  action: 'SaveTypesUser',
  label: '批量更新店铺分类与用户关联',
  record: sent<{ productTypeId: number; userId: number }[]>('data'),
  answer: wholeBody<object>(),
})
export function saveScanPidtoUser(userId: number) {
  const types = (kept.scanShopPidList.read() ?? []).flatMap(({ pidList }) => pidList)
  const relations = types.map(productTypeId => ({ productTypeId, userId }))
  if (relations.length) void ask(updateStoreProductTypeUserRelate, relations)
}
