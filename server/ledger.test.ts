/*
 * Trades on a fresh state through the same operations that answer requests, and checks that the
 * books agree afterwards. `buy` places an order, `pay` pays it, `passes` moves the clock and has
 * `doWhatIsDue` settle what is due by then, and `costOf` reads from the users' books what an order
 * has cost in the end. The helpers share `state`, which is made anew before each test, so rows
 * must not be kept from one test to the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sumOf } from '@/core/money'
import { GWType, inDraw, LedgerStatus, LedgerType, OrderStatus, PayKind, SoldAt } from '@/services/terms'
import { doWhatIsDue } from './due'
import { offers, termsOf } from './groupbuy/offers'
import { createState } from './history'
import type { Asked } from './operation'
import { logisticsOperations } from './order/logistics'
import { orderingOperations } from './order/ordering'
import { piecesBought, placesIn } from './order/pieces'
import { paymentOperations } from './order/payments'
import { isPaid, type OrderRow, paidFor } from './rows/orders'
import type { State } from './state'
import { orderFor } from './testing/buying'
import { book, cents, centsIn } from './wallet/ledger'
import { giveBack } from './wallet/payBack'
import { frozenNumbers } from './wallet/shopBalance'

const day = 86_400_000
const buyers = [1028846, 1036011, 1036094, 1036152]
let state: State
beforeEach(() => {
  // The clock is faked before the state is made, so that both go by the same time. Only `Date` is
  // replaced, and it stands still until a test sets it.
  vi.useFakeTimers({ toFake: ['Date'] })
  state = createState()
  // Enough money that the buyers' purses do not run dry during weeks of trade.
  for (const userId of buyers) book('purse', { userId, type: LedgerType.won, money: 100_000, remark: '' }, state)
})
afterEach(() => void vi.useRealTimers())

const asked = (userId: number, body: unknown): Asked => ({ params: {}, body, userId, channel: 'personal', rows: 0 })

function buy(userId: number, gid: number, number = 1): OrderRow {
  const buyer = state.users.find(({ id }) => id === userId)!
  const order = orderFor(gid, buyer, state, number)
  const { payNo } = orderingOperations['product_order/SaveOrders'].answer(asked(userId, [order]), state) as { payNo: string }
  // Hands out the row in the state and no copy: the tests read its status and refunds again after
  // later steps.
  return state.orders.find(order => order.payNo === payNo)!
}
function pay({ userId, payNo, lines }: OrderRow) {
  const payAmount = sumOf(lines, ({ amount }) => amount)
  const request = { userId, payNo, orderType: PayKind.order, payTag: 5, payAmount }
  return paymentOperations['POST app/pay/getPayPreInfo'].answer(asked(userId, request), state)
}
const passes = (days: number) => {
  // The clock must move first, as what is due depends on it. However many days pass, `doWhatIsDue`
  // runs once, at the end of them.
  vi.setSystemTime(Date.now() + days * day)
  doWhatIsDue(state)
}

/** What everybody has paid for an order and got back of it, by the users' own books. */
const costOf = ({ payNo }: OrderRow) => {
  // Winnings, rebates and commissions are left out: they may name the same order, but are no part
  // of its price.
  const kinds: number[] = [LedgerType.paid, LedgerType.paidOutside, LedgerType.paidWithCoins, LedgerType.paidBack, LedgerType.coinsPaidBack]
  const entries = [...state.purse, ...state.coins, ...state.outside].filter(entry => entry.partner_trade_no === payNo)
  // Payments are negative in the books, so the sign is turned: 10 yuan paid and 4 paid back cost
  // 600 cents. `|| 0` makes a plain 0 of -0, which `toEqual` would tell apart from 0.
  return centsIn(entries.filter(({ type }) => kinds.includes(type))) * -1 || 0
}

