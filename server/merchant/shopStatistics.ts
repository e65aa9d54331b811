/*
 * Adds up the payments of a shop over a span of time, as a summary of money for three ways of sale
 * and as a count of pieces by kind. Both operations begin with paidIn, which narrows the payments
 * from paymentsAt to those that count. For the summary, sectionOf does this again for each way and
 * adds the refunds, which have dates of their own. Sums of money go through yuan.
 */
import { sumOf } from '@/core/money'
import { atTill, GWType, isFullGroup, isInstant, isSpecialPrice, OrderType, PayMeans, Way } from '@/services/terms'
import type { Asked, Operations } from '../operation'
import type { OrderRow } from '../rows/orders'
import type { State } from '../state'
import { cents } from '../wallet/ledger'
import { wonBy } from '../groupbuy/draws'
import { paymentsAt, type ShopPayment } from './shopOrders'
import { piecesBought, placesIn } from '../order/pieces'

/**
 * Each amount becomes cents before it is added and the sum is divided once, so fractions don't
 * pile up: 0.1 and 0.2 make 30 cents and then 0.3, where adding them directly gives
 * 0.30000000000000004.
 */
const yuan = <Item>(items: Item[], yuanOf: (item: Item) => number) => sumOf(items, item => cents(yuanOf(item))) / 100

/**
 * Payments with status 0 are left out. The bounds are compared with the whole createTime and not
 * just its day, unlike in the shop's list, so an end must carry its time of day to take in that
 * day.
 */
const paidIn = ({ params, shopId }: Asked, state: State) =>
  paymentsAt(shopId, state).filter(
    ({ createTime, status }) => status !== 0 && createTime >= (params.start ?? '') && createTime <= (params.end ?? '~'),
  )
/**
 * A payment without a user counts as a customer of its own, by its payNo. Payments of users 7, 7,
 * 0 and 0 make three customers.
 */
const customersOf = (payments: ShopPayment[]) => new Set(payments.map(({ userId, payNo }) => userId || payNo)).size
const redOf = ({ orders }: ShopPayment, state: State) => {
  const { redmoney, redmoneysm } = wonBy(
    orders.flatMap(order => placesIn(order, state)),
    state,
  )
  return redmoney + redmoneysm
}

/**
 * What one way of sale has brought, and what was paid back in the same time, whenever it was bought. Only the till tells by what means it was
 * paid. Where nothing was sold or paid back the part is missing.
 */
function sectionOf(isMeant: (order: Pick<OrderRow, 'odtype' | 'way'>) => boolean, asked: Asked, state: State, isTill = false) {
  // The first order speaks for the whole payment, as it does in paymentOf.
  const payments = paidIn(asked, state).filter(({ orders }) => isMeant(orders[0]))
  const paidBy = (...ways: string[]) =>
    yuan(
      payments.filter(({ pay }) => ways.includes(pay)),
      ({ payAmount }) => payAmount,
    )
  const { start = '', end = '~' } = asked.params
  // The shop and the way of sale of a refund are found through its order. These orders are not
  // limited by time, so that a refund made within the span counts even when its purchase lies
  // before it.
  const own = new Set(state.orders.filter(order => order.companyId === asked.shopId && isMeant(order)).map(({ orderId }) => orderId))
  const refunds = state.refunds.filter(({ orderId, createDate }) => own.has(orderId) && createDate >= start && createDate <= end)
  // Refunds alone are enough for a section, whose sums of sales are then 0.
  if (!payments.length && !refunds.length) return undefined
  const num = sumOf(payments, ({ counts }) => counts.totalGoodsCount)
  const sold = { cnt: payments.length, num, buy: yuan(payments, ({ payAmount }) => payAmount) }
  // Both additions are functions, so just the one that the section shows is worked out.
  const byMeans = () => ({
    numall: num,
    fk: customersOf(payments),
    wx: paidBy(PayMeans.wechat),
    zfb: paidBy(PayMeans.alipay),
    xj: paidBy(PayMeans.notes),
    memberAccountIncome: paidBy(PayMeans.stored),
  })
  const elsewhere = () => ({ amt: yuan(payments, ({ orderAmount }) => orderAmount), red: yuan(payments, payment => redOf(payment, state)) })
  return {
    buy: { ...sold, ...(isTill ? byMeans() : elsewhere()) },
    ...(refunds.length > 0 && { ref: { num: sumOf(refunds, ({ num }) => num), amt: yuan(refunds, ({ amount }) => amount) } }),
  }
}

