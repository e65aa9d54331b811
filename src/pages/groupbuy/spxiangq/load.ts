import { onBeforeUnmount, ref } from 'vue'
import { goTo } from '@/core/navigation'
import { toast } from '@/core/toast'
import { comLoading } from '@/components/frame/loading'
import { whenNothingIsOpen } from '@/components/pops/pop'
import { Arrival } from '@/components/products/productLinks'
import { ask, toastFailure } from '@/core/ask'
import { getCurrentUserInfo } from '@/core/currentUser'
import { getAppShareData } from '@/core/entry'
import type { LandingPage } from '@/core/entry'
import { noNetwork } from '@/core/outcome'
import { agreed, notice } from '@/core/question'
import { readdress, router } from '@/core/router'
import { checkNetWorkStat } from '@/core/startUp'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { getCurrentShopInvCode, getCurrentTableNo, setCurrentTableNo } from '@/core/tables'
import type { EntryParameters } from '@/core/urls'
import * as AppCommon from '@/services/AppCommon'
import { type GWProductRow, isOpenCase } from '@/services/groupbuy/gwProductRow'
import { money } from '@/services/rows'
import { givesMoneyBack, GWType, isWithoutDraw } from '@/services/terms'
import { type Entry, entryOf, readEntry, withPath } from './entry'
import { type GWProductInfo, type ProductPage } from './page'
import { isPeriodNamed, isProductNamed, wanted } from './periods'

/** Functions of the page's other parts that are called while the product loads. */
interface Steps {
  /** Sends the order that waited for a login. Answers whether that has led away from the page. */
  submitCacheOrder(): Promise<boolean>
  /** Called when a period is on the screen. */
  shown(product: GWProductInfo): unknown
  /** Leaves the page, which has nothing to show. */
  leave(): unknown
}

const maxTries = 3
const pause = 2000

