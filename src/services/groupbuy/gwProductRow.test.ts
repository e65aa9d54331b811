/*
 * Feeds made-up server rows to the row converter and checks the product rows that come out. The
 * tables go through the `read` helper, which wraps rows in a successful answer, and their expected
 * objects name just the fields a case is about, since `toMatchObject` ignores the rest. Results
 * depend on the clock and on the store's picture root, so both are set before each test. The last
 * test covers what the tables can't: independence between rows and answers without rows.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/core/store'
import { dowithCommonGetGWProductList, type GWProductRow } from './gwProductRow'

/**
 * Months count from 0 here, so this is noon on 10 May 2024, local time.
 */
const now = new Date(2024, 4, 10, 12)
beforeEach(() => {
  // Just `Date` is faked, which is what the end of a period is compared with; real timers go on
  // running.
  vi.useFakeTimers({ toFake: ['Date'], now })
  store.sidebar.DataUrl = 'https://pics/lmv_upload'
})

/**
 * The code is the text '0' here, while the last test sends the number 0: both have to pass as
 * success.
 */
const read = (...data: object[]) => dowithCommonGetGWProductList({ rspCode: '0', data: data as Record<string, unknown>[] })
/**
 * 14 hours before and 34 hours after `now`, so one end has passed and the other hasn't.
 */
const [yesterday, tomorrow] = ['2024-05-09 22:00:00', '2024-05-11 22:00:00']

// Columns left out of a row read as 0 or empty. That is why the row with nothing but type 16 is
// 100 percent filled: 0 buyers of 0 places count as full, while its chances stay 0. In the draw
// among 8, 1 / 8 gives 12.5 and the rest, 100 - 12.5, gives 87.5.
test.each<[string, object, Partial<GWProductRow>]>([
  [
    'numbers can be texts',
    { productId: '7', totalNum: '10', cnt: '3', price: '30.456' },
    { id: 7, leavecnt: 7, percentage: 30, price: 30.46 },
  ],
  ['an id can be longer than a number', { productId: '1790123456789012345' }, { id: '1790123456789012345' }],
  ['switches can be true and false', { success_money_switch: true, receiveUser: false }, { success_money_switch: 1, receiveUser: 0 }],
  ['new users have their own price', { type: 3, spellprice: 9.9, spellGroupPrice: 6.6 }, { spellGroupPrice: 6.6 }],
  ['nobody else has it', { type: '1', spellprice: 9.9, spellGroupPrice: 6.6 }, { spellGroupPrice: 9.9 }],
  ['a deposit', { earnestMark: 1, spellprice: '100', earnestMoney: '30' }, { earnestMoney: 30, remainPayMoney: 70 }],
  ['a deposit that is not asked for', { earnestMark: 0, spellprice: 100, earnestMoney: 30 }, { earnestMoney: 0, remainPayMoney: 0 }],
  ['money thaws early only in the shop', { write_off_type: 0, freeze_money_day: 7 }, { freeze_money_day: 14 }],
  ['a draw by Douyin is always shared there', { type: 19, tiktok_index: false }, { tiktok_index: 1 }],
  ['no gift', {}, { gift_id: 0, isGift: 0, linkNoGiftTag: -1 }],
  [
    'the gift of the product stands in for that of the group buy',
    { spell_gift_id: 0, depict: '', spell_product_gift_id: '5', pdepict: ' 饮料 ' },
    { gift_id: 5, gift_name: '饮料', isGift: 1, linkNoGiftTag: 0 },
  ],
  ['both gifts', { spell_gift_id: 4, depict: '杯', spell_product_gift_id: 5 }, { gift_id: 4, pgift_id: 5, linkNoGiftTag: 2 }],
  ['its categories', { productTypeId: '12,3' }, { productTypeId: 12, productTypeIdList: [12, 3] }],
  ['a product without a draw has no chances', { type: 16 }, { succRatio: 0, lostRatio: 0, lostBigRatio: 0, percentage: 100 }],
  [
    'one big prize among 8',
    { type: 12, totalNum: 8, lotteryNum: 1, smallRedNum: 7 },
    { succRatio: 12.5, lostRatio: 87.5, lostSmallRatio: 87.5 },
  ],
])('%s', (_, row, expected) => expect(read(row)[0]).toMatchObject(expected))

