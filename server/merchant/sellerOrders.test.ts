/*
 * Follows payments, draws and a delivery through to what the shop reads of them. The tests start
 * from a fresh state, put their orders into it with keep, and then ask through the client's own
 * API functions. usePhone sets who is asking, and sheetOf switches to the merchant, so what the
 * buyer asks for has to come before that or switch back.
 */
import { beforeEach, expect, test } from 'vitest'
import { ask } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { sellerOrderOf } from '@/services/merchant/sellerOrder'
import { GWType, inDraw, OrderStatus, PayTag, Prize, Way } from '@/services/terms'
import { offers, periodAt } from '../groupbuy/offers'
import { join } from '../groupbuy/periods'
import { createState } from '../history'
import { keep, lineOf } from '../order/orders'
import type { SpellSetup } from '../rows/products'
import type { State } from '../state'
import { draw } from '../testing/buying'
import { usePhone } from '../testing/phone'
import { balanceOf } from '../wallet/ledger'

const [buyer, merchant] = [1028846, 1020017]
let state: State
beforeEach(() => {
  state = createState()
})

const productOf = (name: string) => offers(state).find(({ productName }) => productName.startsWith(name))!
/** The order as its shop sees it. */
async function sheetOf({ payNo, companyId }: { payNo: string; companyId: number }) {
  // The first account is moved to the shop of the order, so the same merchant can read orders of
  // different shops.
  state.accounts[0].companyId = companyId
  usePhone(state, merchant, companyId)
  return sellerOrderOf((await ask(MerchantApi.getOrderByPayNo, { payNo })).data!)
}
const beers = (count: number) => {
  const beer = productOf('精酿小麦啤酒')
  return { userId: buyer, companyId: 101, lines: [lineOf(beer, count, beer.spellprice)] }
}

test('what a member has saved is told as his discount, with his level, and as no coupon', async () => {
  const order = keep(beers(3), state, new Date())
  usePhone(state, buyer)
  const payment = {
    payTag: PayTag.stored,
    orderType: 71,
    userId: buyer,
    payNo: order.payNo,
    payAmount: 48.6,
    openId: '',
    attach: '',
  } as const
  // The buyer pays first, because sheetOf signs the merchant in and its sheet has to show the paid
  // order.
  expect((await ask(AppCommon.getJavaPrePayInfo2, payment)).failure).toBeUndefined()
  // Three beers come to 54. At a rate of 9 the member pays nine tenths of that, 48.6, and saves
  // 5.4.
  const saved = { couponAmount: 0, memberDiscountAmount: 5.4, memberDiscountRate: 9, levelName: '黄金会员' }
  expect((await sheetOf(order)).payOrderData).toMatchObject(saved)
})

/** Somebody buys a place in a draw that its shop has changed. Where it is drawn when it is over, he has the big prize. */
function won(name: string, setup: Partial<SpellSetup>) {
  const product = productOf(name)
  Object.assign(state.products.find(({ id }) => id === product.id)!.spellList[0], setup)
  delete periodAt(product.sid, state).soldWith
  const { companyId, sid: periodsid, type: spellType, spellprice } = product
  const paid = { status: 1, ostatus: OrderStatus.paid, linkNo: inDraw, payamount: spellprice }
  const order = keep(
    { userId: buyer, companyId, periodsid, spellType, ...paid, lines: [lineOf(product, 1, spellprice)] },
    state,
    new Date(),
  )
  // Those who are drawn last have the luck.
  state.luck = () => 0.999
  join(product, order, state)
  // Joining may already have drawn the period, which shows in the win_date of the last place. A
  // second draw is made only if it is still empty.
  if (!state.periodOrders.at(-1)!.win_date) draw(product, state)
  return order
}

