/*
 * Checks that a shop's money agrees wherever it is shown: in the summary, in day and month bills,
 * in single bills, among frozen sums and in the older lists. Money comes in through requests or is
 * booked directly with functions such as bookSale and giveBack, and is then read back as the
 * merchant through ask. A sale is frozen until the goods are handed over; what is ready lies in
 * two accounts, one with the payment providers and one with the platform. Sums are made in cents.
 */
import { beforeEach, expect, test } from 'vitest'
import { ask } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { getStoreAlipayWithdraw, getWXShopWithdrawOrderID } from '@/services/merchant/providerPayouts'
import { FundFeeType, OrderStatus, PayKind, PayMeans, tableBill, Way } from '@/services/terms'
import { rewardPromoter } from '../commander/promoters'
import { settlementOf } from '../data/settlements'
import { winnings } from '../groupbuy/draws'
import { offers, termsOf } from '../groupbuy/offers'
import { periodAt } from '../groupbuy/offers'
import { createState } from '../history'
import { payForGifts } from '../order/giftSubsidy'
import { keep, lineOf } from '../order/orders'
import type { OrderRow } from '../rows/orders'
import type { State } from '../state'
import { usePhone } from '../testing/phone'
import { cents } from '../wallet/ledger'
import { balanceAt } from '../wallet/shopBalance'
import { giveBack } from '../wallet/payBack'
import { bookPrize, bookSale } from '../wallet/shopLedger'
import { endTransfer, payOut } from './withdrawals'

const [buyer, merchant] = [1028846, 1020017]
/**
 * All rows have to fit on one page, or the sums would miss some.
 */
const all = { size: 10_000, index: 1 }
let state: State
beforeEach(() => {
  state = createState()
})

/**
 * Each amount becomes cents before it is added, because fractions of a yuan drift: 0.1 + 0.2 is
 * not exactly 0.3. No rows give 0.
 */
const sum = <Row>(rows: Row[] | undefined, yuanOf: (row: Row) => number) =>
  (rows ?? []).reduce((total, row) => total + cents(yuanOf(row)), 0)
/** Every shop has somebody who looks at its money. */
function openBooks(companyId: number) {
  const [account] = state.accounts
  // The copied account becomes the sole one, so the merchant's login leads to the wanted shop.
  state.accounts = [{ ...account, companyId }]
  usePhone(state, merchant, companyId)
}

// This state is made while the tests are collected and gives just names and ids; each run works on
// the one from beforeEach.
test.each(createState().shops.map(({ id, companyName }) => [companyName, id] as const))(
  'the money of %s adds up: by day, by month, in all, and with what its customers have paid',
  async (_, companyId) => {
    openBooks(companyId)
    const { data: summary } = await ask(MerchantApi.getFinMainInfo, { companyId, gUserId: 1 })
    const { curABalance, curAWithdraw, curABlocked, curAccountList } = summary!
    // What is ready is split over the accounts, and frozen money stands beside it: with 70 ready
    // and 30 frozen, the balance is 100 and the accounts hold 70 together.
    expect(cents(curABalance)).toBe(cents(curAWithdraw) + cents(curABlocked))
    expect(sum(curAccountList, ({ acWAmount }) => acWAmount)).toBe(cents(curAWithdraw))
    const { data: frozen } = await ask(MerchantApi.getFundFreezeRecordList, { companyId }, all)
    expect(sum(frozen, ({ amount }) => amount)).toBe(cents(curABlocked))

    let balance = 0
    for (const accountType of [1, 2]) {
      const { data: days } = await ask(MerchantApi.getFundDayBillList, { companyId, accountType }, all)
      const { data: months } = await ask(MerchantApi.getFundMonthBillList, { companyId, accountType }, all)
      for (const { month, quantity, income, expenditure } of months!) {
        // The bills of a month are picked by the start of their date. Their number and the flow in
        // both directions must match the month's own figures; the month stands in the compared
        // list so that a failure names it.
        const bills = days!.filter(({ createDate }) => createDate.startsWith(month))
        const flow = (wanted: number) => sum(bills, ({ direction, totalAmount }) => (direction === wanted ? totalAmount : 0))
        expect([month, bills.length, flow(1), flow(2)]).toEqual([month, quantity, cents(income), cents(expenditure)])
        // Both accounts add to one balance, which has to equal that of the summary after the
        // loops.
        balance += cents(income) - cents(expenditure)
      }
    }
    expect(balance).toBe(cents(curABalance))

    // For shops settled by mode 2 the check ends here; the comparison with what customers have
    // paid is made for the others.
    if (settlementOf(companyId).mode === 2) return
    const fees = async (feeType: number) => {
      const { data } = await ask(MerchantApi.getFundDayBillDetail, { companyId, accountType: 0, feeType: [feeType] }, all)
      return sum(data, ({ amount }) => amount)
    }
    // Notes lie in the till: no account has them.
    const orders = state.orders.filter(order => order.companyId === companyId && order.status !== 0 && order.pay !== '3')
    const places = state.periodOrders
      .map(place => ({ ...place, terms: termsOf(periodAt(place.periodsid, state), state) }))
      .filter(({ terms }) => terms.product.companyId === companyId)
    const lost = places.filter(({ ostatus }) => ostatus === OrderStatus.refunded)
    expect((await fees(1)) + (await fees(4))).toBe(sum(orders, ({ payamount }) => payamount))
    const back = sum(lost, ({ retmoney }) => retmoney)
    // Refunds are booked as negative amounts, so both sides cancel to 0.
    expect((await fees(7)) + sum(orders, ({ refundAmount }) => refundAmount)).toBe(0)
    const prizes = places.map(place => ({ ...winnings(place, place.terms), retmoney: place.retmoney }))
    const won = sum(prizes, ({ money, coins, retmoney }) => money + coins + retmoney)
    const coinsSold = state.coins.filter(({ orderId }) => orders.some(order => order.orderId === orderId))
    // won counts retmoney for every place, and back takes it off again where the place itself was
    // refunded. Fee types 5 and 10 are booked as money going out, so together with prizes and
    // coins sold they come to 0.
    expect((await fees(5)) + (await fees(10)) + won - back + sum(coinsSold, ({ money }) => money)).toBe(0)
  },
)

