import { h, reactive, ref, watch } from 'vue'
import { comLoading } from '@/components/frame/loading'
import { changed } from '@/components/lists/changes'
import { usePayLaterOrder } from '@/components/ordering/payLaterOrder'
import { withGuests } from '@/components/ordering/tableGuests'
import { payableUntil, readPayment } from '@/components/ordering/unpaidOrder'
import { usePop } from '@/components/pops/pop'
import { Arrival } from '@/components/products/productLinks'
import { ask, toastFailure } from '@/core/ask'
import { specidMIDOf } from '@/core/carts'
import { getOrderLoginComplete, gotoOrderLogin, gotoWXBind } from '@/core/loginChecks'
import { accSub } from '@/core/money'
import { goback, goInstead, goTo } from '@/core/navigation'
import { checkTAWBussinessStat } from '@/core/openingHours'
import type { Outcome } from '@/core/outcome'
import { notice } from '@/core/question'
import { holdRefresh } from '@/core/refresh'
import { push, router } from '@/core/router'
import { checkNetWorkStat, confirmDownLoadApp } from '@/core/startUp'
import { kept } from '@/core/storage'
import { type Checkout, type ShopCarOrder, type SMOrderInfo, type SrcSMOrderCache, store } from '@/core/store'
import { once } from '@/core/timing'
import { toast } from '@/core/toast'
import { getKnownSharer } from '@/core/user'
import { getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { SavedOrder } from '@/services/order/newOrders'
import { lacksApp } from '@/services/order/orderTerms'
import { money } from '@/services/rows'
import { GWType, isWithoutDraw, OrderStatus } from '@/services/terms'
import { addMyShopCarInfo } from './cart'
import type { Choice } from './choice'
import type { useProductLoad } from './load'
import { cartOrderOf, completed, orderOf } from './order'
import type { ProductPage } from './page'

/** What the purchase asks of the part that passes the product on. */
interface Sharing {
  /** Some shops want their video shared first. */
  mayBuy(): Promise<boolean>
  /** Some group buys want a share, too. Resolves once it is made. */
  isAuthorised(): Promise<boolean>
  /** Special offers want one from whoever has ordered them, before he pays. */
  isShareDue(): boolean
  /** Answers whether it is made, or the buyer has closed the question. */
  shareOrder(checkout: Checkout): Promise<boolean>
  /** Finds out, once, who shared the page with the user. */
  knowSharer(): Promise<void>
}
type Load = Pick<ReturnType<typeof useProductLoad>, 'backToProduct' | 'goToNextPeriod'>

/** What a tap is for: 0 to buy, 1 for the cart. */
type Purpose = 0 | 1

const isLoggedIn = () => getOrderLoginComplete().result

/** From the buttons of the product page to the accepted order, or to the cart. */
export function usePurchase(page: ProductPage, choice: Choice, sharing: Sharing, load: Load) {
  const isShowSpecPop = ref(false)
  const opSpecPopType = ref<Purpose>(0)

  // ---- From the button to the choice ----

  async function onGotoGWTrade(purpose: Purpose) {
    if (await page.visit.whileShown(sharing.mayBuy())) await gotoGWTrade(purpose)
  }

  async function gotoGWTrade(purpose: Purpose) {
    if (!checkNetWorkStat()) return
    if (!page.proDataInfo) return toast('数据加载中......')
    if (purpose === 0 && lacksApp(page.proDataInfo)) return confirmDownLoadApp()
    opSpecPopType.value = purpose
    page.sellMode = Number(isWithoutDraw(page.proDataInfo.type))
    if (!isLoggedIn()) {
      kept.srcSMOrder.write(waiting({ purpose }))
      return dowithUnLogin(purpose)
    }
    if (!checkPayforEnable()) return
    if (await page.visit.whileShown(sharing.isAuthorised())) payforTrade()
  }

  /** Whether the shop takes an order now. */
  function checkPayforEnable(): boolean {
    const shop = page.brchShopDataInfo
    if (!shop) return true
    const { business, businessTime, takeOutSwitch, takeAwaySwitch } = shop
    const { result, msg } = checkTAWBussinessStat(page.selTAWType, business, businessTime, takeOutSwitch, takeAwaySwitch)
    if (result) toast(msg)
    return !result
  }

  function payforTrade() {
    choice.startCount()
    const isWithoutChoice = page.productDetailList.length === 1 && !page.productLabelDetailList.length
    if (opSpecPopType.value === 1 && page.srcCarTag !== 1 && isWithoutChoice) void submitShopCarInfo()
    else isShowSpecPop.value = true
  }

  let hasResumed = false
  /** What the user had tapped before he logged in. */
  let tapped: Purpose | undefined
  /** Goes on with what the page was opened for, as soon as there is something to choose from. */
  function resume() {
    if (hasResumed) return
    hasResumed = true
    if (page.loginType === Arrival.fromShare && page.hasShared && store.sidebar.isOpenEspGWAuReturn) payforTrade()
    else if (page.srcCarTag === 1) void gotoGWTrade(1)
    else goOn()
  }
  const goOn = () => void (tapped !== undefined && gotoGWTrade(tapped))

  // ---- From the choice to the order ----

  /** Nothing when there can't be an order; then the user has been told why. */
  function getSMOrderInfo(): SMOrderInfo | undefined {
    const { proDataInfo: product, brchShopDataInfo: shop } = page
    const { selSpec } = choice
    // The shop says how the goods are handed over, and what that costs.
    if (!product || !shop || !selSpec) return void toast(page.hasShopFailed ? '获取店铺失败！' : '数据加载中......')
    if (choice.isSoldOut) return void toast('库存不足！')
    if (page.sellMode !== 1 && product.sid <= 0) return void notice('对不起，期数ID未知，无法抽奖。请与客服联系！')
    return orderOf(product, shop, { ...choice, selSpec }, page, store.sidebar.curSelDeliveryInfo.id)
  }
  const inCart = (order: SMOrderInfo) => cartOrderOf(order, page.proDataInfo!, choice.selSpecPhoto)

  function buyerOf(type: number) {
    const { curUserId: userId, userInfo, wxPublicOpenId } = store.sidebar
    const sharer = page.curShareUserId || getKnownSharer()
    const shareuserId = sharer === userId ? 0 : sharer
    // The server recognises a new user by his WeChat.
    return { userId, shareuserId, mobile: userInfo?.mobile ?? '', openid: type === GWType.forNewUsers ? wxPublicOpenId : '' }
  }

  function isMinimumReached(minPrice: number): boolean {
    const isReached = page.selTAWType !== 1 || choice.buyAmount >= minPrice
    if (!isReached) toast(`还差${money(accSub(minPrice, choice.buyAmount))}元起送，请继续添加哦！`)
    return isReached
  }

  async function submitTrade() {
    if (!checkPayforEnable()) return
    const order = getSMOrderInfo()
    if (!order) return
    if (lacksApp(page.proDataInfo!)) return confirmDownLoadApp()
    const { minPrice, payLaterSwitch } = page.brchShopDataInfo!
    if (!isMinimumReached(minPrice)) return

    const isPayLater = page.selTAWType === 0 && payLaterSwitch === 1 && page.curTableNo !== ''
    const made = waiting({ isPayLater, curSMOrderInfo: [isPayLater ? inCart(order) : order] })
    if (isLoggedIn()) return void (await submit(made))
    kept.srcSMOrder.write(made)
    dowithUnLogin(0)
  }

  function waiting(purchase: Partial<SrcSMOrderCache>): SrcSMOrderCache {
    const { id: pid, gid, type, companyId } = page.proDataInfo!
    const companyName = page.brchShopDataInfo?.companyName ?? ''
    const about = { gid, pid, type, companyId, companyName, isSetPersonCnt: page.isSetPersonCnt }
    const shares = { hasShared: page.hasShared, isShareDue: sharing.isShareDue() }
    return { ...about, ...shares, isPayLater: false, curSMOrderInfo: [], ...purchase }
  }

  /** Answers whether it has led away from the page. */
  const submit = (made: SrcSMOrderCache) => (made.isPayLater ? submitAtTable(made) : submitFullOrderInfo(made))

  const { submitExtendPayOrder, TablePops } = usePayLaterOrder(page)
  const submitAtTable = once(async ({ type, companyId, companyName, curSMOrderInfo }: SrcSMOrderCache) => {
    const orderList = (curSMOrderInfo as ShopCarOrder[]).map(order => completed(order, buyerOf(type)))
    await submitExtendPayOrder({ companyId, companyName, orderList, isCar: false })
    return false
  })

  const submitFullOrderInfo = once(async (made: SrcSMOrderCache): Promise<boolean> => {
    const { count } = page.visit
    const isLeft = () => page.visit.count !== count
    comLoading.showComponent()
    const [earlier] = await Promise.all([findUnshared(made), sharing.knowSharer()])
    if (isLeft()) return true
    const orders = withGuests(made.curSMOrderInfo.map(order => completed(order, buyerOf(made.type))))
    kept.srcSMOrder.write({ ...made, curSMOrderInfo: orders, isSent: true })
    const { data: saved, failure } = earlier ?? (await ask(AppCommon.addSMOrderInfo, orders))
    kept.srcSMOrder.remove()
    comLoading.closeComponent()

    const code = Number(saved?.rspCode)
    if (saved && code === 0) return openCheckout(made, saved, isLeft())
    if (saved) return isLeft() || askToBind(made, code)
    if (!isLoggedIn()) {
      // The session has ended: the order is kept for the login page, which is about to open.
      if (!isLeft()) kept.srcSMOrder.write(made)
      return true
    }
    toastFailure(failure, '新增订单失败！')
    if (failure?.refused && !earlier && !isLeft()) void lookAgain()
    // The login of a new user restarts the client. That waits until he has read the reason.
    holdRefresh(new Promise(done => setTimeout(done, 2000)))
    return isLeft()
  })

  /** The period may be full by now, or the price may have changed. */
  async function lookAgain() {
    await load.goToNextPeriod()
    await choice.renew()
  }

  async function openCheckout(made: SrcSMOrderCache, body: SavedOrder, isLeft: boolean): Promise<boolean> {
    if (!body.data) return isLeft
    changed('orders')
    const orderId = getDBColStr(body.data.orderId)
    if (orderId) kept.orderId.write(orderId)
    else kept.orderId.remove()
    // The share has served for this order. It is not asked for again.
    if (orderId && store.sidebar.isOpenEspGWAuReturn && kept.authorisedShare.read()) kept.authorisedShare.write(orderId)
    const checkout = { payno: getDBColStr(body.data.payNo), ispc: made.isSetPersonCnt }
    if (made.isShareDue && !isLeft) {
      unshared.set(choiceOf(made), checkout.payno)
      void shareFirst({ ...made, checkout })
      return false
    }
    // What was chosen stays in view until the checkout is there.
    if (!isLeft) await push({ name: 'toddxq', query: checkout })
    isShowSpecPop.value = false
    return true
  }

  /** Who shares leaves the page, and may find it loaded anew: so the order is kept until he has, or has closed the question. */
  async function shareFirst(made: SrcSMOrderCache & { checkout: Checkout }) {
    kept.srcSMOrder.write(made)
    isShowSpecPop.value = false
    await shopKnown()
    const isShared = await page.visit.whileShown(sharing.shareOrder(made.checkout))
    kept.srcSMOrder.remove()
    if (isShared) await push({ name: 'toddxq', query: made.checkout })
  }
  /** Meanwhile he can have paid it elsewhere, or it is too old. */
  async function goOnSharing(made: SrcSMOrderCache & { checkout: Checkout }) {
    unshared.set(choiceOf(made), made.checkout.payno)
    if ((await findUnshared(made))?.data) await shareFirst(made)
  }

  /** The payments that wait for a share, by what was chosen. Nothing tells their buyer of them once he has closed the question. */
  const unshared = new Map<string, string>()
  function choiceOf({ gid, curSMOrderInfo: [{ way, detail }] }: SrcSMOrderCache): string {
    const [line] = detail
    return [gid, line.periods, specidMIDOf(line), line.number, way].join()
  }
  /** Whoever orders the same again goes on with the order that he has, as long as it is unpaid. */
  async function findUnshared(made: SrcSMOrderCache): Promise<Outcome<SavedOrder> | undefined> {
    const payNo = unshared.get(choiceOf(made))
    if (!payNo) return undefined
    const { data: orders, failure } = await readPayment(payNo)
    if (failure) return { failure }
    const order = orders.find(({ status, userId }) => status === OrderStatus.unpaid && userId === store.sidebar.curUserId)
    const isInTime = order && (payableUntil(order) ?? Infinity) > Date.now()
    return isInTime ? { data: { rspCode: 0, data: order } } : undefined
  }

  /** The order goes out again when the user comes back. If he still hasn't bound anything, he just finds the product. */
  function askToBind(made: SrcSMOrderCache, missing: number): boolean {
    if (made.missing === missing) return false
    kept.srcSMOrder.write({ ...made, missing })
    if (missing === -2) void gotoWXBind(router.currentRoute.value.fullPath, null, 0)
    else void goTo('/wxlogin', { lgt: 1 }, true)
    return true
  }

  // ---- The login on the way ----

  const { Pop: LoginPop, open: openLogin, isOpen: isLoginOpen } = usePop(() => import('@/components/login/WxLoginPop.vue'))
  function dowithUnLogin(purpose: Purpose) {
    const { loginMode, curUserId } = store.sidebar
    if (loginMode === 0) void openLogin(null, page.curShareUserId, purpose)
    if (loginMode === 1) gotoOrderLogin(null, curUserId, page.curShareUserId)
  }
  // A guest who closes the login gives up his order, too.
  watch(isLoginOpen, isOpen => isOpen || isLoggedIn() || kept.srcSMOrder.remove())

  function onLoginCompleted({ curUserId, mainTag }: { curUserId: number; mainTag: number }) {
    const startsAfresh = curUserId !== page.curUserId
    page.curUserId = curUserId
    // Only what the user has chosen himself goes into the cart at once.
    if (mainTag === 1 && isShowSpecPop.value) return holdRefresh(submitShopCarInfo())
    const made = kept.srcSMOrder.read()
    // To choose something, to share it or to open the bill of a table takes several steps, which the refresh would cut off: the new page takes it up.
    if (startsAfresh && (made?.isPayLater || made?.isShareDue || !made?.curSMOrderInfo.length)) return
    holdRefresh(submitCacheOrder().then(goOn))
  }

  const shopKnown = () =>
    new Promise(done =>
      watch(
        () => page.brchShopDataInfo,
        shop => shop && done(shop),
        { immediate: true },
      ),
    )

  /** Takes up the purchase that has waited, if it is for this product. Answers whether it has led away from the page. */
  async function submitCacheOrder(): Promise<boolean> {
    const made = kept.srcSMOrder.read()
    // The order is taken up once, whatever becomes of it.
    kept.srcSMOrder.remove()
    const isHere = made && (page.curGId > 0 ? page.curGId === made.gid : page.curProductId === made.pid)
    if (!isHere || !isLoggedIn()) return false
    tapped = made.purpose
    page.hasShared ||= Boolean(made.hasShared)
    if (!made.curSMOrderInfo.length) return false
    if (made.checkout) {
      void goOnSharing({ ...made, checkout: made.checkout })
      return false
    }
    if (made.isSent) {
      // The page was reloaded before the answer came: the server may have the order already.
      const { data: saved } = await AppCommon.findSentOrder(made.curSMOrderInfo)
      return saved ? openCheckout(made, saved, false) : false
    }
    if (!made.isPayLater) return submitFullOrderInfo(made)
    // The page is shown meanwhile: it has to know the shop and the table.
    void shopKnown().then(() => submitAtTable(made))
    return false
  }

  // ---- The cart ----

  const submitShopCarInfo = once(async () => {
    if (!isLoggedIn()) return dowithUnLogin(1)
    const order = getSMOrderInfo()
    if (!order) return
    const product = page.proDataInfo!
    const { name } = router.currentRoute.value
    if (!(await addMyShopCarInfo(page, completed(inCart(order), buyerOf(product.type))))) return
    isShowSpecPop.value = false
    // The user may have left the page by himself.
    if (router.currentRoute.value.name === name) leave()
  })

  /** Back to the product that was shown here before this one, or else to the shop with its cart. */
  function leave() {
    if (load.backToProduct()) return
    const { companyId: id } = page.proDataInfo!
    const { path, query } = router.resolve(store.sidebar.lastPage || '/')
    // The shop's page is one step back, as the user has left it.
    if (path === '/lifeList' && Number(query.id) === id) return void goback()
    void goInstead('/lifeList', { id, taw: page.selTAWType })
  }

  /** The pops that stand on the way. The screen mounts them once. */
  const Pops = () => [h(LoginPop, { purpose: '购买商品', onOnLoginCompleted: onLoginCompleted }), h(TablePops)]
  return reactive({
    Pops,
    isShowSpecPop,
    opSpecPopType,
    onGotoGWTrade,
    payforTrade,
    resume,
    submitTrade,
    submitCacheOrder,
    submitShopCarInfo,
    onLoginCompleted,
    dowithUnLogin,
  })
}
