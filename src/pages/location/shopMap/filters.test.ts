/*
 * Folds a list of changes over `noFilters` with `withChange`, the way one choice follows another,
 * and compares what `wantedOf` makes of the outcome.
 */
import { expect, test } from 'vitest'
import { type Filters, noFilters, wantedOf, withChange } from './filters'

const place = { district: '南山区', province: '广东省' }

// In the first row the radius blanks `sort`, so the 1 in the answer comes from `isByDistance`, not
// from a chosen order. The place of the user is added only when a district was chosen.
test.each<[string, Partial<Filters>[], object]>([
  ['a radius ends an order', [{ sort: 'ccnt' }, { near: { distance: '3' } }], { distance: '3', sort: 1 }],
  ['an order ends a radius', [{ near: { distance: '1' } }, { sort: 'heatSort' }], { sField: 'heatSort' }],
  ['a district has any order', [{ near: { area: '福田区' } }, { sort: 'ccnt' }], { area: '福田区', ...place, sField: 'ccnt' }],
  ['the radius is left for a district', [{ near: { distance: '1' } }, { near: { area: '福田区' } }], { area: '福田区', ...place }],
  ['blanks are no keyword', [{ name: ' ' }, { typeId: 3 }], { typeId: 3 }],
])('%s', (_, changes, wanted) => {
  // What is undefined is not sent.
  expect(JSON.parse(JSON.stringify(wantedOf(changes.reduce(withChange, noFilters), place)))).toEqual(wanted)
})
