import { BillType, LedgerType, PaidBy } from '@/services/terms'
import { isRecharge } from './ledger'
import { matching, paged, pagedShort, sorted } from '../lists'
import { type Asked, onlyFor, type Operations } from '../operation'
import { periodOf } from '../groupbuy/periods'
import type { State } from '../state'
import type { LedgerEntry } from '../rows/ledger'

const typeNames: Record<number, string> = {
  [LedgerType.paidOutside]: '在线支付',
  [LedgerType.won]: '抽奖红包',
  [LedgerType.rebate]: '推广返佣',
  [LedgerType.paid]: '余额支付',
  [LedgerType.commission]: '团长返佣',
  [LedgerType.promotion]: '门店推广奖励',
  [LedgerType.welcome]: '注册红包',
  [LedgerType.paidBack]: '退款',
  [LedgerType.paidWithCoins]: '购物币支付',
  [LedgerType.paidWithStored]: '会员储值支付',
  [LedgerType.reviewed]: '评价红包',
}

/** What a friend or a customer was paid back for goes again: below 0. */
const earned: number[] = [LedgerType.rebate, LedgerType.promotion]
const nameOf = ({ type, money }: LedgerEntry) => typeNames[type] && typeNames[type] + (money < 0 && earned.includes(type) ? '扣回' : '')

/** What was paid for coins is told by their recharge. */
const purchasesOutside = (state: State) => state.outside.filter(entry => !isRecharge(entry, state))

/** Money that came or went, and what was paid for orders with coins or stored value. */
function movements(state: State): LedgerEntry[] {
  const { purse, coins, stored } = state
  const [withCoins, withStored] = [
    coins.filter(({ type }) => type === LedgerType.paidWithCoins),
    stored.filter(({ type }) => type === LedgerType.paidWithStored),
  ]
  return [purse, purchasesOutside(state), withCoins, withStored].flat()
}
const payments: number[] = [LedgerType.paidOutside, LedgerType.paid, LedgerType.paidWithCoins, LedgerType.paidWithStored]
/** A payment is one record, however many means it was made by: all its entries have the id of the first. */
function idIn(movements: LedgerEntry[], { id, type, partner_trade_no: number }: LedgerEntry): string {
  const isPart = (entry: LedgerEntry) => payments.includes(entry.type) && entry.partner_trade_no === number
  return number && payments.includes(type) ? movements.find(isPart)!.id : id
}

/** With the first of the orders that it was paid for. */
function withOrder(entry: LedgerEntry, state: State) {
  const { type, status, money, remark, partner_trade_no, createDate } = entry
  const order = state.orders.find(({ payNo }) => payNo === partner_trade_no)
  const { gid = 0, periods = 0, totalNum = 0 } = order?.periodsid ? periodOf(order.periodsid, state) : {}
  const ofOrder = order && { linkNo: order.linkNo, ptype: order.spellType }
  const names = { typeValue: nameOf(entry) ?? '', productName: order ? remark : '' }
  return { type, status, money, remark, partner_trade_no, createDate, ...ofOrder, gid, periods, totalNum, ...names }
}

// ---- The bills of the wallet: what each movement was, by numbers of their own ----

const { exchanged, paidWithCoins, coinsPaidBack, coinsWon, ownRecharge, rechargeGiven, rechargeGot, coinsBought } = BillType
const redPackets = [BillType.paid, BillType.paidBack, BillType.won, LedgerType.welcome, LedgerType.reviewed]
const coinBills = [exchanged, paidWithCoins, coinsPaidBack, coinsWon, ownRecharge, rechargeGot, coinsBought]
const others = [
  LedgerType.rebate,
  LedgerType.commission,
  LedgerType.promotion,
  BillType.outsidePaidBack,
  BillType.paidOutside,
  rechargeGiven,
]
const withdrawals = [BillType.withdrawn]
const tabs: Record<string, readonly number[]> = {
  0: [...redPackets, ...coinBills, ...others],
  1: redPackets,
  2: coinBills,
  3: others,
  4: withdrawals,
}

