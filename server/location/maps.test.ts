// @vitest-environment node
import { expect, test } from 'vitest'
import type { Point } from '@/platform/geolocation'
import type { Address, MapSearchPlace } from '@/platform/mapService'
import { questions } from './maps'
import { createState } from '../history'

const state = createState()
/**
 * Calls the question directly, without a request, so numbers arrive as numbers here and not as the
 * strings of a query.
 */
const ask = <Answer>(question: string, asked: object) => questions[question](asked as Record<string, string>, state) as Answer

test.each(['深圳市', '成都市', '喀什地区'])('what is found in %s has the address of the spot where it stands', city => {
  const [center] = ask<Point[]>('point', { name: city })
  const places = ask<MapSearchPlace[]>('places', { word: '公', ...center, radius: 2000, size: 20 })
  // Without this an empty answer would pass, as the loop would check nothing.
  expect(places.length).toBeGreaterThan(3)
  for (const { address, cityname, adcode, location } of places) {
    const { parts, ...spot } = ask<Address>('address', location)
    // The last two parts are street and number, which together must equal the address given by the
    // search.
    expect({ address: parts.slice(-2).join(''), cityname: spot.city, adcode: spot.adcode }).toEqual({ address, cityname, adcode })
  }
})
