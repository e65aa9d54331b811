import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'

/** Where money can go. */
export type WithdrawalWay = 'wx' | 'zfb'

/** Something that was taken out before. */
export interface Withdrawn {
  id: number
  way: WithdrawalWay
  money: number
  /** WeChat still keeps it for its owner. */
  state: 'waiting' | 'arrived' | 'failed'
  /** By which it can be asked for again. */
  partner_trade_no: string
}
interface Transfer {
  state: string
  mchId: string
  appId: string
  package: string
}

/** Whose money it is. The server is asked for each in another way; how it leaves is the same for all. */
export interface Purse {
  /** What was sent and not answered is remembered by it. */
  name: string
  /** Where its owner reads what has become of his money. */
  records: string
  /** Who alone may get it: the accounts that its owner has seen and chosen from. A user's own goes to whoever he is there. */
  bound?: Readonly<Record<WithdrawalWay, string>>
  /** What was taken out lately. */
  look(): Promise<Outcome<Withdrawn[]>>
  order(openid: string, money: number): Promise<Outcome<{ partner_trade_no?: string; status?: number; error?: string }>>
  /** For one number the server pays once, however often it is asked. */
  payOut(partner_trade_no: string): Promise<Outcome<Transfer | null>>
  /** Answers why Alipay has not paid, with nothing that it has. */
  payToAlipay(user_id: string, price: number): Promise<Outcome<string>>
}

const stateOf = ({ status }: { status: number }) => (status === 0 ? 'waiting' : status === 1 ? 'arrived' : 'failed')

/** The cash of the user himself. */
export const ownPurse: Purse = {
  name: 'withdrawal',
  records: '提现明细',
  async look() {
    const wanted = { userId: store.sidebar.curUserId, type: 4, status: 1 }
    const { data, failure } = await ask(AppCommon.getSmallChangePageList, wanted, { size: 15, index: 1 })
    if (failure) return { failure }
    return {
      data: data.map(({ id, pay_type, money, partner_trade_no, ...entry }) => ({
        id,
        way: pay_type === 1 ? 'wx' : 'zfb',
        state: stateOf(entry),
        money: -money,
        partner_trade_no,
      })),
    }
  },
  async order(openid, money) {
    const { curUserId: userId } = store.sidebar
    return ask(AppCommon.getWXPersonWithdrawOrderID, { openid, userId, money, appType: 1 })
  },
  payOut: partner_trade_no => ask(AppCommon.getWXPersonWithdraw, { userId: store.sidebar.curUserId, partner_trade_no }),
  payToAlipay: (user_id, price) =>
    ask(AppCommon.getalipaywithdraw, {
      uid: store.sidebar.curUserId,
      user_id,
      price,
      body: 'APP提现',
      hand: 'app',
      env: 'production',
    }),
}
