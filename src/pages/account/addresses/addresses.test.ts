/*
 * Checks how stored addresses become editable forms and go back, which inputs are faulted, and how
 * edits made on two devices merge. Each case table starts from one valid address and overrides
 * only the fields its case is about, so a failing case points at that override. Faults are
 * compared whole, which also pins down which of several mistakes is told first.
 */
import { expect, test } from 'vitest'
import type { AddressRow } from '@/services/account/addressBook'
import { deliveryFault, deliveryFormOf, sentAddressOf } from './deliveryAddress'
import { inGroups } from './editing'
import { newShipAddress, shipAddressFault } from './shipAddress'

/**
 * The userId of 0 has to match the store's user in the test, since saving takes it from there and
 * not from the row.
 */
const row: AddressRow = {
  id: 7,
  userId: 0,
  postalCode: 0,
  name: '王芳',
  sex: 2,
  mobile: '+86 13800138000',
  area: '广东省,深圳市,南山区',
  areaCode: '440000,440300,440305',
  address: '文心五路33号%|%海岸城%|%3-502',
  lon: 113.9,
  lat: 22.5,
  way: '0',
}

// The columns are the case, the change to the stored row, what the form then shows, and where the
// saved row differs from the stored one. An empty last column means a lossless round trip. Plain
// text gains both separators on saving: without the three area names 科技园 is left as the place, and
// the house number stays blank.
test.each<[string, Partial<AddressRow>, object, Partial<AddressRow>]>([
  ['three parts', {}, { name: '海岸城', address: '文心五路33号', houseNumber: '3-502' }, {}],
  ['no house number', { address: '文心五路33号%|%海岸城' }, { houseNumber: '' }, { address: '文心五路33号%|%海岸城%|%' }],
  [
    'plain text',
    { address: '广东省深圳市南山区科技园' },
    { name: '科技园', address: '广东省深圳市南山区科技园' },
    { address: '广东省深圳市南山区科技园%|%科技园%|%' },
  ],
  ['half an area', { area: '广东省,深圳市' }, { province: '', city: '', area: '' }, { area: ',,' }],
  ['a municipality', { area: '北京市,北京市,朝阳区' }, { province: '北京市', city: '北京市' }, {}],
  ['an old phone without its code', { mobile: '13800138000' }, { mbAreaCode: '+86', mobile: '13800138000' }, { mobile: '+86 13800138000' }],
  ['a phone from Hong Kong', { mobile: '852 51234567' }, { mbAreaCode: '+852', mobile: '51234567' }, { mobile: '+852 51234567' }],
])('a delivery address with %s is read and saved', (_, change, read, saved) => {
  const form = deliveryFormOf({ ...row, ...change })
  expect({ ...form.place, houseNumber: form.houseNumber, mbAreaCode: form.mbAreaCode, mobile: form.mobile }).toMatchObject(read)
  // The address that is sent has no postalCode, so it is taken out before the strict comparison.
  const { postalCode, ...whole } = row
  expect(sentAddressOf(form)).toEqual({ ...whole, ...change, ...saved })
})

// The form holds 文心五路33号 as its street, so that text is cut from the house number and 3-502
// remains.
test('a house number that repeats the street loses it', () =>
  expect(sentAddressOf({ ...deliveryFormOf(row), houseNumber: '文心五路33号3-502' }).address).toBe(row.address))

// A wide character counts as two units: 30 of them make exactly 60 and pass, one more letter makes
// 61. In the last case 120 wide characters give 240 units, and street, place and separators add
// 24, which passes the limit of 255.
test.each([
  ['nothing is wrong', {}, undefined],
  ['no place', { place: undefined, name: '' }, { place: '请先选择收货地址！' }],
  ['a name of blanks', { name: ' ', mobile: '' }, { name: '联系人不能为空！' }],
  ['60 half-width units', { name: '芳'.repeat(30) }, undefined],
  ['61', { name: `${'芳'.repeat(30)}a` }, { name: '联系人不能超过60个字符长度！' }],
  ['a digit too many', { mobile: '138001380001' }, { mobile: '手机号不能超过11位！' }],
  ['a number from elsewhere', { mobile: '51234567' }, { mobile: '手机号不正确！' }],
  ['Hong Kong', { mbAreaCode: '+852', mobile: '51234567' }, undefined],
  ['Macau', { mbAreaCode: '+853', mobile: '66123456' }, undefined],
  ['Taiwan', { mbAreaCode: '+886', mobile: '0912345678' }, undefined],
  ['a mainland number abroad', { mbAreaCode: '+886' }, undefined],
  ['a number from Hong Kong in Macau', { mbAreaCode: '+853', mobile: '51234567' }, { mobile: '手机号不正确！' }],
  ['what the server would cut off', { houseNumber: '楼'.repeat(120) }, { houseNumber: '地址长度超长！' }],
])('a delivery address, %s', (_, change, fault) => expect(deliveryFault({ ...deliveryFormOf(row), ...change })).toEqual(fault))

const wrongPhone = { mobile: '请输入正确手机号或电话号码！' }
// The code is split off only at a blank, so +8613800138000 stays one piece and fits no pattern.
// The landline with 12 digits gets past the phone check and fails on its length alone.
test.each([
  ['nothing is wrong', {}, undefined],
  ['a landline', { mobile: '01012345678' }, undefined],
  ['a landline that is too long', { mobile: '075512345678' }, { mobile: '电话长度超长！' }],
  ['a code before the number', { mobile: '+86 13800138000' }, undefined],
  ['a code that belongs to it', { mobile: '+8613800138000' }, wrongPhone],
  ['Macau', { mobile: '+853 66123456' }, undefined],
  ['a bad phone and a long name', { mobile: '12800138000', name: '芳'.repeat(41) }, wrongPhone],
  ['a long name', { name: '芳'.repeat(41) }, { name: '姓名长度超长！' }],
  ['a mainland number abroad', { mobile: '+852 13800138000' }, undefined],
  ['a region without its codes', { areaCode: '' }, undefined],
  ['no region', { area: '' }, { area: '请选择地区' }],
  ['a name of signs that are not sent', { name: '🐱' }, { name: '请输入姓名' }],
  ['no street', { address: ' ' }, { address: '请输入详细地址' }],
])('an address for parcels, %s', (_, change, fault) =>
  expect(shipAddressFault({ ...newShipAddress(), name: '王芳', mobile: '13800138000', address: '3-502', ...change })).toEqual(fault),
)

test('two phones change one address: neither undoes what the other has done, and no house number gets into another street', () => {
  const before = { street: '文心五路33号', house: '3-502', name: '王芳' }
  const over = inGroups<typeof before>(['street', 'house'], ['name'])
  const moved = { ...before, street: '深南大道1号', house: '12' }
  // Only the name differs from before, so the street and house number saved meanwhile by the other
  // phone stay.
  expect(over(moved, { ...before, name: '王小芳' }, before)).toEqual({ ...moved, name: '王小芳' })
  // The house number was changed here, so its street comes along: 3-503 goes back to 文心五路33号 and
  // not to 深南大道1号.
  expect(over(moved, { ...before, house: '3-503' }, before)).toEqual({ ...before, house: '3-503' })
})
