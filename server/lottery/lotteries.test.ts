/*
 * Draws one sample lottery a day early and checks its winners, their coins and the period that
 * follows.
 */
import { expect, test } from 'vitest'
import { doWhatIsDue } from '../due'
import { balanceOf } from '../wallet/ledger'
import { drawLotteries } from './lotteries'
import { createState } from '../history'

test('a lottery is drawn when its time has come; its winners are paid once, and the next period begins', () => {
  const state = createState()
  const coins = () => state.users.map(({ id: userId }) => balanceOf('coins', { userId }, state))
  const before = coins()
  // Nothing is due yet in the fresh state, so this pass must leave all coins as they were.
  doWhatIsDue(state)
  expect(coins()).toEqual(before)

  const tomorrow = new Date(Date.now() + 86_400_000)
  const due = state.lotteries.filter(({ status, startDate }) => status !== 2 && new Date(startDate) < tomorrow)
  expect(due.map(({ name }) => name)).toEqual(['天天抽一抽'])
  drawLotteries(state, tomorrow)
  const winners = due[0].records.filter(({ win }) => win)
  expect(winners.map(({ grade }) => grade).sort()).toEqual([0, 1, 1, 1, 1])
  const paid = state.users.map(({ id }) => (winners.some(({ userId, type }) => userId === id && type === 3) ? 500 : 0))
  // The lottery has status 2 by now, so this second draw passes over it; paying twice would show
  // as 1000 instead of 500.
  drawLotteries(state, tomorrow)
  expect(coins().map((sum, at) => sum - before[at])).toEqual(paid)

  expect(state.lotteries.at(-1)).toMatchObject({ name: due[0].name, id: due[0].id + 1, status: 1 })
})
