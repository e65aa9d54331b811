/*
 * Checks the rules for recharge offers without a page: which fault is told first and at which
 * place, when the kind of offers counts as chosen, and how the offers on the screen are merged
 * with those that the server has by now. Small builders supply a rule without points and offers of
 * type 0 unless told otherwise.
 */
import { expect, test } from 'vitest'
import { isOffering, offersOver, ruleFault } from './offers'

const points = { payAmount: 0, payIntegral: 0, consumptionAmount: 0, consumptionIntegral: 0 }
const rule = { id: 3, companyId: 101, type: 0, lottery: 0, delFlag: 0, takeOut: '', ...points, list: [] }
const offer = (id: number, payAmount: number, giveAmount = 10, type = 0) => ({ id, type, payAmount, giveAmount, delFlag: 0 })

// The keys of the faults are positions in the list, not ids. In the last case offer 7 is stored
// but no longer shown, so the merge keeps it as deleted; it and the new one both stand at 100, and
// two of one amount are a fault.
test.each([
  ['an offer that is still empty', [offer(0, 0)], [], { 0: '充值金额值无效！' }],
  ['a gift of nothing', [offer(1, 100), offer(2, 200, 0)], [], { 1: '获得金额值无效！' }],
  ['a free order of nothing', [offer(1, 100, 0, 1)], [], { 0: '免单金额值无效！' }],
  ['a cent is enough', [offer(1, 0.01, 0.01)], [], undefined],
  ['two new ones for the same amount', [offer(0, 100), offer(0, 100)], [], { 0: '充值赠送：充值金额重复！' }],
  ['a new one for the amount of one that was deleted', [offer(0, 100)], [offer(7, 100)], { 0: '充值赠送：充值金额重复！' }],
])('%s', (_, list, stored, fault) => expect(ruleFault({ ...rule, list }, stored)).toEqual(fault))

// The list holds an empty offer each time, which would be a fault at 0 by itself. The points are
// checked first and hide it, and an amount comes before its points: -5 is told, not -1.
test.each([
  [{ payIntegral: -1 }, { pay: '积分数值无效！' }],
  [{ consumptionAmount: -5, consumptionIntegral: -1 }, { consumption: '消费金额值无效！' }],
])('points can’t be taken by %o, and that is told before the offers', (change, fault) =>
  expect(ruleFault({ ...rule, ...change, list: [offer(0, 0)] }, [])).toEqual(fault),
)

// Both sides are the same object, so neither type nor amounts differ. Only the last condition is
// left: a rule with id 0 that nevertheless has a stored offer.
test.each([
  ['came with the rule', 3, false],
  ['were brought by the choice of their kind, while nobody could read the rule', 0, true],
])('offers that nobody has changed say which kind is saved if they %s', (_, id, isChosen) => {
  const shown = { ...rule, id, list: [offer(1, 100)] }
  expect(isOffering(shown, shown)).toBe(isChosen)
})

// The lists are what the server has now, what is shown and what is expected; offers 1 and 2 were
// read each time. In the second case the new offer for 600 meets offer 3, which was not read: it
// takes over id 3, brings its 66 along and is not added again. In the third, offer 2 is gone from
// the server and does not return.
test.each([
  [
    'one that was emptied and then deleted goes with its own amount',
    [offer(1, 100), offer(2, 50)],
    [offer(2, 200)],
    [{ ...offer(1, 100), delFlag: 1 }, offer(2, 200)],
  ],
  [
    'one whose answer was lost is there once',
    [offer(1, 100), offer(2, 50), offer(3, 600)],
    [offer(1, 100), offer(2, 50), offer(0, 600, 66)],
    [offer(1, 100), offer(2, 50), offer(3, 600, 66)],
  ],
  [
    'what another phone has changed, added and deleted stays',
    [offer(1, 100, 30), offer(4, 900)],
    [offer(1, 100), offer(2, 50)],
    [offer(1, 100, 30), offer(4, 900)],
  ],
])('%s', (_, now, shown, expected) => expect(offersOver(now, shown, [offer(1, 100), offer(2, 50)])).toEqual(expected))
