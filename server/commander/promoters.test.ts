import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import { createState } from '../history'
import { usePhone } from '../testing/phone'

const [promoter, customer] = [1028846, 1031502]
const all = { size: 100, index: 1 }

test('a customer sees whose code has brought him, and the promoter what each order has brought', async () => {
  const state = createState()
  usePhone(state, customer)
  const { code } = state.promoters.find(({ userId, companyId }) => userId === promoter && companyId === 101)!
  expect(await ask(AppCommon.getRelateUserShopPubInvCode, { userId: customer, companyId: 101 })).toEqual({ data: code })
  expect(await ask(AppCommon.getRelateUserShopPubInvCode, { userId: customer, companyId: 102 })).toEqual({ data: '' })
  expect((await ask(AppCommon.getQueryShopReward, { userid: promoter, companyId: 101 }, all)).failure?.refused).toBe(true)

  usePhone(state, promoter)
  const { data: rewards } = await ask(AppCommon.getQueryShopReward, { userid: promoter, companyId: 101 }, all)
  expect(rewards!.length).toBeGreaterThan(0)
  expect(new Set(rewards!.map(({ companyName }) => companyName)).size).toBe(1)
  const { data: counted } = await ask(AppCommon.getQueryShopRewardCnt, { userid: promoter, companyId: 101 })
  expect(rewards!.reduce((sum, { money }) => sum + money, 0)).toBeCloseTo(counted!.amt)
})
