/*
 * Runs `refusalOf` through a table of carts and compares the exact text it answers, where an empty
 * text means that the order may go on. Each row changes only what matters to it: the orders, the
 * kind or a few fields of the shop.
 */
import { expect, test } from 'vitest'
import type { ShopCarOrder } from '@/core/store'
import { refusalOf } from './cart'

/**
 * Builds an order with exactly one line. `detail` comes after `more`, so a case can't replace that
 * line by accident.
 */
const order = (productName: string, more: Partial<ShopCarOrder> = {}, isSel = true) =>
  ({ mark: 0, spellType: 17, ...more, detail: [{ productName, isSel }] }) as ShopCarOrder
const open = { business: 0, businessTime: '00:00 - 24:00', takeOutSwitch: 1, takeAwaySwitch: 1, minPrice: 20 }
const [inShop, takeAway] = [0, 1]

test.each<[string, ShopCarOrder[], number, Partial<typeof open>, string]>([
  ['nothing is selected', [order('啤酒', {}, false)], inShop, {}, '请选择结算商品！'],
  ['a package is named', [order('啤酒'), order('双人餐', { mark: 1 })], inShop, {}, '优惠套餐/一元购币(券)送抽奖(双人餐)只能单独购买！'],
  [
    'coins for a yuan are not',
    [order('啤酒'), order('购物币', { spellType: 19 })],
    inShop,
    {},
    '优惠套餐/一元购币(券)送抽奖只能单独购买！',
  ],
  ['what is not selected does not count', [order('啤酒', {}, false), order('双人餐', { mark: 1 })], inShop, {}, ''],
  ['the minimum is for take-away', [order('啤酒')], takeAway, {}, '还差￥7.5，请继续添加哦！'],
  ['and not for the table', [order('啤酒')], inShop, {}, ''],
  ['a shop that is not open yet', [order('啤酒')], inShop, { business: 3 }, '店铺待开业，暂时不能下单，请稍后再试！'],
])('%s', (_, orderList, kind, change, refusal) => {
  const selCnt = orderList.filter(({ detail }) => detail[0].isSel).length
  // The amount is the same in each case: against a minimum of 20, 12.5 leaves the 7.5 that the
  // take-away case expects.
  expect(refusalOf({ orderList, selCnt, selAmount: 12.5 }, { ...open, ...change }, kind)).toBe(refusal)
})
