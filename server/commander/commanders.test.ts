/*
 * Tests the levels of commanders, their limits on open cases and the figures that both rest on.
 * Each test starts from a fresh state with its sample history and calls the operations' answers
 * directly, so what they declare as signed or as owner plays no part here. Most expectations
 * depend on what that history holds for one commander, who has level 2 and one case open.
 */
import { beforeEach, expect, test } from 'vitest'
import { sumOf } from '@/core/money'
import { OrderStatus } from '@/services/terms'
import { checkCase, commanderOperations } from './commanders'
import { walletOperations } from '../wallet/wallet'
import type { Asked } from '../operation'
import { offers } from '../groupbuy/offers'
import { join, openCase, placesOf } from '../groupbuy/periods'
import { isPaid, spentOn } from '../rows/orders'
import type { State } from '../state'
import { createState } from '../history'

const haining = 1020017
let state: State
beforeEach(() => void (state = createState()))

const ask = (operation: string, params: Asked['params'], userId = haining) =>
  ({ ...commanderOperations, ...walletOperations })[operation].answer(
    { params, userId, body: {}, channel: 'personal', rows: 0 },
    state,
  ) as Record<string, unknown>[]
/**
 * She asks about herself, so the answer also has buys, broks and wbroks, which others don't get to
 * see.
 */
const standing = () => ask('product_spell/QuerySpellUserRank', { userId: String(haining) })[0]
const upgrade = (rank: number, userId = haining) => ask('product_spell/UpdateSpellUserRank', { rank: String(rank) }, userId)

test('a commander reaches the next level when her last case is full, and not before', () => {
  expect(standing()).toMatchObject({ hrank: 2, opens: 4, sopens: 1 })
  expect(() => upgrade(3)).toThrow('还没有达到')
  // Takes the last free place, which moves the case from sopens to opens: 4 and 1 become 5 and 0.
  join(
    state.periods.find(({ mbId, pstatus }) => mbId === haining && pstatus === 0)!,
    { ...state.orders[0], userId: 1 },
    state,
  )
  // Level 3 is the next one, so 4 is refused for the jump, before any figures are looked at.
  expect(() => upgrade(4)).toThrow('逐级')
  upgrade(3)
  expect(standing()).toMatchObject({ hrank: 3, opens: 5, sopens: 0, maxNum: 30 })
})

test('a commander has as many cases open as her level allows, and one of each product', () => {
  const gids = [...new Set(offers(state).map(({ gid }) => gid))]
  const open = (gid: number, userId = haining) => {
    checkCase(gid, userId, state)
    openCase({ gid }, userId, state, new Date())
  }
  const { gid: first } = state.periods.find(({ mbId, pstatus }) => mbId === haining && pstatus === 0)!
  expect(() => open(first)).toThrow('拼完后才能创建新团')
  const others = gids.filter(gid => gid !== first)
  // With the one that is open from the start, these 19 make the 20 that her level allows.
  others.slice(0, 19).forEach(gid => open(gid))
  expect(() => open(others[19])).toThrow('老团长最多可建20个团，已达上限！')
  // This user has no level, so one open case blocks every other product too.
  const beginner = 1
  open(first, beginner)
  expect(() => open(others[0], beginner)).toThrow('拼完后才能创建新团')
})

test('what has gone to others counts for a commander as far as it was sold', () => {
  const cases = state.periods.filter(({ mbId, pstatus }) => mbId === haining && pstatus !== 0)
  const places = cases.flatMap(({ sid }) => placesOf(sid, state))
  // Without a refunded place among them, the sum below would also fit if refunds were counted by
  // mistake.
  expect(places.some(({ ostatus }) => ostatus === OrderStatus.refunded)).toBe(true)
  const orders = places.map(({ orderId }) => state.orders.find(order => order.orderId === orderId)!)
  expect(standing().sells).toBe(sumOf(orders, spentOn))
})

test('for the first level it is enough to buy, and goods that were fetched still count', () => {
  const [newcomer, buyer] = [1, 1028846]
  for (const order of state.orders) if (order.userId === buyer && isPaid(order)) order.status = 2
  expect(() => upgrade(1, newcomer)).toThrow('还没有达到')
  upgrade(1, buyer)
  // The first level was given for buying alone. From there on he must have led cases as well.
  expect(() => upgrade(2, buyer)).toThrow('还没有达到')
})

test('what a commander has got is the sum of its rows', () => {
  const listed = (status: number) =>
    sumOf(ask('main_moneyBalance/getTZMoneyDetailList', { status: String(status) }), ({ money }) => Number(money))
  const { broks, wbroks } = standing()
  expect([listed(1), listed(201)]).toEqual([expect.closeTo(Number(broks)), expect.closeTo(Number(wbroks))])
  // Keeps the comparison above from passing with nothing on both sides.
  expect(broks).toBeGreaterThan(0)
})
