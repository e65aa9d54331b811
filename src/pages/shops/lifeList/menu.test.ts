/*
 * Checks what the menu derives from product rows: the two texts of a draw, the products in each
 * category and the tabs above them. The rows pass through `dowithCommonGetGWProductList` first,
 * wrapped like a successful answer, so its conversion is tested along with the functions that
 * build on it. The time texts are tested on plain numbers.
 */
import { expect, test } from 'vitest'
import { plainText } from '@/services/groupbuy/gwDescribe'
import { dowithCommonGetGWProductList } from '@/services/groupbuy/gwProductRow'
import { categoriesOf, tabsOf } from './categories'
import { sendTimeText } from './distance'
import { drawTextsOf } from './drawTexts'

const productsOf = (...rows: object[]) => dowithCommonGetGWProductList({ rspCode: 0, data: rows as Record<string, unknown>[] })
/**
 * The counts differ so that a text with the wrong one fails: type 12 takes `lotteryNum` (1), type
 * 8 `successNum` (2) and type 18 `gradeNum` (3), each out of 8.
 */
const draw = { totalNum: 8, lotteryNum: 1, successNum: 2, gradeNum: 3 }

// `gradeRedPacket` counts in hundredths, so 10000 reads as 100元, while `big_red_money` 88 stays
// 88.
test.each([
  [{ type: 12, big_red_money: 88, small_red_money: 1.2 }, '8单必有1单中大奖88元', '小奖1.2元起'],
  [{ type: 12, big_red_money: 88 }, '8单必有1单中大奖88元', ''],
  [{ type: 8 }, '8单必有2单中特价引流团', '未抽中退费发红包'],
  [{ type: 18, gradeType: 1, gradeValue: 1, gradeRedPacket: 10000 }, '8单必有3单中一等奖红包100元', '人人有奖'],
  [{ type: 18, gradeType: 2, gradeValue: 2, gradeProductName: '<b>杯</b>' }, '8单必有3单中二等奖<b>杯</b>', ''],
  [{ type: 19, spellGroupPrice: 0, actualAmount: 1 }, '元兑换1枚购物币', '转发视频抽红包'],
  [{ type: 16 }, '', ''],
])('what a draw brings: %o', (row, left, right) => {
  const texts = drawTextsOf(productsOf({ ...draw, ...row })[0])
  expect([plainText(texts.left), plainText(texts.right)]).toEqual([left, right])
})

test('a product stands in each of its categories, and without any everything is in one', () => {
  const type = (id: number) => ({ id, sort: id, show: 0, productTypeName: `${id}` })
  const products = productsOf(
    { productId: 1, productTypeId: '4,5' },
    { productId: 2, productTypeId: '5', type: 8 },
    { productId: 3, productTypeId: '6' },
  )
  const idsIn = (types: number[]) => categoriesOf(types.map(type), products).map(({ gwDataList }) => gwDataList.map(({ id }) => id))
  expect(idsIn([4, 5])).toEqual([[1], [1, 2]])
  expect(idsIn([])).toEqual([[1, 2, 3]])
  // Category 4 holds product 1 alone and gets no tabs. Category 5 also holds product 2, whose type
  // 8 brings 特价 and with it 全部.
  expect(categoriesOf([4, 5].map(type), products).map(category => tabsOf(category).map(({ text }) => text))).toEqual([[], ['全部', '特价']])
})

test('the time until the dishes come', () => expect([45, 60, 135].map(sendTimeText)).toEqual(['45分', '1小时', '2小时15分']))
