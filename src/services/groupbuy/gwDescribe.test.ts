import { expect, test } from 'vitest'
import {
  drawResult,
  getCobinNumSpellGradeList,
  getGMOrderType,
  getGWDescribe,
  getGWSIDPrizeListDescribe,
  getOrderGWPrizeDescribe,
  getOrderGWType,
  getUniqueGWSIDPrizeList,
  plainText,
} from './gwDescribe'
import { dowithCommonGetGWProductList } from './gwProductRow'

test.each<[string, Parameters<typeof getGMOrderType>, number]>([
  ['the cash register comes first', [6, 72, 32, ''], 41],
  ['the cash register, another way', [6, 71, 1, ''], 42],
  ['take-away, although a table is named', [1, 72, 1, 'A3'], 31],
  ['at a table', [1, 71, 1, 'A3'], 21],
  ['at a table with a number', [2, 0, 1, 5], 21],
  ['paid after the meal', [7, 71, 1, ''], 22],
  ['sent', [3, 71, 1, ''], 12],
  ['no table', [2, 0, 1, 0], 11],
])('where an order comes from: %s', (_, order, type) => expect(getGMOrderType(...order)).toBe(type))

const product = (row: Record<string, unknown>) => dowithCommonGetGWProductList({ rspCode: 0, data: [row] })[0]

test.each<[string, Parameters<typeof getGWDescribe>[0], Record<string, unknown>]>([
  ['3.3购物币', 0, { mark: 3, big_red_money: 1.1, big_red_money_b: 2.2 }],
  ['10枚+保温杯', 0, { bigType: 2, bigShoppingCoin: 10, bigPrizeName: '保温杯' }],
  ['', 0, { bigType: 2 }],
  ['优惠券', 0, { bigType: 3 }],
  ['2元', 1, { small_red_money: 2, red_set: 1 }],
  ['最少2元', 10, { small_red_money: 2, red_set: 1 }],
  ['', 10, { mark: 3, red_set: 1 }],
  ['抽菜品', 3, { bigType: 4 }],
  ['', 3, { bigType: 2 }],
  ['5枚', 20, { actualAmount: 5 }],
  ['', 20, { virtualType: 1 }],
  ['一张', 20, { virtualType: 1, couponId: '8' }],
])('the prize “%s” of kind %i', (text, kind, row) => expect(plainText(getGWDescribe(kind, product(row)))).toBe(text))

test('the template sets off amounts, never what a merchant has typed', () => {
  const parts = getGWDescribe(0, product({ bigType: 2, big_red_money: 5, bigPrizeName: '<img src=x>' }))
  expect(parts.filter(({ isStrong }) => isStrong)).toEqual([{ text: '5', isStrong: true }])
  expect(parts.at(-1)).toEqual({ text: '<img src=x>' })
})

const cup = { productName: '杯', productPhotos: 'c.png', productId: 1 }
const nothing = { productName: '', productPhotos: '', productId: 0, prizeCount: 0, gradeRedPacket: 0 }

test('prizes of a period that are alike are told once, and the given ones stay as they were', () => {
  const prizes = [
    { ...nothing, sprizeType: 0, gradeRedPacket: 5 },
    { ...nothing, sprizeType: 0, gradeRedPacket: 3.1 },
    { ...nothing, sprizeType: 1, gradeRedPacket: 10 },
    { ...cup, sprizeType: 3, prizeCount: 1, gradeRedPacket: 0 },
    { ...cup, productId: '1', sprizeType: 3, prizeCount: 2, gradeRedPacket: 0 },
  ]
  const before = structuredClone(prizes)
  expect(getGWSIDPrizeListDescribe(getUniqueGWSIDPrizeList(prizes))).toBe('8.1元红包+10枚+杯x3')
  expect(prizes).toEqual(before)
  expect(getGWSIDPrizeListDescribe(null)).toBe('')
})

const grade = { ...cup, gradeValue: 1, gradeStrValue: '一', gradeType: 2, gradeRedPacket: 0, gradeHXstat: 0 }

test('grades are counted together, unless it matters which were handed out', () => {
  const grades = [grade, { ...grade, gradeHXstat: 1 }]
  expect(getCobinNumSpellGradeList(grades, 0).map(({ cnt }) => cnt)).toEqual([2])
  expect(getCobinNumSpellGradeList(grades, 1).map(({ cnt }) => cnt)).toEqual([1, 1])
})

test('the prizes of an order in words', () => {
  const prizes = {
    redPacketList: [
      { prizeType: 1, orderAllCouponMoney: 5 },
      { prizeType: 3, orderAllCouponMoney: 10 },
    ],
    spellGradeList: [grade, grade, { ...grade, gradeType: 1, productName: '' }],
    prizePacketList: [{ prizeType: 2, productName: '碗', productPhotos: '', productId: 2, prizeCount: 1 }],
  }
  expect(getOrderGWPrizeDescribe(prizes, 0)).toBe('5元红包+10枚+杯x2+碗x1')
  expect(getOrderGWPrizeDescribe(prizes, 1, 2)).toBe('杯二个+碗一个')
  expect(getOrderGWPrizeDescribe(null, 0)).toBe('')
})

test.each([
  ['nothing', [], [], [], drawResult.none],
  ['the big prize', [{ prizeType: 1, isbc: 1 }], [], [], drawResult.big],
  ['a smaller one', [{ prizeType: 4, isbc: 0 }], [], [], drawResult.small],
  ['packets of several kinds in one', [{ prizeType: 99, isbc: 1 }], [], [], drawResult.none],
  ['several packets', [{ prizeType: 1 }, { prizeType: 3 }], [], [], drawResult.several],
  ['goods', [], [{ gradeType: 2 }], [{}], drawResult.goods],
  ['goods and money', [], [{ gradeType: 2 }, { gradeType: 1 }], [], drawResult.mixed],
])('the draw of several orders shows %s', (_, packets, grades, prizes, shown) => {
  const given = [packets, grades, prizes] as unknown as [null, null, null]
  expect(getOrderGWType({ orderList: [{ isbc: 0 }, { isbc: 0 }] }, ...given).curTypeID).toBe(shown)
  expect(getOrderGWType({ orderList: [{ isbc: 1 }] }, ...given).curTypeID).toBe(drawResult.big)
})
