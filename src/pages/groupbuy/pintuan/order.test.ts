/*
 * Checks how foldOrder turns the rows of orders, lines and draws into the one payment that its
 * buyer sees, and how the helpers for words and prizes read that result. The builders fill in an
 * ordinary order and an ordinary draw, so a case names only the fields it is about. fold brings
 * them together for viewer 7 at a fixed moment, which keeps end dates, expiry and the age of a
 * draw the same on any day. States, counts and refunds come first, the results of draws after
 * them.
 */
import { expect, test } from 'vitest'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import { getOrderGWPrizeDescribe } from '@/services/groupbuy/wonPrizes'
import { foldOrder, isDrawPending, type Loaded, stateOf } from './order'
import { hasWon, prizesOfPlaces, unknownDraws } from './prizes'
import { endOf, getPOWriteOffStatus, orderTitle, outcomesOf, refundText } from './words'

const now = new Date('2026-12-20 12:00:00')
const bought = '2026-12-19 12:00:00'
/** As the server sends it: numbers can be texts. */
const row = (changes: object = {}) =>
  AppCommon.orderOf({
    payNo: 'P1',
    orderId: 'A',
    userId: 7,
    ostatus: 1,
    status: 1,
    linkNo: 11,
    spellType: '12',
    wxtype: 1,
    way: 71,
    anum: 2,
    create_date: bought,
    ...changes,
  })
/**
 * Without changes this place is already drawn and paid out, and belongs to the default order A.
 * Cases with several places give each its own oid, because seen and unseen places are told apart
 * by it.
 */
const draw = (changes: object = {}) =>
  AppCommon.drawOf({ orderId: 'A', oid: 1, periodsid: 5, spellType: 12, pstatus: 2, isrdsm: 2, ...changes })
/**
 * rest is spread last, so a case can replace the lines or the draws altogether. The exclamation
 * mark hides that foldOrder gives undefined when no order is paid, which one test below relies on.
 */
const fold = (rows: object[], draws: object[] = [], rest: Partial<Loaded> = {}) =>
  foldOrder({ rows: rows.map(row), lines: [], draws: { remainAwardCount: 0, usedAwardCount: 0, list: draws.map(draw) }, ...rest }, 7, now)!

// The order of the checks in stateOf matters: 2, 2, 14 is a partial refund before anything shared
// is looked for. State 5 is kept only if way is 72 for all, else it reads as 1. Done and refunded
// share nothing and give 1 as well, which foldOrder then refines.
test.each<[string, number[], number, number]>([
  ['some refunded in part', [2, 2, 14], 71, 14],
  ['one cancelled', [2, 2, 3], 71, 3],
  ['all being cooked for the rider', [5, 5], 72, 5],
  ['cooked for a guest', [5, 5], 71, 1],
  ['all too late', [-1, -1], 71, -1],
  ['one too late', [-1, 1], 71, 1],
  ['all shipped', [6, 6], 0, 6],
  ['done and refunded', [2, 4], 71, 1],
])('the state of a payment: %s', (_, states, way, state) => expect(stateOf(states.map(ostatus => ({ ostatus, way })))).toBe(state))

// The end is the purchase plus wxday days: 19 December and 3 days give the 22nd. One order without
// an end empties the whole text. In the last case B is done and has nothing left, so only A
// counts, with the 21st.
test.each<[string, object[], string]>([
  ['the last day of all its orders', [{ wxday: 2 }, { orderId: 'B', wxday: 3 }], '2026-12-22 12:00:00'],
  ['none where one has no end', [{ wxday: 2 }, { orderId: 'B', wxday: 0 }], ''],
  ['that of the one that is left', [{ wxday: 2 }, { orderId: 'B', wxday: 3, ostatus: 2 }], '2026-12-21 12:00:00'],
])('until when a payment can be fetched: %s', (_, orders, end) => expect(fold(orders).dtWOEndStr).toBe(end))

