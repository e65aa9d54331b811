import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { getCurShopMbrInfo } from './memberCard'

const card = { companyId: 5, memberId: 7, balance: 12345, points: '20', memberLevelId: 3 }
const level = { levelName: '银卡', requiredAmount: 50000, discount: 95 }
const answers = (levelAnswer: object | Error) => {
  fakeServer.reply = address => {
    if (!address.includes('member/level/')) return { body: { code: 0, data: address.includes('companyId=5') ? card : null } }
    return levelAnswer instanceof Error ? levelAnswer : { body: levelAnswer }
  }
}

beforeEach(() => {
  fakeServer.requests.length = 0
  localStorage.clear()
})

test('a card is kept with its level, for the same person at the same shop', async () => {
  answers({ code: 0, data: level })
  const shown = { balance: 123.45, points: 20, leveInfo: { levelName: '银卡', requiredAmount: 500, discount: 9.5 } }
  expect(await getCurShopMbrInfo(5, 7)).toMatchObject(shown)
  expect(await getCurShopMbrInfo(5, 7)).toMatchObject(shown)
  expect(fakeServer.requests).toHaveLength(2)
  expect(await getCurShopMbrInfo(6, 7)).toBeNull()
})

test('a card whose level did not come is shown and not kept', async () => {
  answers(new Error())
  expect(await getCurShopMbrInfo(5, 7)).toMatchObject({ balance: 123.45, leveInfo: null })
  answers({ code: 0, data: level })
  expect(await getCurShopMbrInfo(5, 7)).toMatchObject({ leveInfo: { levelName: '银卡' } })
})
