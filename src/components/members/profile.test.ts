/*
 * Changes a valid form per case and compares the whole answer of profileFault, so a second
 * reported field would fail as well.
 */
import { expect, test } from 'vitest'
import { profileFault } from './profile'

const good = { id: 0, userId: 7, nickName: '林小鹿', mobile: '13800132046', sex: 0, email: '', idNumber: '', career: '', address: '' }

// A Chinese character counts for two: 30 make exactly 60, 31 make 62. An empty code is a fault,
// while undefined skips that check.
test.each([
  ['what may be left empty may', {}, '482913', undefined],
  ['a name of 30 characters is the longest', { nickName: '鹿'.repeat(30) }, '482913', undefined],
  ['one more is too long', { nickName: '鹿'.repeat(31) }, '482913', { nickName: '姓名不能超过60个字符长度！' }],
  ['blanks are no name', { nickName: ' ' }, '482913', { nickName: '姓名不能为空！' }],
  ['a number is proven before the rest counts', { email: 'lu@' }, '', { code: '验证码不能为空！' }],
  ['whom the shop edits needs no code', { email: 'lu@' }, undefined, { email: '邮箱格式不正确！' }],
  [
    'of two faults the upper field counts',
    { career: '厨'.repeat(41), address: '路'.repeat(65) },
    '1',
    { career: '职业不能超过80个字符长度！' },
  ],
])('%s', (_, change, code, fault) => expect(profileFault({ ...good, ...change }, code)).toEqual(fault))