// Left is what was bought less refunds and pieces handed over: 5 - 1 - 1 = 3, and 2 packages of 3
// less 1 make 5. In a draw for goods only the won pieces count: of 3 bought, 1 was won and 2 were
// refunded, so min(1, 3 - 2) still leaves 1.
test.each<[string, object, number, number]>([
  ['what is left', { anum: 5, hxcnt: 1, refundNum: 1 }, 3, 1],
  ['a refund that failed took nothing away', { ostatus: 11, anum: 5, refundNum: 2 }, 5, 11],
  ['packages hold several', { anum: 2, synid: '3', hxcnt: 1 }, 5, 1],
  ['goods of a draw are there once they are won', { spellType: 0, anum: 3, owcnt: 1 }, 1, 1],
  ['what was lost in it is paid back, not what was won', { spellType: 0, anum: 3, owcnt: 1, refundNum: 2 }, 1, 1],
  ['nobody came in time', { create_date: '2026-11-01 12:00:00', wxday: 7 }, 0, -1],
])('%s', (_, changes, left, state) => expect(fold([changes])).toMatchObject({ orderNoWOCnt: left, orderStatus: state }))

const handed = { orderId: 'A', hxcnt: 2, ostatus: 2 }
// Mixed states come out of stateOf as paid, and are then decided by what has happened: anything
// handed over makes it done, and expired goes before refunded. With spellType 8 and nothing won
// yet, B has 0 pieces left, so only the open draw keeps the payment from being over.
test.each<[string, object[], number, boolean]>([
  ['one part is fetched, the other paid back', [handed, { orderId: 'B', ostatus: 4, refundAmount: 9 }], 2, true],
  [
    'one part is paid back, for the other nobody came',
    [
      { ostatus: 4, refundAmount: 9 },
      { create_date: '2026-11-01 12:00:00', wxday: 7 },
    ],
    -1,
    true,
  ],
  ['one part is fetched, the other waits', [handed, { orderId: 'B' }], 1, false],
  ['one part is fetched, about the other a draw decides', [handed, { orderId: 'B', spellType: 8, pstatus: 0 }], 1, false],
  ['a part of an order is paid back, the rest fetched', [{ ostatus: 14, refundNum: 1, hxcnt: 1 }], 14, true],
  ['and the rest is still to be fetched', [{ ostatus: 14, refundNum: 1 }], 14, false],
])('%s', (_, rows, orderStatus, isOver) => expect(fold(rows)).toMatchObject({ orderStatus, isOver }))

const fetched = { ostatus: 2, hxcnt: 2 }
const paidBack = { ostatus: 4, refundAmount: 36 }
// The cancelled order is left out of the state only once nothing remains to fetch. While the other
// one waits, orderStatus is therefore the cancelled state although isOver is false, and the words
// must not rely on orderStatus alone. The 60 in the refund texts is 36 + 24, so the cancelled
// order's share counts as paid.
test.each<[string, object, boolean, string, string, string?]>([
  ['waits', {}, false, '待核销 x 2', '下单成功'],
  ['is fetched', fetched, true, '已核销 x 2', '已完成'],
  ['is paid back', paidBack, true, '已退款', '已退款', '部分退款(实付60元，已退款36元)'],
  ['is paid back with it', { ...paidBack, refundAmount: 60 }, true, '已退款', '已退款', '全部退款(实付60元，已退款60元)'],
  ['is paid back in part', { ostatus: 14, refundNum: 1 }, false, '部分退款', '已部分退款', '退款中'],
  ['is cancelled, too', { ostatus: 3 }, true, '已取消', '已取消'],
])('one order of a payment is cancelled, the other one %s', (_, other, isOver, atShop, title, refund = '') => {
  const order = fold([
    { payamount: 36, ...other },
    { orderId: 'B', ostatus: 3, payamount: 24 },
  ])
  expect([order.isOver, getPOWriteOffStatus(order), orderTitle(order), refundText(order)]).toEqual([isOver, atShop, title, refund])
})

