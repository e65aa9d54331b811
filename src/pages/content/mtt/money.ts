import { finishHere, finishInWechat } from '@/components/wallet/withdrawing'
import { ownPurse, type Purse } from '@/components/wallet/purse'
import { ask } from '@/core/ask'
import { goInstead } from '@/core/navigation'
import { store } from '@/core/store'
import { once } from '@/core/timing'
import { toast } from '@/core/toast'
import { askWechat } from '@/platform/wechat'
import * as AppCommon from '@/services/AppCommon'
import { settings } from '@/settings'
import type { Experiment } from './bench'

/** In yuan. The money really leaves the purse of the developer who tries it. */
const amount = 0.3

/** A withdrawal, to see whether WeChat asks its user to take the money. */
async function withdrawTo(openid: string | undefined, finish: typeof finishHere, purse = ownPurse) {
  if (!openid) return toast('请进行微信登录！')
  const { data: order, failure } = await purse.order(openid, amount)
  // Nobody knows whether the order was made, and without its number no money moves.
  if (failure?.refused === false) return console.info(failure)
  if (failure) return goInstead('/tixianstate', { title: '提现失败', msg: failure.message, repcode: 1 })
  if (Number(order.status) === 2 || !order.partner_trade_no) return toast('提现失败！')
  let isAsked = false
  async function payOut(number: string) {
    const outcome = await purse.payOut(number)
    isAsked ||= outcome.data?.state === 'WAIT_USER_CONFIRM'
    return outcome
  }
  const { course, fault } = await finish(order.partner_trade_no, { ...purse, payOut })
  if (course !== 'done') toast(fault)
  else if (isAsked) toast('用户已确认收款')
}

async function openidOfApp() {
  const user = await askWechat()
  if (typeof user !== 'object') return undefined
  return (await ask(AppCommon.getWXToken, { code: user.code })).data?.openid
}

/** WeChat is told the app of the development environment in the place of the one that the server has named. */
const developersPurse: Purse = {
  ...ownPurse,
  async payOut(number) {
    const { data, failure } = await ownPurse.payOut(number)
    return failure ? { failure } : { data: data && { ...data, appId: settings.wxOpenAppIdDev } }
  },
}

const publicId = () => store.sidebar.wxPublicOpenId
export const money: Experiment[] = [
  ['确认收款', once(async () => withdrawTo(publicId(), finishInWechat))],
  ['App确认收款', once(async () => withdrawTo(await openidOfApp(), finishHere))],
  ['App public确认收款', once(async () => withdrawTo(publicId(), finishHere, developersPurse))],
]
