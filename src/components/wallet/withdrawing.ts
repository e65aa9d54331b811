import { readonly, ref } from 'vue'
import { askAlipay } from '@/platform/alipay'
import { askWechat } from '@/platform/wechat'
import { type MerchantTransferPackage, takeTransferInBrowser, takeWechatTransfer } from '@/platform/wechatPay'
import { ask } from '@/core/ask'
import { saveDBError } from '@/core/errorLog'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import { settings } from '@/settings'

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
const given = <Data>({ data, failure }: Outcome<Data>, refused: string, unanswered = refused) =>
  data ?? stop(failure?.message || (failure?.refused === false ? unanswered : refused))
/** This is what moves the money: without an answer nobody knows whether it has. */
function settled<Data>({ data, failure }: Outcome<Data>): Data | undefined {
  if (failure?.refused === false) return stop('网络异常，请到提现明细查看是否到账', 'unknown')
  return failure ? stop(failure.message || '提现失败') : data
}

const onlyInApp = '请在禾木集APP中提现'

async function toWechat(money: number, userId: number) {
  const user = await askWechat()
  if (user === 'absent') return stop(onlyInApp, 'untried')
  if (typeof user !== 'object') return stop(user === 'cancelled' ? '已取消微信授权' : '微信授权失败')
  const { openid } = given(await ask(AppCommon.getWXToken, { code: user.code }), '获取access_token数据失败')
  const asked = await ask(AppCommon.getWXPersonWithdrawOrderID, { openid, userId, money, appType: 1 })
  saveDBError('微信提现单', asked, userId)
  const order = given(asked, '生成提现订单失败', '获取提现单号错误')
  if (Number(order.status) === 2) return stop(order.error || '生成提现订单失败')
  if (!order.partner_trade_no) return stop('生成提现订单单号为空，请重试')

  await payOut(order.partner_trade_no, userId, takeWechatTransfer, '微信确认收款插件未加载')
}
/** The server pays, and WeChat asks the user to take the money. */
async function payOut(partner_trade_no: string, userId: number, take: typeof takeWechatTransfer, absent: string) {
  const transfer = settled(await ask(AppCommon.getWXPersonWithdraw, { userId, partner_trade_no }))
  const { state, mchId, appId, package: contents } = transfer ?? { state: '', mchId: '', appId: '', package: '' }
  if (['FAIL', 'CANCELLED', 'CANCELING'].includes(state)) return stop('提现失败')
  if (state !== 'WAIT_USER_CONFIRM') return
  if (!mchId || !appId || !contents) return stop('提现失败，请联系客服')
  const taken = await take({ mchId, appId, package: contents }).catch(fault => {
    console.error(fault)
    return stop('调起转账失败')
  })
  if (taken === 'absent') return stop(absent)
  if (taken === 'cancelled') return stop('用户取消收款', 'cancelled')
  if (taken !== 'done') return stop(`转账失败：${taken.failed}`)
}
/** WeChat's browser asks only on a page that it has granted this. */
async function takeOnGrantedPage(transfer: MerchantTransferPackage) {
  const openTags = ['wx-open-launch-app', 'wx-open-launch-weapp']
  await AppCommon.initWXJSSDKConfig(
    settings.serverRoot,
    ['openLocation', 'onMenuShareTimeline', 'requestMerchantTransfer'],
    openTags,
  ).catch(console.info)
  return takeTransferInBrowser(transfer)
}

async function toAlipay(price: number, uid: number) {
  const { auth } = given(await ask(AppCommon.alipayAuthInfo), '支付宝提现出错')
  const user = auth ? await askAlipay(auth) : stop('支付宝提现出错')
  if (user === 'absent') return stop(onlyInApp, 'untried')
  if ('failed' in user) return stop(user.failed ? `支付宝授权错误: ${user.failed}` : '支付宝授权失败', 'untried')
  const wanted = { uid, user_id: user.userId, price, body: 'APP提现', hand: 'app', env: 'production' } as const
  const refusal = settled(await ask(AppCommon.getalipaywithdraw, wanted))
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

async function alone(road: () => Promise<void>): Promise<Ending> {
  if (isUnderWay.value) return { course: 'unknown', fault: '提现操作中......' }
  isUnderWay.value = true
  return endOf(road()).finally(() => (isUnderWay.value = false))
}
export const withdraw = (way: WithdrawalWay, amount: number) => alone(() => roads[way](amount, store.sidebar.curUserId))
/** Ends a withdrawal that was begun elsewhere and has its number. */
export const finishInWechat = (partner_trade_no: string) =>
  alone(() => payOut(partner_trade_no, store.sidebar.curUserId, takeOnGrantedPage, '请在微信浏览器中操作'))

async function endOf(withdrawal: Promise<void>): Promise<Ending> {
  try {
    await withdrawal
    return { course: 'done', fault: '' }
  } catch (failure) {
    if (!(failure instanceof Stopped)) throw failure
    saveDBError(`提现：${failure.message}`, failure.course, store.sidebar.curUserId)
    return { course: failure.course, fault: failure.message }
  }
}
