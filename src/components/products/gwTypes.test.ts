/*
 * Pins down the tags and the short draw texts, case by case, including numbers that come as text
 * and fields that are missing.
 */
import { expect, test } from 'vitest'
import { getGWRuleText, groupOrderTypeTip, groupTypeTip } from './gwTypes'

/**
 * Products name the way of delivery `write_off_type` and orders `wxtype`, so this one object
 * serves both.
 */
const atShop = { write_off_type: 1, wxtype: 1 }

// Sent by post, type 4 reads the same for new users, because `gainTag` decides on the delivery
// first. Other types by post fall back to the group's size.
test.each([
  ['no type', { totalNum: 10 }, '', '', '#F6C65A'],
  ['a number as text', { type: '12' }, '优惠价', '满团开奖', '#F03E3E'],
  ['a direct purchase', { type: 17 }, '优惠价', '直购', '#AAAAAA'],
  ['a free meal', { ...atShop, type: 4 }, '优惠价', '白吃', '#f6c659'],
  ['a free meal for new users', { ...atShop, type: 4, receiveUser: 1 }, '新人价', '新人', '#f6c659'],
  ['the same by post', { type: 4, receiveUser: 1 }, '优惠价', '全中', '#f6c659'],
  ['goods at the shop', { ...atShop, type: 5 }, '优惠价', '白拿', '#f6c659'],
  ['goods by post', { type: 5, totalNum: '10' }, '', '10人', '#f6c659'],
  ['goods by post without a size', { type: 5 }, '', '', '#f6c659'],
])('the tag of a product: %s', (_, product, priceTip, text, bgcolor) =>
  expect(groupTypeTip(product)).toMatchObject({ priceTip, text, bgcolor }),
)

// A `linkNo` of 0 means bought directly, but a missing one doesn't. A `totalNum` of 0 gives way to
// `spellTotalNum`, here 6.
test.each([
  ['no order', null, '', '#F6C65A'],
  ['special price', { spellType: 8 }, '特价引流团', '#90C42F'],
  ['the same as orders number it, at the shop', { ...atShop, spellType: 10, linkNo: 0 }, '白拿', '#ff832f'],
  ['bought directly', { spellType: 10, linkNo: 0 }, '直购', '#AAAAAA'],
  ['in a draw', { spellType: 10, linkNo: 11, totalNum: 0, spellTotalNum: 6 }, '6人', '#f8df95'],
  ['without a link', { spellType: 10 }, '', '#f8df95'],
])('the tag of an order: %s', (_, order, text, color) => expect(groupOrderTypeTip(order)).toMatchObject({ text, color }))

// A big prize without an amount gives no text. In the eighth case 10 less 3 winners leaves 7, who
// get 0.1 + 0.2, which must read 0.3 without a rounding tail.
test.each([
  [{ type: 12, totalNum: 8, lotteryNum: 1, big_red_money: '88.50' }, '满8开奖,1人抽得￥88.5'],
  [{ type: 12, totalNum: 8, lotteryNum: 1 }, ''],
  [{ type: 15, lotteryNum: 1, big_red_money: 18 }, '即时开奖,1人抽得￥18'],
  [{ type: 19, lotteryNum: 2 }, '一元购币(券),2人抽得大奖'],
  [{ type: 4, receiveUser: 1 }, '新人特价'],
  [{ type: 4, receiveUser: 1, lotteryNum: 3, totalNum: 20, write_off_type: 1 }, '新人特价,满20抽3中霸王餐,退购物费'],
  [{ type: 9, successNum: 2, totalNum: 6 }, '满6抽2中商品,未中退费发红包'],
  [{ type: 0, successNum: 3, totalNum: 10, couponMoney: 0.1, secend_couponMoney: 0.2 }, '满10抽3中商品,未中7人得￥0.3'],
  [{}, ''],
])('the draw of %o', (product, text) => expect(getGWRuleText(product)).toBe(text))
