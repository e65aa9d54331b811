/*
 * Follows the place that shops are listed for through one store, each step building on the one
 * before.
 */
import { expect, test } from 'vitest'
import { getLTDescribeShopList } from './ordering'
import { store } from './store'

test('shops are listed for the chosen place, else for where the user is', () => {
  expect(getLTDescribeShopList()).toBe('请选择定位')
  store.toggleCurLocationInfo({ lng: 113.9, lat: 22.5, city: '深圳市', addr: '海岸城' })
  expect(getLTDescribeShopList()).toBe('海岸城')
  // The location stays set: a chosen place with an id above 0 goes before it.
  store.toggleCurSelDeliveryInfo({ id: 3, name: '公司', lng: 114, lat: 22.6 })
  expect(getLTDescribeShopList()).toBe('公司')
})
