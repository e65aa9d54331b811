/*
 * Runs the server's operations on orders, payments, riders, hand-over and coins directly against a
 * state held in memory, without any transport between. Requests are built with the app's own
 * payment and money code, so a test fails when checkout and server disagree on a field or a cent.
 * `order` puts an order into the state, `pay` turns it into a payment request and `ask` hands that
 * to the operation. The helpers share `state`, which is built anew before each test. Time passes
 * by handing over a later date or by backdating `create_date`.
 */
import { beforeEach, expect, test } from 'vitest'
import { coinRecharge, memberRecharge, orderPayment, type OrderPayParams, type PayWay } from '@/components/payment/payment'
import { prePayRequest } from '@/components/payment/prePay'
import { checkNumber } from '@/core/signing'
import { store } from '@/core/store'
import type { MemberLevel } from '@/services/member/member'
import { calculateRealAmount, getCouponAmount, getMbrPayAmount, getSrcMbrPayAmount } from '@/services/order/orderMoney'
import type { OrderQueryRow } from '@/services/order/order'
import type { PrePayRequest } from '@/services/order/payment'
import { OrderStatus, Pickup } from '@/services/terms'
import { settings } from '@/settings'
import { balanceOf } from '../wallet/ledger'
import { type Asked, type Operation, Whole } from '../operation'
import { costOf } from './orderCost'
import { keep, lineOf, orderOperations, orderRests, removeExpired } from './orders'
import { paymentOperations } from './payments'
import { coinOperations } from '../wallet/coins'
import { bringOrders, riderOperations } from './riders'
import { handOverUnasked, writeOffOperations } from '../merchant/writeOff'
import { timeText } from '../time'
import { reserve } from '../groupbuy/periods'
import { offers } from '../groupbuy/offers'
import type { State } from '../state'
import type { Purse } from '../rows/ledger'
import type { OrderRow } from '../rows/orders'
import { createState } from '../history'
import { draw } from '../testing/buying'

const me = 1028846
const [hotpot, beef, beer, lunchBox, walnuts] = [3001, 3003, 3008, 3029, 3064]
let state: State
beforeEach(() => {
  // Tests change shops, coupons, addresses and purses in place, so none may inherit the state of
  // another. The key for amounts is taken over from the app's settings so that both sides hold the
  // same one, and the store, which outlives a single test, is set again as well.
  state = createState()
  state.amountKey = settings.amountKey
  store.toggleOnlyUSERId(me)
  store.togglePayMainObjId(1)
})

const operations: Record<string, Operation> = {
  ...orderOperations,
  ...paymentOperations,
  ...riderOperations,
  ...writeOffOperations,
  ...coinOperations,
}
/**
 * Calls `answer` itself, so what an operation declares beside it, such as `role`, `owner` or
 * `signed`, plays no part here. `more` is spread last and can replace the user, the parameters or
 * the shop. A `Whole` is unwrapped to its body.
 */
function ask(action: string, body: unknown, more: Partial<Asked> = {}) {
  const asked: Asked = { params: {}, body, userId: me, channel: 'personal', rows: 0, ...more }
  const data = operations[action].answer(asked, state)
  return data instanceof Whole ? data.body : data
}
const asked = (userId = me): Asked => ({ params: {}, body: {}, userId, channel: 'personal', rows: 0 })
/**
 * Balances are in cents while the rows of a purse are in yuan: a row with `money: 200` adds 20000.
 * Stored value belongs to a shop and needs `companyId`.
 */
const has = (purse: Purse, companyId?: number) => balanceOf(purse, { userId: me, companyId }, state)
const productOf = (gid: number) => offers(state).find(product => product.gid === gid)!

function order(gid: number, number = 1, change: Partial<OrderRow> = {}): OrderRow {
  const product = productOf(gid)
  const terms = { companyId: product.companyId, userId: me, lines: [lineOf(product, number, product.spellprice)] }
  // Only goods with a `totalNum` get a period and a place in the draw. `change` comes last, so a
  // test can replace even the lines. The place is reserved after `keep`, because it needs the
  // order with its numbers. What comes back is the object in the state itself, so tests can read
  // from it what a later payment has changed.
  const kept = keep({ ...terms, ...(product.totalNum && { linkNo: 11, periodsid: product.sid }), ...change }, state, new Date())
  if (product.totalNum) reserve(product, kept, state)
  return kept
}
/** As the payment pop asks for it. */
function pay(payType: PayWay, params: OrderPayParams, more: Partial<Asked & PrePayRequest> = {}) {
  const choice = { payType, payAmount: params.payAmount, balanceAmount: 0, coinAmount: 0 }
  // `more` goes in twice: into the body, for fields of the request such as `comboPay`, and into
  // the asked facts, for `hasProviders`.
  return ask('POST app/pay/getPayPreInfo', { ...prePayRequest(params, choice), ...more }, more)
}
const priceOf = ({ payNo }: OrderRow, payAmount: number): OrderPayParams => ({ ...orderPayment(payNo), payAmount })

