import { expect, test } from 'vitest'
import { kept } from '@/core/storage'
import { mapState, store } from '@/core/store'
import { getLocationCityOrSelectCity, getLocationDistance } from './screenHelpers'

test.each([
  ['the same place', [22.54, 113.95, 22.54, 113.95], '0m'],
  ['metres', [22.54, 113.95, '22.5484', '113.95'], '935m'],
  ['more than a kilometre', [22.54, 113.95, 22.56, 113.95], '2.2Km'],
  ['no place', ['', '', 22.56, 113.95], ''],
] as const)('distance: %s', (_, [lat1, lng1, lat2, lng2], text) => expect(getLocationDistance(lat1, lng1, lat2, lng2)).toBe(text))

test('shops are looked for in the city where the user is, unless he has chosen one', () => {
  store.toggleSelDistrictInfo({ city: '厦门市' })
  kept.city.write({ city: '厦门市' })
  expect(getLocationCityOrSelectCity()).toEqual({ city: '厦门市' })
  mapState.setLoctionCity({ city: '广州市' })
  expect(getLocationCityOrSelectCity()).toEqual({ city: '广州市' })
  kept.city.write({ city: '厦门市', isChosen: true })
  expect(getLocationCityOrSelectCity()).toEqual({ city: '厦门市' })
})
