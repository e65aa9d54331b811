/*
 * Tests what a merchant's refund does to the order, the buyer's purse, the stock, the points and
 * the coins. Orders are mostly put straight into the state by `ordered` or `sold`, and the
 * requests then run through `ask` as whoever `usePhone` has named last. `refund` first asks for a
 * code and then sends it along with the refund. Most tests note a balance before and compare it
 * after, so they don't depend on what the sample data holds.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ask } from '@/core/ask'
import { http } from '@/core/http'
import { sumOf } from '@/core/money'
import * as AppCommon from '@/services/AppCommon'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { sellerOrderOf } from '@/services/merchant/sellerOrder'
import { GWType, LedgerType, OrderStatus, PayMeans, restOfDeposit, tableBill, Way } from '@/services/terms'
import { createState } from '../history'
import { offers } from '../groupbuy/offers'
import { keep, lineOf } from '../order/orders'
import type { OrderRow } from '../rows/orders'
import type { State } from '../state'
import { orderFor } from '../testing/buying'
import { usePhone } from '../testing/phone'
import { balanceOf, book } from '../wallet/ledger'

const [buyer, friend, merchant] = [1028846, 1036011, 1020017]
let state: State
// The tests write into products, orders and accounts, so each one gets a state of its own.
beforeEach(() => {
  state = createState()
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
  // Every test starts as the merchant at shop 101. One that has to buy first switches to the buyer
  // and must switch back before the refund.
  usePhone(state, merchant, 101)
})

/**
 * Searched anew at each call, because the state is replaced before every test.
 */
const beer = () => offers(state).find(({ productName }) => productName.startsWith('精酿小麦啤酒'))!
/**
 * An unpaid order of three beers. Fields that are passed in win over these.
 */
const ordered = (order: Partial<OrderRow> = {}) =>
  keep({ userId: buyer, companyId: 101, lines: [lineOf(beer(), 3, beer().spellprice)], ...order }, state, new Date())
/**
 * The same order as if it had been paid, without running a payment. `payamount` covers all three
 * beers, so a refund of one comes to a third of it.
 */
const sold = (order: Partial<OrderRow> = {}) =>
  ordered({ status: 1, ostatus: OrderStatus.paid, pay: '5', payamount: beer().spellprice * 3, ...order })

/**
 * Pays back `num` goods of one order. The code is read from the state, under the same number that
 * it was sent to: the refund phone or, where that is empty, the leading one.
 */
async function refund({ payNo, orderId, companyId }: OrderRow, num = 1) {
  const { refundPhone, leadingTel } = state.papers.find(papers => papers.companyId === companyId)!
  const mobile = refundPhone || leadingTel
  await ask(AppCommon.sendSMSCode, { companyId: -7, mobile })
  const line = { orderId, num, productId: '', productName: '', sellPrice: 0 }
  return ask(MerchantApi.refundOrder, { payNo, verifyCode: state.codes.get(mobile)!.code, detailReqVoList: [line] })
}

// The orders are given as functions because the state exists only once `beforeEach` has run.
test.each([
  ['what another shop has sold', () => sold({ companyId: 102 }), '无权管理该店铺'],
  [
    'what takes part in a draw',
    () => state.orders.find(({ companyId, periodsid }) => companyId === 101 && periodsid)!,
    '抽奖商品不支持退款',
  ],
  ['what was left to pay after a deposit, alone', () => sold({ printed: restOfDeposit }), '抽奖商品不支持退款'],
  ['what nobody has paid', () => ordered({ odtype: tableBill }), '订单不存在'],
])('%s is not paid back', async (_, orderOf, message) => {
  const order = orderOf()
  const had = balanceOf('purse', order, state)
  expect((await refund(order)).failure?.message).toBe(message)
  // A refusal must leave both the purse and the count of refunded goods alone.
  expect([balanceOf('purse', order, state), order.refundNum]).toEqual([had, 0])
})

test('what stands among the group buys without a draw is paid back', async () => {
  // A `totalNum` of 0 is what makes this offer one without a draw.
  const { gid, companyId, spellprice } = offers(state).find(({ type, totalNum }) => type === GWType.bonus && !totalNum)!
  const user = state.users.find(({ id }) => id === buyer)!
  usePhone(state, buyer)
  await ask(AppCommon.addSMOrderInfo, [orderFor(gid, user, state)])
  // The order just placed stands first in the list. It is marked as paid here instead of going
  // through a payment.
  const order = Object.assign(state.orders[0], { status: 1, ostatus: OrderStatus.paid, pay: PayMeans.purse, payamount: spellprice })
  // The offer may belong to another shop than 101, so the account and the phone both move to its
  // shop before the refund.
  state.accounts[0].companyId = companyId
  usePhone(state, merchant, companyId)
  expect((await refund(order)).failure).toBeUndefined()
  expect(order).toMatchObject({ ostatus: OrderStatus.refunded, refundAmount: spellprice })
})

