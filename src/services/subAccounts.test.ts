/*
 * Runs single raw rows through `dowithCommonGetSubAccountList` and compares the wording, direction
 * and user of the bill rows that come out.
 */
import { expect, test } from 'vitest'
import { dowithCommonGetSubAccountList } from './subAccounts'

/**
 * The base row that each case overrides in part. `userId` 7 and `guserid` 9 differ, so that a
 * result shows which of them was taken.
 */
const tea = { type: 27, linkNo: 11, productName: '桂花乌龙奶茶', typeValue: '拼团订单', money: 16.8, userId: 7, guserid: 9 }

// Columns: name, changes to `tea`, then title, description and `isAdd`, and last any further
// fields to match.
test.each([
  ['a share of a drawn take-away order', { type: 1, spellType: 14, way: 72 }, ['外卖-即时开奖-商家分成', '', 1], { userId: 9 }],
  ['a guaranteed minimum', { type: 1, clearingform: 1, way: 70, guserid: null, pguserid: 8 }, ['到店-商家保底收入', '', 1], { userId: 8 }],
  ['the platform’s part of an online order', { type: 3, money: -1 }, ['平台线上扣点-桂花乌龙奶茶', '', 0], { money: 1, productName: '' }],
  ['a refund at the cash register', { type: 26, odtype: 6, productName: '' }, ['收银机退款', '已退款', 0], { takeOut: 2 }],
  ['a customer’s payment', { pay: '31', way: '71' }, ['到店订单-桂花乌龙奶茶', '支付宝支付', -1], { userId: 7 }],
  [
    'a commission on what was bought directly',
    { type: 28, linkNo: 0, typeValue: '拼团返佣' },
    ['线上返佣-桂花乌龙奶茶', '直购返佣', 0],
    {},
  ],
  ['something new', { type: 99 }, ['拼团订单', '', 1], { productName: '桂花乌龙奶茶' }],
])('%s', (_, change, [itemTitle, itemDescribe, isAdd], more) =>
  expect(dowithCommonGetSubAccountList([{ ...tea, ...change }])).toMatchObject([{ itemTitle, itemDescribe, isAdd, ...more }]),
)