const balances = async () => {
  const { curAWithdraw, curABlocked, curAccountList } = (await ask(MerchantApi.getFinMainInfo, { companyId: 101, gUserId: 7001 })).data!
  const [, { acWAmount }] = curAccountList
  return { ready: cents(curAWithdraw), frozen: cents(curABlocked), platform: cents(acWAmount) }
}

test('a purchase is frozen until it is handed over; then the shop can take its part out, and has it again when nobody takes it', async () => {
  const beer = offers(state).find(({ productName }) => productName.startsWith('精酿小麦啤酒'))!
  const [line] = [lineOf(beer, 4, beer.spellprice)]
  state.purse.unshift({ ...state.purse[0], userId: buyer, money: 200, type: 22, status: 1 })
  const { payNo, orderId } = keep({ userId: buyer, companyId: 101, lines: [line] }, state, new Date())
  usePhone(state, merchant, 101)
  const before = await balances()

  usePhone(state, buyer)
  const payment = { payTag: 5, orderType: 71, userId: buyer, payNo, payAmount: line.amount, openId: '', attach: '' } as const
  expect((await ask(AppCommon.getJavaPrePayInfo2, payment)).failure).toBeUndefined()
  // A twentieth goes to service and the shop has the rest, so that both add up to the price: 2000
  // cents would give 100 and 1900.
  const service = Math.round(cents(line.amount) * 0.05)
  const share = cents(line.amount) - service
  usePhone(state, merchant, 101)
  expect(await balances()).toEqual({ ...before, frozen: before.frozen + share })
  const { data: bill } = await ask(MerchantApi.getFundBillDetail, { companyId: 101, transactionNo: payNo })
  expect(bill).toMatchObject({ status: 1, totalAmount: line.amount, contact: '林小鹿' })
  expect(bill!.fees.map(({ feeType, amount }) => [feeType, cents(amount)])).toEqual([
    [1, share],
    [2, service],
  ])

  const goods = { redeemQuantity: 4, orderId, itemType: 0, isPrint: 0 }
  await ask(MerchantApi.writeOffOrder, { payNo, companyId: 101, createBy: '', createName: '', list: [goods] })
  // Handing over all four pieces moves the share from frozen to ready, and the frozen sum is back
  // where it was.
  const after = { ...before, ready: before.ready + share, platform: before.platform + share }
  expect(await balances()).toEqual(after)

  const account = { username: 'xiangkou', password: state.accounts[0].password }
  state.papers.find(({ companyId }) => companyId === 101)!.wxWithdrawClientUserId = 'openid-1'
  const order = (openid: string, money: number) =>
    ask(getWXShopWithdrawOrderID, { openid, userId: merchant, money, appType: 1, guserid: 7001 })
  expect((await order('openid-2', 20)).failure?.message).toContain('不一致')
  expect((await order('openid-1', 100_000)).failure?.message).toBe('可提现余额不足')
  const { partner_trade_no = '' } = (await order('openid-1', 20)).data!
  // Inside this test the name hides the imported payOut. Calling it twice shows that asking again
  // gives the same answer and takes the 2000 cents off once.
  const payOut = () => ask(MerchantApi.withDrawWeChatStoreMoney, { userId: merchant, partner_trade_no, ...account })
  expect((await payOut()).data?.state).toBe('WAIT_USER_CONFIRM')
  expect((await payOut()).data?.state).toBe('WAIT_USER_CONFIRM')
  expect(await balances()).toEqual({ ...after, ready: after.ready - 2000, platform: after.platform - 2000 })
  // The transfer ends without success: the money is ready again, and a further call answers
  // CANCELLED instead of starting another.
  endTransfer(partner_trade_no, false, state)
  expect(await balances()).toEqual(after)
  expect((await payOut()).data?.state).toBe('CANCELLED')
})

