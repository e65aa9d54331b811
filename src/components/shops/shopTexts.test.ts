/*
 * Checks that siteText adds only the regions an address does not name. 广东 and 深圳 count as named
 * even without 省 and 市.
 */
import { expect, test } from 'vitest'
import { siteText } from './shopTexts'

const regions = { province: '广东省', city: '深圳市', area: '南山区' }
test.each([
  ['科技园路1号', '广东省深圳市南山区 科技园路1号'],
  ['深圳市南山区科技园路1号', '广东省 深圳市南山区科技园路1号'],
  ['广东深圳南山区科技园路1号', '广东深圳南山区科技园路1号'],
  ['', '广东省深圳市南山区'],
])('the regions that an address leaves out: %s', (companySite, text) => expect(siteText({ ...regions, companySite })).toBe(text))

test('a city that is its own province is named once', () =>
  expect(siteText({ province: '北京市', city: '北京市', area: '', companySite: '长安街1号' })).toBe('北京市 长安街1号'))
