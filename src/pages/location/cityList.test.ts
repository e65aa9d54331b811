/*
 * Checks the search by beginning and the grouping by letter against the real table, and also the
 * table itself, so a mistyped line shows up here.
 */
import { expect, test } from 'vitest'
import { associativeSearch, getCityListSortedByInitialLetter } from './cityList'
import { cityTable, provinceTable } from './cityTable'

// Matches come in table order. A mixed text such as `北j` isn't purely Chinese, so it is compared
// with the pinyin and finds nothing.
test.each([
  ['北', '北京市 北海市'],
  ['BEI', '北京市 北海市'],
  ['北京市', '北京市'],
  ['长', '长治市 长春市 长沙市'],
  ['su', '绥化市 苏州市 宿迁市 宿州市 随州市 遂宁市'],
  ['zhou', '舟山市 周口市'],
  ['xian', '襄樊市 咸宁市 湘潭市 湘西土家族苗族自治州 西安市 咸阳市'],
  ['lv', '吕梁市'],
  ['北京市区', ''],
  ['北j', ''],
  [' ', ''],
  ['', ''],
])('"%s" finds the cities that begin so: %s', (text, found) => {
  expect(
    associativeSearch(text)
      .map(({ city }) => city)
      .join(' '),
  ).toBe(found)
})

test('every city stands once, below its letter, in a province that is known', () => {
  const sizes = getCityListSortedByInitialLetter().map(({ initial, cityInfo }) => `${initial}${cityInfo.length}`)
  // These sizes change with every city added or removed.
  expect(sizes.join(' ')).toBe('A10 B19 C20 D14 E3 F7 G11 H35 J21 K5 L28 M6 N12 P8 Q13 R2 S28 T15 W14 X20 Y25 Z21')
  // Names and codes share one set, so a single duplicate of either makes it smaller than 674.
  expect(new Set(cityTable.flatMap(({ city, code }) => [city, code])).size).toBe(2 * 337)
  const provinces = new Set(provinceTable.map(({ code }) => code))
  expect(cityTable.filter(({ provincecode }) => !provinces.has(provincecode))).toEqual([])
})
