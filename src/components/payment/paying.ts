import { computed, onDeactivated, reactive } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { closeOnBack, usePageShown } from '@/components/pops/pop'
import { ask, toastFailure } from '@/core/ask'
import { accSub } from '@/core/money'
import type { Failure } from '@/core/outcome'
import { agreed, notice } from '@/core/question'
import { holdRefresh } from '@/core/refresh'
import { getLockInfo, setRedisInfo } from '@/core/serverCache'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { getPayMainObjID } from '@/core/payee'
import { loadSysInfo } from '@/core/sysParams'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import { getMbrTakeOutBalance } from '@/services/order/orderMoney'
import type { PrePayInfo, PrePayRequest } from '@/services/order/payment'
import { money } from '@/services/rows'
import { PayKind, PayTag } from '@/services/terms'
import { type HandOff, handOver, launchMiniProgram, payInMiniProgram } from './handOff'
import type { OrderPayParams, PayforResult, PayWay, SrcPayOrder, ValidPayAmount, WaitingOrder } from './payment'
import { firstWay, isOnline, isPaidInMiniProgram, type OfferedWay, offeredWays, payPlace } from './payWays'
import { attachWithoutChoice, prePayRequest } from './prePay'
import { paidMeanwhile, paidOutside, paidWithin } from './watching'

/** The functions that follow a payment. */
interface Hears {
  /** Answers whether the server agrees to the amounts of an order. */
  check(payment: ValidPayAmount): Promise<boolean>
  completed(result: PayforResult): void
  /** The order that waits for this payment, if it buys coins on the way. */
  waiting(): WaitingOrder | undefined
  /** Other users may pay for the same order now. */
  released(): void
  /** He is back from outside, and no money has come yet: he may have paid or not. */
  unpaid(): void
  /** The user wants to pay by coins, but has too few of them. */
  buyCoins(order: OrderPayParams, held: number): void
}

const shortOf = { balance: '余额不足', coin: '购物币不足', mbr: '储值不足' }

