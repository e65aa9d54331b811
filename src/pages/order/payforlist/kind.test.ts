/*
 * Pins down how kindOf puts the purchase's prefix before the given payment text, one row for each
 * prefix rule.
 */
import { expect, test } from 'vitest'
import { kindOf } from './kind'

test.each([
  [{ linkNo: 0, ptype: 16 }, '直购余额支付'],
  [{ linkNo: 11, ptype: 16 }, '套餐余额支付'],
  [{ linkNo: 11, ptype: 4 }, '余额支付'],
  [{ linkNo: 11, ptype: 12 }, '拼团余额支付'],
])('%o is %s', (entry, text) => expect(kindOf({ ...entry, typeValue: '余额支付' })).toBe(text))
