import { readonly, ref } from 'vue'
import { askAlipay } from '@/platform/alipay'
import { askWechat } from '@/platform/wechat'
import { takeTransferInBrowser, takeWechatTransfer } from '@/platform/wechatPay'
import { ask } from '@/core/ask'
import type { Failure, Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { alipayAuthInfo, getalipaywithdraw } from '@/services/alipayWithdrawals'
import { getWXPersonWithdraw, getWXPersonWithdrawOrderID, getWXToken } from '@/services/WXAPI'

/*
 * Money leaves a user's purse in one way for all wallets: he says who he is to WeChat or Alipay, the server makes the transfer, and WeChat
 * asks him to take it. It is done when the server says so, and not before.
 */

/** "untried": the phone can not ask the user, or he has not agreed. "unknown": no answer has come, so the money may be on its way. */
type Course = 'done' | 'failed' | 'cancelled' | 'untried' | 'unknown'
export const courseNames: Record<Course, string> = {
  done: '提现成功',
  failed: '提现失败',
  cancelled: '提现取消',
  untried: '提现失败',
  unknown: '提现待确认',
}

/** Why it was not done, in words for the user. */
class Stopped extends Error {
  constructor(
    words: string,
    readonly course: Course,
  ) {
    super(words)
  }
}
const stop = (words: string, course: Course = 'failed'): never => {
  throw new Stopped(words, course)
}
const given = <Data>({ data, failure }: Outcome<Data>, words: string): Data => (failure ? stop(wordsOf(failure, words)) : data!)
const settled = <Data>(outcome: Outcome<Data>) =>
  outcome.failure?.refused === false ? stop('网络异常，请到提现明细查看是否到账', 'unknown') : given(outcome, '提现失败')
const wordsOf = ({ message }: Failure, ownWords: string) => message || ownWords

const onlyInApp = '请在禾木集APP中提现'

async function toWechat(money: number, userId: number) {
  const user = await askWechat()
  if (user === 'absent') return stop(onlyInApp, 'untried')
  if (typeof user !== 'object') return stop(user === 'cancelled' ? '已取消微信授权' : '微信授权失败')
  const { openid } = given(await ask(getWXToken, { code: user.code }), '获取access_token数据失败')
  const order = given(await ask(getWXPersonWithdrawOrderID, { openid, userId, money, appType: 1 }), '生成提现订单失败')
  if (Number(order.status) === 2) return stop(order.error || '生成提现订单失败')
  if (!order.partner_trade_no) return stop('生成提现订单单号为空，请重试')

  await payOut(order.partner_trade_no, userId, takeWechatTransfer)
}
/** The server pays, and WeChat asks the user to take the money. */
async function payOut(partner_trade_no: string, userId: number, take: typeof takeWechatTransfer) {
  const transfer = settled(await ask(getWXPersonWithdraw, { userId, partner_trade_no }))
  const { state, mchId, appId, package: contents } = transfer ?? { state: '', mchId: '', appId: '', package: '' }
  if (['FAIL', 'CANCELLED', 'CANCELING'].includes(state)) return stop('提现失败')
  if (state !== 'WAIT_USER_CONFIRM') return
  if (!mchId || !appId || !contents) return stop('提现失败，请联系客服')
  const taken = await take({ mchId, appId, package: contents })
  if (taken === 'absent') return stop(take === takeWechatTransfer ? '微信确认收款插件未加载' : '请在微信浏览器中操作')
  if (taken === 'cancelled') return stop(take === takeWechatTransfer ? '提现取消' : '用户取消收款', 'cancelled')
  if (taken !== 'done') return stop(`转账失败：${taken.failed}`)
}

async function toAlipay(price: number, uid: number) {
  const target_id = `${Math.floor(Date.now() / 1000)}${Math.round(Math.random() * 1000)}`
  const { auth } = given(await ask(alipayAuthInfo, { target_id, pid: store.sidebar.wdAlipayPid }), '支付宝提现出错')
  const user = auth ? await askAlipay(auth) : stop('支付宝提现出错')
  if (user === 'absent') return stop(onlyInApp, 'untried')
  if ('failed' in user) return stop(user.failed ? `支付宝授权错误: ${user.failed}` : '支付宝授权失败', 'untried')
  const body = { body: 'APP提现', hand: 'app', env: 'production' }
  const refusal = settled(await ask(getalipaywithdraw, { price, uid, user_id: user.userId, ...body }))
  if (refusal) stop(refusal)
}

/** The ways, as the server calls them. */
const roads = { wx: toWechat, zfb: toAlipay }
export type WithdrawalWay = keyof typeof roads
export const isWithdrawalWay = (way: string): way is WithdrawalWay => way in roads

/** How it went, and unless it is done, why. */
export interface Ending {
  course: Course
  fault: string
}

const isUnderWay = ref(false)
/** Only its end frees the next one, whatever the user does meanwhile. */
export const isWithdrawing = readonly(isUnderWay)

export async function withdraw(way: WithdrawalWay, amount: number): Promise<Ending> {
  if (isUnderWay.value) return { course: 'untried', fault: '提现操作中......' }
  isUnderWay.value = true
  return endOf(roads[way](amount, store.sidebar.curUserId)).finally(() => (isUnderWay.value = false))
}
/** Ends a withdrawal that was begun elsewhere and has its number. */
export const finishInWechat = (partner_trade_no: string) => endOf(payOut(partner_trade_no, store.sidebar.curUserId, takeTransferInBrowser))

async function endOf(withdrawal: Promise<void>): Promise<Ending> {
  try {
    await withdrawal
    return { course: 'done', fault: '' }
  } catch (failure) {
    if (!(failure instanceof Stopped)) throw failure
    return { course: failure.course, fault: failure.message }
  }
}