// Each case overrides a period of 10 places that is open until tomorrow. The drawn one shows that
// state 2 counts as drawn although its end is still to come, and that 10 buyers less 4 winners
// leave 6 without luck.
test.each<[string, object, Partial<GWProductRow>]>([
  ['open', { cnt: 3 }, { openGWTag: 0, isFull: false, isOpenPrize: false }],
  ['full, and its draw is due', { cnt: 10 }, { openGWTag: 1, isFull: true, isOpenPrize: false }],
  ['over before it was full', { cnt: 3, endDate: yesterday, pstatus: '1' }, { openGWTag: 2, isFull: true, isOpenPrize: true }],
  ['over, and nobody came', { endDate: yesterday }, { openGWTag: 2, isFull: false }],
  ['drawn', { cnt: 10, pstatus: 2, wincnt: 4 }, { openGWTag: 0, isOpenPrize: true, failcnt: 6 }],
  ['open without an end', { cnt: 3, endDate: null }, { openGWTag: 0, isFull: false }],
])('a period that is %s', (_, row, expected) =>
  expect(read({ totalNum: 10, pstatus: 0, endDate: tomorrow, ...row })[0]).toMatchObject(expected),
)

const root = 'https://pics/lmv_upload'
// Endings count in either case, blanks around a path go, and 'null' or empty pieces are dropped. A
// lone video gets the default picture but still sets `isHavePhoto`, which counts paths of both
// kinds.
test.each<[string, string | undefined, Partial<GWProductRow>]>([
  [
    'a video with its picture',
    'a.MP4, b.jpg',
    { photo: `${root}/b.jpg`, photos: [`${root}/b.jpg`], videoList: [{ src: `${root}/a.MP4`, poster: `${root}/b.jpg` }] },
  ],
  ['gaps', 'null,,A.PNG', { photos: [`${root}/A.PNG`], videoList: [], isHavePhoto: true }],
  [
    'a video alone',
    'a.mp4',
    { photos: [`${root}/images/dnewsimg.png`], videoList: [{ src: `${root}/a.mp4`, poster: '' }], isHavePhoto: true },
  ],
  ['nothing', undefined, { photo: `${root}/images/dnewsimg.png`, isHavePhoto: false }],
])('pictures: %s', (_, photos, expected) => expect(read({ photos })[0]).toMatchObject(expected))

// The texts are compared whole, so commas and the order of the parts matter. In the second row 2 +
// 3 makes the 5 yuan, and a single loser drops the 各. The special price at type 8 has no closing
// words even though its prize equals the price.
test.each([
  ['满10人抽3中商品,7人各得￥5,倒赚钱', { type: 0, totalNum: 10, successNum: 3, couponMoney: 5, spellprice: 20 }],
  ['满10人抽9中商品,1人得￥5,倒赚钱', { type: 0, totalNum: 10, successNum: 9, couponMoney: 2, secend_couponMoney: 3, spellprice: 20 }],
  ['大奖8.8元,0元吃', { type: 13, big_red_money: 0, big_red_money_b: 8.8, lotteryNum: 1, spellprice: 8.8 }],
  ['大奖100购物币,倒赚钱', { type: 12, mark: 3, big_red_money: 100, lotteryNum: 1, spellprice: 268 }],
  ['大奖8元,0元喝', { type: 14, big_red_money: 8, lotteryNum: 1, spellprice: 8, free: '2' }],
  ['满5人送抽奖,大奖霸王餐,小奖0.5元', { type: 4, totalNum: 5, lotteryNum: 1, small_red_money: 0.5, write_off_type: 1, spellprice: 15 }],
  ['小奖0.5元', { type: 6, totalNum: 5, small_red_money: 0.5, spellprice: 15 }],
  ['满6人开奖，2人抽中特价商品', { type: 8, totalNum: 6, successNum: 2, couponMoney: 3, spellprice: 3 }],
  ['一等奖5元，人人有奖,倒赚钱', { type: 18, gradeType: 1, gradeValue: 1, gradeRedPacket: '500', spellprice: 59 }],
  ['', { type: 18, spellprice: 59 }],
  ['二等奖保温杯一个', { type: 18, gradeType: 2, gradeValue: 2, gradeProductName: '保温杯', spellprice: 59 }],
  ['', { type: 16, spellprice: 26 }],
])('the offer “%s”', (text, row) => expect(read(row)[0].listAlertStr).toBe(text))

test('a row takes nothing from the one before, and an answer without rows is an empty list', () => {
  // The second row is empty, so anything but defaults in it would have leaked from the first.
  expect(read({ business: 3, photos: 'a.png' }, {})[1]).toMatchObject({
    business: 0,
    productName: '',
    photos: [`${root}/images/dnewsimg.png`],
  })
  expect(dowithCommonGetGWProductList({ rspCode: 0, data: null })).toEqual([])
  expect(dowithCommonGetGWProductList({ rspCode: -1, data: [{ productId: 1 }] })).toEqual([])
})
