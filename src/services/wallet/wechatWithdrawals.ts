/*
 * Declares two server calls as data for `clsCall`: one gets an order number, the other withdraws,
 * with `notRefused` judging success and `transferIn` reading the answer.
 */
import { clsCall, notRefused } from '@/core/answer'
import { transferIn, wechatOrder } from './providers'

/** With `appType` 1. */
export const getWXPersonWithdrawOrderID = clsCall('getWXPersonWithdrawOrderID', {
  cls: 'main_cashOperation',
  label: '获取个人提现单号',
  ...wechatOrder,
})
export const getWXPersonWithdraw = clsCall('getWXPersonWithdraw', {
  cls: 'redEnvelope_withdrawDeposit',
  action: 'WithdrawDeposit',
  label: '获取微信个人提现操作',
  before: ['userId', 'partner_trade_no'],
  success: notRefused,
  answer: transferIn,
})
