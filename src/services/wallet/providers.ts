import { answered, dataOf, ownCall } from '@/core/answer'
import { clsQuery, type Pairs } from '@/core/query'
import { postSignUrlClsAPI } from '@/core/requestApi'
import { isNull } from '@/core/values'

/** Withdrawals to WeChat and Alipay, as users and shops make them. Amounts are yuan. */

// ---- WeChat: an order first, then the payment ----

/** `status` 2 means that no order was made, `error` says why. */
interface WithdrawOrder {
  partner_trade_no?: string
  status?: number
  error?: string
}
export const wechatOrder = {
  action: 'appCashOut',
  before: ['openid', 'userId', 'money'],
  success: (code: number) => code === 1,
  answer: dataOf<WithdrawOrder>(),
} as const

/**
 * With the state "WAIT_USER_CONFIRM" the owner has yet to take the money in WeChat, which asks for the next three. `words` are all that an
 * answer has that is neither a yes nor a no and tells of no transfer: the money can have gone.
 */
export interface Transfer {
  state: string
  mchId: string
  appId: string
  package: string
  words?: string
}
interface TransferBody {
  data?: Transfer | null
  rspCode?: number | string
  rspMsg?: string | null
}
export const transferIn = ({ data, rspCode, rspMsg }: TransferBody): Transfer =>
  isNull(data) ? { state: '', mchId: '', appId: '', package: '', words: Number(rspCode) ? (rspMsg ?? '') : undefined } : data

// ---- Alipay ----

/** Alipay's answer is handed on as it is, without a code of our server. Only a refusal has one. */
export const isNotRefused = (code: number) => code !== -1

/** The values travel in a form, and only the price is signed with the address. */
export const askPayServer = (action: string, values: object, signed: Pairs = []) =>
  postSignUrlClsAPI(
    'm',
    clsQuery('product_payserver', action, [], signed),
    { env: 'production' },
    new URLSearchParams(values as Record<string, string>),
  )

interface TransferAnswer {
  alipay_fund_trans_uni_transfer_response?: { code?: string; sub_msg?: string }
}
/** Why it was not paid, with nothing that it was. An answer that tells of no transfer is none: it can have been made. */
export function refusalIn({ alipay_fund_trans_uni_transfer_response: transfer }: TransferAnswer) {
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
export const alipayPayout = <Name extends string>(name: Name, action: string) =>
  ownCall(name, (wanted: Withdrawal) => answered(askPayServer(action, wanted, [['price', wanted.price]]), refusalIn, isNotRefused))