// The number is how many of the three return to the stock. With one handed over it is 3 - 1 = 2,
// and the stock goes from 10 to 12.
test.each<[string, number, Partial<OrderRow>]>([
  ['that nobody has fetched', 3, {}],
  ['of which one was handed over', 2, { hxcnt: 1 }],
  ['that were fetched', 0, { hxcnt: 3, status: 2, ostatus: OrderStatus.done }],
  ['that were eaten at a table', 0, { odtype: tableBill, table_num: 'B02' }],
  ['that a rider is bringing', 0, { way: Way.brought, ostatus: OrderStatus.shipped }],
])('of three goods %s, %i go back into stock', async (_, back, order) => {
  const spec = state.products.find(({ id }) => id === beer().id)!.detailList[0]
  Object.assign(spec, { ckStock: 1, stock: 10 })
  const paid = sold(order)
  // Ties the line to the specification whose stock is watched. The id is kept as text here.
  paid.lines[0].detail_id = String(spec.id)
  // One and then two, so that the goods already handed over have to be reckoned with across two
  // refunds.
  await refund(paid)
  await refund(paid, 2)
  expect([paid.refundNum, spec.stock]).toEqual([3, 10 + back])
})

test('a refund that fails leaves its order to a second try, with the same code, and pays once', async () => {
  const order = sold({ pay: PayMeans.purse })
  const [{ payNo, orderId, payamount }, had] = [order, balanceOf('purse', { userId: buyer }, state)]
  const mobile = state.papers.find(({ companyId }) => companyId === 101)!.leadingTel
  await ask(AppCommon.sendSMSCode, { companyId: -7, mobile })
  const line = { orderId, num: 3, productId: '', productName: '', sellPrice: 0 }
  // The same request is sent twice, so the code has to outlive the failed attempt.
  const request = { payNo, verifyCode: state.codes.get(mobile)!.code, detailReqVoList: [line] }
  // Reads the order as the merchant sees it, and how far the purse has moved since the start.
  const seen = async () => {
    const { orderStatus, refundAmount } = sellerOrderOf((await ask(MerchantApi.getOrderByPayNo, { payNo })).data!).payOrderData
    return [orderStatus, refundAmount, balanceOf('purse', { userId: buyer }, state) - had]
  }
  const { send } = http
  // Adds a header to each call that makes the refund fail. The real `send` is put back before the
  // second try.
  http.send = call => send({ ...call, headers: { ...call.headers, 'x-local': 'norefund' } })
  expect((await ask(MerchantApi.refundOrder, request)).failure).toMatchObject({ refused: true })
  http.send = send
  // The failed refund already names its amount, but no money has reached the purse.
  expect(await seen()).toEqual([OrderStatus.refundFailed, payamount, 0])
  expect((await ask(MerchantApi.refundOrder, request)).failure).toBeUndefined()
  // The purse counts in cents and the order doesn't, hence the factor 100. Had the first try paid
  // as well, the difference would be twice as much.
  expect(await seen()).toEqual([OrderStatus.refunded, payamount, payamount * 100])
})

// Points and coins are both taken back in step with the refunded part, and the second refund takes
// exactly what is left.
test('what a purchase had brought goes with its refund: points, and the coins that were exchanged for it', async () => {
  const card = state.members.cards.find(({ memberId, companyId }) => memberId === 501 && companyId === 101)!
  const order = sold({ points: 5, spellType: GWType.bonus })
  const { payNo: partner_trade_no, payamount } = order
  const lately = new Date('2024-05-01T12:00')
  book('purse', { userId: buyer, type: LedgerType.paid, money: -payamount, remark: '', partner_trade_no }, state, lately)
  book('coins', { userId: buyer, type: LedgerType.exchanged, money: 5, bmoney: 50, remark: '' }, state, lately)
  const has = () => [card.points, balanceOf('coins', { userId: buyer }, state)]
  const [points, coins] = has()
  await refund(order)
  // One of three goods takes 5 / 3 points, rounded to 2. Two thirds of the payment still stand,
  // and only what the exchanged 50 exceed them by is taken, at 10 coins each: with a payment of 18
  // that is (50 - 12) * 10 = 380.
  expect(has()).toEqual([points - 2, coins - Math.round((50 - (payamount * 2) / 3) * 10)])
  await refund(order, 2)
  // Nothing is left of the purchase now, so all 5 points and all 50 * 10 = 500 coins are gone.
  expect(has()).toEqual([points - 5, coins - 500])
})

