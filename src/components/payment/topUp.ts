import { onDeactivated } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { usePop } from '@/components/pops/pop'
import { toastFailure } from '@/core/ask'
import { accAdd } from '@/core/money'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import { money } from '@/services/rows'
import { PayKind } from '@/services/terms'
import type { Paying } from './paying'
import { coinRecharge, type OrderPayParams, type PayforResult, type WaitingOrder } from './payment'
import { openByBrowserPop } from './payPops'
import { isPaidInMiniProgram, payPlace } from './payWays'
import { mostTries, paidWithin } from './watching'

const withoutAlipay = '由于微信生态限制,小程序端不能使用支付宝,推荐下载APP使用支付宝支付(仅5MB)。'

/** What the user has chosen to buy missing coins by. */
export interface CoinPlan {
  payType: 'wx' | 'zfb'
  id: number
  name: string
  amount: number
  gwbAmount: number
}

/** An order waits while its missing coins are bought, and is paid with them as soon as they are there. */
export function useTopUp(paying: Paying, completed: (result: PayforResult) => void) {
  const visit = useVisit()
  const { Pop: PayforGWBRechargePop, open, pop, isOpen } = usePop(() => import('./PayforGWBRechargePop.vue'))
  let waiting: WaitingOrder | undefined

  function buyCoins(order: OrderPayParams, held: number) {
    waiting = { order, held, bought: 0 }
    void open(order.payAmount, held)
  }
  async function recharge({ payType, id, name, amount, gwbAmount }: CoinPlan) {
    if (!waiting) return
    // WeChat's browser can't open Alipay: the user may choose the other way, or go on in the app.
    if (payType === 'zfb' && payPlace() === 'wechat') return openByBrowserPop.showComponentPop(null, true, withoutAlipay)
    pop.value?.setRechargeStat('recharge')
    // A recharge that was begun before can have arrived by now.
    const { kind, orderId: number } = { ...paying.state.params }
    const isAwaited = () => waiting !== undefined
    if (number && kind === PayKind.coins && (await visit.whileShown(paidWithin(1, { kind, number, isAwaited }))))
      return payWithNewCoins(waiting, number)
    if (!(await isShort(waiting))) return
    waiting.bought = gwbAmount
    const coins = { ...coinRecharge({ id, name, price: amount }), paytype: payType }
    if (isPaidInMiniProgram(payType) && payPlace() !== 'app') {
      // Only a button that WeChat draws opens the mini program, and the payment pop has that button.
      pop.value?.closeComponentPop()
      return paying.showComponentPop(coins)
    }
    return paying.payBy(payType, coins)
  }

  /** Answers whether coins are still missing. Those that were bought before can have come late: then the order is paid with them. */
  async function isShort({ order }: WaitingOrder): Promise<boolean> {
    const { data: purse, failure } = await visit.ask(AppCommon.getCZJMyBalance, store.sidebar.curUserId)
    if (failure) {
      toastFailure(failure, '余额获取失败！')
      offerAgain()
      return false
    }
    const isMissing = purse.bi_balance < order.payAmount
    if (!isMissing) void payByCoins(order, purse.bi_balance)
    return isMissing
  }

  /** Keeps the result of the recharge from the screen, which waits for its order. */
  function takes(result: PayforResult): boolean {
    if (!waiting || paying.state.params?.kind !== PayKind.coins) {
      pop.value?.closeComponentPop()
      return false
    }
    if (result.tag === 1) void payWithNewCoins(waiting, result.orderId)
    else offerAgain()
    return true
  }
  /** The recharge has failed, or its user has come back without having paid: he can try again, or another way. */
  function offerAgain(words = '') {
    if (!waiting) return
    if (words) toast(words)
    if (pop.value) pop.value.setRechargeStat('choice')
    else void open(waiting.order.payAmount, waiting.held)
  }
  /** The user is back from WeChat's authorisation. Answers whether he still has to buy the coins for which he had left. */
  async function resume(order: WaitingOrder): Promise<boolean> {
    waiting = order
    await showGoing(order.order, order.held)
    return isShort(order)
  }
  async function showGoing(order: OrderPayParams, held: number) {
    await visit.whileShown(open(order.payAmount, held))
    pop.value?.setRechargeStat('recharge')
  }
  /** Waits for the coins, which can take their time. If they don't come the server refuses the order, and says so. */
  async function payWithNewCoins({ order, held, bought }: WaitingOrder, number: string) {
    const isAwaited = () => waiting?.order === order
    // The user can be about to buy them again: that was only because they were not seen yet.
    visit.goOn()
    await showGoing(order, held)
    await visit.whileShown(paidWithin(mostTries, { kind: PayKind.coins, number, isAwaited }))
    await payByCoins(order, money(accAdd(held, bought)))
  }
  function payByCoins(order: OrderPayParams, coins: number) {
    waiting = undefined
    pop.value?.setRechargeStat('order')
    return paying.doCoinPaySilently(order, coins)
  }

  function end({ tag, message }: Pick<PayforResult, 'tag' | 'message'>) {
    const order = waiting?.order
    waiting = undefined
    visit.goOn()
    pop.value?.closeComponentPop()
    if (order) completed({ tag, message, orderId: order.orderId, paytype: 'coin' })
  }
  function dismiss() {
    if (paying.state.isDowithing) toast('支付进行中......')
    else end({ tag: -9, message: '' })
  }
  /** The order isn't paid after all. As long as it waits for its coins, the user goes on seeing that. */
  const close = () => void (waiting || pop.value?.closeComponentPop())
  onDeactivated(() => end({ tag: -9, message: '' }))

  return {
    PayforGWBRechargePop,
    isOpen,
    buyCoins,
    recharge,
    takes,
    dismiss,
    close,
    waiting: () => waiting,
    offerAgain,
    resume,
  }
}
