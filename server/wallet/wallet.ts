/*
 * Answers what a user has, what he may withdraw and what he got as commission or reward. Balances
 * are summed from ledger entries, where money going out is negative; limits are mostly compared in
 * cents, while sums go out in yuan. A withdrawal to WeChat takes three calls in this order: one
 * places an order in `state.withdrawals`, the next books it in the purse as under way, and a
 * notification marks that entry as taken or lapsed. One to Alipay is booked in a single call.
 */
import { LedgerStatus, LedgerType, PaidBy } from '@/services/terms'
import { endTransfer } from '../merchant/withdrawals'
import { balanceOf, book, cents, centsIn, counts, entriesOf, isRecharge } from './ledger'
import { periodOf } from '../groupbuy/periods'
import type { Purse } from '../rows/ledger'
import { matching, paged } from '../lists'
import { type Asked, maskedMobile, onlyFor, type Operations, refuse, Whole } from '../operation'
import type { State } from '../state'
import { timeText } from '../time'

/** In yuan. As much can be withdrawn in a day as at once. */
const rule = { maxMoney: 200, miniMoney: 0.3, dayTotalMoney: 200, remainingBalance: 0 }

/**
 * In yuan and positive: entries of -5 and -20 give 25. The day is the first ten characters of the
 * time text, so `createDate` has to begin with the date in the same form.
 */
function withdrawnToday({ userId }: Asked, state: State) {
  const today = timeText(new Date()).slice(0, 10)
  const withdrawn = entriesOf('purse', { userId }, state).filter(
    entry => entry.type === LedgerType.withdrawn && counts(entry) && entry.createDate.startsWith(today),
  )
  return -centsIn(withdrawn) / 100
}
function checkWithdrawal(money: number, asked: Asked, state: State) {
  // The amount must survive the way to cents and back. Text that is no number ends here too, since
  // NaN equals nothing.
  if (cents(money) / 100 !== money) refuse('提现金额有误')
  // Zero and negative amounts stop here. The callers book `-money`, so a negative one would add to
  // the purse.
  if (!(money >= rule.miniMoney)) refuse(`最低提现金额为${rule.miniMoney}元`)
  if (money > rule.maxMoney) refuse(`单笔最高提现${rule.maxMoney}元`)
  if (cents(money) > balanceOf('purse', asked, state)) refuse('可提现余额不足')
  // With 150 yuan withdrawn today, 60 more make 21000 cents against 20000 and are refused, while
  // 50 just fit.
  if (cents(money) + cents(withdrawnToday(asked, state)) > cents(rule.dayTotalMoney)) refuse(`每日最高提现${rule.dayTotalMoney}元`)
}

/** What somebody has, and where it came from and went. */
function summary({ userId }: Asked, state: State) {
  // No types means entries of every type. Recharges are left out of `outside`, so that they do not
  // appear as money spent there.
  const sum = (purse: Purse | 'outside', fits: typeof counts, types: number[]) =>
    centsIn(
      entriesOf(purse, { userId }, state)
        .filter(entry => fits(entry) && (!types.length || types.includes(entry.type)))
        .filter(entry => purse !== 'outside' || !isRecharge(entry, state)),
    ) / 100
  const of = (purse: Purse | 'outside', ...types: number[]) => sum(purse, counts, types)
  /** What is still to be released. */
  const waiting = (purse: Purse, ...types: number[]) => sum(purse, ({ status }) => status === LedgerStatus.waiting, types)
  return {
    balance: of('purse'),
    bi_balance: of('coins'),
    bi_buy: of('coins', LedgerType.exchanged, LedgerType.recharged),
    bi_ret: of('coins', LedgerType.coinsPaidBack),
    bi_win: of('coins', LedgerType.won),
    bi_use: -of('coins', LedgerType.paidWithCoins),
    red1: of('purse', LedgerType.won),
    red2: waiting('purse', LedgerType.won),
    tguan1: of('purse', LedgerType.rebate),
    tguan2: waiting('purse', LedgerType.rebate),
    tzhang1: of('purse', LedgerType.commission),
    tzhang2: waiting('purse', LedgerType.commission),
    dfamt: waiting('purse'),
    dfamt_bi: waiting('coins'),
    retamt: of('purse', LedgerType.paidBack),
    pay_oth: -of('purse', LedgerType.paid),
    pay_wxzfb: -of('outside', LedgerType.paidOutside),
    pay_tx: -of('purse', LedgerType.withdrawn),
  }
}

