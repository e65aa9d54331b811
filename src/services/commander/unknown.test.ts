import { beforeEach, expect, test } from 'vitest'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import { fakeServer } from '@/testing/fakeServer'
import { getCaseLimit } from './gwCases'
import { getMyShopPromotionList, getUserShopPublicizeInfo } from './promotions'

beforeEach(() => store.toggleCreateGWMasterMaxCaseCnt(40))

test.each([
  ['by a refusal', { rspCode: -1, rspMsg: '没有记录', data: null }],
  ['by a yes without data', { rspCode: 0, data: null }],
])('who leads no cases and promotes no shop can begin, where the server says so %s', async (_, body) => {
  fakeServer.reply = () => ({ body })
  expect(await ask(getCaseLimit, 7)).toEqual({ data: 40 })
  expect(await getMyShopPromotionList(7)).toEqual([])
})

test('a session that has ended says nothing of it', async () => {
  fakeServer.reply = () => ({ status: 401, body: {} })
  expect((await ask(getCaseLimit, 7)).failure?.code).toBe(401)
  expect((await ask(getUserShopPublicizeInfo, { userId: 7 })).failure?.code).toBe(401)
})
