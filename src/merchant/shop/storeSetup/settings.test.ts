/*
 * Takes a shop's record through its whole round: read by settingsOf, merged by settingsOver,
 * checked by settingsFault and turned back into rows. The tests hold that a record nobody changed
 * returns with the same values, that blanks get their places in the form, and that only the first
 * fault is told.
 */
import { expect, test } from 'vitest'
import { detailsRowOf } from '../shopRecord'
import { ownSettings, settingsFault, settingsOf, settingsOver, shopRowOf } from './settings'

/**
 * Five labels are given on purpose: three fill the form's fields, and the last two must survive in
 * otherLabels.
 */
const companyMsg = {
  id: 101,
  state: 1,
  companyLogo: '/logo.png',
  photos: '/a.png,/film.mp4',
  companyName: '巷口老火锅',
  businessTime: '18:00 - 02:00',
  companyPhone: '0755-26001001',
  leadingTel: '13800137001',
  lable: '鲜切牛肉,可停车,深夜营业,有包间,可外带',
  companyProfile: '牛油锅底每天现炒',
  refundPhone: '13900000000',
  wxWithdrawClientUserId: 'openid',
}
const companyMsgInfo = { id: 7, code: '9144', subjectType: '0', cardPositive: '/front.png', cardBack: '/back.png', other: '/other.pdf' }
/**
 * Reads anew on each call, so no test sees another's changes. The id 101 is above 0, so the result
 * is not null.
 */
const read = () => settingsOf({ companyMsg, companyMsgInfo, guser: {} })!

test('what was not changed goes back as it came; what takes a code does not go', () => {
  const { refundPhone: _phone, wxWithdrawClientUserId: _wechat, ...kept } = companyMsg
  const row = shopRowOf(ownSettings(read()).shop)
  // Extra fields are allowed here, such as the setupTime that profileOf adds, hence the separate
  // look for the two that must be absent.
  expect(row).toMatchObject(kept)
  for (const field of ['refundPhone', 'wxWithdrawClientUserId']) expect(row).not.toHaveProperty(field)
  // The text '0' comes back as the number 0. It must not turn into 1, which is for a record
  // without a subjectType.
  expect(detailsRowOf(read().details)).toMatchObject({ ...companyMsgInfo, subjectType: 0 })
})

test('a shop without hours, labels or details has room for them', () => {
  const { shop, details } = settingsOf({ companyMsg: { id: 101, businessTime: ' - ' }, companyMsgInfo: {}, guser: {} })!
  expect([shop.hours, shop.labels, details.subjectType]).toEqual([['', ''], ['', '', ''], 1])
  // Blank labels are dropped before joining, so no stray commas are saved, while two empty hours
  // still join to ' - '.
  expect(shopRowOf({ ...shop, labels: ['', '可停车', ''] })).toMatchObject({ businessTime: ' - ', lable: '可停车', setupTime: '' })
  expect(settingsOf({ companyMsg: {}, companyMsgInfo, guser: {} })).toBeNull()
})

test('two phones that move the shop make no region that there is not', () => {
  const at = (province: string, city: string, area: string, companySite = '') => {
    const { shop, details } = read()
    return { shop: { ...shop, province, city, area, companySite }, details }
  }
  const before = at('广东省', '深圳市', '南山区')
  const elsewhere = at('湖南省', '长沙市', '岳麓区', '科技路1号')
  // Only the city and area differ between mine and before. Merged field by field, 广州市 would land
  // in 湖南省, so the region is taken whole from mine. The address was not touched here, so the newer
  // 科技路1号 stays.
  expect(settingsOver(elsewhere, at('广东省', '广州市', '荔湾区'), before)).toEqual(at('广东省', '广州市', '荔湾区', '科技路1号'))
  // With nothing changed on this phone, the region of the newer record wins.
  expect(settingsOver(elsewhere, before, before)).toEqual(elsewhere)
})

// The sizes sit just past the limits: 101 characters are 202 units against 200, and 126 are 252
// against 250. The phone 07555-260010 has 12 characters of the 13 allowed, so it fails by its form
// alone.
test.each([
  ['a good one has no fault', {}, {}, undefined],
  ['the upper field counts', { companyName: ' ', leading: '郑'.repeat(101) }, {}, { companyName: '商家名称不能为空！' }],
  ['a label behind the third doesn’t count', { labels: ['', ' ', ''] }, {}, { labels: '商家标签不能为空！' }],
  ['a shop needs no phone', { companyPhone: '' }, {}, undefined],
  ['an area code has four digits at most', { companyPhone: '07555-260010' }, {}, { companyPhone: '商户电话不正确！' }],
  ['what can’t be changed here is said too', { leadingTel: '' }, {}, { leadingTel: '商户绑定手机号不能为空！' }],
  ['papers come last', { companySite: '路'.repeat(126) }, { cardBack: '' }, { companySite: '详细地址不能超过250个字符长度！' }],
  ['both sides of the card are needed', {}, { cardBack: '' }, { cardBack: '身份证反面照不能为空！' }],
])('%s', (_, shop, details, fault) => {
  const settings = read()
  expect(settingsFault({ shop: { ...settings.shop, ...shop }, details: { ...settings.details, ...details } }, 'xiangkou')).toEqual(fault)
})