test('an order is paid once, to the cent, and its place in the draw is taken', () => {
  const bought = order(hotpot)
  // Taken before the purse is filled, hence the sum below: 200 yuan come in and 128 go out, which
  // leaves 20000 - 12800 = 7200 cents more than before. The refused second payment must leave that
  // figure alone.
  const before = has('purse')
  state.purse.unshift({ ...state.purse[0], userId: me, money: 200, type: 22 })
  expect(() => pay('balance', priceOf(bought, 127.99))).toThrow('支付金额有误')
  pay('balance', priceOf(bought, 128))
  expect(bought).toMatchObject({ status: 1, ostatus: 1, payamount: 128 })
  expect(has('purse')).toBe(before + 20000 - 12800)
  expect(state.periodOrders.at(-1)).toMatchObject({ orderId: bought.orderId, ostatus: 1 })

  expect(() => pay('balance', priceOf(bought, 128))).toThrow('订单已支付')
  expect(has('purse')).toBe(before + 20000 - 12800)
})

test('nothing is handed over for money that is not there', () => {
  // Nine pieces at 128 make 1152, more than purse or coins hold. The amount itself is right, so
  // the refusals are about the means of payment.
  const bought = order(hotpot, 9)
  expect(() => pay('balance', priceOf(bought, 1152))).toThrow('余额不足')
  expect(() => pay('coin', priceOf(bought, 1152))).toThrow('购物币不足')
  expect(() => pay('wx', priceOf(bought, 1152))).toThrow('微信支付暂时无法使用')
  expect(() => pay('balance', coinRecharge({ id: 701, name: '', price: 1 }, me))).toThrow('充值金额有误')
  expect([bought.status, bought.payamount]).toEqual([0, 0])
})

// In the first four cases the two parts add up to the price of 128, for example 200 - 72, so a
// check of the sum alone would let them pass. What has to be refused is the way they are split.
test.each<[string, Partial<PrePayRequest>]>([
  ['a rest that nobody pays', { payAmount: 0, otherPayAmount: 128 }],
  ['a rest beside a way that leaves none', { payTag: 2, comboPay: 1, payAmount: 0.01, otherPayAmount: 127.99 }],
  ['a rest that is left to nobody outside', { comboPay: 1, comboPayType: 12, payAmount: 100, otherPayAmount: 28 }],
  ['a part below 0', { comboPay: 1, payAmount: 200, otherPayAmount: -72 }],
  ['two payments as one', { payNo: 'both' }],
])('refused: %s', (_, request) => {
  // 500 yuan cover even the part of 200, and `hasProviders` is set below, so neither an empty
  // purse nor a missing provider can be the reason for a refusal.
  state.purse.unshift({ ...state.purse[0], userId: me, money: 500, type: 22 })
  const [bought, other] = [order(hotpot), order(beer)]
  const payNo = request.payNo ? [bought, other].map(({ payNo }) => payNo).join() : bought.payNo
  const before = has('purse')
  expect(() => pay('balance', priceOf(bought, 128), { hasProviders: true, ...request, payNo })).toThrow()
  expect([bought.status, has('purse')]).toEqual([0, before])
})