test('a friend has added a beer to the bill of the table: who pays it is named as the payer, and gets back what he has paid', async () => {
  const table = { odtype: tableBill, table_num: 'B02' }
  const bill = ordered(table)
  // Sharing the `payNo` puts both orders on one bill, though they belong to different users.
  const added = ordered({ ...table, userId: friend, payNo: bill.payNo })
  const { payNo } = bill
  // Gives the buyer's purse enough to pay from.
  state.purse.unshift({ ...state.purse[0], userId: buyer, money: 200, type: 22, status: 1 })
  usePhone(state, buyer)
  // Six beers: three of the buyer's and three of the friend's.
  const payAmount = beer().spellprice * 6
  const payment = { payTag: 5, orderType: 71, userId: buyer, payNo, payAmount, openId: '', attach: '' } as const
  expect((await ask(AppCommon.getJavaPrePayInfo2, payment)).failure).toBeUndefined()

  usePhone(state, merchant, 101)
  // The order sheet, the bookings and the account list each have to name the payer by themselves.
  const [{ data: sheet }, { data: bookings }, { data: listed }] = await Promise.all([
    ask(MerchantApi.getOrderByPayNo, { payNo }),
    ask(MerchantApi.getFundBillDetail, { companyId: 101, transactionNo: payNo }),
    ask(MerchantApi.getQZVSubAccountList, { companyId: 101 }, { size: 1, index: 1 }),
  ])
  expect([sheet, bookings, listed![0]].map(named => named!.contact)).toEqual(['林小鹿', '林小鹿', '林小鹿'])

  const had = [buyer, friend].map(userId => balanceOf('purse', { userId }, state))
  expect((await refund(added, 3)).failure).toBeUndefined()
  const got = [buyer, friend].map((userId, at) => balanceOf('purse', { userId }, state) - had[at])
  // The refunded order is the friend's, but the buyer paid for it. So three beers at 100 cents per
  // unit of price go to the buyer and 0 to the friend.
  expect(got).toEqual([Math.round(beer().spellprice * 300), 0])
})

// The counts are for the first order, with three goods, and the second, with two.
test.each([
  ['a part of each line', [2, 1]],
  ['one of three', [1, 0]],
  ['all', [3, 2]],
])('a merchant who pays %s back has read before what it comes to, with the coupon of the payment', async (_, counts) => {
  const first = ordered()
  const second = ordered({ payNo: first.payNo, lines: [lineOf(beer(), 2, 6.6)] })
  const coupon = {
    ...state.coupons[0],
    id: 9000,
    userId: buyer,
    isUsed: 0,
    companyId: 101,
    useType: '0',
    mold: 1,
    couponMoney: 7,
    fullMoney: 0,
  }
  state.coupons.push({ ...coupon, over_date: '2099-01-01 00:00:00' })
  // Both orders name the one coupon, yet its 7 come off the payment only once.
  for (const order of [first, second]) order.couponids = String(coupon.id)
  state.purse.unshift({ ...state.purse[0], userId: buyer, money: 200, type: 22, status: 1 })
  usePhone(state, buyer)
  const { payNo } = first
  // The second order is 2 * 6.6 = 13.2, so together with the coupon it adds 6.2 to the price of
  // the three beers.
  const payAmount = sumOf([beer().spellprice * 3, 2 * 6.6, -coupon.couponMoney])
  const payment = { payTag: 5, orderType: 71, userId: buyer, payNo, payAmount, openId: '', attach: '' } as const
  expect((await ask(AppCommon.getJavaPrePayInfo2, payment)).failure).toBeUndefined()

  usePhone(state, merchant, 101)
  // One of them was handed over: then its line stands below the other one.
  second.hxcnt = 2
  const sheet = await MerchantApi.dowithCommonGetSellerOrderInfo(1, (await ask(MerchantApi.getOrderByPayNo, { payNo })).data)
  const { payamount, goods } = sheet!.payOrderData
  const chosen = [first, second].map(({ orderId }, at) => ({ orderId, num: counts[at] }))
  // The goods on the sheet can stand in another order than the two orders, so each count is found
  // by its `orderId`.
  const told = MerchantApi.refundAmountOf(
    payamount,
    goods,
    goods.map(row => chosen.find(({ orderId }) => orderId === row.orderId)!.num),
  )
  // The orders are refunded one after the other, and one with a count of 0 is passed over.
  for (const [at, order] of [first, second].entries()) if (counts[at]) expect((await refund(order, counts[at])).failure).toBeUndefined()
  // What was told for both at once must equal the separate refunds together, so the rounding of
  // the shares may not differ.
  expect(told).toBe(sumOf([first.refundAmount, second.refundAmount]))
})

// A third of 5 is no whole number of cents, so the told and the paid amount agree only if both
// round alike.
test.each([1, 2, 3])('of three goods that WeChat and coins have paid together %i come back to the cent that was told', async num => {
  const order = sold({ pay: PayMeans.wechat, payamount: 5, coinsAmount: 5 })
  const sheet = sellerOrderOf((await ask(MerchantApi.getOrderByPayNo, { payNo: order.payNo })).data!)
  // Read before the refund, as the merchant would see it when choosing how many to pay back.
  const { payamount, goods } = sheet.payOrderData
  await refund(order, num)
  expect(order.refundAmount).toBe(MerchantApi.refundAmountOf(payamount, goods, [num]))
})