test('where one order of a payment was brought and the other one cancelled, the shop still has to see to it', () => {
  // Way 72 is what makes the difference: foldOrder then keeps the cancelled order when it works
  // out the state, so the result is 3 and not done.
  const order = fold([fetched, { orderId: 'B', ostatus: 3 }].map(row => ({ ...row, way: 72, wxtype: 0 })))
  expect(order).toMatchObject({ orderStatus: 3, isOver: true, isCancelled: false })
})

test('what was cancelled has nothing to fetch and no draw to wait for, and was not cheaper', () => {
  // Nothing was paid, so the plain difference between price and payment would show 16.8 as a
  // saving. pstatus 0 looks like an open draw, but a cancelled order takes no part in it.
  const order = fold([{ ostatus: 3, status: 3, spellType: 14, pstatus: 0, amount: 16.8 }])
  expect(order).toMatchObject({ orderStatus: 3, isOver: true, orderNoWOCnt: 0, couponAmount: 0, isDrawAwaited: false })
  expect([isDrawPending(order.orderList[0]), getPOWriteOffStatus(order)]).toEqual([false, '已取消'])
})

test('who came too late is told what he has lost, the newest first', () => {
  const late = { wxday: 1 }
  // With one day each, these ended on 2 and 6 December. The older one stands first here, so the
  // expected order proves the sorting. The count of 2 is what the order has left, not the number
  // on its line.
  const rows = [
    { ...late, orderId: 'A', create_date: '2026-12-01 08:00:00' },
    { ...late, orderId: 'B', create_date: '2026-12-05 08:00:00' },
  ]
  const lines = ['A', 'B'].map(orderId => ({ orderId, productName: `菜${orderId}`, number: 2, lbl_ids: '', gifts: [] }))
  const { invalidList } = fold(rows, [], { lines: lines as unknown as Loaded['lines'] })
  expect(invalidList.map(({ productName, cnt }) => [productName, cnt])).toEqual([
    ['菜B', 2],
    ['菜A', 2],
  ])
})

test('only paid orders count, and without one there is nothing to see', () => {
  expect(fold([{}, { orderId: 'B', ostatus: 0 }]).orderList).toHaveLength(1)
  expect(fold([{ ostatus: 0 }])).toBeUndefined()
})

// The default way 71 is needed here, since a payment with way 72 shows no table at all. The suffix
// is added only where the number doesn't have it yet.
test.each([
  ['0', ''],
  [store.sidebar.curSelTabNo, ''],
  ['12', '12桌'],
  ['A3桌', 'A3桌'],
])('table %j reads %j', (table_num, text) => expect(fold([{ table_num }]).table_num).toBe(text))

// ---- Draws ----

const goods = { winMark: 5, prizeRecordList: [{ type: 3, prizeCount: 1, prizeName: '杯' }] }
// Sums are numbers even where the server sends texts: '1.50' and 0.5 make 2. Where a list of
// prizes is there, its 3 counts and the 9 beside it is ignored. The spellType of a result is given
// to the order too, so that both agree on the kind of draw.
test.each<[string, object, object]>([
  ['a big and a small prize in money', { redmoney: '1.50', redmoneysm: 0.5 }, { orderAllCouponMoney: 2, orderAllGWBMoney: 0 }],
  ['shopping coins', { redmoneysm: 3, mark: 3 }, { orderAllCouponMoney: 0, orderAllGWBMoney: 3 }],
  ['those of a grade', { spellType: 18, prizeType: 3, redmoneysm: 5 }, { orderAllCouponMoney: 0, orderAllGWBMoney: 5 }],
  [
    'a list of prizes counts alone',
    { ...goods, redmoneysm: 9, prizeRecordList: [{ type: 0, money: 3 }, ...goods.prizeRecordList] },
    { orderAllCouponMoney: 3 },
  ],
  ['nothing before the draw', { pstatus: 0, isrdsm: 0, redmoney: 5 }, { orderAllCouponMoney: 0, ncGWOIds: [], noRBagOrderIdList: [1] }],
  [
    'an instant draw is over before its period',
    { spellType: 15, pstatus: 0, issp: 2, redmoneysm: 1 },
    { orderAllCouponMoney: 1, ncGWOIds: [1] },
  ],
  ['a dissolved period stays so', { spellType: 15, pstatus: 3, issp: 2, isrdsm: 0 }, { orderAllCouponMoney: 0, ncGWOIds: [] }],
])('%s', (_, result, won) => expect(fold([{ spellType: (result as { spellType?: number }).spellType ?? 12 }], [result])).toMatchObject(won))

