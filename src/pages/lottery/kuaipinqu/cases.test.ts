import { expect, test } from 'vitest'
import type { GWProductRow } from '@/services/gwProductRow'
import { shareOf, withProfit } from './cases'

test.each([
  ['his own share counts for more than that of his level', { headp: 12.5, headPercentage: 30 }, 8, 1],
  ['without one he has that of his level', { headp: 0, headPercentage: 30 }, 8, 2.4],
  ['nobody pays for a case', { headp: 0, headPercentage: -5 }, 8, 0],
  ['nor for a product that is sold at a loss', { headp: 20, headPercentage: 0 }, -8, 0],
])('%s', (_, standing, regimental_profit, profit) => {
  expect(withProfit([{ regimental_profit } as GWProductRow], shareOf(standing))).toEqual([{ regimental_profit, profit }])
})
