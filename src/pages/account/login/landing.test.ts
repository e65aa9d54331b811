/*
 * Checks which user a login link yields and what the visitor is told when it yields none.
 */
import { expect, test } from 'vitest'
import { askThrough } from '@/core/question'
import { encryptByMD5 } from '@/core/signing'
import { landedUser } from './landing'

const sign = encryptByMD5('userId=5&mobile=13800138000&bid=0&timestamp=77&key=')
const link = { userId: '5', mobile: '13800138000', bid: '0', sign }

test.each([
  ['a signed link', link, 5, undefined],
  ['another user', { ...link, userId: '6' }, 0, '签名不对！'],
  ['no signature', { ...link, sign: undefined }, 0, '签名不对！'],
  ['a refusal of the server', { ...link, msg: '该微信已停用' }, 0, '该微信已停用'],
])('%s', async (_, query, userId, told) => {
  // The signature covers this timestamp, which the link lacks; it must be stored before landing.
  localStorage.setItem('wxtiem', '77')
  let message: string | undefined
  // Catches the notice, so the test can compare its text.
  askThrough(async question => Boolean((message = question)))
  expect(await landedUser(query as never)).toBe(userId)
  expect(message).toBe(told)
})
