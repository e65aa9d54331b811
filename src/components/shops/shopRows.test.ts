/*
 * Checks how shop rows are made ready to be shown, and that ids match whether they are text or
 * numbers.
 */
import * as AppCommon from '@/services/AppCommon'
import { expect, test } from 'vitest'
import { applyShopDistance, moveToFrontByKey, uniqueByNumberKey } from './shopRows'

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
  // 0.02 degrees of latitude are about 2.2 km. Without a place the server's 0.86 km is taken,
  // times 1000 for metres.
  expect(distanceFrom({ lat: 22.54, lng: 113.95 })).toBe('2.2Km')
  expect(distanceFrom()).toBe('860m')
  expect(applyShopDistance([AppCommon.companyOf({ id: 2 })])[0]).toMatchObject({ distance: '', lable: [], goods: [] })
  expect(applyShopDistance([{ ...AppCommon.companyOf(shop), goods: shop.goods }])[0]).toMatchObject({
    lable: ['可停车', '深夜营业'],
    goods: [{ photos: ['http://a/1.png', 'http://a/2.png'] }],
  })
})

test('ids are the same as text and as number', () => {
  const list = [{ id: 3 }, { id: 5 }, { id: 7 }]
  // The list is changed in place, so the very same array must come back, with the other rows in
  // their old order.
  expect(moveToFrontByKey(list, 'id', '7')).toBe(list)
  expect(list).toEqual([{ id: 7 }, { id: 3 }, { id: 5 }])
  expect(uniqueByNumberKey([{ id: '1' }, { id: 1 }, { id: 2 }], 'id')).toEqual([{ id: '1' }, { id: 2 }])
})
