/*
 * Checks which single fault staffFault reports when a good record is changed in one or two fields,
 * and that isComplete asks for a rank.
 */
import { expect, test } from 'vitest'
import { isComplete, newStaff, staffFault } from './staff'

const good = { ...newStaff(101), staffName: '何俊杰', staffPhone: '13800130126', staffRankId: 2 }

// Lengths count in half-width units: 32 Chinese characters make 64 and pass, 33 make 66. In the
// last row the phone '1' is wrong too, but the card of 19 characters is reported, since form is
// checked after every length.
test.each([
  ['32 characters are the longest name', { staffName: '杰'.repeat(32) }, undefined],
  ['one more is too long', { staffName: '杰'.repeat(33) }, { staffName: '姓名不能超过64个字符长度！' }],
  ['a number with its country is too long', { staffPhone: '+8613800130126' }, { staffPhone: '手机号不能超过11位！' }],
  ['nobody is called at a landline', { staffPhone: '075526001234' }, { staffPhone: '手机号不能超过11位！' }],
  ['a mobile begins otherwise', { staffPhone: '12800130126' }, { staffPhone: '手机号不正确！' }],
  ['lengths come first', { staffPhone: '1', staffCard: '1'.repeat(19) }, { staffCard: '身份证号不能超过18位！' }],
])('%s', (_, change, fault) => expect(staffFault({ ...good, ...change })).toEqual(fault))

test('without a rank nobody is saved', () => {
  expect(isComplete(good)).toBe(true)
  expect(isComplete({ ...good, staffRankId: 0 })).toBe(false)
})
