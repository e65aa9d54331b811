import * as AppCommon from '@/services/AppCommon'
import { expect, test } from 'vitest'
import { applyShopDistance } from './shopRows'

test('a shop says how far it is: from the user, else as the server knows it', () => {
  const shop = {
    id: 1,
    latitude: 22.56,
    longitude: 113.95,
    distance: 0.86,
    lable: ' 可停车,,深夜营业',
    goods: [{ photos: 'http://a/1.png,http://a/2.png' }],
  }
  const distanceFrom = (place?: { lat: number; lng: number }) =>
    applyShopDistance([{ ...AppCommon.companyOf(shop), goods: shop.goods }], place)[0].distance
  expect(distanceFrom({ lat: 22.54, lng: 113.95 })).toBe('2.2Km')
  expect(distanceFrom()).toBe('860m')
  expect(applyShopDistance([AppCommon.companyOf({ id: 2 })])[0]).toMatchObject({ distance: '', lable: [], goods: [] })
  expect(applyShopDistance([{ ...AppCommon.companyOf(shop), goods: shop.goods }])[0]).toMatchObject({
    lable: ['可停车', '深夜营业'],
    goods: [{ photos: ['http://a/1.png', 'http://a/2.png'] }],
  })
})
