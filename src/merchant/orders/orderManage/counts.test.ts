import { expect, test } from 'vitest'
import { countsOf, isHandedOver } from './counts'

const none = { redeemedCount: 0, invalidCount: 0, refundNum: 0, usedGiftNum: 0, giftRefundNum: 0 }
const order = { ...none, spellType: 17, orderType: 11, totalGoodsCount: 2, totalPrizeCount: 1, totalAllCount: 4 }

test.each([
  [
    'one handed over and one paid back',
    { redeemedCount: 1, refundNum: 1 },
    '总计4份（含奖品/赠品） 已核销1份 待核销2份 已失效0份 已退款1份',
  ],
  [
    'a purchase of coins, of which the prize is fetched',
    { spellType: 19, redeemedCount: 2 },
    '总计4份（含奖品/赠品） 已核销2份 待核销0份 已失效0份',
  ],
  ['something that is brought', { orderType: 31, totalAllCount: 2 }, '总计2份'],
])('%s', (_, change, text) => expect(countsOf({ ...order, ...change })).toBe(text))

test.each([
  ['reserved at the shop', { orderType: 12, way: 70 }, true],
  ['a parcel', { orderType: 12, way: 0 }, false],
  ['fetched, and paid back', { orderType: 11, way: 71, orderStatusDesc: '已退款' }, false],
])('what the list opens to be handed over: %s', (_, row, isOpened) =>
  expect(isHandedOver({ orderStatusDesc: '待核销', ...row })).toBe(isOpened),
)
