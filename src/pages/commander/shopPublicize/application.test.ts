/*
 * Checks which fault an application gets and when a code may be sent. Each case changes a copy of
 * one faultless application, so the fault comes from the change alone.
 */
import { expect, test } from 'vitest'
import { applicationFault, codeFault } from './application'

/**
 * Position 0 is a real choice; -1 means that none is made.
 */
const good = { userId: 5, companyId: 101, companyName: '茶铺', name: '王芳', phone: '13800138000', position: 0, validCode: '123456' }

test.each([
  ['a shop assistant may apply', {}, undefined],
  ['50 Latin letters are a name', { name: 'a'.repeat(50) }, undefined],
  ['so are 25 characters, but not 26', { name: '王'.repeat(26) }, { name: '真实姓名不能超过50个字符长度！' }],
  ['a landline has room for its area code only without the hyphen', { phone: '0755-1234567' }, { phone: '手机号码不能超过11位！' }],
  ['of several faults the upper one counts', { phone: '12', position: -1, validCode: ' ' }, { phone: '手机号码不正确！' }],
  ['without a shop nothing else matters', { companyId: 0, name: '' }, { companyId: '请先扫门店二维码进行绑定！' }],
  ['the position is asked for last', { position: -1 }, { position: '请选择职位！' }],
])('%s', (_, change, fault) => expect(applicationFault({ ...good, ...change })).toEqual(fault))

test('a code is sent before there is a name', () => {
  // Neither the name nor the position holds up the code: codeFault looks at the shop first, then
  // the phone.
  expect(codeFault({ ...good, name: '', position: -1 })).toBeUndefined()
  expect(codeFault({ ...good, companyId: 0, phone: '' })).toBe('请先扫门店二维码进行绑定！')
})
