import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import { getCommonGWCommanderRank } from '../commander/commanderLevels'
import { getCommonRuleList } from './rules'

const texts = (...rules: [type: number | string, companyId?: number][]) =>
  rules.map(([type, companyId = -7]) => ({ type, companyId, content: `${type}` }))
const answers = (data: unknown) => (fakeServer.reply = () => ({ body: { rspCode: 0, data } }))
const minute = 60_000

beforeEach(() => {
  fakeServer.requests.length = 0
  store.sidebar.sysRuleList = null
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-01T12:00') })
  return () => void vi.useRealTimers()
})

test.each([
  ['at once', 0, 1],
  ['after ten minutes and a bit', 10.9, 1],
  ['after eleven minutes', 11, 2],
])('the rules asked for again %s', async (_, minutes, requests) => {
  answers(texts(['17']))
  expect((await ask(getCommonRuleList)).data).toMatchObject([{ type: 17 }])
  vi.setSystemTime(Date.now() + minutes * minute)
  expect((await ask(getCommonRuleList)).data).toMatchObject([{ type: 17 }])
  expect(fakeServer.requests).toHaveLength(requests)
})

test.each([
  ['all are there', [{ type: 4 }, { type: 17, companyId: 0 }], 1],
  ['two shops have one, nobody the other', [{ type: 4 }, { type: 2 }], 2],
  ['the one of another shop', [{ type: 4, companyId: 103 }], 2],
])('of the texts that a screen wants, %s', async (_, wanted, requests) => {
  answers(texts([4, 101], [4, 102], [17]))
  await ask(getCommonRuleList)
  await ask(getCommonRuleList, wanted)
  expect(fakeServer.requests).toHaveLength(requests)
})

test('the levels of commanders are read once for all screens', async () => {
  answers([{ name: ' 团长 ', rank: '1', rebatePercentage: '5' }, {}])
  await ask(getCommonGWCommanderRank)
  const { data: levels } = await ask(getCommonGWCommanderRank)
  expect(levels).toMatchObject([{ name: '团长', gWRank: 1, gwPullNewRBPercentage: 5, gwBuyAmount: 0 }, { gWRank: 0 }])
  expect(fakeServer.requests).toHaveLength(1)
})
