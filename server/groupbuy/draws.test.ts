/*
 * Plays whole group buys through outcomeOf and winnings and checks what the buyers end up with.
 * Each draw gets the places drawn before it, and luck is a fixed number, so results repeat.
 */
import { expect, test } from 'vitest'
import type { PeriodOrder } from '../rows/places'
import { plainSetup, type Product, type SpellSetup } from '../rows/products'
import { outcomeOf, winnings } from './draws'

/** Draws for as many as take part, one after the other. */
function drawAll(change: Partial<SpellSetup>, luck: () => number) {
  const setup = { ...plainSetup, type: 12, spellGradeList: [], ...change } as unknown as SpellSetup
  const terms = { product: { mark: 0, photos: 'noodles.png' } as Product, setup }
  const drawn: PeriodOrder[] = []
  const size = setup.lotteryNum + setup.successNum
  // outcomeOf returns only the fields it sets, while later draws and winnings add up redmoney,
  // redmoneysm and prizes, so these need a starting value.
  const blank = { isbc: 0, win: 0, redmoney: 0, redmoneysm: 0, prizes: [], grade: 0 }
  while (drawn.length < size) drawn.push({ ...blank, ...outcomeOf({ terms, drawn, size, paid: 0, luck }) } as unknown as PeriodOrder)
  return drawn.map(place => ({ ...place, ...winnings(place, terms) }))
}

test.each([0, 0.3, 0.7, 0.999])('random prizes come to what the shop pays out, whatever the luck: %d', luck => {
  const amounts = { redSet: 1, lotteryNum: 1, successNum: 7, totalRedMoney: 30, bigRedMoney: 10, smallRedMoney: 0.5 }
  const won = drawAll(amounts, () => luck)
  // With luck 0 the big 10 comes first, then five small prizes of 0.5, then 7.5 and 10, as no
  // small one may exceed the big: 30 in all.
  expect(won.reduce((sum, { money }) => sum + money, 0)).toBeCloseTo(30)
  expect(won.filter(({ isbc }) => isbc).map(({ money }) => money)).toEqual([10])
  for (const { money } of won) expect(money).toBeGreaterThanOrEqual(0.5)
})

test('a prize can be money, coins and goods at once, or a dish', () => {
  const big = { bigType: 2, lotteryNum: 1, bigRedMoney: 3, bigShoppingCoin: 4, bigPrizeName: '围裙' }
  const small = { smallType: 4, successNum: 1, smallProductId: '20001', smallPrizeName: '酸梅汤', smallPrizeImage: 'tea.png' }
  // Without an image of its own the big prize shows the product's photo, and the dish's product id
  // turns from string to number.
  expect(drawAll({ ...big, ...small }, () => 0)).toMatchObject([
    { money: 3, coins: 4, prizes: [{ type: 0 }, { type: 1 }, { type: 3, prizeName: '围裙', prizePhotos: 'noodles.png' }] },
    { money: 0, coins: 0, prizes: [{ type: 4, productId: 20001, prizeName: '酸梅汤', prizePhotos: 'tea.png' }] },
  ])
})