/** Finds the product that the link means, in the period that is open now. */
export function useProductLoad(page: ProductPage, steps: Steps) {
  /** Why nothing is shown. */
  const fault = ref('')

  // ---- The entry ----

  function onload() {
    if (!checkNetWorkStat()) return void (fault.value = noNetwork)
    fault.value = ''
    const landing: LandingPage = {
      currentPath: '/spxiangq',
      // A link that means another page has opened that one above this.
      dowithAppInit: (jumped, params) => void (jumped || getMainDataInfo(params)),
    }
    getAppShareData(landing)
  }

  async function getMainDataInfo(params: EntryParameters) {
    Object.assign(page, readEntry(withPath(params, router.currentRoute.value.params)))
    if (isFromFriend()) page.curShareUserId = page.shareUserId
    const { count } = page.visit
    if ((await steps.submitCacheOrder()) || page.visit.count !== count) return
    if (page.loginType === Arrival.fromShare) await backFromShare()
    const { curUserId, userInfo } = store.sidebar
    if (curUserId > 0 && !userInfo?.id) await ask(getCurrentUserInfo, curUserId)
    await getPageMainDataInfo()
  }

  const isFromFriend = () => page.shareUserId > 0 && page.shareUserId !== page.curUserId

  /** The purchase had asked for a share first. It goes on once the product is there. */
  async function backFromShare() {
    if (page.hasShared) return kept.authorisedShare.write('1')
    await notice('对不起，抖音转发失败！')
    page.loginType = Arrival.ordinary
  }

  // ---- The search for the period ----

  async function getPageMainDataInfo() {
    page.visit.goOn()
    fault.value = ''
    // Asked for no product at all the server answers with any.
    if (!isProductNamed(page)) return leave('对不起，没有找到该商品！')
    let hasAskedForDraw = false
    for (let tries = 1; ; tries++) {
      const rows = await getGWProductList()
      if (!rows) return
      const [row] = rows
      if (!row) {
        if (tries >= maxTries) return leave('获取信息为空！')
        if (page.loginType !== Arrival.toCase) page.curSid = 0
        await page.visit.pause(pause)
      } else if (row.gstatus === 1 || row.sstatus !== 0 || row.productStatus !== 0) {
        return leave('对不起，该抽奖已下架！')
      } else if (isPeriodNamed(page) && isFull(row) && tries < maxTries && !isOwnCase()) {
        goToOpenPeriod()
        await page.visit.pause(pause)
      } else if (!hasAskedForDraw && isDrawDue(row)) {
        hasAskedForDraw = true
        await page.visit.ask(AppCommon.drawAndPay, { userId: page.curUserId, ...(row.sid > 0 && { sid: row.sid }) })
      } else return show(row)
    }
  }

  /** Nothing when the server could not be asked, or refused. What is on the screen stays there. */
  async function getGWProductList(): Promise<GWProductRow[] | undefined> {
    if (!checkNetWorkStat()) return void (fault.value = noNetwork)
    if (page.proDataInfo) comLoading.showComponent()
    const { data, failure } = await page.visit.ask(AppCommon.getGWProductList, isPeriodNamed(page), wanted(page), { size: 3, index: 1 })
    comLoading.closeComponent()
    if (data) return data
    fault.value = failure.message || '获取抽奖商品失败！'
    toastFailure(failure, '获取抽奖商品失败！')
  }

  async function leave(reason: string) {
    await page.visit.whileShown(notice(reason))
    steps.leave()
  }

  /** A commander sees his own case when it is full, too. */
  const isOwnCase = () => page.loginType === Arrival.toCase && page.sGWHTag !== 0
  /** Everybody else is led from a full period to the next one, which belongs to no commander. */
  function goToOpenPeriod() {
    page.curSid = 0
    if (page.loginType === Arrival.toCase) Object.assign(page, { loginType: Arrival.ordinary, curMbId: 0 })
  }
  /** A period can fill up while the user chooses. The next one takes its place, and what he has chosen stays. */
  async function goToNextPeriod() {
    const { proDataInfo: shown } = page
    if (!shown || (shown.mbfg === 1 && (await isStillOpen()))) return
    const anybodys = { ...page, curSid: 0, curMbId: 0, loginType: Arrival.ordinary }
    const { data: [row] = [] } = await page.visit.ask(AppCommon.getGWProductList, false, wanted(anybodys), { size: 1, index: 1 })
    if (!row || row.gid !== shown.gid || row.sid === shown.sid) return
    goToOpenPeriod()
    Object.assign(page, { proDataInfo: productOf(row), curSid: row.sid, curMbId: row.mbId, orderItemList: [], gwCommanderInfo: null })
  }
  /** Who buys in the case of a commander is led out of it only when it is sure that nobody can buy there any more. */
  async function isStillOpen(): Promise<boolean> {
    const { data } = await page.visit.ask(AppCommon.getGWProductList, true, wanted(page), { size: 1, index: 1 })
    return !data || data.some(isOpenCase)
  }
  const isDrawDue = (row: GWProductRow) => page.curUserId > 0 && store.sidebar.isOpenGWPrize && mainPTypeOf(row) === 0 && row.openGWTag > 0

  // ---- What was found ----

  function show(row: GWProductRow) {
    const product = productOf(row)
    page.proDataInfo = product
    page.curGId = row.gid
    page.curSid = row.sid
    page.curProductId = row.id
    page.curMbId = row.mbId
    page.curCompanyId = row.companyId
    page.selTAWType = row.takeOut
    // The shop's page reads the table when the user comes back there.
    takeTable(row.companyId)
    steps.shown(product)
    void greet(product)
  }

  /** The table of the link, else the one that was scanned in this shop. */
  function takeTable(companyId: number) {
    if (page.curTableNo) setCurrentTableNo(companyId, page.curTableNo)
    page.shopInvCode ||= getCurrentShopInvCode(companyId)
    if (page.shopInvCode) page.tableSwitch = 1
    page.curTableNo ||= getCurrentTableNo(companyId) || (page.tableSwitch === 1 ? store.sidebar.curSelTabNo : '')
  }

  async function greet(product: GWProductInfo) {
    if (page.sharehgw === 1 && product.cnt <= 0) toast('好友分享的团已满团，现为新一期团，欢迎加入')
    if (page.gwNewCreated === 1) {
      page.gwNewCreated = 2
      await notice('建团完成，您可以邀请您的好友抽奖以加快抽奖进度。')
    }
    if (!isFromFriend() || page.loginType === Arrival.candidate || product.mainPType === 1 || !isFull(product)) return
    await page.visit.whileShown(whenNothingIsOpen())
    if (await agreed('本期已拼满，您是否需要跳转首页？')) void goTo('/')
  }

  // ---- Other products in its place ----

  /** The products that were left for another one, the last one at the end. */
  const reGetPrdList: Entry[] = []

  function switchTo(entry: Partial<Entry>) {
    Object.assign(page, entry, { orderItemList: [], gwCommentList: [], gwCommanderInfo: null, isSellOut: false })
    const { curGId: gid, curSid: sid, curUserId: suid, selTAWType: taw, loginType: lp, curMbId: mbid } = page
    void readdress({ gid, ...(sid > 0 && { sid }), ...(suid > 0 && { suid }), taw, ...(lp === Arrival.toCase && { lp, mbid }) })
    void getPageMainDataInfo()
  }
  function reGetGWProductInfo(gid: number, sid: number) {
    reGetPrdList.push(entryOf(page))
    switchTo({ ...readEntry({}), curGId: gid, curSid: sid, selTAWType: page.selTAWType })
  }
  /** Answers whether there was a product to go back to. */
  function backToProduct(): boolean {
    const last = reGetPrdList.pop()
    if (last) switchTo(last)
    return Boolean(last)
  }

  onBeforeUnmount(() => {
    comLoading.closeComponent()
  })
  return { fault, onload, goToNextPeriod, switchTo, reGetGWProductInfo, backToProduct }
}

/** What has no draw never fills up. */
const isFull = ({ cnt, totalNum }: GWProductRow) => totalNum > 0 && cnt >= totalNum
/** Types without a draw. */
const mainPTypeOf = ({ type }: GWProductRow) => (type === GWType.bonus || isWithoutDraw(type) ? 1 : 0)

function productOf(row: GWProductRow): GWProductInfo {
  const lostSmallRatio = givesMoneyBack(row.type) && row.lostSmallRatio <= 0 ? money(100 - row.lostBigRatio) : row.lostSmallRatio
  return { ...row, mainPType: mainPTypeOf(row), lostSmallRatio }
}
