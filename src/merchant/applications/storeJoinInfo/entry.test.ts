/*
 * Follows an application for a shop from the stored record to the form and back, without a server.
 * entryOf and newEntry make the entry, entryFaults judges it together with the password, and
 * recordOf turns both into what is sent. The last test covers the choice of a line of business.
 */
import { expect, test } from 'vitest'
import { encryptByMD5 } from '@/core/signing'
import { firstFault } from '@/merchant/shop/shopRecord'
import type { CompanyType } from '@/services/shops/shop'
import { entryFaults, entryOf, industriesOf, newEntry, recordOf, typeidsOf } from './entry'

const stored = {
  companyMsg: {
    id: 120,
    typeids: '12,3',
    companyName: '小鹿手作甜品',
    companyLogo: '/logo.png',
    companyPhone: '0755-26001234',
    province: '广东省',
    companySite: '海上世界广场',
    leading: '林小鹿',
    leadingTel: '13800132046',
    businessTime: '22:00 - 02:00',
    lable: '现做,低糖,可外带,有包间,可停车',
    companyProfile: '每天现做',
    setupTime: '2026-11-03',
  },
  companyMsgInfo: {
    id: 7,
    code: '92440300MA5H',
    license: '/a.png',
    hygienic_license: '/b.png',
    cardPositive: '/c.png',
    cardBack: '/d.png',
  },
  guser: { id: 9, username: 'xiaolu', password: 'digest' },
}
/**
 * Nothing typed and a digest at hand: the password isn't checked, and the digest is sent back as
 * it is.
 */
const unchanged = { typed: '', again: '', stored: 'digest' }
/**
 * Passing undefined for `again` repeats `typed`, so a case can give a stored digest without typing
 * the password twice.
 */
const typed = (typed: string, again = typed, stored = '') => ({ typed, again, stored })

test('what was not mended goes back as it came, to be looked through anew', () => {
  const { companyMsg, companyMsgInfo, guser } = recordOf(entryOf(stored), unchanged)
  expect({ companyMsg, companyMsgInfo, guser }).toMatchObject(stored)
  // The id 120 marks it as sent before, which sets the state to 0. `photos` is gathered from the
  // shop photos in the details, and there are none here.
  expect(companyMsg).toMatchObject({ state: 0, photos: '' })
})

test('a new application says nothing of its state, and no password travels as it was typed', () => {
  const entry = newEntry()
  entry.details.cashier_desktop_url = '/desk.png'
  const { companyMsg, guser } = recordOf(entry, typed('sweet123'))
  // `photos` is derived from the details, so setting the one picture there is enough.
  expect(companyMsg).toMatchObject({ id: 0, photos: '/desk.png' })
  expect(companyMsg).not.toHaveProperty('state')
  expect(guser.password).toBe(encryptByMD5('sweet123'))
})

// Each case lays its changes over a faultless shop and expects only the first fault. The order of
// the keys in entryFaults therefore matters: with both `typeids` and `companyName` empty, only the
// former is told.
test.each([
  ['a good one has no fault', {}, unchanged, undefined],
  ['a shop needs its line of business first', { typeids: '', companyName: '' }, unchanged, { typeids: '所属行业不能为空！' }],
  ['32 characters are a name, 33 are none', { companyName: '鹿'.repeat(33) }, unchanged, { companyName: '商家名称不能超过64个字符长度！' }],
  [
    'the length of a number counts before its form',
    { companyPhone: '0755-260012345' },
    unchanged,
    { companyPhone: '商户电话不能超过13位！' },
  ],
  ['one end of the hours is not enough', { hours: ['10:00', ''] }, unchanged, { hours: '营业时间不能为空！' }],
  ['a new one has to have a password', {}, typed(''), { typed: '商家后台登录密码不能为空！' }],
  [
    'another password is checked like the first',
    {},
    typed('sweet1234567', undefined, 'digest'),
    { typed: '密码必须为数字或字母,长度为6~11位！' },
  ],
  ['who has typed it twice differently has to look', {}, typed('sweet123', 'sweet132'), { again: '确认密码不一致！' }],
])('%s', (_, shop, password, fault) => {
  const entry = entryOf(stored)
  expect(firstFault(entryFaults({ ...entry, shop: { ...entry.shop, ...shop } }, password))).toEqual(fault)
})

test('only lines of business without others below them are offered, in the order of the tree', () => {
  const type = (id: number, parentid: number, sort: number) => ({ id, parentid, sort }) as CompanyType
  const lines = industriesOf([type(5, 0, 9), type(3, 0, 2), type(12, 3, 2), type(11, 3, 1), type(0, 0, 0)])
  expect(lines.map(typeidsOf)).toEqual(['11,3', '12,3', '5'])
})
