/*
 * Puts 1000 on a place in a draw of coins and expects the red envelope ranking, flag 1, to stay as
 * it was.
 */
import { expect, test } from 'vitest'
import { SaleMode } from '@/services/terms'
import { periodOf } from '../groupbuy/periods'
import { createState } from '../history'
import { groupBuyers } from './rankings'

test('shopping coins that a draw pays are no red envelope', () => {
  const state = createState()
  const before = groupBuyers(1, state)
  state.periodOrders.find(({ periodsid }) => periodOf(periodsid, state).mark === SaleMode.drawOfCoins)!.redmoney = 1000
  expect(groupBuyers(1, state)).toEqual(before)
})
