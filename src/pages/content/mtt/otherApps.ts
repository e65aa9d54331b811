/*
 * Builds three lists of experiments, each a label with a function to run, that try out WeChat,
 * Alipay, and other apps and windows. Ids and addresses come from `samples`; where an experiment
 * waits for an answer, it goes to the log or into a notice. `watchWindow` and `closeWindow` share
 * the window in `opened`, so the second needs the first to have run.
 */
import { ask } from '@/core/ask'
import { goInstead } from '@/core/navigation'
import { getSysImgUrl } from '@/core/pictures'
import { notice } from '@/core/question'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { getJsonFromUrlParam, getUrlParamFromJson, isWXMinProm } from '@/core/urls'
import { payInAlipay } from '@/platform/alipay'
import { followAppLink } from '@/platform/appLink'
import { knownApps } from '@/platform/knownApps'
import { canLaunchApp, leaveTo, openBeside, type OpenedWindow, openWindow } from '@/platform/outside'
import { askQQ, isQQInstalled } from '@/platform/qq'
import { handToMiniProgram, openMiniProgram } from '@/platform/wechat'
import * as AppCommon from '@/services/AppCommon'
import { PayTag } from '@/services/terms'
import { settings } from '@/settings'
import { type Experiment, log, logOutcome, samples } from './bench'

// ---- WeChat ----

/** Shares through the mini program that shows this page. Elsewhere there is none. */
async function shareByMiniProgram(type: 'shareConfig' | 'shareTimelineConfig', hint: string) {
  const picture = getSysImgUrl(samples.picture)
  const message = { type, title: '禾木集', imageUrl: picture, h5FullUrl: `${settings.serverRoot}#/shoplist` }
  // Nothing is handed over outside a mini program. The hint waits for 'done', because the user has
  // to finish the sharing himself in the menu and would find nothing prepared there before.
  if (isWXMinProm() && (await handToMiniProgram(message)) === 'done') void notice(hint)
}

const visitor = { suid: samples.user, hd: 'app', source: 'app' }
/**
 * Travels as JSON in the `pay` field of 微信小程序03. The payment number stands in it twice, as payNo
 * and at the end of attach; both are read from `samples`, so they agree.
 */
const payment = {
  payTag: PayTag.wechat,
  comboPay: 0,
  comboPayType: 0,
  orderType: 71,
  payNo: samples.payNo,
  userId: samples.user,
  payAmount: 0.01,
  otherPayAmount: null,
  attach: `71_0_-7_1,${samples.payNo}`,
  openId: '',
  couponId: null,
  freeOrderId: null,
  memberDiscount: null,
}
/**
 * miniprogramType stays undefined unless the caller passes 2. The outcome is logged, not returned.
 */
const openPayment = async (query: object, miniprogramType?: 2) =>
  log(
    '小程序',
    await openMiniProgram({
      userName: settings.payAppletSrcWXId,
      path: `pages/index/index?${getUrlParamFromJson({ ...query })}`,
      miniprogramType,
    }),
  )
/**
 * The visitor's query is built first and then put in as the single value `query` of the outer one.
 * Its own & and = must be escaped on the way, or they would split the link.
 */
const trialLink = () =>
  `weixin://dl/business/?${getUrlParamFromJson({
    appid: samples.miniProgram,
    path: 'pages/index/index',
    query: getUrlParamFromJson(visitor),
    env_version: 'trial',
  })}`

export const wechat: Experiment[] = [
  ['小程序分享', () => shareByMiniProgram('shareConfig', '请点击右上角「...」按钮，选择转发即可分享给好友')],
  ['分享朋友圈', () => shareByMiniProgram('shareTimelineConfig', '请点击右上角「...」按钮，选择「分享到朋友圈」即可分享')],
  ['组件效果', () => log('小程序环境', isWXMinProm(), store.sidebar.curMinPromOpenId ? '有openId' : '无openId')],
  ['微信小程序01', () => openPayment(visitor)],
  ['微信小程序02', async () => log('小程序链接', await followAppLink(trialLink()))],
  ['微信小程序03', () => openPayment({ suid: samples.user, hd: 'app', pay: JSON.stringify(payment) }, 2)],
  ['微信登录', () => AppCommon.gotoGetH5WXCode(location.href, 0)],
  ['微信code url', () => logOutcome('微信code url', ask(AppCommon.getAuthParam, { group: 'wechat', thirdPartyType: 'h5' }))],
  ['MyTest', () => goInstead('/wxCallback', { code: 'response.code', state: 'pmState' })],
]

