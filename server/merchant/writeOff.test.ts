/*
 * Checks the handing over of goods, gifts and prizes, and the release of a big prize, by calling
 * the operations' answer functions on a state in memory. A test buys with `bought`, which files a
 * paid order and gives it a place if the product is a draw, and then sends requests with `redeem`.
 * The order it holds is the row that the operations change, so the tests read the outcome from it
 * directly. Refusals are thrown, which is why refused calls stand in arrow functions.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { RedeemItem } from '@/services/merchant/writeOff'
import { balanceOf, cents } from '../wallet/ledger'
import type { Asked } from '../operation'
import { keep, lineOf } from '../order/orders'
import { offers } from '../groupbuy/offers'
import { confirm, reserve } from '../groupbuy/periods'
import type { State } from '../state'
import { goodsRows } from './sellerOrders'
import { writeOffOperations } from './writeOff'
import type { OrderRow } from '../rows/orders'
import { createState } from '../history'
import { draw } from '../testing/buying'

const [buyer, waiter] = [1028846, 1020017]
/**
 * Each of these gids has to be among the offers of a new state, since `bought` takes its product
 * from there without a check.
 */
const [hotpot, beef, beer, meatballs, custard, croissant] = [3001, 3003, 3008, 3004, 3042, 3085]
let state: State
beforeEach(() => {
  // Orders, places and handed gifts add up in the state, so every test needs its own.
  state = createState()
})

/**
 * What is in `change` is spread last and wins over the paid defaults: `{ ostatus: 4 }` makes an
 * order that is refunded from the start.
 */
function bought(gid: number, number = 1, change: Partial<OrderRow> = {}): OrderRow {
  const product = offers(state).find(row => row.gid === gid)!
  const isDraw = product.totalNum > 0
  const terms = {
    companyId: product.companyId,
    userId: buyer,
    lines: [lineOf(product, number, product.spellprice)],
    spellType: product.type,
  }
  const paid = { status: 1, ostatus: 1, ...(isDraw && { linkNo: 11, periodsid: product.sid }) }
  const order = keep({ ...terms, ...paid, ...change }, state, new Date())
  // The order has to be kept first, because the place is reserved for it. This happens once,
  // whatever `number` is.
  if (isDraw) confirm(reserve(product, order, state), state)
  return order
}
/**
 * `hand` replaces its default as a whole. With `{ userId: buyer }` there is no shopId left, so
 * only the buyer's own right can let the request through.
 */
function redeem({ payNo, companyId, orderId }: OrderRow, items: Partial<RedeemItem>[], hand: Partial<Asked> = { shopId: companyId }) {
  // The defaults come first, so `{}` stands for one piece of this order's goods.
  const list = items.map(item => ({ redeemQuantity: 1, orderId, itemType: 0, isPrint: 0, ...item }))
  const body = { payNo, companyId, createBy: '', createName: '', list }
  const asked: Asked = { params: {}, body, userId: waiter, channel: 'personal', rows: 0, ...hand }
  return writeOffOperations['POST app/spell/redeem'].answer(asked, state)
}

test('an order is handed over in parts, each piece once', () => {
  const order = bought(beer, 3)
  redeem(order, [{ redeemQuantity: 2 }])
  expect(order).toMatchObject({ hxcnt: 2, ostatus: 1 })
  // Two of three are gone, and 2 + 2 is more than 3. At the end nothing is left at all, which is
  // refused in other words.
  expect(() => redeem(order, [{ redeemQuantity: 2 }])).toThrow('核销数量超出待核销数量')
  redeem(order, [{}])
  expect(order).toMatchObject({ hxcnt: 3, status: 2, ostatus: 2 })
  expect(() => redeem(order, [{}])).toThrow('订单已核销')
})

test('whose refund has failed can still fetch his goods: once he has them all, nobody reads of it any more', () => {
  const order = bought(beer, 2, { failedRefund: 36 })
  redeem(order, [{}])
  // One of two pieces is handed over, so the failed refund still counts. It is cleared only with
  // the last piece.
  expect(order.failedRefund).toBe(36)
  redeem(order, [{}])
  expect(order).toMatchObject({ ostatus: 2, failedRefund: 0 })
})

// The refusals come in a fixed order: who asks, then the status of the order, then its last day,
// then the draw. Each row therefore has to pass all the checks before the one that it is meant
// for.
test.each<[string, number, Partial<OrderRow>, Partial<Asked>, string]>([
  ['by another shop', beer, {}, { shopId: 102 }, '无权核销该订单'],
  ['by the buyer, where a code is needed', beer, {}, { userId: buyer }, '无权核销该订单'],
  ['too late', beer, { update_date: '2026-01-01 12:00:00' }, { shopId: 101 }, '订单已过期，不能核销'],
  ['refunded', beer, { ostatus: 4 }, { shopId: 101 }, '订单已退款，不能核销'],
  ['goods of a draw that is still open', meatballs, {}, { shopId: 101 }, '订单未开奖，不能核销'],
  ['what new users draw for, while it is still open', croissant, {}, { shopId: 104 }, '订单未开奖，不能核销'],
])('nothing is handed over %s', (_, gid, change, hand, words) => expect(() => redeem(bought(gid, 1, change), [{}], hand)).toThrow(words))

