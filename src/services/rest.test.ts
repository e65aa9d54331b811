import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { restCall, wholeBody } from '@/core/answer'
import * as AppCommon from './AppCommon'

beforeEach(() => void (fakeServer.requests.length = 0))

const removeThing = restCall('removeThing', { path: 'thing/delete', label: '', method: 'POST', answer: wholeBody<object>() })

test.each([
  [
    'a page of a list',
    () => AppCommon.getMbrInfoList('&memberId=5', 10000, 1),
    'spell/memberCompany/list?memberId=5&pageSize=10000&pageIndex=1',
  ],
  [
    'a typed word',
    () => AppCommon.getPointProductList({ kw: '茶&酒' }, 50, 2),
    'spell/viporder/productlist?kw=%E8%8C%B6%26%E9%85%92&pSize=50&pIndex=2',
  ],
  ['a card in any state', () => AppCommon.getMbrInfoSingle(5, 7, -1), 'spell/memberCompany/selectOne?companyId=5&memberId=7'],
  ['a card in use', () => AppCommon.getMbrInfoSingle(5, 7, 0), 'spell/memberCompany/selectOne?companyId=5&memberId=7&delflag=0'],
  ['a POST with parameters', () => removeThing(null, '&id=3', 0), 'spell/thing/delete?id=3'],
])('%s has the address that the server knows', async (_, ask, address) => {
  await ask()
  expect(fakeServer.requests.map(({ raw }) => raw)).toEqual([address])
})
