/*
 * Runs two older operations against a fake server and looks at what was sent: which fields come
 * before the signature, which after it, and which in the body.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { getTGCommissionInfo, insertAddress } from './legacyApi'

test('a new address is signed by its plain values and follows the signature whole', async () => {
  const row = {
    userId: 7,
    name: '王&芳',
    mobile: '13800138000',
    area: '广东省,深圳市',
    areaCode: '44,4403',
    address: '科技路#1',
    postalCode: '',
  }
  await insertAddress({ ...row, selected: 1, way: 0, xcxAppId: '' })
  const [signed, rest] = fakeServer.requests[0].raw.split(/&sign=\w{32}&/)
  // The `&` in the name and the `#` in the address must be percent-encoded, or they would cut the
  // query short.
  expect(signed).toMatch(/&userId=7&name=%E7%8E%8B%26%E8%8A%B3&.*&address=.*%231&appId=1&timestamp=\d+$/)
  expect(Object.fromEntries(new URLSearchParams(rest))).toMatchObject({ ...row, userId: '7', selected: '1' })
})

test('a question leaves the record of its caller alone', async () => {
  const filters = { userId: 7, status: '0' }
  await getTGCommissionInfo(filters)
  expect(filters).toEqual({ userId: 7, status: '0' })
  // The `userId` goes into the signed part, so only the status is left for the body.
  expect(JSON.parse(String(fakeServer.requests.at(-1)?.body))).toEqual({ params: { status: '0' } })
})