test('goods are told with their number, and wait in the shop', () => {
  // Two places with one cup each become a single entry with the count 2. The type 3 of the record
  // is prizeType 2 in the packet, so the two numberings must not be mixed.
  const { prizeData, isCanWriteOff, orderList } = fold(
    [{}],
    [
      { ...goods, oid: 1 },
      { ...goods, oid: 2 },
    ],
  )
  expect(prizeData.prizePacketList).toMatchObject([{ productName: '杯', prizeCount: 2, prizeType: 2 }])
  expect([isCanWriteOff, orderList[0].prizeType]).toEqual([true, 99])
})

test('only what is drawn and not seen yet is shown, and marked as seen afterwards', () => {
  // One place is seen, one is new and one is not drawn yet, so only the second may be listed as
  // news.
  const order = fold([{}], [{ oid: 1, checked: 1, redmoneysm: 5 }, { oid: 2 }, { oid: 3, pstatus: 0, isrdsm: 0 }])
  expect([order.ncGWOIds, order.checked]).toEqual([[2], 0])
  // The second place has won nothing: what the first one won is old news.
  expect([hasWon(order), hasWon(prizesOfPlaces(order.orderList, order.ncGWOIds))]).toEqual([true, false])
})

const drawnNow = { win_date: '2026-12-20 11:59:00' }
const listed = { oid: 1, winMark: 5 }
// The draw was one minute before the fixed present, or an hour before in the case that is too old.
// A refreshCnt above 0 makes useOrder go on asking, so it has to fall back to 0 even if a result
// never gets complete.
test.each<[string, object, object, number[], number]>([
  ['a prize that is announced waits until it is written down', drawnNow, listed, [], 1],
  ['and then it is news', drawnNow, { ...listed, prizeRecordList: [{ type: 0, money: 2 }] }, [1], 0],
  ['what was paid out without a sum is worth another look', drawnNow, { oid: 1 }, [1], 1],
  ['but not long after the draw', { win_date: '2026-12-20 11:00:00' }, listed, [1], 0],
  ['a coupon is paid out without one', drawnNow, { oid: 1, winMark: 4 }, [1], 0],
  ['where goods are drawn, no money means none', { ...drawnNow, spellType: 8 }, { oid: 1, spellType: 8 }, [1], 0],
])('%s', (_, row, result, ncGWOIds, refreshCnt) => expect(fold([row], [result])).toMatchObject({ ncGWOIds, refreshCnt }))

// The last draw is still open, but a refunded order no longer waits for it.
test.each<[string, object, object, boolean]>([
  ['it is still to come', {}, {}, true],
  ['it was dissolved', {}, { pstatus: 3 }, false],
  ['the order has left it with its money', { ostatus: 4 }, {}, false],
])('whether a draw is awaited: %s', (_, row, result, isAwaited) =>
  expect(fold([{ pstatus: 0, ...row }], [{ pstatus: 0, isrdsm: 0, ...result }]).isDrawAwaited).toBe(isAwaited),
)

// This 1 comes from the draws being unknown, not from a place, and is added once for the payment
// if any of its orders is in a draw.
test('as long as nobody has answered what the draws have brought, nothing is said of them, and they are asked for again', () =>
  expect(fold([{}], [], { draws: unknownDraws })).toMatchObject({ orderStatus: 1, isDrawAwaited: false, refreshCnt: 1 }))