test('an order keeps the address that it was paid with, whatever becomes of the address book; sent elsewhere, it names the other one beside it', () => {
  const bought = order(walnuts, 1, { way: 0, wxtype: 0, deliveryId: 503 })
  pay('balance', priceOf(bought, productOf(walnuts).spellprice))
  state.addresses = state.addresses.filter(({ id }) => id !== 503)
  expect(bought).toMatchObject({ linkman: '林小鹿', addr: expect.stringContaining('清华信息港') })
  // After the payment `deliveryId` and `way` stay open while the order is merely paid, but
  // `change` returns before it touches anything else. The number becomes 504 and the text remains
  // that of 503.
  ask('product_order/UpdateOrdersNew', [{ orderId: bought.orderId, deliveryId: 504, way: 0 }])
  expect(bought).toMatchObject({ deliveryId: 504, addr: expect.stringContaining('清华信息港') })
  // `few` and `table_num` are closed once an order is paid, and a value of 0 or an empty one
  // counts as given. Address 503 is gone by now too, but lateness is checked first, so the message
  // speaks of the payment.
  const late = { orderId: bought.orderId, deliveryId: 503, way: 0, few: 0, table_num: '' }
  expect(() => ask('product_order/UpdateOrdersNew', [late]), 'from a checkout that has not heard of the payment').toThrow('订单已支付')

  const meal = order(lunchBox, 1, { way: 72, deliveryId: 502 })
  pay('balance', priceOf(meal, 34.8))
  state.addresses = state.addresses.filter(({ id }) => id !== 502)
  const ride = () => ask('POST takeout/delivery/detail', {}, { params: { orderId: meal.payNo }, shopId: meal.companyId })
  expect(ride()).toMatchObject({ receiver: '林小鹿', toLng: '114.2381', toAddress: expect.stringContaining('沙头角广场') })
})

test('a member pays his own price from what he has stored at this shop', () => {
  const bought = order(beef, 2)
  pay('mbr', priceOf(bought, 104.4))
  // Two pieces at 58 make 116; at 90 percent that is 104.4, with 11.6 as the discount. The 10440
  // cents leave the value stored at shop 101.
  expect([bought.payamount, has('stored', 101)]).toEqual([104.4, 30000 - 10440])
  expect(bought).toMatchObject({ memberDiscountAmount: 11.6, memberDiscountRate: 90, couponAmount: 0 })
})

test('what is paid outside counts once the provider says so; what comes too late goes back to the payer', () => {
  const bought = order(beef)
  const prepared = () => pay('wx', priceOf(bought, 58), { hasProviders: true }) as { signMap: { prepayid: string } }
  // Two payments are prepared for one order, as when a buyer starts again. Preparing alone must
  // not mark it as paid.
  const [first, second] = [prepared(), prepared()]
  expect(bought.status).toBe(0)
  // It waits for the money longer than for its buyer.
  bought.create_date = '2024-05-01 12:00:00'
  // By its date the order is far beyond the ten minutes, but its payment number belongs to a
  // payment prepared just now, so `removeExpired` passes over it. Without that the notification
  // below would find no order.
  removeExpired(state)
  const before = has('purse')
  ask('POST app/pay/notify', first.signMap)
  // The first notice pays the order with money from outside, so the purse stays as it was. The
  // second finds it paid and its 58 yuan go to the purse, 5800 cents. Sent again, the same notice
  // is unknown, so nothing is credited twice.
  expect([bought.status, has('purse')]).toEqual([1, before])
  ask('POST app/pay/notify', second.signMap)
  expect([bought.payamount, has('purse')]).toEqual([58, before + 5800])
  expect(() => ask('POST app/pay/notify', second.signMap)).toThrow('支付单不存在')
})

test('coins and stored value that were bought are there, for the one they are for', () => {
  const friend = 1020017
  const coins = coinRecharge({ id: 702, name: '100购物币', price: 98 }, friend)
  const stored = memberRecharge({ id: 31, pay_amount: 300 }, 101)
  const before = balanceOf('coins', { userId: friend }, state)
  for (const recharge of [coins, stored]) {
    const { signMap } = pay('zfb', recharge, { hasProviders: true }) as { signMap: object }
    ask('POST app/pay/notify', signMap)
  }
  // The coins cost 98 and count as 100, and they go to the friend although `me` pays, which the
  // list shows as `buserId`. The 300 paid for stored value count as 330 on top of the 300 already
  // there.
  expect(balanceOf('coins', { userId: friend }, state)).toBe(before + 10000)
  expect(has('stored', 101)).toBe(30000 + 33000)
  const found = { params: { userId: String(friend), partner_trade_no: coins.orderId } }
  expect(ask('redEnvelope_changePurse/getChongZhiList', {}, found)).toMatchObject({ data: [{ money: 100, buserId: me }] })
})

