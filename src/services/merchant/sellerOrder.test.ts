/*
 * Builds raw orders as the server would send them, runs them through `sellerOrderOf` and checks
 * what a seller is shown: counts, states, order types, headings, gifts, prizes, amounts and
 * refunds. `listed` sorts tagged rows into one list per state, and `seen` wraps them in an order
 * with defaults, so that a test names just the fields it is about. The helpers build fresh objects
 * and share no changing state, so the tests can run in any order.
 */
import { expect, test } from 'vitest'
import { mergeOrderGiftList, sellerOrderOf } from './sellerOrder'

const [pending, done, late] = ['tobeWrittenOff', 'redeemed', 'expired']
const states: Record<string, number> = { [pending]: 1, [done]: 2, [late]: 3 }
type Row = Record<string, unknown>
/** Rows as the server sends them: the state is that of their list. */
const listed = (rows: [list: string, row: Row][]) =>
  Object.fromEntries(
    Object.keys(states).map(list => [
      list,
      rows.filter(([name]) => name === list).map(([, row]) => ({ ...row, redeemStatus: states[list] })),
    ]),
  )
/**
 * `productId` is a number and `goodsNum` a string on purpose: the results below have ids as
 * strings and counts as numbers.
 */
const beer = { orderId: 'A', productId: 7, attributeOne: '冰', name: '啤酒', goodsNum: '3', createDate: '2026-12-01 12:00:00' }
/**
 * `more` is spread last, so a test can override any field of the row, even `num`.
 */
const beers = (list: string, num: number, more: Row = {}): [string, Row] => [list, { ...beer, num, ...more }]
const prize = { orderId: 'A', winType: 1, type: 3, productName: '小龙虾', prizeCount: 1 }

const toFetch = { odtype: 2, way: 71 }
/**
 * `order` is spread after the defaults and can replace them, but goods and prizes come after it
 * and have to be passed as rows. Gifts have no parameter and travel inside `order`.
 */
const seen = (order: Row, goods: [string, Row][] = [], prizes: [string, Row][] = []) =>
  sellerOrderOf({ orderStatus: 1, createDate: beer.createDate, ...toFetch, ...order, goodsInfo: listed(goods), prizeInfo: listed(prizes) })

// The rows differ in state and `num` only, so they count as one line: 2 waiting + 1 handed over =
// 3. `woRealCnt` starts at the 2 that still wait.
test('a line in two states stays one line, and the rest of it is to be handed over', () => {
  const { payOrderData } = seen({}, [beers(pending, 2), beers(done, 1, { hxDate: '2026-12-02 12:00:00' })])
  expect(payOrderData).toMatchObject({ orderStatus: 1, allCnt: 3, noHXCnt: 2, hxCnt: 1 })
  expect(payOrderData.goods).toMatchObject([{ allCnt: 3, noHXCnt: 2, hxCnt: 1, woRealCnt: 2 }])
  expect(payOrderData.goodsNoHX).toMatchObject([{ noHXCnt: 2, woRealCnt: 2, isSel: true }])
})

const gift = { id: 1, activityId: 5, giftName: '酸梅汤', orderId: 'A' }
/**
 * Gifts arrive in this one list whatever became of them; the three numbers alone tell their state.
 */
const gifts = (giftNum: number, verNum: number, refundNum: number) => ({
  giftInfo: { pendingWriteOffList: [{ ...gift, giftNum, verNum, refundNum }] },
})

// With `orderStatus` 1 the goods, prizes and gifts decide: 1 while anything waits, even beside
// expired goods, 2 once nothing does, and -1 if all has expired. The states 14, 0 and 3 stand
// although three beers wait, and so does 5 for an empty order, where 1 turns into 2.
test.each<[string, Row, [string, Row][], [string, Row][], number]>([
  ['goods wait', {}, [beers(pending, 1), beers(late, 2)], [], 1],
  ['only a prize waits', {}, [beers(done, 3)], [[pending, prize]], 1],
  ['only a gift waits', gifts(1, 0, 0), [beers(done, 3)], [], 1],
  ['all was handed over', gifts(1, 1, 0), [beers(done, 3)], [], 2],
  ['nobody came', {}, [beers(late, 3)], [], -1],
  ['paid back in part', { orderStatus: 14 }, [beers(pending, 3)], [], 14],
  ['not paid yet', { orderStatus: 0 }, [beers(pending, 3)], [], 0],
  ['cancelled', { orderStatus: 3 }, [beers(pending, 3)], [], 3],
  ['nothing to hand over', {}, [], [], 2],
  ['nothing, in a state of the server’s own', { orderStatus: 5 }, [], [], 5],
])('the state of the order: %s', (_, order, goods, prizes, state) =>
  expect(seen(order, goods, prizes).payOrderData.orderStatus).toBe(state),
)