const lost = { spellType: 8, ostatus: 4, payamount: 36 }
test.each<[string, object, object[], string, string | undefined]>([
  ['the goods', { spellType: 8, owcnt: 1 }, [{ win: 1 }], '抽中商品', '松子x1'],
  [
    'one of two, and a consolation for the other',
    { spellType: 8, owcnt: 1 },
    [{ win: 1 }, { redmoneysm: 3 }],
    '抽中商品 红包3',
    '3元红包+松子x1',
  ],
  ['the goods for newcomers', { spellType: 3, owcnt: 1 }, [{ win: 1 }], '抽中商品', '松子x1'],
  ['no goods', lost, [{ redmoneysm: 3 }], '退购物费36 红包3', '3元红包'],
  ['a free meal', { spellType: 4 }, [{ isbc: 1, retmoney: 15 }], '抽中大奖 退购物费15', '松子免单x1'],
  ['a small prize beside it', { spellType: 4 }, [{ redmoneysm: 0.5 }], '红包0.5', '0.5元红包'],
])('who has won %s is told so', (_, row, results, text, all) => {
  // Each result becomes a place of its own, with its index as oid, and takes over the fields of
  // the order so that their kinds of draw match.
  const { orderList, prizeData } = fold(
    [{ productName: '松子', ...row }],
    results.map((result, at) => ({ ...row, oid: at, ...result })),
  )
  const told = outcomesOf(orderList[0].sidDataList[0], orderList[0]).map(({ text, money }) => text + (money ?? ''))
  expect([told.join(' '), getOrderGWPrizeDescribe(prizeData, 0)]).toEqual([text, all])
})

test.each([
  [{ redmoneysm: 3 }, '已开奖1期 红包￥3'],
  [{ redmoneysm: 3, mark: 3 }, '已开奖1期 购物币3枚'],
])('money has its ￥, and coins are counted: %j', (result, text) => {
  const [order] = fold([{ spellType: 12, mark: 0, ...result }], [{ sid: 1, ...result }]).orderList
  expect(endOf(order.sidDataList[0], order)).toBe(text)
})

test('a draw of several grades tells each of them', () => {
  const spellGrade = { gradeValue: 2, gradeType: 2, productName: '草莓', isHx: 0 }
  // Both places share the default period and so land in one entry. They are given with the second
  // grade first, yet told in rising order, and the first grade has no spellGrade: its details come
  // from the fields of the place itself.
  const draws = [
    { spellType: 18, oid: 1, prizeType: 2, spellGrade },
    { spellType: 18, oid: 2, prizeType: 1, gradeValue: 1, redmoney: 8 },
  ]
  const { spellGradeList } = fold([{ spellType: 18 }], draws).orderList[0].sidDataList[0]
  expect(spellGradeList).toMatchObject([
    { gradeStrValue: '一', gradeType: 1, gradeRedPacket: 8 },
    { gradeStrValue: '二', gradeType: 2, productName: '草莓' },
  ])
})

test('an instant draw is pending until it has brought something', () => {
  // No draws are passed, so the order's own fields decide. isrdsm 2 means that the prize is paid
  // out, a free order takes no part, and spellType 12 is not drawn at once.
  const pending = (changes: object) => isDrawPending(fold([{ spellType: 14, pstatus: 0, ...changes }]).orderList[0])
  expect([pending({}), pending({ isrdsm: 2 }), pending({ freeOrderCnt: 1 }), pending({ spellType: 12 })]).toEqual([
    true,
    false,
    false,
    false,
  ])
})

test('who eats at once has the time of his order, a parcel has none', () => {
  // Both have the same odtype and deliveryflag. Only wxtype 1 gives the purchase time, so a parcel
  // isn't shown as ready the moment it was bought.
  const timeOf = (changes: object) => fold([{ odtype: 3, deliveryflag: 1, ...changes }]).deliverytimeStr
  expect([timeOf({}), timeOf({ wxtype: 0, way: 0 })]).toEqual([bought, ''])
})