test.each([
  ['a red envelope with coins', { bigType: Prize.all, bigRedMoney: 8, bigShoppingCoin: 6 }, [0, 600], 8],
  ['coins alone', { bigType: Prize.coins, bigShoppingCoin: 6 }, [0, 600], 0],
])('where the shop looks at the winner first, only money waits for that: %s', async (_, prize, has, waiting) => {
  const owner = { userId: buyer }
  // Both balances are in cents while the prizes are set in yuan, so 6 coins appear as 600 and an
  // envelope of 8 as 800.
  const balances = () => [balanceOf('purse', owner, state), balanceOf('coins', owner, state)]
  const before = balances()
  const order = won('现切吊龙牛肉', { periodsSwitch: 1, ...prize })
  // Differences are compared, so whatever the buyer owned at the start has no effect.
  expect(balances().map((balance, at) => balance - before[at])).toEqual(has)
  const { orderAllPCRedAmount, periodsSwitch } = (await sheetOf(order)).payOrderData
  expect([orderAllPCRedAmount, periodsSwitch]).toEqual([waiting, Number(waiting > 0)])
  const release = await ask(MerchantApi.updatePersonRedPacketStat, { userId: buyer, payNo: order.payNo })
  // With an envelope of 8 the release succeeds and the purse grows by 800. With coins alone
  // nothing waits, so the release has to fail and the purse stays as it was.
  expect([Boolean(release.failure), balances()[0] - before[0]]).toEqual([!waiting, waiting * 100])
})

test('among what a payment has cost its shop, a red envelope with coins counts whole', async () => {
  const { companyId, payNo: transactionNo } = won('现切吊龙牛肉', { bigType: Prize.all, bigRedMoney: 8, bigShoppingCoin: 6 })
  usePhone(state, merchant, companyId)
  // The envelope of 8 and the 6 coins make one row of 14.
  expect((await ask(MerchantApi.getYSRedpacketDetail, { companyId, transactionNo })).data).toMatchObject([{ amount: 14 }])
})

test('who wins a coupon has it at once, with his order, for the shop of the draw', async () => {
  const { payNo, companyId } = won('现切吊龙牛肉', { bigType: Prize.coupon })
  usePhone(state, buyer)
  const { data } = await ask(AppCommon.getCouponList, { userId: buyer, awaypayno: payNo }, { size: 10, index: 1 })
  // An array given to toMatchObject has to match in length as well, so exactly one coupon must
  // come back.
  expect(data!.articles).toMatchObject([{ companyId }])
})

test('of coins that were bought in a draw the shop hands over only the dish that was won, by its number', async () => {
  // The dish needs an address, because that is the number compared at the end, and codeOf gives an
  // empty text for a dish without one.
  const dish = state.products.find(({ address }) => address)!
  const prize = { smallType: Prize.dish, smallProductId: String(dish.id), smallPrizeName: dish.productName }
  const { payOrderData, goodsVirtual } = await sheetOf(won('一元换购物币', prize))
  // The text names the dish and no coins, since the coins were the purchase and not a prize.
  expect(goodsVirtual).toMatchObject([{ spellType: GWType.coins, periodsCnt: 1, prizeRecordStr: `，抽中${dish.productName}x1` }])
  // The goods list stays empty because goodsRows returns nothing for a draw of coins. The dish is
  // the one thing left to hand over.
  expect(payOrderData).toMatchObject({ goods: [], noHXCnt: 1, prizesNoHX: [{ goodsCode: dish.address }] })
})

test('a delivery that was cancelled stands among those that went wrong, and nowhere else', async () => {
  // The order is an hour old and nothing in the test pays for it.
  const { payNo } = keep({ ...beers(1), way: Way.brought }, state, new Date(Date.now() - 3600_000))
  usePhone(state, merchant, 101)
  const isListed = async (wanted: object) => {
    const { data } = await ask(MerchantApi.getSellerOrderList, { companyId: 101, ...wanted }, { size: 10, index: 1 })
    // Finding the payment isn't enough: its row must also be described as gone wrong.
    return data!.some(row => row.payNo === payNo && row.orderStatusDesc === '异常订单')
  }
  const lists = [{ orderCategory: 2, orderStatus: 11 }, { orderCategory: 2 }, {}]
  // Promise.all keeps the order of the lists, so true belongs to the one that asks for status 11.
  expect(await Promise.all(lists.map(isListed))).toEqual([true, false, false])
  expect((await sheetOf({ payNo, companyId: 101 })).payOrderData.orderStatus).toBe(OrderStatus.cancelled)
})
