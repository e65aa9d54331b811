/*
 * Pins the exact addresses and the body that operations send, as the fake server received them.
 * Its shared list of requests is emptied before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import * as AppCommon from './AppCommon'
import * as MerchantApi from './merchant/MerchantApi'

beforeEach(() => void (fakeServer.requests.length = 0))

// The paging words differ by operation: `pageSize` and `pageIndex` for one list, `pSize` and
// `pIndex` for another. The `&` in a typed word must arrive as `%26`, or it would start a new
// parameter.
test.each([
  [
    'a page of a list',
    () => ask(AppCommon.getMbrInfoList, { memberId: 5 }, { size: 10000, index: 1 }),
    'spell/memberCompany/list?memberId=5&pageSize=10000&pageIndex=1',
  ],
  [
    'a typed word',
    () => ask(AppCommon.getPointProductList, { kw: '茶&酒' }, { size: 50, index: 2 }),
    'spell/viporder/productlist?kw=%E8%8C%B6%26%E9%85%92&pSize=50&pIndex=2',
  ],
  ['an id in the path', () => ask(AppCommon.getPointOrder, { id: 3 }), 'spell/viporder/3'],
  [
    'a POST with parameters',
    () => ask(AppCommon.generateFriendPoster, { companyId: 57, money: 12.5 }),
    'spell/poster/friends/generate?companyId=57&money=12.5',
  ],
])('%s has the address that the server knows', async (_, question, address) => {
  await question()
  // Comparing the whole list also fails a question that is sent twice or not at all.
  expect(fakeServer.requests.map(({ raw }) => raw)).toEqual([address])
})

test('a record takes the page of a list along', async () => {
  await ask(MerchantApi.getFundDayBillDetail, { accountType: 4, companyId: 7 }, { size: 20, index: 3 })
  // Here index 3 travels inside the record, as `pageNo`.
  expect(JSON.parse(String(fakeServer.requests[0].body))).toEqual({ accountType: 4, companyId: 7, pageSize: 20, pageNo: 3 })
})
