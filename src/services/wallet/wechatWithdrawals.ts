import { broughtData, clsCall, dataOf } from '@/core/answer'
import { wechatOrder } from './providers'

/** With `appType` 1. */
export const getWXPersonWithdrawOrderID = clsCall('getWXPersonWithdrawOrderID', {
  cls: 'main_cashOperation',
  label: '获取个人提现单号',
  ...wechatOrder,
})
/** With the state "WAIT_USER_CONFIRM" the user has to confirm the transfer in WeChat, which takes the other three. */
export const getWXPersonWithdraw = clsCall('getWXPersonWithdraw', {
  cls: 'redEnvelope_withdrawDeposit',
  action: 'WithdrawDeposit',
  label: '获取微信个人提现操作',
  before: ['userId', 'partner_trade_no'],
  success: broughtData,
  answer: dataOf<{ state: string; mchId: string; appId: string; package: string } | null>(),
})
