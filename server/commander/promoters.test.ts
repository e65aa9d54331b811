/*
 * Tries the promoter's side and the customer's side, through the operations that the app asks and
 * by direct calls of rewardPromoter and giveBack. Each test makes its own state and finds its
 * promoter in the sample rows, so none depends on what another has booked. usePhone says which
 * user asks, and has to be called again before the other one's questions.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import { offers } from '../groupbuy/offers'
import { createState } from '../history'
import { giveBack } from '../wallet/payBack'
import { keep, lineOf } from '../order/orders'
import { usePhone } from '../testing/phone'
import { balanceOf } from '../wallet/ledger'
import { rewardPromoter } from './promoters'

const [promoter, customer] = [1028846, 1031502]
const all = { size: 100, index: 1 }

test('a customer sees whose code has brought him, and the promoter what each order has brought', async () => {
  const state = createState()
  usePhone(state, customer)
  const { code } = state.promoters.find(({ userId, companyId }) => userId === promoter && companyId === 101)!
  expect(await ask(AppCommon.getRelateUserShopPubInvCode, { userId: customer, companyId: 101 })).toEqual({ data: code })
  expect(await ask(AppCommon.getRelateUserShopPubInvCode, { userId: customer, companyId: 102 })).toEqual({ data: '' })
  // The customer is still the one who asks here, so the owner check on userid refuses him the
  // promoter's list.
  expect((await ask(AppCommon.getQueryShopReward, { userid: promoter, companyId: 101 }, all)).failure?.refused).toBe(true)

  usePhone(state, promoter)
  const { data: rewards } = await ask(AppCommon.getQueryShopReward, { userid: promoter, companyId: 101 }, all)
  expect(rewards!.length).toBeGreaterThan(0)
  expect(new Set(rewards!.map(({ companyName }) => companyName)).size).toBe(1)
  const { data: counted } = await ask(AppCommon.getQueryShopRewardCnt, { userid: promoter, companyId: 101 })
  // List and count both go by the shop that the promoter is bound to, so their sums agree.
  // toBeCloseTo allows for float errors from adding money here.
  expect(rewards!.reduce((sum, { money }) => sum + money, 0)).toBeCloseTo(counted!.amt)
})

test('a promoter gives his reward back once all of the payment was paid back', () => {
  const state = createState()
  const { code: sourceId } = state.promoters.find(({ userId, companyId }) => userId === promoter && companyId === 101)!
  const dish = offers(state).find(({ companyId }) => companyId === 101)!
  const order = (payNo?: string) => {
    // With a payNo given the order joins that payment; without one the spread adds nothing.
    const terms = { userId: customer, companyId: 101, sourceId, status: 1, pay: '1', payamount: 20, ...(payNo && { payNo }) }
    return keep({ ...terms, lines: [lineOf(dish, 2, 10)] }, state, new Date())
  }
  const balance = () => balanceOf('purse', { userId: promoter }, state)
  const before = balance()
  const first = order()
  const second = Object.assign(order(first.payNo), { sourceId: '' })
  // At a table the guest who has ordered last may know no promoter.
  rewardPromoter([second, first], state)
  const rewarded = balance()
  expect(rewarded).toBeGreaterThan(before)
  // The first order goes back in one call with 2, the second in two calls with 1 each. The purse
  // keeps the reward through the first two calls, because an order of the same payment isn't fully
  // refunded yet.
  const after = [first, second, second].map((back, at) => {
    giveBack(back, at ? 1 : 2, state, new Date())
    return balance()
  })
  expect(after).toEqual([rewarded, rewarded, before])
})

test('who promotes every shop sees what he has earned anywhere beside the shop that he is bound to', async () => {
  const state = createState()
  const staff = state.promoters.find(({ promo_code }) => promo_code === 1)!
  const [userId, home] = [staff.userId, staff.companyId]
  // Without the sample rewards the figures below come from this one order alone.
  state.rewards = []
  const dish = offers(state).find(({ companyId }) => companyId === 102)!
  const terms = { userId: customer, companyId: 102, sourceId: staff.code, status: 1, pay: '1', payamount: 20 }
  rewardPromoter([keep({ ...terms, lines: [lineOf(dish, 1, 20)] }, state, new Date())], state)

  usePhone(state, userId)
  const { data: figures } = await ask(AppCommon.getQueryShopRewardCnt, { userid: userId, companyId: home })
  expect(figures).toMatchObject({ cnt: 1, tday: 0.6, amt: 0.6 })
  const { data: records } = await ask(AppCommon.getPublicizeRewardList, { userId, companyId: home, pIndex: 1, pSize: 10 })
  // The row names the shop of the purchase, 102, though the question was about the home shop.
  expect(records).toMatchObject([{ companyName: '半山茶铺', promoCode: 1, money: 0.6 }])
})