/** A meal of two dishes was packed and brought to a guest, whom a promoter of the shop has brought. */
function orderMeal(companyId: number) {
  const dish = offers(state).find(offer => offer.companyId === companyId && offer.takeOut === 1)!
  const { code: sourceId } = state.promoters.find(({ promo_code }) => promo_code === 1)!
  const way = { way: Way.brought, bgfee: 1, exfee: 5, deliveryStatus: 50 }
  // The 46 yuan are two dishes at 20, packing for 1 and delivery for 5.
  const paid = { status: 1, ostatus: OrderStatus.paid, pay: PayMeans.wechat, payamount: 46, sourceId, ...way }
  const order = keep({ userId: buyer, companyId, lines: [lineOf(dish, 2, 20)], ...paid }, state, new Date())
  // The order is stored as paid without a payment, so the bookings for the sale, the gift and the
  // promoter are made here.
  bookSale([order], state)
  payForGifts(order, state)
  rewardPromoter([order], state)
  return order
}
const partsOf = async ({ payNo: transactionNo, companyId }: OrderRow, ...feeTypes: number[]) => {
  // Sums keep their sign, so a share that the shop pays comes out negative. They stand in the
  // order in which the types were asked for.
  const of = async (feeType: number) => {
    const { data } = await ask(MerchantApi.getFundDayBillDetail, { companyId, accountType: 1, transactionNo, feeType: [feeType] }, all)
    return sum(data, ({ amount }) => amount)
  }
  return Promise.all(feeTypes.map(of))
}

test('packing and the promoter’s share are parts of their own, go back with a refund, and the bill adds up each time', async () => {
  openBooks(101)
  const order = orderMeal(101)
  const { payNo: transactionNo } = order
  const { packaging, promotion, order: goods } = FundFeeType
  const parts = [await partsOf(order, packaging, promotion)]
  // The bill is read three times, with one dish paid back after the first and after the second
  // reading; undefined marks the last reading, which ends the loop.
  for (const isLast of [false, true, undefined]) {
    const { fees, totalAmount } = (await ask(MerchantApi.getFundBillDetail, { companyId: 101, transactionNo })).data!
    const kept = fees.filter(({ feeType }) => feeType !== goods)
    // The amount for the goods is what remains of the total once the other parts are added or,
    // with direction 2, taken off.
    const left = cents(totalAmount) + sum(kept, ({ amount, direction }) => (direction === 2 ? -amount : amount))
    expect(left).toBe(cents(fees.find(({ feeType }) => feeType === goods)!.amount))
    if (isLast === undefined) break
    giveBack(order, 1, state, new Date())
    parts.push(await partsOf(order, packaging, promotion))
  }
  // Packing goes back by half with each dish. The promoter's 180 cents stay until the second dish
  // is paid back and then go all at once.
  expect(parts).toEqual([
    [100, -180],
    [50, -180],
    [0, 0],
  ])
})

