import { answered, clsCall, ownCall, wholeBody } from '@/core/answer'
import { ask } from '@/core/ask'
import { setErrorLogMsg } from '@/core/errorLog'
import { clsQuery, type Pairs, type Value } from '@/core/query'
import { postSignUrlClsAPI } from '@/core/requestApi'
import { store } from '@/core/store'
import { isInnerTest } from '@/core/user'

/** Alipay's answer is handed on as it is, without a code of our server. Only a refusal has one. */
const isNotRefused = (code: number) => code !== -1

/** The values travel in a form, and only the price is signed with the address. */
const askPayServer = (action: string, values: object, signed: Pairs = []) =>
  postSignUrlClsAPI(
    'm',
    clsQuery('product_payserver', action, [], signed),
    { env: 'production' },
    new URLSearchParams(values as Record<string, string>),
  )

/** What the Alipay app takes to tell who its user is (`auth`). */
export const alipayAuthInfo = ownCall('alipayAuthInfo', () => {
  const target_id = `${Math.floor(Date.now() / 1000)}${Math.round(Math.random() * 1000)}`
  const asked = askPayServer('alipayAuthInfo', { target_id, pid: store.sidebar.wdAlipayPid })
  return answered(asked, wholeBody<{ auth?: string }>(), isNotRefused)
})

interface TransferAnswer {
  alipay_fund_trans_uni_transfer_response?: { code?: string; sub_msg?: string }
}
/** Why it was not paid, with nothing that it was. An answer that tells of no transfer is none: it can have been made. */
function refusalIn({ alipay_fund_trans_uni_transfer_response: transfer }: TransferAnswer) {
  if (!transfer) throw new Error('no word of the transfer')
  return transfer.code === '10000' ? '' : transfer.sub_msg || '提现失败'
}

interface Withdrawal {
  /** Whose purse it is, and who gets the money from Alipay. */
  uid: number
  user_id: string
  price: number
  body: string
  hand: 'app'
  env?: 'production'
}
/* @__NO_SIDE_EFFECTS__ */
const payout = <Name extends string>(name: Name, action: string) =>
  ownCall(name, (wanted: Withdrawal) => answered(askPayServer(action, wanted, [['price', wanted.price]]), refusalIn, isNotRefused))
export const getalipaywithdraw = payout('getalipaywithdraw', 'alipaywithdraw')
/** Out of a shop's money: `uid` is the merchant's account. */
export const getStoreAlipayWithdraw = payout('getStoreAlipayWithdraw', 'alipayshopwithdraw')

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