/** For each who buys, two others have only looked. */
const visitorsPerBuyer = 3

export const shopStatisticsOperations: Operations = {
  'GET spellorder/QueryTpOrderSum': {
    shop: 'companyid',
    answer(asked, state) {
      const payments = paidIn(asked, state)
      return {
        cnt: payments.length,
        num: sumOf(payments, ({ counts }) => counts.totalGoodsCount),
        amt: yuan(payments, ({ orderAmount }) => orderAmount),
        buy: yuan(payments, ({ payAmount }) => payAmount),
        fk: customersOf(payments) * visitorsPerBuyer,
        syj: sectionOf(({ odtype }) => odtype === atTill, asked, state, true),
        dd: sectionOf(({ odtype, way }) => odtype !== atTill && [Way.eatenIn, Way.packed].includes(way), asked, state),
        wm: sectionOf(({ odtype, way }) => odtype !== atTill && way === Way.brought, asked, state),
      }
    },
  },
  'GET spellorder/QueryTpOrderCnt': {
    shop: 'companyid',
    answer(asked, state) {
      const ways = (asked.params.way ?? '').split(',').map(Number)
      const payments = paidIn(asked, state).filter(({ odType, way }) => odType !== atTill && ways.includes(way))
      const orders = payments.flatMap(payment => payment.orders)
      // This goes by the spellType of each order, so a payment of mixed orders is split among the
      // kinds. piecesOfType below goes by the orderType of the payment and counts all its pieces
      // under one.
      const piecesIf = (isMeant: (spellType: number) => boolean) =>
        sumOf(
          orders.filter(({ spellType }) => isMeant(spellType)),
          piecesBought,
        )
      const piecesOfType = (...types: number[]) =>
        sumOf(
          payments.filter(({ orderType }) => types.includes(orderType)),
          ({ counts }) => counts.totalGoodsCount,
        )
      const atTables = payments.filter(({ orderType }) => [OrderType.atTable, OrderType.tableBill].includes(orderType))
      const tableNum: Record<string, number> = {}
      // Payments at the same table add up: 2 pieces and then 3 at table 5 give { 5: 5 }.
      for (const { tableNum: table, counts } of atTables) tableNum[table] = (tableNum[table] ?? 0) + counts.totalGoodsCount
      const both = {
        zgt: piecesIf(type => type === GWType.direct),
        ljt: piecesIf(isInstant),
        mkt: piecesIf(isFullGroup),
        new: piecesIf(type => type === GWType.forNewUsers),
        multiAwardCount: piecesIf(type => type === GWType.grades),
      }
      // As soon as deliveries are among the ways asked for, the answer ends here, without tables,
      // reservations or gifts.
      if (ways.includes(Way.brought)) return { ...both, tjt: piecesIf(isSpecialPrice) }
      // For hxcnt and hxno gifts count along with goods and prizes. A payment with 2 pieces
      // waiting and 3 gifts, of which 1 is used, adds 4 to hxno.
      return {
        ...both,
        smd: { total: piecesOfType(OrderType.atTable, OrderType.tableBill), tableNum },
        yyd: piecesOfType(OrderType.reserved),
        hxcnt: sumOf(payments, ({ counts }) => counts.redeemedCount + counts.usedGiftNum),
        hxno: sumOf(payments, ({ waiting, counts }) => waiting + counts.totalGiftNum - counts.usedGiftNum),
        tct: piecesIf(type => type === GWType.package),
        yyt: piecesIf(type => type === GWType.coins),
        zpall: sumOf(payments, ({ counts }) => counts.totalGiftNum),
      }
    },
  },
}
