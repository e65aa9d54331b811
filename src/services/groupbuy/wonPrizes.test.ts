/*
 * Covers how won prizes are merged, put into words and turned into what a draw shows, using small
 * literal entries that differ only where a rule looks.
 */
import { expect, test } from 'vitest'
import {
  drawResult,
  getCobinNumSpellGradeList,
  getGWSIDPrizeListDescribe,
  getOrderGWPrizeDescribe,
  getOrderGWType,
  getUniqueGWSIDPrizeList,
} from './wonPrizes'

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
  // The red packets add up to 5 + 3.1 = 8.1. The cups have product ids 1 and '1', which give the
  // same key once joined to text, so 1 + 2 = 3.
  expect(getGWSIDPrizeListDescribe(getUniqueGWSIDPrizeList(prizes))).toBe('8.1元红包+10枚+杯x3')
  // Fails if a merge adds to the first of the alike entries in place instead of to a copy.
  expect(prizes).toEqual(before)
  expect(getGWSIDPrizeListDescribe(null)).toBe('')
})

const grade = { ...cup, gradeValue: 1, gradeStrValue: '一', gradeType: 2, gradeRedPacket: 0, gradeHXstat: 0 }

test('grades are counted together, unless it matters which were handed out', () => {
  const grades = [grade, { ...grade, gradeHXstat: 1 }]
  expect(getCobinNumSpellGradeList(grades, 0).map(({ cnt }) => cnt)).toEqual([2])
  // Mode 1 puts gradeHXstat into the key, so 0 and 1 stay apart; mode 0 puts 0 there for both.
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
  // The grade with gradeType 1 is not goods and adds no money either, since money is summed from
  // redPacketList alone.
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
  // With two orders the packets, grades and prizes decide. A lone order is judged by its own isbc,
  // so the next line expects the big prize for each row.
  expect(getOrderGWType({ orderList: [{ isbc: 0 }, { isbc: 0 }] }, ...given).curTypeID).toBe(shown)
  expect(getOrderGWType({ orderList: [{ isbc: 1 }] }, ...given).curTypeID).toBe(drawResult.big)
})
