import { expect, test } from 'vitest'
import { proCityList } from './letteredRegions'
import type { Region } from './regions'
import { regionsOnWay } from './regions'

const below = (...names: string[]) => regionsOnWay(names, proCityList, ({ name }, part) => name === part)

test('districts lie below their city, or right below a city state; each has its letter', () => {
  expect(below('北京市', '东城区').map(({ code }) => code)).toEqual(['110000', '110101'])
  expect(below('广东省', '广州市', '天河区')).toHaveLength(3)
  expect(below('香港特别行政区', '湾仔区')).toHaveLength(2)
  expect(below('广东省', '东莞市').at(-1)).toMatchObject({ code: '441900', children: undefined })
  expect(below('重庆市')[0].letter).toBe('Z')
  const all = (regions: readonly Region[]): readonly Region[] => regions.flatMap(region => [region, ...all(region.children ?? [])])
  const regions = all(proCityList)
  expect(regions.length).toBeGreaterThan(3500)
  expect(new Set(regions.map(({ code }) => code)).size).toBe(regions.length)
})