test('weeks of trade: whatever was sold is drawn, paid and paid back, and the books of users, orders and shops agree', () => {
  const bought: OrderRow[] = []
  for (let today = 0; today < 12; today++) {
    const onSale = offers(state).filter(({ gstatus, takeOut, earnestMark }) => !gstatus && takeOut === SoldAt.shop && !earnestMark)
    for (const [at, userId] of buyers.entries()) {
      // Spreads the buyers over the offers, the same way in each run. On day 2 the buyer at 1 gets
      // 14 + 13 = 27, which with 20 offers on sale is the one at 7.
      const { gid } = onSale[(today * 7 + at * 13) % onSale.length]
      try {
        const order = buy(userId, gid)
        pay(order)
        // Reached only if both ordering and paying went through, so `bought` holds no refused
        // order.
        bought.push(order)
      } catch (refusal) {
        // Some things are for new users, or sold out. Nobody has paid for them.
        expect(refusal).toHaveProperty('message')
      }
    }
    // Orders without a period are bought directly. One that already had a refund is passed over,
    // so that the refunds spread over several orders.
    const direct = bought.find(order => !order.periodsid && !order.refundNum && order.payamount > 0)
    if (direct) giveBack(direct, 1, state, new Date())
    passes(1)
  }
  // Twelve days with four buyers make 48 attempts. More than half must succeed, or the refusals
  // caught above could leave little to check.
  expect(bought.length).toBeGreaterThan(24)
  // One of the shops closes: its periods end all the same.
  for (const product of state.products) if (product.companyId === bought[0].companyId) product.status = 1
  passes(60)

  for (const order of bought) {
    const places = placesIn(order, state)
    const lost = places.filter(({ ostatus }) => ostatus === OrderStatus.refunded)
    const atShop = sumOf(
      state.shopLedger.filter(({ transactionNo }) => transactionNo === order.payNo),
      ({ paid }) => cents(paid),
    )
    const back = state.refunds.filter(({ orderId }) => orderId === order.orderId)
    // What a place gets back without being refunded lowers the buyer's cost, but not what the shop
    // keeps. It is added again before the two are compared: 10 yuan paid and 2 returned are 8 + 2
    // against 10 at the shop. For refunded places `retmoney` is already part of the refund.
    const presents = sumOf(places, ({ ostatus, retmoney }) => (ostatus === OrderStatus.refunded ? 0 : cents(retmoney)))
    // Money is compared in whole cents, free of rounding errors. Direct orders have no places, and
    // `every` is true for none, so they pass as drawn.
    expect({
      drawn: places.every(({ win_date, isrdsm }) => win_date && isrdsm === 2),
      cost: costOf(order) + presents,
      atShop,
      back: sumOf(back, ({ amount }) => cents(amount)),
      pieces: sumOf(back, ({ num }) => num),
      isOver: order.ostatus === OrderStatus.refunded,
    }).toEqual({
      drawn: true,
      cost: atShop,
      atShop: cents(paidFor(order)) - cents(order.refundAmount),
      back: cents(order.refundAmount),
      pieces: order.refundNum,
      isOver: order.refundNum === piecesBought(order),
    })
    if (lost.length) expect(order.refundAmount).toBe(sumOf(lost, ({ retmoney }) => retmoney))
  }
  // Looks at the whole state, so that paid draws which were there before the test are covered too.
  expect(
    state.orders
      .filter(order => order.linkNo === inDraw && isPaid(order))
      .flatMap(order => placesIn(order, state))
      // What was dissolved is paid back.
      .filter(({ win_date, ostatus }) => !win_date && ostatus !== OrderStatus.refunded),
  ).toEqual([])
})

/**
 * At least two places must be left: then one payment does not fill the period, and it stays open
 * until its end date.
 */
const drawn = () => offers(state).find(({ type, totalNum, cnt }) => type === 12 && totalNum > cnt + 1)!

test('who pays after the draw keeps his money, and a merchant who lowers a prize lowers that of the next period', () => {
  const { gid, sid } = drawn()
  const period = state.periods.find(period => period.sid === sid)!
  const { setup } = termsOf(period, state)
  // Read before the merchant's change below, as the period has to keep to this amount.
  const [promised, live] = [setup.bigRedMoney, state.products.flatMap(({ spellList }) => spellList).find(({ id }) => id === gid)!]
  pay(buy(buyers[0], gid))
  live.bigRedMoney = 0.01
  const late = buy(buyers[1], gid)
  state.prepared.set('', { number: late.payNo, since: Infinity } as never)
  // One second after the end the period is over, while the second order is still unpaid.
  vi.setSystemTime(new Date(period.endDate).getTime() + 1000)
  doWhatIsDue(state)

  const big = state.periodOrders.filter(place => place.periodsid === sid && place.isbc === 1)
  expect(big.map(({ redmoney }) => redmoney)).toEqual(big.map(() => promised))
  expect(offers(state).find(offer => offer.gid === gid)).toMatchObject({ big_red_money: 0.01 })
  expect(() => pay(late)).toThrow('本期抽奖已结束')
  // The refused payment has left no trace, neither in the order's status nor in the books.
  expect([late.status, costOf(late)]).toEqual([0, 0])
})

