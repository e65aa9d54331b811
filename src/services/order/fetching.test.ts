import { expect, test } from 'vitest'
import { fetchableUntil, type FetchedOrder, statusAt } from './fetching'

const day = (date: number) => `2026-12-${String(date).padStart(2, '0')} 12:00:00`
const order: FetchedOrder & { ostatus: number } = {
  linkNo: 0,
  type: 0,
  spellType: 0,
  wxtype: 1,
  wxday: 7,
  way: 71,
  owcnt: 0,
  ostatus: 1,
  create_date: day(1),
  update_date: day(3),
  win_date: null,
}
const drawn = { linkNo: 11, owcnt: 1, win_date: day(5) }

test.each<[string, Partial<FetchedOrder>, number | undefined]>([
  ['a purchase, from its last change', {}, 10],
  ['a package', { type: 16 }, 10],
  ['one that has left a draw for money back, from the purchase', { type: 4 }, 8],
  ['without days', { wxday: 0 }, undefined],
  ['a parcel', { wxtype: 0, way: 0 }, undefined],
  ['what is brought', { way: 72 }, undefined],
  ['goods of a full group, from the purchase', { ...drawn, type: 12 }, 8],
  ['before their draw, too', { ...drawn, type: 12, owcnt: 0, win_date: null }, 8],
  ['money back, which orders of a commander’s case number as a special price', { ...drawn, type: 4, spellType: 8 }, 8],
  ['won at a special price, from the draw', { ...drawn, type: 8 }, 12],
  ['the same as orders number it', { ...drawn, spellType: 10 }, 12],
  ['an instant draw', { ...drawn, type: 14 }, 12],
  ['goods that wait for their draw', { ...drawn, type: 8, owcnt: 0, win_date: null }, undefined],
  ['goods that were not won', { ...drawn, type: 8, owcnt: 0 }, undefined],
])('can be fetched until: %s', (_, change, last) => expect(fetchableUntil({ ...order, ...change })).toEqual(last && new Date(day(last))))

test.each([
  ['paid', 1, -1],
  ['refunded in part', 14, -1],
  ['fetched', 2, 2],
  ['refunded', 4, 4],
  ['cancelled', 3, 3],
  ['not paid', 0, 0],
])('after its last day an order that was %s', (_, ostatus, state) => {
  expect(statusAt(new Date(day(11)), { ...order, ostatus })).toBe(state)
  expect(statusAt(new Date(day(9)), { ...order, ostatus })).toBe(ostatus)
})
