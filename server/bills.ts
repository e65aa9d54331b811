import type { LedgerEntry } from './ledger'
import { matching, paged, sorted } from './lists'
import { type Asked, onlyFor, type Operations } from './operation'
import { periodOf } from './periods'
import type { State } from './state'

const typeNames: Record<number, string> = {
  18: '在线支付',
  22: '抽奖红包',
  27: '余额支付',
  31: '注册红包',
  32: '退款',
  35: '购物币支付',
  37: '会员储值支付',
}

/** Money that came or went, and what was paid for orders with coins or stored value. Each ledger numbers its entries for itself. */
const movements = ({ purse, outside, coins, stored }: State): LedgerEntry[] =>
  [purse, outside, coins.filter(({ type }) => type === 35), stored.filter(({ type }) => type === 37)].flatMap((entries, at, all) =>
    entries.map(entry => ({ ...entry, id: entry.id * all.length + at })),
  )

/** With the first of the orders that it was paid for. */
function withOrder(entry: LedgerEntry, state: State) {
  const order = state.orders.find(({ payNo }) => payNo === entry.partner_trade_no)
  const { gid = 0, periods = 0, totalNum = 0 } = order?.periodsid ? periodOf(order.periodsid, state) : {}
  const ofOrder = order && { linkNo: order.linkNo, ptype: order.spellType, orderId: order.orderId, payNo: order.payNo }
  return { ...entry, ...ofOrder, gid, periods, totalNum, typeValue: typeNames[entry.type] ?? '', productName: order ? entry.remark : '' }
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
      const isOfShop = state.orders.some(({ payNo, companyId }) => payNo === asked.params.payNo && companyId === asked.counter)
      if (!isOfShop) onlyFor(asked.params.userId, asked)
      const own = movements(state).filter(({ userId }) => String(userId) === asked.params.userId)
      const fitting = matching(own, asked, { status: 'status', type: 'type', payNo: 'partner_trade_no' })
      const newestFirst = { ...asked, params: { orderby: 'createDate desc' } }
      return paged(sorted(fitting, newestFirst, 'createDate'), asked).map(entry => withOrder(entry, state))
    },
  },
}