/** Takes one payment at a time, from the amount to its outcome. */
export function usePaying(hears: Hears) {
  const visit = useVisit()
  const state = reactive({
    isShowAll: false,
    params: undefined as OrderPayParams | undefined,
    ways: [] as OfferedWay[],
    /** What the user has: cash, shopping coins, and his stored value at the shop. A field is missing while it isn't known. */
    purse: {} as { balance?: number; coin?: number; mbr?: number },
    choice: undefined as ValidPayAmount | undefined,
    /** The way that the user has tapped last, even while it isn't known yet whether it can pay. */
    wanted: undefined as PayWay | undefined,
    /** The purse that pays a part, while the user chooses the online way for the rest. */
    part: undefined as 'balance' | 'coin' | undefined,
    isChecking: false,
    /** The request that takes the money is out. */
    isDowithing: false,
    /** The user was handed over to a payment provider, and nobody knows yet whether he has paid there. */
    isAway: false,
  })
  /** The opener has locked the order for this payment, and must hear when it is free again. */
  let isHeld = false

  // ---- Opening and closing ----

  /** Starts a new payment. Answers to the one before don't count any more. */
  function begin(params: OrderPayParams): boolean {
    if (state.isDowithing) {
      toast('支付进行中......')
      return false
    }
    visit.goOn()
    Object.assign(state, { params, choice: undefined, wanted: undefined, part: undefined, isChecking: false, isAway: false })
    isHeld = true
    return true
  }

  async function showComponentPop(params: OrderPayParams) {
    if (!begin(params) || !(await hasPayee())) return
    if (params.payAmount <= 0) return params.kind === PayKind.order && pay(choiceOf('zero', 0))

    const stored = getMbrTakeOutBalance(params.curMbrInfo, params.takeOut ?? 0)
    Object.assign(state, { purse: { mbr: stored }, ways: offeredWays(params, stored), isShowAll: true })
    if (state.ways.some(({ way }) => way === 'balance' || way === 'coin')) await countMoney()
    const first = firstWay(state.ways, params.paytype)
    // The user may choose a way while the money is still being counted: then his choice stays.
    if (first && !state.wanted && isKnown(first.way) && missing(first.way) <= 0) void choose(first.way)
  }

  async function hasPayee(): Promise<boolean> {
    // The system parameters say which way WeChat Pay goes.
    await visit.whileShown(loadSysInfo())
    if (!store.sidebar.payMainObjId) await visit.whileShown(getPayMainObjID())
    const isKnown = store.sidebar.payMainObjId > 0
    if (!isKnown) toast('无法获取支付主体信息，请与管理员联系')
    return isKnown
  }
  async function countMoney() {
    const { data, failure } = await visit.ask(AppCommon.getCZJMyBalance, store.sidebar.curUserId)
    if (failure) return toastFailure(failure, '余额获取失败！')
    Object.assign(state.purse, { balance: Math.max(0, data.balance), coin: Math.max(0, data.bi_balance) })
  }

  /** Closes the pop without reporting a result. */
  function closeDowithInfo() {
    state.isShowAll = false
    state.part = undefined
    if (state.isChecking) {
      visit.goOn()
      state.isChecking = false
    }
    if (!isHeld || state.isDowithing) return
    isHeld = false
    hears.released()
  }
  /** The user closes the pop. That isn't possible while his money is on its way. */
  function closeComponentPop() {
    if (state.isDowithing) return toast('支付进行中......')
    if (state.isShowAll) finish(-9)
  }
  // An order that costs nothing is paid without the pop. The user stays for its end all the same.
  const isPageShown = usePageShown()
  closeOnBack(() => isPageShown() && state.isDowithing && !state.isShowAll, closeComponentPop)
  function finish(tag: PayforResult['tag'], message = '') {
    closeDowithInfo()
    Object.assign(state, { isDowithing: false, isAway: false })
    visit.goOn()
    hears.completed({ tag, message, orderId: state.params?.orderId ?? '', paytype: state.choice?.payType ?? '' })
  }
  // When the user comes back to the page, it asks anew how things stand.
  onDeactivated(() => {
    closeDowithInfo()
    visit.goOn()
    void running?.finally(() => (state.isDowithing = false))
  })

  // ---- The choice ----

  const amountOf = (way: PayWay) => (way === 'mbr' ? state.params!.payMbrAmount : undefined) ?? state.params!.payAmount
  const isKnown = (way: PayWay) => isOnline(way) || state.purse[way] !== undefined
  const missing = (way: PayWay) => (isOnline(way) ? 0 : Math.max(0, money(accSub(amountOf(way), state.purse[way] ?? 0))))
  const canCombine = computed(() => store.sidebar.isOpenUnionPay && state.ways.some(({ way }) => isOnline(way)))
  const choiceOf = (payType: ValidPayAmount['payType'], payAmount: number, part = {}): ValidPayAmount => ({
    payType,
    payAmount,
    balanceAmount: 0,
    coinAmount: 0,
    ...part,
  })

  async function choose(way: PayWay) {
    if (state.isChecking || state.isDowithing) return toast('支付进行中......')
    state.wanted = way
    if (!isKnown(way)) {
      // Until the money is counted nobody may pay by the way that was chosen before.
      state.choice = undefined
      await countMoney()
      if (!isKnown(way) || state.wanted !== way) return
    }
    if (way === 'wx' && !store.sidebar.isWxInstalled) return toast('未安装微信，无法使用微信服务！')
    if (isOnline(way) || missing(way) <= 0) return void (state.choice = choiceOf(way, amountOf(way)))
    if (way === 'coin' && state.params!.isGWBRecharge) {
      closeDowithInfo()
      return hears.buyCoins(state.params!, state.purse.coin!)
    }
    if (way !== 'mbr' && !store.sidebar.isOpenUnionPay) return
    if (way !== 'mbr' && canCombine.value && state.purse[way]! > 0) return void (state.part = way)
    state.choice = undefined
    toast(way === 'balance' && state.purse.balance! <= 0 ? '没有余额！' : shortOf[way])
  }
  /** Pays the rest that the purse doesn't cover. */
  function chooseRest(way: 'wx' | 'zfb') {
    const { part } = state
    if (!part) return
    const share = part === 'balance' ? { balanceAmount: state.purse.balance! } : { coinAmount: state.purse.coin! }
    state.choice = choiceOf(way, missing(part), share)
    state.part = undefined
    if (!isPaidInMiniProgram(way)) void pay()
  }

  // ---- The payment ----

  async function pay(choice = state.choice, attach?: string) {
    const { params } = state
    if (!params || !choice) return
    if (state.isChecking || state.isDowithing) return toast('支付进行中......')
    state.choice = choice
    state.isChecking = true
    const isAgreed = !(params.isCheckLock && (await isLocked(params.orderId))) && (await isAmountRight(params, choice))
    // Another guest, or another tab, may have paid already.
    const isPaid = !isAgreed && params.kind === PayKind.order && (await visit.whileShown(paidWithin(1, watched(params))))
    state.isChecking = false
    if (isAgreed) await submit(params, choice, attach)
    else if (isPaid) finish(1)
    else endUnlessOpen()
  }

  /** Several guests can pay the bill of a table: a short lock keeps them from paying at the same time. */
  const owner = () => `7d1f3c52-5b0e-4c1a-9e64-${Math.floor(Date.now() / 1000)}${Math.floor(10 + Math.random() * 90)}:95:1`
  async function isLocked(number: string): Promise<boolean> {
    const key = `order:payno:lock:${number}`
    const { data: holder, failure } = await visit.ask(getLockInfo, { key })
    if (failure || holder) toast(failure ? '锁单检测失败！' : '支付进行中......')
    else void ask(setRedisInfo, { key, time: 5, value: owner() })
    return Boolean(failure || holder)
  }

  async function isAmountRight({ kind, attachInfo }: OrderPayParams, choice: ValidPayAmount): Promise<boolean> {
    if (kind === PayKind.order) return visit.whileShown(hears.check(choice))
    if (kind !== PayKind.coins) return true
    const { data: plans, failure } = await visit.ask(AppCommon.getRechargeItemList, { companyId: store.sidebar.companyId })
    const plan = plans?.find(({ id }) => id === Number(attachInfo.split('_')[0]))
    const isRight = plan && (plan.freely === 1 || choice.payAmount >= plan.price)
    if (failure) toastFailure(failure, '充值选项验证失败！')
    else if (!isRight) toast('充值金额验证失败！')
    return Boolean(isRight)
  }

  // ---- The money ----

  /** The last request for money. A kept page allows no new payment until it has ended. */
  let running: Promise<unknown> | undefined
  const watched = ({ kind, orderId: number }: OrderPayParams) => {
    const { count } = visit
    return { kind, number, isAwaited: () => visit.count === count }
  }

  async function submit(params: OrderPayParams, choice: ValidPayAmount, attach?: string) {
    const { payType } = choice
    rememberPage(params)
    if (isPaidInMiniProgram(payType, params.kind)) return goOutside(launchMiniProgram(params, choice))
    if (payType === 'wx' && payPlace() === 'wechat' && !(await isPayerKnown(params, choice))) return
    // When a free order covers everything, the remaining nothing is paid as a member.
    const isFree = payType === 'zero' && params.curMbrInfo?.selOrderFreeID
    const request = prePayRequest(params, isFree ? { ...choice, payType: 'mbr' } : choice, attach)
    if (isLeftToMiniProgram(payType, request)) return goOutside(payInMiniProgram(request))

    state.isDowithing = true
    const asked = ask(AppCommon.getJavaPrePayInfo2, request)
    holdRefresh((running = asked))
    const { data, failure } = await visit.whileShown(asked)
    await (failure ? refused(params, failure) : accepted(params, choice, data))
  }

  /** For /payResult: a payment provider may lead the user back there instead of to this page. */
  function rememberPage(params: OrderPayParams) {
    const order = params.kind === PayKind.order ? params : hears.waiting()?.order
    if (order) kept.payforPayNo.write({ tag: 0, orderNo: order.orderId })
  }

  async function isPayerKnown(params: OrderPayParams, choice: ValidPayAmount): Promise<boolean> {
    if (store.sidebar.wxPublicOpenId) return true
    const waiting = hears.waiting()
    // The page is that of the order, also while coins are bought for it.
    const { orderId, curPagePath } = waiting?.order ?? params
    kept.srcPayOrder.write({ orderId, params, choice, waiting })
    // A second tap meanwhile would pay a second time.
    state.isChecking = true
    const outcome = await visit.whileShown(AppCommon.findWXPublicOpenId(curPagePath, orderId))
    state.isChecking = false
    if (outcome === 'leaving') closeDowithInfo()
    else kept.srcPayOrder.remove()
    if (outcome === 'failed') endUnlessOpen()
    return outcome === 'known'
  }
  /** Continues the payment that has waited for WeChat's authorisation. */
  async function resume({ params, choice }: SrcPayOrder) {
    if (!begin(params) || !(await hasPayee())) return
    state.choice = choice
    await submit(params, choice)
  }

  /** The request was lost or refused. It may be sent again only if no money was taken after all, by it or in another tab. */
  async function refused(params: OrderPayParams, { refused: isAnswered, message }: Failure) {
    const isTaken = await visit.whileShown(paidWithin(isAnswered ? 1 : 3, watched(params)))
    if (isTaken) return finish(1)
    const isUnclear = !isAnswered && isTaken === undefined && !isOnline(state.choice!.payType)
    const text = message || (isUnclear ? '支付结果暂时无法确认，请稍后在订单中查看，不要重复支付' : '获取预支付信息失败！')
    await visit.whileShown(notice(text))
    // No money was taken, so the user can choose another way.
    if (state.isShowAll && !isUnclear) state.isDowithing = false
    else finish(-1, text)
  }

  async function accepted(params: OrderPayParams, { payType }: ValidPayAmount, info: PrePayInfo) {
    if (info.tradeNo && params.kind === PayKind.member) {
      params = state.params = { ...params, orderId: info.tradeNo }
      kept.mbrRechgOrderId.write(info.tradeNo)
    }
    // From here on the payment has its own number with the provider: others may pay for the same table again.
    state.isDowithing = false
    if (info.isByProvider && params.kind === PayKind.shop) return toast('暂不支持该支付渠道')
    closeDowithInfo()
    if (!isOnline(payType)) return finish(1)
    state.isAway = true
    const isAppOver = payPlace() === 'app' && !info.isByProvider
    const answers = [handOver(payType, info), ...(isAppOver ? [paidMeanwhile(watched(params))] : [])]
    const outcome = await visit.whileShown(Promise.race(answers))
    if (outcome === 'outside') await untilPaidOutside(params)
    else await tell(payType, outcome)
  }

  /** Tells the user what the payment app has answered. */
  async function tell(payType: 'wx' | 'zfb', outcome: Exclude<HandOff, 'outside'> | true) {
    if (outcome === true) return finish(1)
    if (outcome === 'done' || outcome === 'cancelled') {
      // The page of a recharge tells itself whether the money has arrived.
      if (outcome === 'cancelled') toast('支付取消！')
      else if (state.params?.kind === PayKind.order) toast('支付成功！')
      return finish(outcome === 'done' ? 1 : 0)
    }
    const name = payType === 'wx' ? '微信' : '支付宝'
    const text = outcome === 'absent' ? `当前环境无法使用${name}支付，请选择其他支付方式` : outcome.failed || '支付失败！'
    if (payPlace() === 'wechat') toast(outcome === 'absent' ? text : '支付失败！')
    else await visit.whileShown(agreed(text, name, { confirm: '知道了', cancel: '' }))
    finish(-1, text)
  }

  // ---- Payments that go on outside ----

  /** While the pop is open the user can try again, or choose another way. Where he has paid without it, his screen has to know. */
  const endUnlessOpen = (message = '') => state.isShowAll || finish(-1, message)
  /** As long as no other app or page has opened, the user can choose another way. */
  async function goOutside(opening: Promise<HandOff>) {
    const outcome = await visit.whileShown(opening)
    if (typeof outcome === 'object') {
      toast(outcome.failed)
      return endUnlessOpen(outcome.failed)
    }
    closeDowithInfo()
    await untilPaidOutside(state.params!)
  }
  async function untilPaidOutside(params: OrderPayParams) {
    state.isAway = true
    await visit.whileShown(paidOutside(watched(params), hears.unpaid))
    finish(1)
  }
  /** The user has tapped the button that WeChat draws, and WeChat has opened the mini program. */
  async function launched() {
    // What he pays for missing coins is not the amount of the order.
    if (state.params!.kind === PayKind.order) void hears.check(state.choice!)
    rememberPage(state.params!)
    closeDowithInfo()
    await untilPaidOutside(state.params!)
  }
  const isLeftToMiniProgram = (payType: string, { orderType, payTag, comboPayType }: PrePayRequest) =>
    payType === 'wx' &&
    orderType !== PayKind.coins &&
    orderType !== PayKind.shop &&
    (payTag === PayTag.wechat || comboPayType === PayTag.wechat) &&
    state.ways.some(({ way, payChannel }) => way === 'wx' && payChannel === 1)

  /** Pays by a way that was chosen before, without opening the pop. */
  async function payBy(way: 'wx' | 'zfb', params: OrderPayParams) {
    if (begin(params) && (await hasPayee())) await pay(choiceOf(way, params.payAmount))
  }
  /** Pays the order with the coins that were just bought for it, without asking again. */
  async function doCoinPaySilently(order: OrderPayParams, coins: number) {
    if (!begin(order) || !(await hasPayee())) return
    state.purse.coin = coins
    if (missing('coin') <= 0) return pay(choiceOf('coin', order.payAmount), attachWithoutChoice(order))
    toast('购物币仍不足，请使用其他支付方式！')
    finish(-1)
  }

  return {
    state,
    missing,
    canCombine,
    showComponentPop,
    closeDowithInfo,
    closeComponentPop,
    choose,
    chooseRest,
    pay,
    launched,
    resume,
    payBy,
    doCoinPaySilently,
  }
}
export type Paying = ReturnType<typeof usePaying>
