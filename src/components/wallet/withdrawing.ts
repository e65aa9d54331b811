import { computed, shallowRef } from 'vue'
import { askAlipay, hasAlipayLogin } from '@/platform/alipay'
import { askWechat, hasWechatLogin } from '@/platform/wechat'
import { type MerchantTransferPackage, takeTransferInBrowser, takeWechatTransfer } from '@/platform/wechatPay'
import { isWantedAgain, patience } from '@/components/frame/deed'
import { useVisit } from '@/components/frame/visit'
import { ask } from '@/core/ask'
import { saveDBError } from '@/core/errorLog'
import type { Failure, Outcome } from '@/core/outcome'
import { mapState, store } from '@/core/store'
import { getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { Transfer } from '@/services/wallet/providers'
import { settings } from '@/settings'
import { begun, fateOf, note, numbered, type Payout, untold } from './payouts'
import { ownPurse, type Purse, type WithdrawalWay, type Withdrawn } from './purse'

/*
 * Money leaves the purses of users and of shops by the same steps: the owner logs in to WeChat or Alipay, the server makes the transfer,
 * and WeChat asks him to take the money. It is done when the server says so, and not before.
 */

/**
 * "untried": the phone can't ask the owner, or he has not agreed. "unknown": no answer has come, so the money may be on its way.
 * "loggedOut": his session has ended, and nothing was done.
 */
type Course = 'done' | 'failed' | 'cancelled' | 'untried' | 'unknown' | 'loggedOut'
export const courseNames: Record<Course, string> = {
  done: '提现成功',
  failed: '提现失败',
  cancelled: '提现取消',
  untried: '提现失败',
  unknown: '提现待确认',
  loggedOut: '请先登录',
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
const isLoggedOut = (failure?: Failure) => failure?.refused === false && failure.code === 401
const checkLogin = (failure?: Failure) => isLoggedOut(failure) && stop('登录已过期，请重新登录', 'loggedOut')
function given<Data>({ data, failure }: Outcome<Data>, refused: string, unanswered = refused) {
  checkLogin(failure)
  return data ?? stop(failure?.message || (failure?.refused === false ? unanswered : refused))
}
/** Only the list of withdrawals can tell. */
function leaveOpen({ records }: Purse, words = '') {
  const advice = `请到${records}查看是否到账`
  return stop(words ? `${words}（${advice}）` : advice, 'unknown')
}
/** For the request that moves the money: without an answer only the records can tell whether it has. Then there is no data. */
async function settled<Data>({ data, failure }: Outcome<Data>, purse: Purse, payout: Payout): Promise<Data | undefined> {
  checkLogin(failure)
  if (failure?.refused) return stop(failure.message || '提现失败')
  if (!failure || fateOf(payout, (await purse.look()).data ?? null) === 'arrived') return data
  return stop(`网络异常，请到${purse.records}查看是否到账`, 'unknown')
}

const strangers = { wx: '当前登录微信openId跟商户绑定微信不一致', zfb: '当前登录支付宝跟商户绑定支付宝不一致' }
function checkPayee({ bound }: Purse, way: WithdrawalWay, id: string) {
  if (bound && bound[way] !== id) stop(strangers[way])
}

export const onlyInApp = '请在禾木集APP中提现'
/** Whether WeChat or Alipay can be asked here. Their SDKs come with the phone's shell, which can load later than a page. */
export const canWithdraw = () => (mapState.isReady, hasWechatLogin() || hasAlipayLogin())

/**
 * Whether an earlier payout is the withdrawal that the user wants now. What WeChat keeps for him he takes. Where it has arrived, or nobody can
 * say so, he is asked whether he wants another one.
 */
async function isWanted(purse: Purse, payout: Payout, records: Withdrawn[] | null): Promise<boolean> {
  const { number, since, payee = purse.bound?.wx } = payout
  // A number pays the account that it was made for, which may be bound no more.
  const isOfUse = number && (!purse.bound || payee === purse.bound.wx)
  let fate = fateOf(payout, records)
  if (!fate && payout.state === 'unpaid') return false
  if (!fate && isOfUse) {
    const { data, failure } = await transferOf(purse, payout)
    checkLogin(failure)
    fate = fateOf(payout, records, data)
    if (fate === 'waiting') await complete(purse, payout, data!)
  }
  if (!fate && Math.abs(Date.now() - since) < patience) return stop('上次的提交还在处理中，请稍后再试', 'unknown')
  const isOver = fate === 'failed' || (fate !== 'waiting' && (await isWantedAgain(fate === 'arrived')))
  if (!fate && !isOver) return stop(`请先到${purse.records}查看上次提现是否到账`, 'untried')
  note({ ...payout, state: fate && fate !== 'failed' ? 'arrived' : 'told', since: Date.now() })
  return !isOver
}

async function toWechat(purse: Purse, amount: number) {
  const user = await askWechat()
  if (user === 'absent') return stop(onlyInApp, 'untried')
  if (typeof user !== 'object') return stop(user === 'cancelled' ? '已取消微信授权' : '微信授权失败')
  const { openid } = given(await ask(AppCommon.getWXToken, { code: user.code }), '获取access_token数据失败')
  checkPayee(purse, 'wx', openid)
  // What was refused is tried once more, if the money would go to the same account.
  const refused = untold(purse, 'wx', amount, null).find(({ state, payee }) => state === 'unpaid' && payee === openid)
  if (refused) return payOut(purse, { ...refused, state: 'told' })
  const asked = await purse.order(openid, amount)
  saveDBError('微信提现单', asked, store.sidebar.curUserId)
  const order = given(asked, '生成提现订单失败', '获取提现单号错误')
  if (Number(order.status) === 2) return stop(order.error || '生成提现订单失败')
  const number = getDBColStr(order.partner_trade_no) || stop('生成提现订单单号为空，请重试')
  return payOut(purse, { ...begun(purse, 'wx', amount, 'unpaid', number), payee: openid })
}

/** Sends what can move money. Only a no means that none has moved: then it is noted with the state that `payout` has. */
async function send<Data>(payout: Payout, request: () => Promise<Outcome<Data>>): Promise<Outcome<Data>> {
  note({ ...payout, state: 'open', since: Date.now() })
  const outcome = await request()
  if (outcome.failure?.refused || isLoggedOut(outcome.failure)) note(payout)
  return outcome
}
/** Whoever asks for the transfer can set it off by that. Where no answer comes, the server is asked again. */
async function transferOf(purse: Purse, payout: Payout, tries = 3): Promise<Outcome<Transfer>> {
  const outcome = await send(payout, () => purse.payOut(payout.number))
  if (outcome.failure?.refused !== false || isLoggedOut(outcome.failure) || tries <= 1) return outcome
  const next = await transferOf(purse, { ...payout, state: 'open', since: Date.now() }, tries - 1)
  // The lost request can have moved the money: a no to the next one doesn't tell.
  return next.failure?.refused ? outcome : next
}
async function payOut(purse: Purse, payout: Payout, asker?: typeof app) {
  const transfer = await settled(await transferOf(purse, payout), purse, payout)
  if (transfer) await complete(purse, payout, transfer, asker)
  note({ ...payout, state: 'arrived', since: Date.now() })
}
/** Asks the user to take the money, and what is said where nothing can ask him. */
const app = { take: takeWechatTransfer, absent: '微信确认收款插件未加载' }
/** The server has answered, and WeChat asks the user to take the money. */
async function complete(purse: Purse, payout: Payout, transfer: Transfer, { take, absent } = app) {
  const { mchId, appId, package: contents, words } = transfer
  if (words !== undefined) return leaveOpen(purse, words)
  const state = fateOf(payout, null, transfer)
  if (state === 'arrived') return
  if (state !== 'waiting') return stop(state ? '提现失败' : '提现失败，请联系客服')
  const taken = await take({ mchId, appId, package: contents }).catch(fault => {
    console.error(fault)
    return stop('调起转账失败')
  })
  if (taken === 'done') return
  if (taken === 'absent') return stop(absent)
  // WeChat doesn't always report that the user has taken the money, so the server is asked.
  const { data } = await purse.payOut(payout.number)
  if (data?.state === 'SUCCESS') return
  const [fault, course] = taken === 'cancelled' ? (['用户取消收款', taken] as const) : ([`转账失败：${taken.failed}`, 'failed'] as const)
  return ['waiting', 'failed'].includes(fateOf(payout, null, data)!) ? stop(fault, course) : leaveOpen(purse, fault)
}
/** WeChat's browser asks the user only on a page that was granted this function. */
async function takeOnGrantedPage(transfer: MerchantTransferPackage) {
  const openTags = ['wx-open-launch-app', 'wx-open-launch-weapp']
  await AppCommon.initWXJSSDKConfig(
    settings.serverRoot,
    ['openLocation', 'onMenuShareTimeline', 'requestMerchantTransfer'],
    openTags,
  ).catch(console.info)
  return takeTransferInBrowser(transfer)
}

async function toAlipay(purse: Purse, amount: number, records: Withdrawn[] | null) {
  const { auth } = given(await ask(AppCommon.alipayAuthInfo), '支付宝提现出错')
  const user = auth ? await askAlipay(auth) : stop('支付宝提现出错')
  if (user === 'absent') return stop(onlyInApp, 'untried')
  if ('failed' in user) return stop(user.failed ? `支付宝授权错误: ${user.failed}` : '支付宝授权失败', 'untried')
  checkPayee(purse, 'zfb', user.userId)
  const payout = { ...begun(purse, 'zfb', amount, 'told'), before: records?.map(({ id }) => id) }
  const refusal = await settled(await send(payout, () => purse.payToAlipay(user.userId, amount)), purse, payout)
  note(payout)
  if (refusal) stop(refusal)
}

const roads = { wx: toWechat, zfb: toAlipay }
export const isWithdrawalWay = (way: string): way is WithdrawalWay => way in roads

/** How the withdrawal has ended and, unless it is done, why. */
export interface Ending {
  course: Course
  fault: string
}
const done: Ending = { course: 'done', fault: '' }
function endOf(failure: unknown): Ending {
  if (!(failure instanceof Stopped)) throw failure
  saveDBError(`提现：${failure.message}`, failure.course, store.sidebar.curUserId)
  return { course: failure.course, fault: failure.message }
}

const underWay = shallowRef<{ from: string; ending: Promise<Ending> }>()
/** The next withdrawal waits for the end of this one, even if the user leaves the page. */
export const isWithdrawing = computed(() => underWay.value !== undefined)

async function alone({ name: from }: Purse, work: () => Promise<unknown>): Promise<Ending> {
  if (isWithdrawing.value) return { course: 'unknown', fault: '提现操作中......' }
  const ending = work().then(() => done, endOf)
  underWay.value = { from, ending: ending.finally(() => (underWay.value = undefined)) }
  return underWay.value.ending
}

/**
 * For a page that takes money out of a purse: `tell` is called with the outcome. A user who leaves the page and comes back still gets it
 * there, or he would think that nothing was done, and withdraw again.
 */
export function useWithdrawal(purse: () => Purse, tell: (ending: Ending) => unknown) {
  const { whileShown } = useVisit()
  async function follow(underWay: Promise<Ending>) {
    const ending = await whileShown(underWay)
    // A user whose session has ended was told so already, and is on his way to the login.
    if (ending.course !== 'loggedOut') tell(ending)
  }
  if (underWay.value?.from === purse().name) void follow(underWay.value.ending)
  return (way: WithdrawalWay, amount: number) => follow(withdraw(way, amount, purse()))
}

export const withdraw = (way: WithdrawalWay, amount: number, purse = ownPurse) =>
  alone(purse, async () => {
    const { data: records = null, failure } = await purse.look()
    checkLogin(failure)
    // Where nothing was withdrawn yet, a server can refuse to list it.
    if (failure?.refused === false) return stop('网络异常，请稍后再试', 'untried')
    for (const payout of untold(purse, way, amount, records)) if (await isWanted(purse, payout, records)) return
    await roads[way](purse, amount, records)
  })
/** Finishes a withdrawal that was begun before, by its number. */
const finish = (number: string, purse: Purse, asker: typeof app) => alone(purse, () => payOut(purse, numbered(purse, number), asker))
export const finishInWechat = (number: string, purse = ownPurse) =>
  finish(number, purse, { take: takeOnGrantedPage, absent: '请在微信浏览器中操作' })
/** Finishes it in the app or in WeChat's browser, wherever the user is. */
export const finishHere = (number: string, purse = ownPurse) =>
  finish(number, purse, {
    async take(transfer) {
      const taken = await takeWechatTransfer(transfer)
      return taken === 'absent' ? takeOnGrantedPage(transfer) : taken
    },
    absent: '请在禾木集APP或微信中收款',
  })
