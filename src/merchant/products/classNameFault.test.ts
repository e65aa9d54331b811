/*
 * Follows the checks of classNameFault in their order: a comma and 30 wide signs count 61, so the
 * limit of 60 answers before nameFault is asked.
 */
import { expect, test } from 'vitest'
import { classNameFault } from './classNameFault'

test.each([
  ['twenty characters fit', '火'.repeat(20), undefined],
  ['one more is too long', '火'.repeat(21), '“分类名称”长度超过限制(40个半角字符)！'],
  ['far too long counts for more than a forbidden sign', `,${'火'.repeat(30)}`, '“分类名称”不能超过60个字符长度！'],
  ['blanks are no name', '  ', '“分类名称”不能为空！'],
])('%s', (_, name, fault) => expect(classNameFault(name)).toBe(fault))