test('a shop with a guaranteed price pays no promoter, and is paid for a gift as long as it comes with the order', async () => {
  openBooks(102)
  const order = orderMeal(102)
  const { payNo: transactionNo } = order
  const amounts = async () => {
    const { fees } = (await ask(MerchantApi.getFundBillDetail, { companyId: 102, transactionNo })).data!
    return fees.filter(({ feeType }) => feeType !== FundFeeType.refund).map(({ feeType, amount }) => [feeType, amount])
  }
  expect(await amounts()).toEqual([
    [FundFeeType.order, 35.88],
    [FundFeeType.gift, 8],
  ])
  giveBack(order, 1, state, new Date())
  // Half of 35.88 is 17.94. One dish no longer earns the gift, so its 8 yuan are gone altogether.
  expect(await amounts()).toEqual([[FundFeeType.order, 17.94]])
})

test.each([
  ['with the payment providers', MerchantApi.getSubAccountList, 0],
  ['with the platform', MerchantApi.getQZVSubAccountList, 1],
])('older pages tell of the account %s, movement by movement, and come to the same sum', async (_, list, at) => {
  giveBack(orderMeal(101), 2, state, new Date())
  usePhone(state, merchant, 101)
  const { data: rows } = await ask(list, { companyId: 101 }, all)
  const { curAccountList, curABlocked } = (await ask(MerchantApi.getFinMainInfo, { companyId: 101 })).data!
  // The older list of the payment providers includes frozen money and the summary's account does
  // not, so it is added on that side.
  const frozen = at === 0 ? cents(curABlocked) : 0
  expect(sum(rows, ({ isAdd, money }) => (isAdd === 1 ? money : isAdd === 0 ? -money : 0))).toBe(
    cents(curAccountList[at].acWAmount) + frozen,
  )
})

test('what a merchant pays in is there once, and only in full', async () => {
  usePhone(state, merchant, 101)
  state.purse.unshift({ ...state.purse[0], userId: merchant, money: 300, type: 22, status: 1 })
  const [before, orderId] = [await balances(), 'CZQZV-1020017-A-B']
  await ask(MerchantApi.getRechargePayFlowInfo, { orderId, amount: 19.99, rechargeType: 0, userId: merchant })
  // payAmount is in cents here, while the recharge was announced in yuan: 19.99 has to be met by
  // 1999, and 19 is refused.
  const pay = (cents: number) => {
    const payment = { payTag: 5, orderType: PayKind.shop, userId: merchant, payNo: orderId, payAmount: cents, openId: '', attach: '' }
    return ask(AppCommon.getJavaPrePayInfo2, payment)
  }
  expect((await pay(19)).failure?.message).toBe('充值金额有误')
  expect((await pay(1999)).failure).toBeUndefined()
  // An order id can be paid once, so the balance below has risen by 1999 and not by 3998.
  expect((await pay(1999)).failure?.message).toBe('该充值已完成')
  expect((await balances()).platform - before.platform).toBe(1999)
  const { data: recharges } = await ask(MerchantApi.getRechargeSubAccountList, { guserid: 7001 }, all)
  expect(recharges![0]).toMatchObject({ orderid: orderId, money: 19.99, status: 1 })
})

test('a withdrawal to the bank costs a yuan, and its bill brings the record', async () => {
  usePhone(state, merchant, 101)
  const before = await balances()
  const take = (amount: number) =>
    ask(MerchantApi.submitMerchantWithdraw, { companyId: 101, mchId: '', platform: 'YIN_SHEN', amount, userName: 'xiangkou' })
  // The fee of 100 cents comes on top, so the whole ready sum cannot be taken.
  expect((await take(before.ready)).failure?.message).toBe('可提现余额不足')
  await take(901)
  // 901 + 100 is 1001 cents. The record gives this as 10.01 yuan with the charge included, and the
  // bill as -10.01.
  expect((await balances()).ready).toBe(before.ready - 1001)
  const { data: withdrawals } = await ask(MerchantApi.getwithdrawSubAccountList, { companyId: 101, platform: 'YIN_SHEN' }, all)
  const wanted = { accountType: 1, companyId: 101, feeType: [6] }
  const { data: bills } = await ask(MerchantApi.getFundDayBillDetail, wanted, all)
  expect(withdrawals![0]).toMatchObject({ amount: 10.01, serviceCharge: 1, status: 'success' })
  expect(bills![0]).toMatchObject({ amount: -10.01, withdrawal: withdrawals![0] })
})

