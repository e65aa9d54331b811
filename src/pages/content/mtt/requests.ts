/*
 * Sends single requests to the server and logs how they end, mostly through `logOutcome`, and
 * writes and reads the common cache. The entries are independent but for one pair: `readA2` shows
 * what `setA` has stored under 'QZV-ME'.
 */
import { ask } from '@/core/ask'
import { loginSysAppDevice } from '@/core/currentUser'
import { notice } from '@/core/question'
import { getCommonCacheValue, setCommonCacheValue } from '@/core/storage'
import { store } from '@/core/store'
import { isInnerTest } from '@/core/user'
import * as AppCommon from '@/services/AppCommon'
import { getMbrBalance } from '@/services/order/orderMoney'
import { type Experiment, log, logOutcome, samples } from './bench'

/**
 * The balance only decides the logged words. The cache is written after the answer has come, so a
 * rejected request leaves it as it was.
 */
async function setA() {
  log('setA', (await getMbrBalance(samples.shop, samples.member, 1)) > 0 ? '有余额' : '没有余额')
  setCommonCacheValue('QZV-ME', 'fullPath')
}
const read = (key: string) => notice(String(getCommonCacheValue(key)))
/**
 * A function, so that `DataUrl` is read from the store when the entry runs and not when the module
 * loads.
 */
const picture = () => `${store.sidebar.DataUrl}/images/lottery_circle.gif`

/** Shows that a tap arrives, and nothing else. */
let isFlipped = false
/**
 * The assignment is also the logged value: true at the first tap, false at the second.
 */
const flip = () => log('图片处理2', (isFlipped = !isFlipped))

export const requests: Experiment[] = [
  ['setA', setA],
  ['readA', () => read('QZV-GoBack_LastPage')],
  ['readA2', () => read('QZV-ME')],
  ['跳转', () => log('测试用户', isInnerTest(store.sidebar.userInfo?.mobile ?? ''))],
  ['设备登录', () => loginSysAppDevice('hello')],
  ['图片处理', () => logOutcome('图片处理', ask(AppCommon.getFileStream, { path: picture() }))],
  ['图片处理2', flip],
  ['窗口处理', () => logOutcome('窗口处理', ask(AppCommon.getDouyinShareData2, { userId: samples.user }))],
  ['获取地市', () => logOutcome('获取地市', ask(AppCommon.getDistrictByCity, 'id=440300'))],
  ['get IP', () => logOutcome('get IP', ask(AppCommon.getClientExtIP, ''))],
  ['get 456', () => logOutcome('get 456', ask(AppCommon.getSysBannerList2, 11))],
]