// 'SelectTableNo' in `tableNum` stands for no table: that order gets 12, not a table's 21. With
// `odtype` 6 it is `payType` that parts 41 from 42.
test.each([
  [{ odtype: 2, way: 71 }, 11],
  [{ odtype: 1, way: 70 }, 12],
  [{ odtype: 5, way: 71, tableNum: 'A8' }, 21],
  [{ odtype: 1, way: 71, tableNum: 'SelectTableNo' }, 12],
  [{ odtype: 7, way: 71 }, 22],
  [{ odtype: 1, way: 72 }, 31],
  [{ odtype: 3, way: 72 }, 32],
  [{ odtype: 6, way: 71, payType: 32 }, 41],
  [{ odtype: 6, way: 71, payType: 30 }, 42],
])('%o is an order of type %i', (order, type) => expect(seen(order).payOrderData.orderType).toBe(type))

test('what was handed over on two days stands under each of them, the newest first', () => {
  const days = ['2026-12-02 12:00:00', '2026-12-05 12:00:00']
  const handed = days.map(hxDate => beers(done, 1, { hxDate }))
  // Product 8 shares the newer day with product 7, so it gets no heading of its own, and
  // `goodHXTimes` is 2 for three rows.
  const { goodsHX, goodHXTimes, lastHxDate } = seen({}, [...handed, beers(done, 1, { hxDate: days[1], productId: 8 })]).payOrderData
  expect(goodsHX.map(({ lastHxDateStr, productId, isShowRowDate }) => [lastHxDateStr, productId, isShowRowDate])).toEqual([
    [days[1], '7', true],
    [days[1], '8', false],
    [days[0], '7', true],
  ])
  expect([goodHXTimes, lastHxDate]).toEqual([2, new Date('2026-12-05T12:00:00')])
  // At a till the lists are as the server sends them, without headings.
  expect(seen({ odtype: 6 }, handed).payOrderData.goodsHX.some(({ isShowRowDate }) => isShowRowDate)).toBe(false)
})

test('each round of a table has its heading', () => {
  // The index serves as `productId`: 0 was ordered at 12:30, 1 and 2 at 12:00. Rounds are expected
  // oldest first, unlike the days above, so 0 comes last.
  const rounds = ['12:30', '12:00', '12:00'].map((time, productId) => beers(pending, 1, { productId, createDate: `2026-12-01 ${time}:00` }))
  const { goods } = seen({ odtype: 7 }, rounds).payOrderData
  expect(goods.map(({ productId, isShowPayLateTitle }) => [productId, isShowPayLateTitle])).toEqual([
    ['1', true],
    ['2', false],
    ['0', true],
  ])
})

// What waits is `giftNum` - `verNum` - `refundNum`, so 3 - 1 - 2 leaves none. A count of 0 gives
// no row at all, and gifts that were all paid back leave the first list too.
test.each([
  ['some handed out, the others paid back', 3, 1, 2, [[3], [], [1], [2]]],
  ['all paid back', 2, 0, 2, [[], [], [], [2]]],
  ['two wait', 2, 0, 0, [[2], [2], [], []]],
])('gifts: %s', (_, giftNum, verNum, refundNum, counts) => {
  const { list, noHXList, hxList, refundList } = seen(gifts(giftNum, verNum, refundNum)).goodsFreeGift
  expect([list, noHXList, hxList, refundList].map(rows => rows.map(({ cnt }) => cnt))).toEqual(counts)
})

test('gifts of one kind are told once, with all their orders', () => {
  const rows = ['A', 'B'].map(orderId => ({ ...gift, orderId, giftNum: 2, verNum: 0, refundNum: 0 }))
  const { list } = seen({ giftInfo: { pendingWriteOffList: [...rows, { ...rows[0], activityId: 6 }] } }).goodsFreeGift
  // The rows of orders A and B add up to 2 + 2 = 4 and their ids are joined. The third row differs
  // from the first in `activityId` alone, which is enough to keep it apart.
  expect(mergeOrderGiftList(list)).toMatchObject([
    { orderId: 'A,B', allCnt: 4, noHXCnt: 4, woRealCnt: 4 },
    { orderId: 'A', allCnt: 2 },
  ])
})