/** What isn't told in another way keeps its number from the ledger. */
const ofPurse: Record<number, number> = { [LedgerType.paid]: BillType.paid, [LedgerType.paidBack]: BillType.paidBack }
/** Coins come from a recharge, or are goods that were bought: then nobody has said what was paid for them alone. */
function coinBill({ type, userId, buserId, bmoney }: LedgerEntry): number {
  if (type !== LedgerType.recharged) return type === LedgerType.won ? coinsWon : type
  if (bmoney === undefined) return coinsBought
  return buserId && buserId !== userId ? rechargeGot : ownRecharge
}

function bills(userId: number, state: State) {
  const { purse, coins } = state
  const own = (entries: LedgerEntry[]) => entries.filter(entry => entry.userId === userId)
  const paid = [purse, state.outside, coins].flatMap(own)
  const bill = (entry: LedgerEntry, type: number, pay_type: number) => {
    const { status, money, bmoney, remark: remarkDescr, partner_trade_no, createDate } = entry
    const id = idIn(paid, entry)
    const names = { typeValue: nameOf(entry) ?? remarkDescr, remarkDescr }
    return { id, type, status, money, bmoney, partner_trade_no, createDate, ...names, pay_type: entry.pay_type ?? pay_type }
  }
  const forOthers = coins.filter(entry => entry.type === LedgerType.recharged && entry.buserId === userId && entry.userId !== userId)
  return [
    own(purse).map(entry => bill(entry, ofPurse[entry.type] ?? entry.type, PaidBy.purse)),
    own(purchasesOutside(state)).map(entry =>
      bill(entry, entry.type === LedgerType.paidBack ? BillType.outsidePaidBack : BillType.paidOutside, PaidBy.wechat),
    ),
    own(coins).map(entry => bill(entry, coinBill(entry), PaidBy.coins)),
    forOthers.map(entry => ({ ...bill(entry, rechargeGiven, PaidBy.wechat), money: -entry.money })),
  ].flat()
}
function billsOf(asked: Asked, state: State) {
  const { type = '0', keyword = '' } = asked.params
  const all = bills(asked.userId, state)
  // Withdrawals are listed whatever has become of them.
  const found = (tabs[type] === withdrawals ? all : matching(all, asked, { status: 'status' })).filter(
    entry => tabs[type].includes(entry.type) && (entry.partner_trade_no ?? '').toLowerCase().includes(keyword.trim().toLowerCase()),
  )
  const rows = sorted(found, { ...asked, params: { orderby: 'createDate desc' } }, 'createDate')
  return paged(rows, asked).map(row => ({
    ...row,
    payNo: state.orders.some(({ payNo }) => payNo === row.partner_trade_no) ? row.partner_trade_no : '',
  }))
}

/** The order that somebody wants to see the entries of. */
const payNoIn = ({ payNo, orderId }: Asked['params'], { orders }: State) =>
  payNo ?? (orderId && (orders.find(order => order.orderId === orderId)?.payNo ?? 'none'))

export const billOperations: Operations = {
  'redEnvelope_changePurse/changePurseInfo': {
    role: 'personal',
    signed: ['userId', 'appId', 'timestamp'],
    answer(given, state) {
      const asked: Asked = { ...given, params: { ...given.params, payNo: payNoIn(given.params, state) } }
      // What an order has brought its buyer is also for the shop that has sold it.
      const isOfShop = state.orders.some(({ payNo, companyId }) => payNo === asked.params.payNo && companyId === asked.shopId)
      if (!isOfShop) onlyFor(asked.params.userId, asked)
      if ((asked.params.type ?? '') in tabs) return billsOf(asked, state)
      // At a table the winner of a prize can be another guest than the payer.
      const own = movements(state).filter(
        ({ userId, type }) => String(userId) === asked.params.userId || (isOfShop && type === LedgerType.won),
      )
      const fitting = matching(own, asked, { status: 'status', type: 'type', payNo: 'partner_trade_no' })
      const newestFirst = { ...asked, params: { orderby: 'createDate desc' } }
      const page = pagedShort(sorted(fitting, newestFirst, 'createDate'), asked)
      return page.map(entry => ({ ...withOrder(entry, state), id: idIn(own, entry) }))
    },
  },
}
