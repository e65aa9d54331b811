/*
 * Checks the rules for draws as plain functions, without a page: which fault is reported first,
 * which types are offered, and how grades are numbered and matched with stored ones. The cases
 * start from one valid draw and lay their own fields over it, so the expected answer follows from
 * that change.
 */
import { expect, test } from 'vitest'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { Fault } from '@/components/forms/form'
import type { SpellSetup } from '@/services/merchant/productSetups'
import { Prize } from '@/services/terms'
import { drawFault, drawForm, drawTypes, withGradeRemoved, withKnownGrades } from './draws'

/**
 * `change` comes after `drawForm`, so a case can also spoil the terms filled in there, such as the
 * 180 days.
 */
const draw = (change: Partial<SpellSetup> = {}): SpellSetup => ({
  ...drawForm(MerchantApi.setupOf({ type: 13, lotteryNum: 3, successNum: 7, bigRedMoney: 5, smallRedMoney: 1 })),
  ...change,
})
const grade = (gradeValue: number, gradeRedPacket: number, change: object = {}) => ({
  ...MerchantApi.gradeOf({ id: gradeValue, gradeValue, gradeType: 1, gradeNum: 1 }),
  gradeRedPacket,
  ...change,
})
const goods = { gradeType: 2, productName: '小龙虾', productPhotos: 'https://a/b.png' }
/**
 * No big winners and 50 days would be faults in another draw; here they show that grades are
 * judged by their own rules alone.
 */
const graded = (...spellGradeList: SpellSetup['spellGradeList']) => ({ type: 18, lotteryNum: 0, writeOffDay: 50, spellGradeList })

// Order matters: with `lotteryNum` 0 the 7 small winners still give a size of 7, so 179 days is
// reported before the missing big winners. In the last case the goods are skipped and 10 is
// compared with 10, which is no decrease.
test.each<[string, Partial<SpellSetup>, Fault]>([
  ['a draw as it should be', {}, undefined],
  ['no type', { type: 0 }, '请选择抽奖类型！'],
  ['nobody takes part', { lotteryNum: 0, successNum: 0 }, '请输入正确抽奖人数！'],
  ['the days come before the winners', { writeOffDay: 179, lotteryNum: 0 }, { writeOffDay: '核销码失效天数请输入180~800之间的值！' }],
  ['no big prize', { lotteryNum: 0 }, '请输入正确大奖人数！'],
  ['nothing in the big prize', { bigType: Prize.coins }, '请输入正确大奖购物币金额！'],
  ['goods are enough of a prize', { bigType: Prize.all, bigRedMoney: 0, bigPrizeName: '小龙虾' }, undefined],
  ['a dish that was not chosen', { type: 19, smallType: Prize.dish }, '请选择小奖菜品！'],
  ['the small prize is the bigger one', { smallRedMoney: 6 }, '小奖红包金额不能超过大奖！'],
  ['money is not compared with coins', { smallType: Prize.coins, smallShoppingCoin: 8 }, undefined],
  ['random parts of nothing', { redSet: 1 }, '请输入仅抽红包总额！'],
  ['a single grade', graded(grade(1, 5)), '至少设置两个抽奖等级！'],
  ['grades need no days', graded(grade(1, 10), grade(2, 5)), undefined],
  ['a grade that nobody can win', graded(grade(1, 10), grade(2, 5, { gradeNum: 0 })), '等级人数必须大于0！'],
  ['goods between two amounts', graded(grade(1, 10), grade(2, 0, goods), grade(3, 10, { gradeType: 3 })), '金额必须依次递减！'],
])('before a draw is saved: %s', (_, change, fault) => expect(drawFault(draw(change))).toEqual(fault))

test('who buys coins has a draw of his own, and shops of type 4 have theirs', () => {
  const types = (shopType: number, productAttribute: number) => drawTypes(shopType, { productAttribute }).map(({ value }) => value)
  expect([types(4, 0), types(1, 0), types(4, 1)]).toEqual([[12, 14, 18], [13, 15, 18], [19]])
})

test('a grade that is taken out leaves no gap', () => {
  const { spellGradeList } = withGradeRemoved(draw(graded(grade(1, 9), grade(2, 5), grade(3, 1))), 2)
  // The removed row must stay in the list as `invalid`, or the server would keep it. Numbering
  // passes over it, so the third grade moves up to 2.
  expect(spellGradeList).toMatchObject([{ gradeValue: 1 }, { id: 2, invalid: 1 }, { id: 3, gradeValue: 2 }])
})

test('a grade whose answer was lost is not sent as a new one', () => {
  const typed = draw(graded(grade(1, 9), grade(2, 5, { id: 0 }), grade(3, 1, { id: 0 })))
  // Id 1 is already taken, so the stored 8 goes to the grade at place 2. Nothing is stored at
  // place 3, which keeps 0.
  const { spellGradeList } = withKnownGrades(typed, draw(graded(grade(1, 9), grade(2, 5, { id: 8 }))))
  expect(spellGradeList.map(({ id }) => id)).toEqual([1, 8, 0])
})
