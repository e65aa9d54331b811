import { computed, reactive, shallowRef } from 'vue'
import { askAlipay, hasAlipayLogin } from '@/platform/alipay'
import { askWechat, hasWechatLogin } from '@/platform/wechat'
import { type MerchantTransferPackage, takeTransferInBrowser, takeWechatTransfer } from '@/platform/wechatPay'
import { lastUnanswered, settle } from '@/components/frame/deed'
import { useVisit } from '@/components/frame/visit'
import { ask } from '@/core/ask'
import { day } from '@/core/dates'
import { saveDBError } from '@/core/errorLog'
import type { Failure, Outcome } from '@/core/outcome'
import { kept } from '@/core/storage'
import { mapState, store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import type { Transfer } from '@/services/wallet/providers'
import { settings } from '@/settings'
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
/** For the request that moves the money: without an answer nobody knows whether it has. */
function settled<Data>({ data, failure }: Outcome<Data>, purse: Purse): Data {
  checkLogin(failure)
  if (failure?.refused === false) return stop(`网络异常，请到${purse.records}查看是否到账`, 'unknown')
  return failure ? stop(failure.message || '提现失败') : data
}

const strangers = { wx: '当前登录微信openId跟商户绑定微信不一致', zfb: '当前登录支付宝跟商户绑定支付宝不一致' }
function checkPayee({ bound }: Purse, way: WithdrawalWay, id: string) {
  if (bound && bound[way] !== id) stop(strangers[way])
}

export const onlyInApp = '请在禾木集APP中提现'
/** Whether WeChat or Alipay can be asked here. Their SDKs come with the phone's shell, which can load later than a page. */
export const canWithdraw = () => (mapState.isReady, hasWechatLogin() || hasAlipayLogin())

/** What is known of earlier withdrawals of the same amount. */
interface Earlier {
  /** The number of the last one, if nobody knows how it has ended. */
  unanswered?: string
  /** Those that the records don't call arrived yet: WeChat keeps the money for the user, or he has taken it a while ago. */
  open: string[]
  /** Whether there are records that tell. */
  isListed: boolean
  /** From now on money can move. At WeChat it has the number of the transfer that this withdrawal is about. */
  note(number?: string): void
}
/**
 * Pays to WeChat. What WeChat still keeps for the user he takes, and nothing leaves his purse a second time. A transfer that has gone is
 * this withdrawal only if nobody has told him so. Any other has ended, and a new one is made.
 */
async function toWechat(purse: Purse, money: number, { unanswered, open, isListed, note }: Earlier) {
  const take = (transfer: Transfer, number: string) => complete(purse, number, transfer, takeWechatTransfer, '微信确认收款插件未加载')
  if (unanswered) {
    note(unanswered)
    const outcome = await transferOf(purse, unanswered)
    const { data, failure } = outcome
    // It is recorded, or can be, and the server says no to it: it can have gone already.
    if (failure?.refused && (!isListed || open.includes(unanswered))) return leaveOpen(purse, failure.message)
    if (!failure?.refused && !(data && hasFailed(data))) return take(settled(outcome, purse), unanswered)
  }
  for (const number of open) {
    if (number === unanswered) continue
    const { data, failure } = await transferOf(purse, number)
    checkLogin(failure)
    if (failure?.refused === false) return stop('网络异常，请稍后再试', 'untried')
    if (!data || !isKept(data)) continue
    note(number)
    return take(data, number)
  }
  const number = await orderWithdrawal(purse, money)
  note(number)
  await take(settled(await transferOf(purse, number), purse), number)
}
async function orderWithdrawal(purse: Purse, money: number): Promise<string> {
  const user = await askWechat()
  if (user === 'absent') return stop(onlyInApp, 'untried')
  if (typeof user !== 'object') return stop(user === 'cancelled' ? '已取消微信授权' : '微信授权失败')
  const { openid } = given(await ask(AppCommon.getWXToken, { code: user.code }), '获取access_token数据失败')
  checkPayee(purse, 'wx', openid)
  const asked = await purse.order(openid, money)
  saveDBError('微信提现单', asked, store.sidebar.curUserId)
  const order = given(asked, '生成提现订单失败', '获取提现单号错误')
  if (Number(order.status) === 2) return stop(order.error || '生成提现订单失败')
  return order.partner_trade_no || stop('生成提现订单单号为空，请重试')
}

const waiting = 'WAIT_USER_CONFIRM'
const isKept = ({ state, mchId, appId, package: contents }: Transfer) => state === waiting && Boolean(mchId && appId && contents)
const hasFailed = ({ state }: Transfer) => ['FAIL', 'CANCELLED', 'CANCELING'].includes(state)
/** Where no answer comes, the server is asked again. */
async function transferOf(purse: Purse, number: string, tries = 3): Promise<Outcome<Transfer>> {
  const outcome = await purse.payOut(number)
  if (outcome.failure?.refused !== false || isLoggedOut(outcome.failure) || tries <= 1) return outcome
  const next = await transferOf(purse, number, tries - 1)
  // The lost request can have moved the money: a no to the next one doesn't tell.
  return next.failure?.refused ? outcome : next
}
/** The server has answered, and WeChat asks the user to take the money. */
async function complete(purse: Purse, number: string, transfer: Transfer, take: typeof takeWechatTransfer, absent: string) {
  const { state, mchId, appId, package: contents, words } = transfer
  if (words !== undefined) return leaveOpen(purse, words)
  if (hasFailed(transfer)) return stop('提现失败')
  if (state !== waiting) return
  if (!mchId || !appId || !contents) return stop('提现失败，请联系客服')
  const taken = await take({ mchId, appId, package: contents }).catch(fault => {
    console.error(fault)
    return stop('调起转账失败')
  })
  if (taken === 'done') return
  if (taken === 'absent') return stop(absent)
  // WeChat doesn't always report that the user has taken the money, so the server is asked.
  if ((await transferOf(purse, number, 1)).data?.state === 'SUCCESS') return
  return taken === 'cancelled' ? stop('用户取消收款', 'cancelled') : stop(`转账失败：${taken.failed}`)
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

async function toAlipay(purse: Purse, money: number, { note }: Earlier) {
  const { auth } = given(await ask(AppCommon.alipayAuthInfo), '支付宝提现出错')
  const user = auth ? await askAlipay(auth) : stop('支付宝提现出错')
  if (user === 'absent') return stop(onlyInApp, 'untried')
  if ('failed' in user) return stop(user.failed ? `支付宝授权错误: ${user.failed}` : '支付宝授权失败', 'untried')
  checkPayee(purse, 'zfb', user.userId)
  note()
  const refusal = settled(await purse.payToAlipay(user.userId, money), purse)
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
/** The number of the transfer stays noted: the next withdrawal begins with it. */
const isOpen = ({ course }: Ending) => course === 'unknown' || course === 'loggedOut'

/** Transfers that have arrived, by their numbers: the records say so only some time later. */
const arrived = reactive(new Set<string>())
export const isTaken = (number: string) => arrived.has(number)

const noteOf = ({ name }: Purse, way: WithdrawalWay) => `${name}-${way}`

const underWay = shallowRef<{ from: string; ending: Promise<Ending> }>()
/** The next withdrawal waits for the end of this one, even if the user leaves the page. */
export const isWithdrawing = computed(() => underWay.value !== undefined)

async function alone({ name: from }: Purse, work: () => Promise<Ending>): Promise<Ending> {
  if (isWithdrawing.value) return { course: 'unknown', fault: '提现操作中......' }
  const ending = work().finally(() => (underWay.value = undefined))
  underWay.value = { from, ending }
  return ending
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
    const name = noteOf(purse, way)
    const last = lastUnanswered(name)
    /** Money that may have left, and nobody knows. A day later its record does. */
    const sent = last?.transfer && Date.now() - last.transfer.since < day ? last.transfer : undefined
    /** The number that the last withdrawal had, and then this one. */
    let number = (sent?.amount === amount && sent.number) || undefined
    const isAlike = (entry: Withdrawn) => entry.way === way && entry.money === amount
    /** What was recorded before can only be another one, unless it has the number. Where nobody could tell of any, the number alone counts. */
    const hasArrived = (now: Withdrawn[] | null, before = now) =>
      Boolean(
        now?.some(
          entry =>
            isAlike(entry) &&
            entry.state === 'arrived' &&
            (entry.partner_trade_no === number || before?.every(({ id }) => id !== entry.id)),
        ),
      )
    let hasBegun = false
    function note(transfer = '') {
      hasBegun = true
      const since = sent && transfer === number ? sent.since : Date.now()
      number = transfer || undefined
      const noted = kept.unansweredDeed(name)
      const noteNow = noted.read()
      if (noteNow) noted.write({ ...noteNow, transfer: { number: transfer, amount, since } })
    }
    let ending: Ending | undefined
    const end = await settle({
      async look(): Promise<Outcome<Withdrawn[] | null>> {
        const outcome = await purse.look()
        // Where nothing was withdrawn yet, a server can refuse to list it. Of a try without an answer and a number only the list can tell.
        return outcome.failure?.refused && (!sent || number) ? { data: null } : outcome
      },
      async send(listed): Promise<Outcome<Ending>> {
        const before = listed ?? []
        const open = before.filter(entry => isAlike(entry) && entry.state === 'waiting').map(entry => entry.partner_trade_no)
        // A user who was told that the last one has arrived, and goes on, wants another one.
        if (
          hasArrived(listed, last?.before as typeof listed | undefined) ||
          before.some(({ partner_trade_no, state }) => partner_trade_no === number && state === 'failed')
        )
          number = undefined
        const earlier = { unanswered: number, open: open.filter(Boolean), isListed: listed !== null, note }
        ending = await endOf(roads[way](purse, amount, earlier))
        if (ending.course === 'done' && number) arrived.add(number)
        return isOpen(ending) ? { failure: { refused: false, message: '', code: 0 } } : { data: ending }
      },
      isDone: (now, isUnanswered, before = now) => isUnanswered && hasArrived(now, before),
      failed: '',
      noted: name,
    })
    // No money could move this time: of the last one still nobody knows.
    if (sent && ending && !hasBegun) kept.unansweredDeed(name).write(last!)
    if (end.done) return end.done.data ?? done
    if (ending) return ending
    // Nothing is sent when the latest withdrawals can't be read: it could be the same money again.
    const advice = end.failure?.refused === false ? '网络异常，请稍后再试' : `请先到${purse.records}查看上次提现是否到账`
    return { course: isLoggedOut(end.failure) ? 'loggedOut' : 'untried', fault: end.obstacle ?? advice }
  })
/** Finishes a withdrawal that was begun before, by its number. */
const finish = (purse: Purse, number: string, take: typeof takeWechatTransfer, absent: string) =>
  alone(purse, async () => {
    const payOut = async () => complete(purse, number, settled(await transferOf(purse, number), purse), take, absent)
    const ending = await endOf(payOut())
    if (ending.course === 'done') arrived.add(number)
    const last = kept.unansweredDeed(noteOf(purse, 'wx'))
    if (!isOpen(ending) && (last.read()?.transfer?.number ?? number) === number) last.remove()
    return ending
  })
export const finishInWechat = (number: string, purse = ownPurse) => finish(purse, number, takeOnGrantedPage, '请在微信浏览器中操作')
/** Finishes it in the app or in WeChat's browser, wherever the user is. */
export const finishHere = (number: string, purse = ownPurse) =>
  finish(
    purse,
    number,
    async transfer => {
      const taken = await takeWechatTransfer(transfer)
      return taken === 'absent' ? takeOnGrantedPage(transfer) : taken
    },
    '请在禾木集APP或微信中收款',
  )

async function endOf(withdrawal: Promise<void>): Promise<Ending> {
  try {
    await withdrawal
    return done
  } catch (failure) {
    if (!(failure instanceof Stopped)) throw failure
    saveDBError(`提现：${failure.message}`, failure.course, store.sidebar.curUserId)
    return { course: failure.course, fault: failure.message }
  }
}
