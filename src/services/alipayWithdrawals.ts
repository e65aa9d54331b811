import { clsCall, ownCall, wholeBody } from '@/core/answer'
import { ask } from '@/core/ask'
import { setErrorLogMsg } from '@/core/errorLog'
import type { Value } from '@/core/query'
import { store } from '@/core/store'
import { isInnerTest } from '@/core/user'

/** Alipay's answer is handed on as it is, without a code of our server. Only a refusal has one. */
const isNotRefused = (code: number) => code !== -1

type Fields = Readonly<Record<string, Value | undefined>>

/** What the Alipay app takes to tell who its user is (`auth`). `target_id` is a number of our own. */
export const alipayAuthInfo = clsCall('alipayAuthInfo', {
  cls: 'product_payserver',
  action: 'alipayAuthInfo',
  label: '获取支付宝授权信息',
  success: isNotRefused,
  answer: wholeBody<{ auth?: string }>(),
})

interface TransferAnswer {
  alipay_fund_trans_uni_transfer_response?: { code?: string; sub_msg?: string }
}
/** Why it was not paid, with nothing that it was. */
const refusalIn = ({ alipay_fund_trans_uni_transfer_response: transfer }: TransferAnswer) =>
  transfer?.code === '10000' ? '' : transfer?.sub_msg || '提现失败'

/** Pays `price` out of a user's purse (`uid`) to Alipay's `user_id`. */
export const getalipaywithdraw = clsCall('getalipaywithdraw', {
  cls: 'product_payserver',
  action: 'alipaywithdraw',
  label: '支付宝提现',
  signed: ['price'],
  success: isNotRefused,
  answer: refusalIn,
})

const payShop = clsCall('withDrawAlipayStoreMoney', {
  cls: 'product_payserver',
  action: 'alipayshopwithdraw',
  label: '商家支付宝提现',
  signed: ['price'],
  success: isNotRefused,
  answer: refusalIn,
})
/** The same out of a shop's money. What our testers try is written down. */
export const withDrawAlipayStoreMoney = ownCall('withDrawAlipayStoreMoney', (wanted: { price: number | string } & Fields) => {
  if (isInnerTest(store.sidebar.userInfo?.mobile ?? '')) setErrorLogMsg(`商家支付宝提现日志：${wanted.price}`, wanted, false)
  return ask(payShop, wanted)
})
