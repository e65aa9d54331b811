import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import { getCouponList } from './coupons'

const couponsFrom = async (data: unknown) => {
  fakeServer.reply = () => ({ body: { rspCode: '0', data, cnt: 12 } })
  return (await ask(getCouponList, { userId: 5 }, { size: 5, index: 1 })).data!
}

test('coupons as the server sends them', async () => {
  const { articles, cnt } = await couponsFrom([
    {
      id: 1,
      mold: '2',
      discount: '8.50',
      name: '会员日',
      content: ' <p>全场<b>通用</b></p> ',
      applyType: '1,3',
      over_date: '2026-05-06 23:59:59',
    },
    { id: 2, mold: 1, couponMoney: '3', name: '3元券', content: '<p></p>', updateDate: '2026-05-06 10:00:00' },
    { id: 3, mold: 7 },
  ])
  expect(cnt).toBe(12)
  expect(articles).toMatchObject([
    {
      couponTypeName: '折扣券',
      discount: 8.5,
      content: '全场通用',
      applyTypeList: ['1', '3'],
      validDateStr: '2026-05-06',
      updateDateStr: '',
    },
    { couponTypeName: '抵扣券', couponMoney: 3, content: '3元券', applyTypeList: [], updateDateStr: '2026-05-06' },
    { couponTypeName: '', content: '', isUsed: 0, updateDateStr: '' },
  ])
})

test('a user without coupons', async () => expect((await couponsFrom(null)).articles).toEqual([]))