// ---- Alipay, in each way in which its pages can be opened ----

const { payCode } = samples
/**
 * Passes the bare scheme with no order, so it shows only whether the app opens. Every outcome but
 * 'done' gets the same hint.
 */
async function startAlipay() {
  if ((await payInAlipay('alipays://')) !== 'done') void notice('无法打开支付宝，请确认是否已安装')
}
/**
 * The first five send the same payCode through different openers, to compare them; the last three
 * use the alipays scheme instead.
 */
export const alipay: Experiment[] = [
  ['comview 00 system', () => openBeside(payCode)],
  ['comview 01 blank', () => openWindow(payCode, 'location=no')],
  ['comview 01 js blank', () => openWindow(payCode, 'location=no,enablejavascript=yes')],
  ['comview 01 win blank', () => window.open(payCode, '_blank')],
  ['comview 12 url location', () => leaveTo(payCode)],
  ['comview 02 url scheme', startAlipay],
  ['comview 03 h5 url scheme', () => followAppLink('alipays://platformapi/startapp?appId=20000067')],
  ['comview 02 webv url scheme', () => followAppLink('alipays://')],
]

// ---- Others, and windows ----

const packages = [knownApps.wechat, knownApps.douyin, knownApps.kuaishou, knownApps.xiaohongshu].map(({ android }) => android)
/**
 * The checks run side by side, so the log may list the apps in another order than `packages`.
 */
const lookForApps = () => packages.map(async name => log(name, await canLaunchApp(name)))

/**
 * Undefined until watchWindow has run. It keeps its value after the window is closed.
 */
let opened: OpenedWindow | undefined
/** Opens this page in a window, and closes it as soon as a product is opened there. */
function watchWindow() {
  opened = openWindow(`${settings.serverRoot}#/mtt`)
  // openWindow may give no window, hence the `?.`. An event without an address is skipped.
  opened?.addEventListener('loadstart', ({ url = '' }) => {
    if (!url) return
    // Logs the part before the first question mark: `#/spxiangq?id=5` becomes `#/spxiangq`. The
    // test below looks at the whole address.
    log('打开：', JSON.stringify(url.split('?')[0]))
    if (!url.includes('spxiangq')) return
    opened?.close()
    toast('Window is Closed!!!')
  })
}
function closeWindow() {
  try {
    // With no window opened so far this throws a TypeError, which the catch turns into a notice.
    opened!.close()
  } catch (fault) {
    void notice(String(fault))
  }
}

async function logInByQQ() {
  const isInstalled = await isQQInstalled()
  // Has to come before the truth tests below: 'absent' is a non-empty string and would pass there
  // as installed.
  if (isInstalled === 'absent') return
  await notice(isInstalled ? '已安装QQ' : '未安装QQ')
  if (!isInstalled) return
  const user = await askQQ()
  // On success the notice says only that an account came back, not whose; otherwise it shows the
  // whole answer as JSON.
  void notice(typeof user === 'object' && 'userid' in user ? '登录账号信息: 已取得' : `登录失败信息: ${JSON.stringify(user)}`)
}

/** The address by which Kuaishou would lead back here, with a made-up code. */
const returned = `https://example.com/?code=sample&state=${encodeURIComponent(encodeURIComponent(`1|${samples.user}|${samples.shop}|app|1700000000`))}`

/**
 * `close` acts on the window kept in `opened`, 关闭 on the page's own window.
 */
export const others: Experiment[] = [
  ['检测app安装', lookForApps],
  ['窗口处理22', watchWindow],
  ['close', closeWindow],
  ['关闭', () => window.close()],
  ['qq登录', logInByQQ],
  ['kkkk', () => AppCommon.dowithKuaiShouAuth(null, getJsonFromUrlParam(returned), 1)],
]