test('the checkout is told before the payment whether its amounts are right', () => {
  const { payNo } = order(lunchBox, 1, { way: 72 })
  const check = (payAmount: number, balance = 0) =>
    ask('product_order/UpdateOrdersNew', [{ payNo, m1: checkNumber(28.8, payAmount), m2: checkNumber(balance, 0, 28.8), couponids: '' }])
  // The meal costs 28.8, and 34.8 with what is charged for bringing it. The member's price, 33.36,
  // is 1.44 lower and is accepted as well, but one cent off is not.
  check(34.8)
  check(33.36)
  expect(() => check(34.79)).toThrow('订单金额已变动')
  // The whole purse is replaced, so that it holds exactly 30. Then 30 + 4.8 fits, while 29 + 5.8
  // is refused although it also makes 34.8: the part from the balance has to be right too.
  state.purse = [{ ...state.purse[0], userId: me, money: 30 }]
  check(4.8, 30)
  expect(() => check(5.8, 29)).toThrow('订单金额已变动')
  expect(() => ask('product_order/UpdateOrdersNew', [{ payNo, couponids: '7001,7002' }])).toThrow('每单限用一张优惠券')
})

test('a take-away order is cooked, ridden and brought without anybody’s doing, one that was paid back is not', () => {
  const [meal, refunded] = [order(lunchBox, 1, { way: 72 }), order(lunchBox, 1, { way: 72 })]
  for (const bought of [meal, refunded]) pay('balance', priceOf(bought, 34.8))
  refunded.ostatus = OrderStatus.refunded
  const after = (seconds: number) => {
    bringOrders(state, Date.now() + seconds * 1000)
    // Who brings it says when he will be there.
    const [{ expectedArriveTime = '' }] = ask(
      'product_goodtype/QueryOnlyOrder_new',
      {},
      { params: { payNo: meal.payNo } },
    ) as OrderQueryRow[]
    return [meal.deliveryStatus, meal.ostatus, meal.hxcnt, expectedArriveTime > meal.create_date]
  }
  // The four moments build on each other in one state, so their order matters. The arrival time
  // appears in the row only once the order has a rider, which is why the last value turns true at
  // 80 seconds and not at 35.
  expect([5, 35, 80, 600].map(after)).toEqual([
    [0, OrderStatus.paid, 0, false],
    [20, OrderStatus.underWay, 0, false],
    [50, OrderStatus.shipped, 0, true],
    [80, OrderStatus.done, 1, true],
  ])
  expect([refunded.deliveryStatus, refunded.ostatus]).toEqual([0, OrderStatus.refunded])
})

test.each([
  ['from his table', beer, { table_num: 'A3桌', wrQRCodeTag: 1 }, 0, true],
  ['before the time that he has named', beer, { deliveryflag: Pickup.reserved }, 0, false],
  ['at the time that he has named', beer, { deliveryflag: Pickup.reserved }, 2, true],
  ['with a code to show', beer, { table_num: 'A3桌' }, 2, false],
  ['from his table, with a draw to come', hotpot, { table_num: 'A3桌', wrQRCodeTag: 1 }, 2, false],
])('whether it is handed over without a code: ordered %s', (_, gid, terms, hours, isDone) => {
  // The named time is one hour ahead. With 0 hours the hand-over runs before it, with 2 an hour
  // after it.
  const later = (hours: number) => new Date(Date.now() + hours * 3600_000)
  const bought = order(gid, 1, { ...terms, deliverytime: timeText(later(1)) })
  pay('balance', priceOf(bought, productOf(gid).spellprice))
  handOverUnasked(state, later(hours))
  expect([bought.ostatus, bought.hxcnt]).toEqual(isDone ? [OrderStatus.done, 1] : [OrderStatus.paid, 0])
})

