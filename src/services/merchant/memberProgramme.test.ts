/*
 * Sends member levels and recharge rules through their calls and compares the body that reached
 * the fake server with the units the server uses. The requests pile up in one array, which is
 * emptied before each test; the checks read the last one.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import * as AppCommon from '../AppCommon'

beforeEach(() => void (fakeServer.requests.length = 0))
const sentBody = () => JSON.parse(String(fakeServer.requests.at(-1)!.body))

/** As the server sends it, with a field that this client does not know. */
const silver = {
  memberLevelId: 7,
  companyId: 101,
  levelName: '银卡',
  upgradeType: 2,
  requiredAmount: 1999,
  preMode: 1,
  discount: 85.5,
  giftPoints: 20,
  isDefault: 0,
  dishesList: [{ dishType: 1, dishIds: ['20001'] }],
  sortOrder: 3,
}

test('a level goes back as it came, in cents and tenths, with what is not shown of it', async () => {
  fakeServer.reply = () => ({ body: { code: 0, data: silver } })
  const { data: level } = await ask(AppCommon.getMbrLevel, { levelId: 7 })
  expect(level).toMatchObject({ requiredAmount: 19.99, discount: 8.55 })
  await ask(MerchantApi.updateMemberLevel, level!)
  // 1999 became 19.99 and 85.5 became 8.55 on the way in, and `levelBody` must bring back the same
  // numbers. `sortOrder` has to survive both ways.
  expect(sentBody()).toEqual(silver)

  await ask(MerchantApi.addMemberLevel, { ...level!, memberLevelId: 0, discount: 1.1 })
  // An id of 0 means not saved yet, so `levelBody` leaves it out; `toEqual` treats undefined like
  // a missing key.
  expect(sentBody()).toEqual({ ...silver, memberLevelId: undefined, discount: 11 })
})

test('what a recharge brings is money, or an order; a row that was left empty is not sent', async () => {
  const item = { id: 0, delFlag: 0, payAmount: 100, giveAmount: 20 }
  const rule = { id: 0, companyId: 101, type: 0, lottery: 0, payIntegral: 5, consumptionIntegral: 1, delFlag: 0, takeOut: '2,0' }
  const list = [
    { ...item, type: 0 },
    { ...item, type: 1 },
    { ...item, type: 0, payAmount: 0 },
  ]
  await ask(MerchantApi.saveMemberPointRule, { ...rule, payAmount: 19.99, consumptionAmount: 0, list })
  // The rule's `id` of 0 picks `save`; one above 0 would go to `update`.
  expect(fakeServer.requests.at(-1)!.raw).toBe('spell/member/memberRule/save')
  // Both rows give 20 yuan, but with `type` 1 the 2000 cents move to `freeOrderAmount`.
  expect(sentBody()).toMatchObject({
    payAmount: 1999,
    list: [
      { payAmount: 10000, giveAmount: 2000, freeOrderAmount: 0 },
      { payAmount: 10000, giveAmount: 0, freeOrderAmount: 2000 },
    ],
  })
  expect(sentBody().list).toHaveLength(2)
})
