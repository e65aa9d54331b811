/*
 * Reads raw order rows under a fixed clock and compares just the fields that a case names. The
 * clock matters because time limits are measured against `Date.now()` and a missing end date reads
 * as now. The tables go from single fields through the limits for orders and gifts to the slogan.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/core/store'
import { dowithCommonGetGWOrderList, type GWOrderRow } from './gwOrderRow'

const now = new Date(2024, 4, 20, 12)
beforeEach(() => {
  // Only `Date` is faked; timers stay real.
  vi.useFakeTimers({ toFake: ['Date'], now })
  store.sidebar.DataUrl = 'https://pics/lmv_upload'
})

const read = (row: object) => dowithCommonGetGWOrderList({ rspCode: 0, data: [row as Record<string, unknown>] })[0]
/**
 * The day is not padded, so `days` has to stay between 0 and 10 for a two-digit day: 9 gives
 * 2024-05-11.
 */
const daysAgo = (days: number) => `2024-05-${20 - days} 08:00:00`

// In the row of what it brought, `cmoney` is 1.5 + 0.5 = 2, `orderRedAmount` is 2 + 1.5 = 3.5 and
// `allRedCouponMoney` is 1 + 2 = 3.
test.each<[string, object, Partial<GWOrderRow>]>([
  [
    'a period drawn early was as large as it got',
    { pstatus: '2', cnt: '7', totalNum: '10' },
    { totalNum: 7, isFull: true, leavecnt: 0, percentage: 100 },
  ],
  ['a dissolved one keeps its size', { pstatus: 3, cnt: 7, totalNum: 10 }, { totalNum: 10, isFull: false, percentage: 70 }],
  ['orders number two types differently', { spellType: 11 }, { type: 11, spellType: 9 }],
  ['a deposit order', { earnestMark: 1, spellprice: 20, oSpellprice: 15 }, { oSpellprice: 20 }],
  ['what it cost then', { spellprice: '20', oSpellprice: '15' }, { oSpellprice: 15, spellGroupPrice: 20 }],
  [
    'what it brought',
    { cmoney: '1.5', cmoneysm: '0.5', redmoneysm: 2, redmoney: 1 },
    { cmoney: 2, orderRedAmount: 3.5, allRedCouponMoney: 3 },
  ],
  ['specification and label', { attributeOne: '大份', lblname: '加辣' }, { attributeOne: '大份/加辣' }],
  ['a label alone', { lblname: '加辣' }, { attributeOne: '加辣' }],
  ['packages in the older field', { combo_num: 0, synid: '3' }, { combo_num: 3 }],
  [
    'no pictures and no dates',
    {},
    {
      headerImg: 'https://pics/lmv_upload/images/defaultheadimg.png',
      photo: 'https://pics/lmv_upload/images/dnewsimg.png',
      win_date: null,
      win_dateStr: '',
      endDate: now,
    },
  ],
])('%s', (_, row, expected) => expect(read(row)).toMatchObject(expected))

// Type 13 counts from the purchase: bought on the 16th at 8:00, its 3 days end on the 19th at
// 8:00, before the clock's noon on the 20th. Type 8 counts from `win_date` and has no limit
// without one; type 4 counts from the purchase even when won later.
test.each<[string, object, number]>([
  ['counted from the purchase', { type: 13, create_date: daysAgo(4) }, -1],
  ['used already', { type: 13, create_date: daysAgo(4), ostatus: 2 }, 2],
  ['brought to the buyer', { type: 13, create_date: daysAgo(4), way: 72 }, 1],
  ['without an end', { type: 13, create_date: daysAgo(4), write_off_day: 0 }, 1],
  ['counted from the draw', { type: 8, create_date: daysAgo(9), win_date: daysAgo(4) }, -1],
  ['not drawn yet', { type: 8, create_date: daysAgo(9) }, 1],
  ['won yesterday, but bought long ago', { type: 4, create_date: daysAgo(9), win_date: daysAgo(1) }, -1],
  ['drawn at once', { type: 14, create_date: daysAgo(9), win_date: daysAgo(9) }, 1],
])('an order to be used in 3 days, %s', (_, row, ostatus) =>
  expect(read({ ostatus: '1', way: 71, write_off_day: '3', ...row }).ostatus).toBe(ostatus),
)

// Gifts run by `hx_day` from the same start as the order, but only if `write_off_day` is above 0,
// hence the 30. With no gifts 0 of 0 counts as handed out.
test.each([
  ['all handed out, even late', { zpall: 2, zpcnt: 2, create_date: daysAgo(9) }, 1],
  ['some left, too late', { zpall: 2, zpcnt: 1, create_date: daysAgo(9) }, -1],
  ['some left', { zpall: '2', zpcnt: '1', create_date: daysAgo(1) }, 0],
  ['none', { create_date: daysAgo(9) }, 1],
])('gifts: %s', (_, row, status) => expect(read({ type: 12, write_off_day: 30, hx_day: 5, ...row }).zpStatus).toBe(status))

// Type 10 has no slogan of its own and falls back to the one for goods: 10 - 3 leaves 7 people
// with 5 each.
test.each([
  ['满20人开奖,人人有奖,大奖50元', { type: 12, totalNum: 20, lotteryNum: 1, big_red_money: 50 }],
  ['即时开奖,人人有奖,大奖9.9元', { type: 15, lotteryNum: 1, big_red_money: 0, big_red_money_b: 9.9 }],
  ['新人特价,满10人送抽奖, 大奖霸王餐', { type: 4, wxtype: 1, totalNum: 10, lotteryNum: 1, receiveUser: 1 }],
  ['满10人抽1中大奖,退购物费', { type: 6, totalNum: 10, lotteryNum: 1 }],
  ['满6人抽2中商品,未中退费发红包', { type: 9, totalNum: 6, successNum: 2 }],
  ['满10人抽3中商品,7人各得￥5', { type: 10, totalNum: 10, successNum: 3, couponMoney: 5 }],
])('the offer “%s”', (text, row) => expect(read(row).listAlertStr).toBe(text))
