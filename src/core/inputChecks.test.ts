/*
 * Checks the message for a name that is too long or holds a forbidden sign. Twenty Chinese
 * characters count as forty, so the twenty-first crosses the limit.
 */
import { expect, test } from 'vitest'
import { nameFault } from './inputChecks'

test.each([
  ['twenty characters fill forty half widths', '规'.repeat(20), 40, undefined],
  ['one more is too many', '规'.repeat(21), 40, '“规格名称”长度超过限制(40个半角字符)！'],
  ['a full-width comma is a character like others', '大，小', 40, undefined],
  ['a forbidden sign counts for more than the length', `a,${'b'.repeat(50)}`, 40, '“规格名称”包含非法字符！'],
  ['without a limit', 'a'.repeat(500), 0, undefined],
])('%s', (_, text, limit, fault) => expect(nameFault('规格名称', text, limit)).toBe(fault))
