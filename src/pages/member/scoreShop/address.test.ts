/*
 * Checks that a repeated city, missing area parts and `%|%` leave no trace.
 */
import { expect, test } from 'vitest'
import { addressText } from './address'

test.each([
  ['广东省,深圳市,南山区', '广东省深圳市南山区  科技路1号3栋'],
  ['北京市,北京市,朝阳区', '北京市朝阳区  科技路1号3栋'],
  ['朝阳区', '朝阳区  科技路1号3栋'],
])('%s', (area, text) => expect(addressText({ area, address: '科技路1号%|%3栋' })).toBe(text))
