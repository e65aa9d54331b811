import { expect, test } from 'vitest'
import { balanceOf } from '../wallet/ledger'
import { lotteryOperations } from './lotteries'
import type { Asked } from '../operation'
import { createState } from '../history'

test('a lottery whose time has come is drawn for who asks first; its winners are paid, and the next period begins', () => {
  const state = createState()
  const list = (status: string) => {
    const { answer } = lotteryOperations['main_spellActivity/getSpellActivityList']
    return (answer({ params: { status } } as unknown as Asked, state) as { dataList: { id: number; name: string; startDate: string }[] })
      .dataList
  }
  const due = list('0,1').at(-1)!
  expect(new Date(due.startDate).getTime()).toBeLessThan(Date.now())
  const coins = () => state.users.map(({ id: userId }) => balanceOf('coins', { userId }, state))
  const before = coins()

  expect(list('2')[0].id).toBe(due.id)
  const { records } = state.lotteries.find(({ id }) => id === due.id)!
  const winners = records.filter(({ win }) => win)
  expect(winners.map(({ grade }) => grade).sort()).toEqual([0, 1, 1, 1, 1])
  const paid = state.users.map(({ id }) => (winners.some(({ userId, type }) => userId === id && type === 3) ? 500 : 0))
  list('2')
  expect(coins().map((sum, at) => sum - before[at])).toEqual(paid)

  const next = list('0,1').at(-1)!
  expect([next.name, next.id]).toEqual([due.name, due.id + 1])
})
