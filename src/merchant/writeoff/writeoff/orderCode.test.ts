/*
 * Checks how raw rows become what a pop says about an order: how many pieces wait, whether a draw
 * lets them go, whether the time for fetching has run out, and what each member has won. Rows pass
 * through the same conversions as real answers before `orderOf` and `drawOf` read them. The draw
 * builds on the order, and `waitingIn` and `giftStateOf` need both. All dates are counted back
 * from one fixed moment, which is also passed in as the present.
 */
import * as AppCommon from '@/services/AppCommon'
import { expect, test } from 'vitest'
import { dowithCommonGetGWOrderList } from '@/services/groupbuy/gwOrderRow'
import type { RawRow } from '@/services/rows'
import { drawOf, giftStateOf, orderOf, resultOf, waitingIn } from './orderCode'

const now = new Date('2026-12-20T12:00:00')
/**
 * The Swedish locale writes a date as year, month and day with the time behind it, the form in
 * which the rows carry their dates.
 */
const daysAgo = (days: number) => new Date(now.getTime() - days * 86400_000).toLocaleString('sv-SE')
const bought = { orderId: '1', userId: 5, linkNo: 0, wxtype: 1, ostatus: 1, anum: 1, create_date: daysAgo(8), update_date: daysAgo(8) }
const found = (row: RawRow) => orderOf(AppCommon.orderOf({ ...bought, ...row }), now)

// The purchase counts 5 bought times 3, less 1 already fetched, which is 14. The draw starts from
// the 2 won instead: 2 times 3 less 1 is 5.
test.each([
  ['a purchase counts what was bought', { anum: 5, owcnt: 2, combo_num: 3, hxcnt: 1 }, 14],
  ['a draw what was won', { linkNo: 11, anum: 5, owcnt: 2, combo_num: 3, hxcnt: 1 }, 5],
  ['unless all get the goods', { linkNo: 11, spellType: 12, anum: 5, owcnt: 2 }, 5],
  ['pieces of a package', { synid: '2' }, 2],
])('%s', (_, row, count) => expect(found(row).curNoWOCnt).toBe(count))

// Bought eight days ago with seven days to fetch it, so the time is over.
test('nobody came in time', () => expect(found({ wxday: 7 }).orderStatus).toBe(-1))

const place = { orderId: '1', userId: 5, type: 0, pstatus: 2, win: 1, win_date: daysAgo(31), create_date: daysAgo(31), periodsid: 9 }
/**
 * `row` changes only the place of order 1. The second member keeps the defaults, so the draw is
 * always read from a period with somebody else in it.
 */
const drawn = (row: RawRow, order: RawRow = {}) =>
  drawOf(
    found({ linkNo: 11, ...order }),
    dowithCommonGetGWOrderList({
      rspCode: 0,
      data: [
        { ...place, ...row },
        { ...place, orderId: '2' },
      ],
    }),
    now,
  )

test.each([
  ['drawn', {}, { isOpenPrize: true, isTooEarly: false }],
  ['being drawn', { pstatus: 5 }, { isOpenPrize: true }],
  ['dissolved', { pstatus: 3 }, { isOpenPrize: false }],
  ['open, and only winners get the goods', { pstatus: 0 }, { isTooEarly: true, isAHeadWO: false }],
  ['open, but all get them', { pstatus: 0, type: 12 }, { isTooEarly: false, isAHeadWO: true }],
  ['open, for new users', { pstatus: 0, receiveUser: 1 }, { isTooEarly: false, isAHeadWO: true }],
])('a draw that is %s', (_, row, draw) => expect(drawn(row)).toMatchObject(draw))

test('what is had before the draw waits whole, what is drawn as far as it was won', () => {
  const order = found({ linkNo: 11, anum: 2, owcnt: 0 })
  // Before the draw both bought pieces wait. Once it is drawn the number won counts, and that is
  // 0.
  expect([0, 2].map(pstatus => waitingIn(order, drawn({ pstatus, receiveUser: 1 })))).toEqual([2, 0])
})

// The limit is 30 days, so 31 are too many and 29 are not. In the third case the win is a day old,
// but the place was taken 31 days ago, and that day decides. An order already fetched keeps its
// status, and without a win the limit has no effect.
test.each([
  ['31 days ago', { win_date: daysAgo(31) }, {}, -1],
  ['lately', { win_date: daysAgo(29) }, {}, 1],
  ['of a draw whose goods all get, by the day when he bought them', { type: 12, win_date: daysAgo(1) }, {}, -1],
  ['and fetched', { win_date: daysAgo(31) }, { ostatus: 2 }, 2],
  ['nothing', { win: 0 }, {}, 1],
])('the period says how long what was won there is kept: %s', (_, row, order, status) =>
  expect(drawn({ write_off_day: 30, ...row }, order).orderStatus).toBe(status),
)

const gift = (hxDays: number) => ({ ...AppCommon.giftInfoOf([]), hxDays })
test('the days of a gift begin with the draw that decides about the goods', () => {
  const order = found({ linkNo: 11 })
  const late = drawn({ win_date: daysAgo(1) })
  expect(giftStateOf(gift(3), order, late, now)).toBe(0)
  // With three days to fetch the gift, a draw of yesterday leaves time. With type 14 the draw no
  // longer sets the start, and the days since the purchase are too many.
  expect(giftStateOf(gift(3), order, { ...late, type: 14 }, now)).toBe(-1)
  expect(giftStateOf(gift(3), found({}), undefined, now)).toBe(-1)
  // Zero days means no limit: the purchase is eight days old, and the gift can still be fetched.
  expect(giftStateOf(gift(0), found({}), undefined, now)).toBe(0)
})

// The same win reads differently by type: with type 12 it brings the main prize or money, with
// type 0 the goods, while the money goes to those who did not win. With type 4 there is nothing
// for them.
test.each([
  [{ type: 12, isrd: 3, win: 1 }, '大奖1份'],
  [{ type: 12, isrd: 3, win: 0 }, ''],
  [{ type: 12, isrd: 0, win: 1 }, '1.5元'],
  [{ type: 12, isrd: 0, win: 1, isInCoins: true }, '1.5枚购物币'],
  [{ type: 0, isrd: 0, win: 1 }, '商品1个'],
  [{ type: 0, isrd: 0, win: 0 }, '1.5元'],
  [{ type: 4, isrd: 0, win: 1 }, '正常购物1个'],
  [{ type: 4, isrd: 0, win: 0 }, ''],
])('%o has won %s', (member, text) => expect(resultOf({ allRedCouponMoney: 1.5, isInCoins: false, ...member })).toBe(text))