test('prizes of a grade and others never mix, and each piece keeps its record', () => {
  const grade = { ...prize, winType: 0, spellGradeId: 4, gradeType: 2, gradeValue: 2, prizeCount: 2, spellGradeRecordId: '31,32' }
  const { payOrderData, spellGradeList, prizeRealList } = seen(
    {},
    [],
    [
      [pending, grade],
      [pending, { ...grade, spellGradeRecordId: '32,33' }],
      [pending, { ...prize, spellPrizeRecordId: 9 }],
      [done, { ...prize, spellPrizeRecordId: 8, redeemCount: 1 }],
    ],
  )
  // Both grade rows bring 2 pieces, which makes 4, but record 32 is in both and is kept once,
  // hence three ids. In all there are 4 + 1 + 1 = 6 pieces, of which 5 wait.
  expect(payOrderData.prizesMulitiNoHX).toMatchObject([{ noHXCnt: 4, gradeStrValue: '二', noHXPrizeRIDList: [31, 32, 33] }])
  expect(payOrderData.prizesRealNoHX).toMatchObject([{ noHXCnt: 1, noHXPrizeRIDList: [9] }])
  expect(payOrderData).toMatchObject({ allCnt: 6, noHXCnt: 5, hxCnt: 1, isMSGType: true })
  expect([spellGradeList, prizeRealList]).toMatchObject([[{ cnt: 4, productName: '小龙虾' }], [{ cnt: 2 }]])
})

// Numbers are compared exactly, so sums must come out rounded: 0.1 + 0.2 has to be 0.3, and 100 -
// 87.6 has to be 12.4. `preferential` counts only where the coupon's own amount is '0', and a rate
// of 95 is shown as 9.5.
test.each([
  ['a coupon', { couponidMoney: '5', preferential: '9' }, { couponAmount: 5, allDiscountAmount: 5 }],
  ['no coupon of its own', { couponidMoney: '0', preferential: '9' }, { couponAmount: 9 }],
  ['nothing named: what was not paid', {}, { allDiscountAmount: 12.4 }],
  ['a member', { memberDiscountRate: 95, memberDiscountAmount: 5 }, { memberDiscountRate: 9.5, allDiscountAmount: 5 }],
  ['fees', { bgfee: 1.1, exfee: 2.2 }, { orderAllAmount: 103.3 }],
  ['prizes', { redMoney: 0.1, redmoneysm: 0.2, shoppingCoinMoney: 3 }, { allRedPacketAmount: 0.3, allGWBAmount: 3 }],
])('amounts with %s', (_, order, amounts) =>
  expect(seen({ amount: '100', payamount: '87.6', ...order }).payOrderData).toMatchObject(amounts),
)

test('what was paid back of a line stands with it once, unless that has failed', () => {
  const refundInfoList = [
    { ...beer, goodsNum: 1 },
    { ...beer, goodsNum: 1, attributeOne: '常温' },
  ]
  const refundOf = (orderStatus: number) => seen({ orderStatus, refundInfoList }, [beers(pending, 2)]).payOrderData
  // The order counts both refunds, but the line takes only the one with its own `attributeOne`. In
  // state 11 the same refund counts as 0.
  expect(refundOf(14)).toMatchObject({ refundCnt: 2, goods: [{ refundCnt: 1 }] })
  expect(refundOf(11).goods[0].refundCnt).toBe(0)

  const { goodsNoHX, goodsHX, goodsInvalid } = seen({ orderStatus: 14, refundInfoList }, [
    beers(late, 1),
    beers(done, 1),
    beers(pending, 1),
  ]).payOrderData
  // The same beer stands in all three lists, yet its single refund is told with the waiting row
  // alone; otherwise it would seem to be three.
  expect([goodsNoHX, goodsHX, goodsInvalid].map(([{ refundCnt }]) => refundCnt)).toEqual([1, 0, 0])
})

test('an order with empty places is none that breaks', () => {
  // `orderStatus` is left out here and becomes 0, not the 2 that an empty order in state 1 gets.
  expect(sellerOrderOf({ goodsInfo: null, prizeInfo: { redeemed: null } }).payOrderData).toMatchObject({
    allCnt: 0,
    goods: [],
    orderStatus: 0,
  })
})