test('a shop that pays back what it has taken out already owes it, whichever account it is from', async () => {
  usePhone(state, merchant, 101)
  const figures = async () => {
    const { curABalance, curAWithdraw, curABlocked, curAccountList } = (await ask(MerchantApi.getFinMainInfo, { companyId: 101 })).data!
    expect(cents(curABalance)).toBe(cents(curAWithdraw) + cents(curABlocked))
    return curAccountList.map(({ acWAmount }) => cents(acWAmount))
  }
  const take = (accountType: 1 | 2, amount: number) => payOut({ companyId: 101, accountType, way: 'bank' }, amount, state)
  const served = state.orders.filter(({ companyId, pay, odtype }) => companyId === 101 && pay === '1' && odtype === tableBill)
  expect(served.length).toBeGreaterThan(0)

  const [provider, platform] = await figures()
  // The account with the provider is emptied, so the refund that follows finds nothing there to
  // take.
  take(1, provider)
  const before = balanceAt(101, state, 1).total
  giveBack(served[0], 1, state, new Date())
  const owed = before - balanceAt(101, state, 1).total
  expect(owed).toBeGreaterThan(0)
  // While the platform's account can cover the debt, the provider's shows 0 and the platform's is
  // smaller by what is owed. Taking out its former sum is therefore refused, and the sum less the
  // debt goes through.
  expect(await figures()).toEqual([0, platform - owed])
  expect(() => take(2, platform)).toThrow('可提现余额不足')
  take(2, platform - owed)
  // Both accounts are empty now, so nothing covers the second refund and the first account falls
  // below zero.
  giveBack(served[0], 1, state, new Date())
  const [left, none] = await figures()
  expect([left < 0, none]).toEqual([true, 0])
})

test('a prize that was won with stored value is paid at once, and takes nothing from what is frozen', async () => {
  const paid = { status: 1, ostatus: OrderStatus.paid, pay: PayMeans.stored, payamount: 20 }
  const order = keep({ ...paid, userId: buyer, companyId: 101, lines: [lineOf(offers(state)[0], 1, 20)] }, state, new Date())
  const frozen = async () => {
    const { curABlocked } = (await ask(MerchantApi.getFinMainInfo, { companyId: 101 })).data!
    const { data: rows } = await ask(MerchantApi.getFundFreezeRecordList, { companyId: 101 }, all)
    return [cents(curABlocked), sum(rows, ({ amount }) => amount)]
  }
  usePhone(state, merchant, 101)
  const before = await frozen()
  // The figures were read after the order was stored, so a difference could come from the prize
  // alone. The frozen total and the list behind it are both compared.
  bookPrize(order, false, 80, state)
  expect(await frozen()).toEqual(before)
})

test('while a shop has bound no account of its own, its money goes to none', async () => {
  usePhone(state, merchant, 101)
  const known = state.shopWithdrawals.length
  const answers = await Promise.all([
    ask(getWXShopWithdrawOrderID, { openid: '', userId: merchant, money: 1, appType: 1, guserid: 7001 }),
    ask(getStoreAlipayWithdraw, { uid: 7001, user_id: '', price: 1, body: '', hand: 'app' }),
  ])
  // Both ways out are refused for the account, and no withdrawal row is left behind.
  for (const { failure } of answers) expect(failure?.message).toContain('不一致')
  expect(state.shopWithdrawals).toHaveLength(known)
})

test.each([0, -50, 0.4, NaN])('nobody takes %d out', async amount => {
  usePhone(state, merchant, 101)
  // An account is bound first, so that the refusal comes from the amount and not from the account.
  state.papers.find(({ companyId }) => companyId === 101)!.wxWithdrawClientUserId = 'openid-1'
  const known = state.shopWithdrawals.length
  // This request takes yuan and the one to the bank cents, so 0.4 cents are sent as 0.004 yuan.
  const order = { openid: 'openid-1', userId: merchant, money: amount / 100, appType: 1, guserid: 7001 }
  const answers = await Promise.all([
    ask(MerchantApi.submitMerchantWithdraw, { companyId: 101, mchId: '', platform: 'YIN_SHEN', amount, userName: 'xiangkou' }),
    ask(getWXShopWithdrawOrderID, order),
  ])
  expect(answers.map(({ failure }) => failure?.message)).toEqual(answers.map(() => '请输入有效的提现金额'))
  expect(state.shopWithdrawals).toHaveLength(known)
})