/**
 * The milliseconds, then how many orders are stored: with 3 of them the number ends in 3.
 * `appCashOut` stores its order at once, so its next number differs even within the same
 * millisecond.
 */
const newNumber = (state: State) => `TX${Date.now()}${state.withdrawals.size}`
/**
 * Gives the ledger entry itself, so whoever changes it changes the purse. Undefined for an order
 * that has been placed but not yet booked.
 */
const transferOf = (number: string, { purse }: State) =>
  purse.find(entry => entry.type === LedgerType.withdrawn && entry.partner_trade_no === number)

/** WeChat knows at once that the money was taken, the ledger hears of it a minute later. */
export function recordTaken({ purse }: State, now = Date.now()) {
  // Taken at 1,000,000, an entry is done from 1,060,000 on. One without `takenAt` stays under way
  // however old it is.
  for (const entry of purse)
    if (entry.status === LedgerStatus.underWay && entry.takenAt && entry.takenAt + 60_000 <= now) entry.status = LedgerStatus.done
}

export const walletOperations: Operations = {
  'GET user/wallet/withdrawalRule': { owner: 'userId', answer: () => rule },
  'product_custservice/myBalanceNew': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer: (asked, state) => [summary(asked, state)],
  },
  'main_moneyBalance/myBalance': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer: (asked, state) => ({
      balance: {
        totalmoney: balanceOf('purse', asked, state) / 100,
        money_total_bi: balanceOf('coins', asked, state) / 100,
        /** What the app lets out in a day, and what the web site. */
        cList: [1, 2].map(application => ({ application, max_money: rule.dayTotalMoney })),
        cmoneyList: [{ appType: 1, totalMoney: withdrawnToday(asked, state) }],
      },
    }),
  },
  'main_cashOperation/appCashOut': {
    owner: 'userId',
    signed: ['openid', 'userId', 'money', 'appId', 'timestamp'],
    answer(asked, state) {
      const money = Number(asked.params.money)
      checkWithdrawal(money, asked, state)
      const partner_trade_no = newNumber(state)
      // Nothing leaves the purse yet. The amount is kept here because the next call brings only
      // the number.
      state.withdrawals.set(partner_trade_no, { userId: asked.userId, money })
      return new Whole({ rspCode: 1, data: { partner_trade_no, status: 0 } })
    },
  },
  'redEnvelope_withdrawDeposit/WithdrawDeposit': {
    owner: 'userId',
    signed: ['userId', 'partner_trade_no', 'appId', 'timestamp'],
    answer(asked, state) {
      const number = asked.params.partner_trade_no ?? ''
      const order = state.withdrawals.get(number)
      // An unknown number gives no order and fails the first comparison, so `companyId` is read
      // only from an order that exists.
      if (order?.userId !== asked.userId || order.companyId) return refuse('提现单不存在')
      if (!transferOf(number, state)) {
        // Checked again, as an order reserves nothing: two orders of 150 yuan can both be placed,
        // but once the first is booked the second would break the limit of the day.
        checkWithdrawal(order.money, asked, state)
        const entry = {
          type: LedgerType.withdrawn,
          status: LedgerStatus.underWay,
          money: -order.money,
          remark: '微信提现',
          pay_type: PaidBy.wechat,
          partner_trade_no: number,
        }
        book('purse', { userId: asked.userId, ...entry }, state)
      }
      // Asked for again, a withdrawal is not made twice: the answer says how far it has come.
      const { status, takenAt } = transferOf(number, state)!
      // `takenAt` alone is enough for SUCCESS, though the entry stays under way until
      // `recordTaken` closes it.
      if (status !== LedgerStatus.underWay || takenAt) return { state: status === LedgerStatus.lapsed ? 'CANCELLED' : 'SUCCESS' }
      return { state: 'WAIT_USER_CONFIRM', mchId: 'local', appId: 'local', package: number }
    },
  },
  // Only a test that plays WeChat sends this, when the user has taken the money there or not.
  'POST app/pay/transferNotify': {
    answer({ body }, state) {
      const { package: number, isTaken } = body as { package: string; isTaken: boolean }
      const transfer = transferOf(number, state)
      // Only the first notice counts; a later one finds `takenAt` or another status and changes
      // nothing in the purse. Taken money stays under way with its time noted, while a lapsed
      // entry no longer counts and the balance is back where it was.
      if (transfer?.status === LedgerStatus.underWay && !transfer.takenAt)
        Object.assign(transfer, isTaken ? { takenAt: Date.now() } : { status: LedgerStatus.lapsed })
      endTransfer(number, isTaken, state)
    },
  },
  'product_payserver/alipayAuthInfo': {
    role: 'personal',
    answer: ({ body }) => new Whole({ auth: `target_id=${(body as { target_id: string }).target_id}` }),
  },
  'product_payserver/alipaywithdraw': {
    role: 'personal',
    signed: ['appId', 'timestamp', 'price'],
    answer(asked, state) {
      onlyFor((asked.body as { uid: string }).uid, asked)
      const money = Number(asked.params.price)
      checkWithdrawal(money, asked, state)
      const entry = {
        type: LedgerType.withdrawn,
        money: -money,
        remark: '支付宝提现',
        pay_type: PaidBy.alipay,
        partner_trade_no: newNumber(state),
      }
      book('purse', { userId: asked.userId, ...entry }, state)
      return new Whole({ alipay_fund_trans_uni_transfer_response: { code: '10000' } })
    },
  },

  'main_user/getchongzhiuser': {
    role: 'personal',
    signed: ['searchkey', 'appId', 'timestamp'],
    answer({ params }, { users }) {
      // The key has to be the whole id or the whole mobile number: 1028 does not find user
      // 1028846.
      const found = users.find(({ id, mobile }) => [String(id), mobile].includes(params.searchkey ?? ''))
      const { id, contact, mobile, headerImg } = found ?? refuse('没有找到该用户')
      return { id, contact, mobile: maskedMobile(mobile), headerImg }
    },
  },
  // What a commander has got for his cases.
  'main_moneyBalance/getTZMoneyDetailList': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer(asked, state) {
      const own = state.purse.filter(({ userId, type }) => userId === asked.userId && type === LedgerType.commission)
      // Paged before the periods are looked up, so that only the rows of this page need theirs.
      return paged(matching(own, asked, { status: 'status' }), asked).map(
        ({ id, money, partner_trade_no, periodsid, createDate: updateDate }) => {
          const { pstatus, gid, totalNum, periods, productName } = periodOf(periodsid, state)
          return { id, money, partner_trade_no, updateDate, pstatus, gid, totalNum, periods, productName }
        },
      )
    },
  },
  'GET rewardrecord/list': {
    owner: 'userId',
    answer(asked, { rewards }) {
      const own = rewards.filter(({ userId, companyId }) => userId === asked.userId || companyId === asked.shopId)
      // The `companyId` of the question is compared with `boundTo` of a reward, not with its own
      // `companyId`, which has already served to pick the rows.
      const page = paged(matching(own, asked, { userId: 'userId', companyId: 'boundTo' }), asked)
      // A reward and what is taken back of it are known by the order that they are for.
      return new Whole({
        rspCode: 0,
        list: page.map(({ id: _, userId: __, buyerId: ___, companyId: ____, boundTo: _____, ...reward }) => reward),
      })
    },
  },
}