test('the server comes to the same cent as the checkout, whatever is ordered', () => {
  let seed = 7
  // A fixed seed gives the same 400 rounds on each run, so a failure can be repeated. Results run
  // from 0 to `most` inclusive: the first step gives 7 * 48271 = 337897, which is odd, so
  // `upTo(1)` is 1 and the first order has way 72. The products stay below 2^53 and are therefore
  // exact. An additional call shifts all the rounds after it.
  const upTo = (most: number) => (seed = (seed * 48271) % 2147483647) % (most + 1)
  const shop = state.shops.find(({ id }) => id === 101)!
  for (let round = 0; round < 400; round++) {
    const way = upTo(1) ? 72 : 71
    Object.assign(shop, { packingCharges: upTo(300) / 100, shippingFree: upTo(900) / 100, coverCostUse: upTo(1) })
    const level = state.members.levels.find(({ memberLevelId }) => memberLevelId === 12)!
    Object.assign(level, { discount: 60 + upTo(39), dishesList: upTo(1) ? [{ dishType: Number(way === 72), dishIds: ['20001'] }] : [] })
    const lines = [hotpot, beef].map(gid => lineOf(productOf(gid), 1 + upTo(3), upTo(9999) / 100))
    const bought = keep({ companyId: 101, userId: me, spellType: 17, way, lines }, state, new Date())

    // Added in whole cents, since sums of fractions in yuan could drift from the server's.
    const goods = lines.reduce((sum, { amount }) => sum + Math.round(amount * 100), 0) / 100
    const mine = state.coupons.filter(({ userId, isUsed, over_date }) => userId === me && !isUsed && new Date(over_date) > new Date())
    const coupons = mine.filter(coupon => [-7, 101].includes(coupon.companyId) && coupon.fullMoney <= goods && upTo(2) === 0)
    for (const coupon of coupons) if (coupon.mold === 2) coupon.discount = (60 + upTo(39)) / 10
    // Written straight onto the order, past the rule of one coupon in `checkChange`, so several
    // coupons can be reckoned together.
    bought.couponids = coupons.map(({ id }) => id).join()

    const { packingCharges: bgfee, shippingFree: wm, coverCostUse: fgfee } = shop
    const reduction = getCouponAmount(goods, coupons)
    const payAmount = calculateRealAmount(goods, reduction, way, fgfee, bgfee, wm)
    // The server keeps a level's discount in percent, the app in tenths: 85 becomes 8.5.
    const leveInfo = { ...level, discount: level.discount / 10 } as unknown as MemberLevel
    const member = { way, srcPayAmount: goods, orderList: [{ detail: lines }], mbrData: { premode: 1, leveInfo } }
    const reduced = { discountAmount: reduction, discountMbrFreeAmount: 0, payAmount, fgfee, bgfee, wm }
    const asMember = getMbrPayAmount({ ...member, ...reduced, srcMbrPayAmount: getSrcMbrPayAmount(member.mbrData, member) })

    const cost = costOf([bought], 0, asked(), state)
    const facts = { goods, reduction, discount: level.discount, coupons: coupons.map(({ name }) => name) }
    // The server reckons in cents, the app in yuan. When nothing is left to pay, `payAmount &&`
    // turns both second values into 0, so the member's price is compared only where there is
    // something to pay.
    expect([cost.due / 100, payAmount && cost.asMember / 100], JSON.stringify(facts)).toEqual([payAmount, payAmount && asMember])
  }
})

test('who wins what he has paid a deposit for pays the rest once', () => {
  const product = offers(state).find(({ earnestMark }) => earnestMark === 1)!
  const { earnestMoney, spellprice, gid } = product
  // The line carries the deposit as its price, and `orderRests` later subtracts that from the full
  // price to get the rest.
  const deposit = order(gid, 1, { lines: [lineOf(product, 1, earnestMoney)] })
  state.purse.unshift({ ...state.purse[0], userId: me, money: 500, type: 22 })
  pay('balance', priceOf(deposit, earnestMoney))
  const rests = () => state.orders.filter(({ userId, status }) => userId === me && status === 0)
  orderRests(state)
  expect(rests()).toEqual([])

  draw(product, state)
  // The second round must add nothing: the first one noted `restOrderId` on the place, and such
  // places are skipped.
  for (let round = 0; round < 2; round++) orderRests(state)
  const [rest, ...others] = rests()
  rest.create_date = '2024-05-01 12:00:00'
  // Backdated like this, another unpaid order would be cancelled. The rest of a deposit is exempt,
  // and the next lines still need it.
  removeExpired(state)
  // With it he would lose his deposit.
  expect(() => ask('product_order/RemoveOrders', {}, { params: { payNo: rest.payNo } })).toThrow('尾款订单不能取消')
  expect([rest.lines[0].amount, others]).toEqual([Math.round((spellprice - earnestMoney) * 100) / 100, []])
  const handOver = ({ payNo, orderId, companyId: shopId }: OrderRow) =>
    ask('POST app/spell/redeem', { payNo, list: [{ orderId, redeemQuantity: 1 }] }, { shopId })
  // The goods hang on the deposit's order: it can't be handed over until the rest is paid, and the
  // order for the rest can't be handed over at all.
  expect(() => handOver(deposit)).toThrow('尾款未支付')
  pay('balance', priceOf(rest, rest.lines[0].amount))
  orderRests(state)
  expect(() => handOver(rest)).toThrow('请核销定金订单')
  handOver(deposit)
  expect([rests(), state.periodOrders.find(({ orderId }) => orderId === deposit.orderId)?.printed]).toEqual([[], 5])
})
