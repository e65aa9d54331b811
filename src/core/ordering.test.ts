import { afterEach, expect, test, vi } from 'vitest'
import { checkTAWBussinessStat, getLTDescribeShopList } from './ordering'
import { store } from './store'

afterEach(() => void vi.useRealTimers())

test.each([
  ['closed for good', 0, 2, '08:00 - 23:00', 1, 1, '店铺已关闭，暂时不能下单，请稍后再试！'],
  ['open', 1, 0, '08:00 - 23:00', 1, 1, ''],
  ['without delivery', 1, 0, '08:00 - 23:00', 1, 0, '外卖暂停营业,暂时不能下单,请稍后再试！'],
  ['without delivery, for a guest at the table', 0, 0, '08:00 - 23:00', 0, 0, ''],
  ['asleep', 1, 0, '17:00 - 23:00', 1, 1, '店铺已打烊，请在营业时间范围内下单，谢谢！'],
])('a shop that is %s', (_, kind, business, hours, takeOut, takeAway, msg) => {
  vi.useFakeTimers({ now: new Date('2026-05-01T12:00') })
  expect(checkTAWBussinessStat(kind, business, hours, takeOut, takeAway)).toEqual({ result: msg !== '', msg })
})

test('shops are listed for the chosen place, else for where the user is', () => {
  expect(getLTDescribeShopList()).toBe('请选择定位')
  store.toggleCurLocationInfo({ lng: 113.9, lat: 22.5, city: '深圳市', addr: '海岸城' })
  expect(getLTDescribeShopList()).toBe('海岸城')
  store.toggleCurSelDeliveryInfo({ id: 3, name: '公司', lng: 114, lat: 22.6 })
  expect(getLTDescribeShopList()).toBe('公司')
})