test('whoever fills a period with his first order and loses is paid back at once, and nobody is rewarded for it', () => {
  const { gid, totalNum, cnt, companyId } = offers(state).find(({ productName }) => productName.startsWith('手打牛肉丸'))!
  // Those who came first win.
  state.luck = () => 0
  // Leaves exactly one place. With 3 open it runs for 3 and 2, and user 7 takes the last.
  for (let left = totalNum - cnt; left > 1; left--) pay(buy(buyers[left % buyers.length], gid))
  const userId = 7
  // A new id has no orders yet, so the one below is his first. He has an inviter, and the order
  // gets a promoter too: both could earn by it, and neither may.
  state.users.push({ ...state.users[0], id: userId, shareuser: { id: buyers[1] } as never })
  book('purse', { userId, type: LedgerType.won, money: 1000, remark: '' }, state)
  const order = buy(userId, gid)
  order.sourceId = state.promoters.find(promoter => promoter.state === 1 && promoter.companyId === companyId)!.code
  pay(order)
  passes(1)
  expect([order.ostatus, costOf(order)]).toEqual([OrderStatus.refunded, 0])
  const rewards = state.purse.filter(
    ({ partner_trade_no, userId, status }) => partner_trade_no === order.payNo && userId !== 7 && status !== LedgerStatus.lapsed,
  )
  expect(centsIn(rewards)).toBe(0)
})

test('what the mall sells arrives in the end: then the money is the shop’s, and who has invited the buyer has his share', () => {
  const [mall, userId] = [125, 7]
  state.users.push({ ...state.users[0], id: userId, shareuser: { id: buyers[1] } as never })
  book('purse', { userId, type: LedgerType.won, money: 1000, remark: '' }, state)
  // A function, since the orders have to be looked up again after each step.
  const own = () => state.orders.filter(order => order.userId === userId)
  const goods = offers(state).filter(({ companyId, type }) => companyId === mall && ![GWType.coins, GWType.forNewUsers].includes(type))
  for (const { gid } of goods) pay(buy(userId, gid))
  passes(7)
  // What he had paid a deposit for waits for the rest.
  const rest = own().find(order => !isPaid(order))!
  pay(rest)
  passes(1)
  // The order whose rest was paid a day ago is the only one that has not moved on.
  expect(own().filter(({ ostatus }) => ostatus === OrderStatus.paid)).toEqual([rest])
  const parcel = own().find(({ ostatus }) => ostatus === OrderStatus.shipped)!
  const wayOf = ({ payNo }: OrderRow) =>
    logisticsOperations['product_delivery/QueryExpress'].answer({ ...asked(userId, {}), params: { payNo } }, state)
  // Kept while the parcel is under way, to compare it with the answer after its arrival.
  const way = wayOf(parcel)
  passes(7)
  // Its way can be looked up as long as the order is there.
  expect([parcel.ostatus, wayOf(parcel)]).toEqual([OrderStatus.done, way])
  const waiting = frozenNumbers(mall, state)
  expect(own().filter(({ payNo }) => waiting.has(payNo))).toEqual([])
  const shares = state.purse.filter(({ type, buserId }) => type === LedgerType.rebate && buserId === userId)
  // One share only, though he has bought more than one thing.
  expect(shares.map(({ status }) => status)).toEqual([LedgerStatus.done])
})

test('at midnight what goods have earned becomes coins, and after two weeks a commander has his share', () => {
  const userId = 7
  state.users.push({ ...state.users[0], id: userId })
  book('purse', { userId, type: LedgerType.won, money: 1000, remark: '' }, state)
  const [beer, scarf] = ['精酿小麦啤酒', '羊毛围巾'].map(name => offers(state).find(({ productName }) => productName.startsWith(name))!)
  for (const { gid } of [beer, scarf]) expect(pay(buy(userId, gid))).toBeNull()
  // Keeps the entries themselves while they wait, so that the last check sees what became of these
  // very ones.
  const shares = state.purse.filter(({ type, status }) => type === LedgerType.commission && status === LedgerStatus.waiting)
  // Two single days instead of one step of two, so that `doWhatIsDue` runs on both.
  passes(1)
  passes(1)
  const exchanges = state.coins.filter(entry => entry.userId === userId)
  // The lists must be equally long: both purchases together lead to a single entry in coins.
  expect(exchanges).toMatchObject([{ remark: '自动兑换', money: 7, bmoney: 70 }])
  passes(14)
  // Fails as well if there were no shares at all, since an empty set differs from one that holds
  // `done`.
  expect(new Set(shares.map(({ status }) => status))).toEqual(new Set([LedgerStatus.done]))
})
