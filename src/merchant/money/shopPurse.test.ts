import { expect, test } from 'vitest'
import type { AccountInfo } from '@/core/store'
import { fakeServer } from '@/testing/fakeServer'
import { shopPurse } from './shopPurse'

// What counts as failed is sent again: that must not be money which is still on its way.
test.each([
  [2, 'WAIT', 'waiting'],
  [2, 'PROCESSING', 'waiting'],
  [4, 'PROCESSING', 'arrived'],
  [4, 'SUCCESS', 'arrived'],
  [4, 'FAIL', 'failed'],
])('a withdrawal of type %i that reads %s is %s', async (type, status, state) => {
  const row = { id: '1790123456789000001', type, status, money: '12.50', payNo: 'SX1' }
  fakeServer.reply = () => ({ body: { rspCode: 0, list: [row] } })
  const { data } = await shopPurse({ id: 1, companyId: 7 } as AccountInfo).look()
  expect(data).toEqual([{ id: row.id, way: type === 2 ? 'wx' : 'zfb', state, money: 12.5, partner_trade_no: 'SX1' }])
})
