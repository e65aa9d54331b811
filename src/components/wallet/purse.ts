import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import type { Id } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { dateOrNull } from '@/services/rows'
import { LedgerStatus, LedgerType, PaidBy } from '@/services/terms'
import type { Transfer } from '@/services/wallet/providers'
import type { SmallChangeEntry } from '@/services/wallet/wallet'

/** Where money can go. */
export type WithdrawalWay = 'wx' | 'zfb'

/** An earlier withdrawal. */
export interface Withdrawn {
  id: Id
  way: WithdrawalWay
  money: number
  /** "waiting": WeChat still keeps the money for its owner. */
  state: 'waiting' | 'arrived' | 'failed'
  /** The number by which the money can be asked for again. */
  partner_trade_no: string
  /** When it was recorded, in ms, if that can be read. */
  since?: number
}

/** The owner's money. The server is asked for each purse in another way, but money leaves all of them by the same steps. */
export interface Purse {
  /** Names the purse in the notes about unanswered requests. */
  name: string
  /** The page on which the owner reads what has become of his money. */
  records: string
  /**
   * The only accounts that may get the money: those that the owner has bound. The user's own purse has none, and pays to the account that
   * he logs in with.
   */
  bound?: Readonly<Record<WithdrawalWay, string>>
  /** The latest withdrawals. */
  look(): Promise<Outcome<Withdrawn[]>>
  order(openid: string, money: number): Promise<Outcome<{ partner_trade_no?: string; status?: number; error?: string }>>
  /** The server pays once for each number, however often it is asked. */
  payOut(partner_trade_no: string): Promise<Outcome<Transfer>>
  /** Answers why Alipay has not paid, or an empty text if it has. */
  payToAlipay(user_id: string, price: number): Promise<Outcome<string>>
}

/** What is on its way to Alipay has left: nobody has to take it there. */
const stateOf = (way: WithdrawalWay, { status, hasFailed }: Pick<SmallChangeEntry, 'status' | 'hasFailed'>) =>
  hasFailed ? 'failed' : status === LedgerStatus.underWay && way === 'wx' ? 'waiting' : 'arrived'
/** Where nothing is said of it, the money went to WeChat. */
const wayOf = (pay_type: number) => (pay_type === PaidBy.alipay ? 'zfb' : 'wx')

/** The cash of the user himself. */
export const ownPurse: Purse = {
  name: 'withdrawal',
  records: '提现明细',
  async look() {
    const wanted = { userId: store.sidebar.curUserId, type: LedgerType.withdrawn, status: LedgerStatus.done }
    const { data, failure } = await ask(AppCommon.getSmallChangePageList, wanted, { size: 15, index: 1 })
    if (failure) return { failure }
    return {
      data: data.map(({ id, pay_type, money, partner_trade_no, ...entry }) => ({
        id: id || partner_trade_no,
        way: wayOf(pay_type),
        state: stateOf(wayOf(pay_type), entry),
        money: Math.abs(money),
        partner_trade_no,
        since: dateOrNull(entry.createDate)?.getTime(),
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
