/*
 * Checks which number `getGMOrderType` gives an order, mainly where two of its conditions hold at
 * once and their order decides: the till before take-away, take-away before a table.
 */
import { expect, test } from 'vitest'
import { getGMOrderType } from './orderType'

test.each<[string, Parameters<typeof getGMOrderType>, number]>([
  ['the till comes first', [6, 72, 32, ''], 41],
  ['the till, another way', [6, 71, 1, ''], 42],
  ['take-away, although a table is named', [1, 72, 1, 'A3'], 31],
  ['at a table', [1, 71, 1, 'A3'], 21],
  ['at a table with a number', [2, 0, 1, 5], 21],
  ['paid after the meal', [7, 71, 1, ''], 22],
  ['sent', [3, 71, 1, ''], 12],
  ['no table', [2, 0, 1, 0], 11],
])('where an order comes from: %s', (_, order, type) => expect(getGMOrderType(...order)).toBe(type))
