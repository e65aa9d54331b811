/*
 * Checks the region tree built from the full table, by following names down from a province and by
 * flattening it into one list of codes.
 */
import { expect, test } from 'vitest'
import { proCityList, type RegionEntry } from './letteredRegions'
import { regionsOnWay } from './regions'

const below = (...names: string[]) => regionsOnWay(names, proCityList, ({ name }, part) => name === part)
/**
 * Puts a parent before its children, which the check for ascending codes relies on.
 */
const all = (regions: readonly RegionEntry[]): readonly RegionEntry[] => regions.flatMap(region => [region, ...all(region.children ?? [])])

test('districts lie below their city, or right below a city state; each knows its way, and how it is spelled', () => {
  expect(below('北京市', '东城区').map(({ code }) => code)).toEqual(['110000', '110101'])
  expect(below('广东省', '广州市', '天河区')).toHaveLength(3)
  expect(below('广东省', '东莞市').at(-1)).toMatchObject({ code: '441900', children: undefined })
  // 重 is spelled zhong here, so the city is filed under Z, not C.
  expect(below('重庆市')[0]).toMatchObject({ letter: 'Z', pyName: 'zhongqingshi', fullName: '重庆市' })
  expect(below('台湾省', '彰化县', '彰化市').at(-1)).toMatchObject({ fullName: '台湾省,彰化县,彰化市' })
  expect(
    below('江苏省', '苏州市')
      .at(-1)!
      .children!.map(({ name }) => name),
  ).not.toContain('苏州工业园区')
})

test('each region is there once, in the order of the codes', () => {
  const regions = all(proCityList)
  const codes = regions.map(({ code }) => code)
  // Comparing with the sorted set rules out duplicates and disorder at once.
  expect(codes).toEqual([...new Set(codes)].sort())
  expect(codes.filter(code => code.endsWith('0000'))).toHaveLength(34)
  expect(codes.length).toBeGreaterThan(3500)
  const partsOf = (name: string) => below(name)[0].children!.map(({ code }) => code)
  // Hong Kong's districts are numbered from 810101, so the eighteenth is 810118; Macao's four
  // parts end at 820104.
  expect([partsOf('台湾省').length, partsOf('香港特别行政区').at(-1), partsOf('澳门特别行政区').at(-1)]).toEqual([20, '810118', '820104'])
})
