/*
 * Runs `addressOf` on one full place with a few fields changed in each row. A province gives way
 * to the city whenever it contains the city's name, and an empty name is contained in every text,
 * so that row loses its province as well.
 */
import { expect, test } from 'vitest'
import { addressOf } from './address'

const place = {
  name: '海岸城购物中心',
  address: '文心五路33号',
  pname: '广东省',
  cityname: '深圳市',
  adname: '南山区',
  adcode: '440305',
  location: { lng: 113.9364, lat: 22.5173 },
}

test.each([
  ['a city belongs to its province', {}, { province: '广东省', city: '深圳市' }],
  ['a municipality is its own province', { pname: '北京市', cityname: '北京市' }, { province: '北京市', city: '北京市' }],
  ['a place without a city has no province either', { cityname: '' }, { province: '', city: '' }],
])('%s', (_, change, expected) => expect(addressOf({ ...place, ...change })).toMatchObject(expected))
