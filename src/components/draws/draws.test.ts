/*
 * Checks the pure parts of the draws: the angles at which a wheel stops, the words on the prize
 * card, and the faces, summary and totals of a period. The tables feed small partial objects,
 * filled up from `nothing` or by `place`, so a row names just what decides its case. No canvas,
 * sound or page is involved.
 */
import { expect, test } from 'vitest'
import type { PrizePacketEntry, SpellGrade } from '@/services/groupbuy/wonPrizes'
import type { PeriodEntry } from '@/services/groupbuy/drawDetails'
import { periodSummary, prizeFace, viewerTotals } from './period'
import { cardOf, nothing } from './prizeWords'
import { fixedLanding, landingFrom, restingFrom, sixSectors } from './wheel'

/**
 * Reads the plate backwards: 2820 leaves 300, so the plate has 60 to go to a full turn, which is
 * sector 1. An angle off a sector's middle gives a fractional index and so `undefined`.
 */
const underPointer = (rotation: number) => sixSectors[((360 - (rotation % 360)) % 360) / 60]?.name

test.each([
  [0, '大奖', 2520],
  [1, '小奖', 2820],
  [2, '多等奖', 2640],
  [3, '多等奖', 2640],
  [4, '实物奖', 2580],
  [-1, '实物奖', 2580],
])('result %i stops at %s', (result, name, rotation) => {
  expect([underPointer(fixedLanding(result)), fixedLanding(result)]).toEqual([name, rotation])
  // A turning plate may be at any angle, so the way still to go varies. From 0 to result 0 it is
  // exactly 1440, which is why the upper bound is included; the lower one never is.
  for (const angle of [0, 59.5, 200, 359]) {
    const end = landingFrom(angle, result)
    expect(underPointer(end)).toBe(name)
    expect(end - angle).toBeGreaterThan(1080)
    expect(end - angle).toBeLessThanOrEqual(1440)
  }
})

// 60 is as far from 30 as from 90, and the earlier line wins: 720 + 30. 350 is 20 from 330 but 40
// from 30 across the top, hence 1050.
test.each([
  [100, 810],
  [60, 750],
  [350, 1050],
  [5, 750],
])('without a result a plate at %i° comes to rest at %i°', (angle, end) => expect(restingFrom(angle)).toBe(end))

const packet: PrizePacketEntry = { prizeType: 5, productName: '保温杯', productPhotos: '', productId: 1, prizeCount: 2 }
const grade = { gradeType: 2, productName: '草莓', cnt: 1 } as SpellGrade & { cnt: number }
test.each([
  ['a big packet', { redMoneyAmount: 8.8 }, ['恭喜您抽中大额现金红包', '￥8.8', '马上提现']],
  ['a small packet', { activeIdx: 1, redMoneyAmount: 8.8 }, ['恭喜您抽中现金红包', '￥8.8', '马上提现']],
  ['a big packet that the shop pays out', { redMoneyAmount: 88, isByHand: true }, ['恭喜您抽中大额现金红包', '￥88', '开心收下']],
  ['coins', { activeIdx: 1, gwbMoneyAmount: 3 }, ['恭喜您抽中禾木集购物币', '3枚', '开心收下']],
  ['goods', { activeIdx: 4, prizePacketList: [packet] }, ['恭喜您抽中免单实物奖', '保温杯x2', '开心收下']],
  [
    'goods that were paid for',
    { activeIdx: 1, prizePacketList: [{ ...packet, isBought: true }] },
    ['恭喜您抽中商品', '保温杯x2', '开心收下'],
  ],
  ['several kinds', { activeIdx: 2, redMoneyAmount: 1, spellGradeList: [grade] }, ['恭喜您抽中连环组合大奖', '￥1 草莓x1', '开心收下']],
])('the card of %s', (_, won, [subtitle, lines, button]) => {
  // `activeIdx` is 0 in `nothing`, the big prize, so rows that leave it out test the big wording.
  const card = cardOf({ ...nothing, ...won })
  expect([card.subtitle, card.lines.map(({ text }) => text).join(' '), card.button]).toEqual([subtitle, lines, button])
})

const place = (given: Partial<PeriodEntry>) =>
  ({ pstatus: 2, totalNum: 10, userId: 1, prizeInfo: '3元', redmoneysm: 3, ...given }) as PeriodEntry
const viewer = { userId: 1, spellType: 12 }
const byGrades = { userId: 1, spellType: 18 }

// The order of the checks matters: '****' hides a prize even if its flag says coins, while goods
// in a period of grades are judged by owner and fullness first.
test.each([
  ['what nobody may know yet', { prizeInfo: '****', prizeFlag: 1 }, viewer, false, 'hidden'],
  ['coins by their flag', { prizeFlag: 1 }, viewer, false, 'coins'],
  ['coins by their kind', { prizeType: 3, prizeFlag: 0 }, viewer, false, 'coins'],
  ['goods', { prizeFlag: 4 }, viewer, false, 'goods'],
  ['money', { prizeType: 1, prizeFlag: 0 }, viewer, false, 'money'],
  ['the own goods of a grade', { prizeType: 2 }, byGrades, false, 'goods'],
  ['those of others', { prizeType: 2, userId: 2 }, byGrades, false, 'secret'],
  ['those of others in a full period', { prizeType: 2, userId: 2 }, byGrades, true, 'goods'],
])('%s', (_, entry, who, isFull, face) => expect(prizeFace(place(entry), { isFull }, who)).toBe(face))

test.each([
  [0, 15, 10, '已开奖3份'],
  [0, 13, 10, '当前3份参与抽奖，未达到开奖人数'],
  [0, 13, 3, '当前3份参与抽奖，此期暂未开奖'],
  [3, 13, 10, '当前3份，此期已解散'],
])('a period in state %i of type %i for %i buyers', (pstatus, type, totalNum, text) =>
  expect(periodSummary(Array(3).fill(place({ pstatus, totalNum })), type)).toBe(text),
)

test('of a period counts what is drawn and not held back, for the order all that it has', () => {
  const entries = [
    place({ groupOrderId: 1, orderId: 'A' }),
    place({ groupOrderId: 2, orderId: 'A' }),
    place({ groupOrderId: 3, orderId: 'B', userId: 2 }),
  ]
  const from = { ...viewer, orderId: 'A', noRBagOrderIdList: [2] }
  // Place 2 is held back, so the user's own count is 1 and his money 3, yet order A still adds up
  // to 3 + 3.
  expect(viewerTotals({ status: 2, isFull: true, entries }, from)).toMatchObject({ curUserCouponMoney: 3, curUserCnt: 1, couponAmount: 6 })
  expect(viewerTotals({ status: 0, isFull: true, entries }, viewer)).toMatchObject({
    curUserCouponMoney: 0,
    curUserCnt: 0,
    couponAmount: 0,
  })
})
