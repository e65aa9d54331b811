/*
 * Checks the nickname rules: blank names, too few characters that count, and signs left out.
 */
import { expect, test } from 'vitest'
import { nicknameFault } from './nickname'

const length = '昵称必须为4-20个中英文、数字字符！'
test.each([
  ['深圳小鹿', undefined],
  ['  ', '昵称不能为空！'],
  ['abc ', length],
  ['！！！！', length],
  ['a.b.c', length],
  ['小鹿_2046 & 朋友', undefined],
])('%s', (name, fault) => expect(nicknameFault(name)).toBe(fault))
