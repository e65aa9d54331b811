import { isRecharge } from './ledger'
import { matching, paged, sorted } from '../lists'
import { type Asked, onlyFor, type Operations } from '../operation'
import { periodOf } from '../groupbuy/periods'
import type { State } from '../state'
import type { LedgerEntry } from '../rows/ledger'

const typeNames: Record<number, string> = {
  18: '在线支付',
  22: '抽奖红包',
  23: '推广返佣',
  27: '余额支付',
  29: '团长返佣',
  30: '门店推广奖励',
  31: '注册红包',
  32: '退款',
  35: '购物币支付',
  37: '会员储值支付',
}

/** Each ledger numbers its entries for itself. */
const numbered = <Entry extends LedgerEntry>(entries: Entry[], at: number, all: unknown[]): Entry[] =>
  entries.map(entry => ({ ...entry, id: entry.id * all.length + at }))

/** What was paid for coins is told by their recharge. */
const purchasesOutside = (state: State) => state.outside.filter(entry => !isRecharge(entry, state))

/** Money that came or went, and what was paid for orders with coins or stored value. */
function movements(state: State): LedgerEntry[] {
  const { purse, coins, stored } = state
  return [purse, purchasesOutside(state), coins.filter(({ type }) => type === 35), stored.filter(({ type }) => type === 37)].flatMap(
    numbered,
  )
}

/** With the first of the orders that it was paid for. */
function withOrder(entry: LedgerEntry, state: State) {
  const order = state.orders.find(({ payNo }) => payNo === entry.partner_trade_no)
  const { gid = 0, periods = 0, totalNum = 0 } = order?.periodsid ? periodOf(order.periodsid, state) : {}
  const ofOrder = order && { linkNo: order.linkNo, ptype: order.spellType, orderId: order.orderId, payNo: order.payNo }
  return { ...entry, ...ofOrder, gid, periods, totalNum, typeValue: typeNames[entry.type] ?? '', productName: order ? entry.remark : '' }
}

// ---- The bills of the wallet: what each movement was, by numbers of their own ----

const [redPackets, coinBills, others, withdrawals] = [[18, 20, 22, 31], [33, 35, 36, 40, 41, 43, 44], [23, 26, 27, 29, 30, 42], [4]]
const tabs: Record<string, number[]> = {
  0: [...redPackets, ...coinBills, ...others],
  1: redPackets,
  2: coinBills,
  3: others,
  4: withdrawals,
}

const ofPurse: Record<number, number> = { 4: 4, 22: 22, 27: 18, 32: 20 }
const ofCoins: Record<number, number> = { 22: 40, 33: 33, 35: 35, 36: 36 }
/** Coins come from a recharge, or are goods that were bought: then nobody has said what was paid for them alone. */
const coinBill = ({ type, userId, buserId, bmoney }: LedgerEntry) =>
  type !== 34 ? ofCoins[type] : bmoney === undefined ? 44 : buserId && buserId !== userId ? 43 : 41

function bills(userId: number, state: State) {
  const { purse, coins } = state
  const own = (entries: LedgerEntry[]) => entries.filter(entry => entry.userId === userId)
  const bill = (entry: LedgerEntry, type: number, pay_type: number) => ({
    ...entry,
    type,
    typeValue: typeNames[entry.type] ?? entry.remark,
    pay_type: entry.pay_type ?? pay_type,
    remarkDescr: entry.remark,
  })
  const forOthers = coins.filter(entry => entry.type === 34 && entry.buserId === userId && entry.userId !== userId)
  return [
    own(purse).map(entry => bill(entry, ofPurse[entry.type] ?? entry.type, 4)),
    own(purchasesOutside(state)).map(entry => bill(entry, entry.type === 32 ? 26 : 27, 1)),
    own(coins).map(entry => bill(entry, coinBill(entry), 3)),
    forOthers.map(entry => ({ ...bill(entry, 42, 1), money: -entry.money })),
  ].flatMap(numbered)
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
      // At a table somebody else can have won than who has paid.
      const own = movements(state).filter(({ userId, type }) => String(userId) === asked.params.userId || (isOfShop && type === 22))
      const fitting = matching(own, asked, { status: 'status', type: 'type', payNo: 'partner_trade_no' })
      const newestFirst = { ...asked, params: { orderby: 'createDate desc' } }
      return paged(sorted(fitting, newestFirst, 'createDate'), asked).map(entry => withOrder(entry, state))
    },
  },
}
