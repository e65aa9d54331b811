import { clsCall, ownCall } from '@/core/answer'
import { ask } from '@/core/ask'
import { setErrorLogMsg } from '@/core/errorLog'
import type { Value } from '@/core/query'
import { store } from '@/core/store'
import { isInnerTest } from '@/core/user'
import { alipayPayout, isNotRefused, refusalIn, transferIn, wechatOrder } from '../wallet/providers'

// ---- What a shop takes out to its WeChat ----

/** With `appType` 1, and `guserid` for the merchant's account. */
export const getWXShopWithdrawOrderID = clsCall('getWXShopWithdrawOrderID', {
  cls: 'main_cashOperationguser',
  label: '获取商家提现单号',
  ...wechatOrder,
})

/** Pays out an order that was made before. The merchant's `username` and `password` (its digest) go with it. */
export const withDrawWeChatStoreMoney = clsCall('withDrawWeChatStoreMoney', {
  cls: 'redEnvelope_withdrawDepositguser',
  action: 'withdrawDeposit',
  label: '商家微信提现',
  before: ['userId', 'partner_trade_no'],
  answer: transferIn,
})

// ---- To its Alipay ----

/** `uid` is the merchant's account. */
export const getStoreAlipayWithdraw = alipayPayout('getStoreAlipayWithdraw', 'alipayshopwithdraw')

const payShop = clsCall('withDrawAlipayStoreMoney', {
  cls: 'product_payserver',
  action: 'alipayshopwithdraw',
  label: '商家支付宝提现',
  signed: ['price'],
  success: isNotRefused,
  answer: refusalIn,
})
type Fields = Readonly<Record<string, Value | undefined>>
/** The same with everything in the address. What our testers try is written down. */
export const withDrawAlipayStoreMoney = ownCall('withDrawAlipayStoreMoney', (wanted: { price: number | string } & Fields) => {
  if (isInnerTest(store.sidebar.userInfo?.mobile ?? '')) setErrorLogMsg(`商家支付宝提现日志：${wanted.price}`, wanted, false)
  return ask(payShop, wanted)
})