test('goods that stand in two lines are counted together', () => {
  const order = bought(beer, 3)
  // Each line alone would fit into the three pieces. Only their sum, 4, is too much, and it is
  // refused before anything is counted.
  expect(() => redeem(order, [{ redeemQuantity: 2 }, { redeemQuantity: 2 }])).toThrow('核销数量超出待核销数量')
  expect(order.hxcnt).toBe(0)
  redeem(order, [{ redeemQuantity: 2 }, {}])
  expect(order).toMatchObject({ hxcnt: 3, ostatus: 2 })
})

test('a buyer who needs no code says himself that he is there', () => {
  const order = bought(beer, 1, { wrQRCodeTag: 1 })
  redeem(order, [{}], { userId: buyer })
  expect(order.ostatus).toBe(2)
})

test('goods of a draw are for those who have won them', () => {
  const bid = () => {
    const order = bought(meatballs)
    draw(
      offers(state).find(({ gid }) => gid === meatballs)!,
      state,
    )
    return order
  }
  // The draw takes its luck from Math.random, so a fixed value decides who wins. It must be set
  // before `bid` runs, as that buys and draws at once.
  const luck = vi.spyOn(Math, 'random')
  // Those who came first have all the luck, then those who came last.
  luck.mockReturnValue(0)
  // The draw is over and the order keeps no piece, so the words differ from those for a draw that
  // is still open.
  expect(() => redeem(bid(), [{}])).toThrow('未抽中商品，不能核销')
  luck.mockReturnValue(0.999)
  expect(() => redeem(bid(), [{}])).not.toThrow()
  luck.mockRestore()
})

test('two pieces in one draw are one period for the shop, as for their buyer', () => {
  const product = offers(state).find(({ gid }) => gid === hotpot)!
  const order = bought(hotpot, 2)
  // `bought` has reserved one place only; the second piece needs its own, for the same order.
  confirm(reserve(product, order, state), state)
  draw(product, state)
  expect(goodsRows(order, state, new Date())).toMatchObject([{ goodsNum: 2, periodsNum: 1 }])
})

test('what came free and what was won is handed out once', () => {
  const order = bought(hotpot)
  // The count is taken from the item's own redeemQuantity, which `redeem` sets to 1. Of the list
  // in it only the giftId is read.
  const gift = { itemType: 5, giftRedeemList: [{ giftId: 1, redeemQuantity: 1 }] }
  redeem(order, [gift])
  expect(() => redeem(order, [gift])).toThrow('赠品已核销')

  const drawn = bought(custard)
  const place = state.periodOrders.find(({ orderId }) => orderId === drawn.orderId)!
  // No draw is held here: the prize is laid on the place by hand. Handing it over sets isHx to 1,
  // and after that id 9 is no longer found among the open prizes.
  place.prizes = [{ id: 9, type: 3, money: 0, prizeCount: 1, productId: 1, prizeName: '姜撞奶一碗', prizePhotos: '', isHx: 0 }]
  redeem(drawn, [{ itemType: 3, spellGradeIdList: [9] }])
  expect(() => redeem(drawn, [{ itemType: 3, spellGradeIdList: [9] }])).toThrow('奖品已核销')
})

test('where the shop looks at the winner first, he has his big prize only when it lets him', () => {
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.999)
  const [product, order] = [offers(state).find(({ gid }) => gid === beef)!, bought(beef)]
  draw(product, state)
  luck.mockRestore()
  const owner = { userId: buyer }
  // Read after the draw and before the release, so that the difference is only what the release
  // adds.
  const before = balanceOf('purse', owner, state)
  const release = (shopId: number) => () => {
    const asked: Asked = {
      params: { userId: String(buyer), payNo: order.payNo },
      body: {},
      userId: waiter,
      channel: 'personal',
      rows: 0,
      shopId,
    }
    return writeOffOperations['product_custservice/UpdateBGRedStatue'].answer(asked, state)
  }
  // The refusal for the wrong shop must leave the entry waiting, or the right shop would find
  // nothing to release next.
  expect(release(102)).toThrow('无权发放该红包')
  release(101)()
  expect(balanceOf('purse', owner, state) - before).toBe(cents(product.big_red_money))
  expect(release(101)).toThrow('没有待发放的红包')
})
