import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { getCurShopMbrInfo } from './memberCard'

const card = { companyId: 5, memberId: 7, balance: 12345, points: '20', memberLevelId: 3 }
const level = { levelName: '银卡', requiredAmount: 50000, discount: 95 }

test('a card comes with its level, and with the balance of now', async () => {
  let balance = 12345
  fakeServer.reply = address => ({ body: { code: 0, data: address.includes('member/level/') ? level : { ...card, balance } } })
  const leveInfo = { levelName: '银卡', requiredAmount: 500, discount: 9.5 }
  expect(await getCurShopMbrInfo(5, 7)).toMatchObject({ balance: 123.45, points: 20, leveInfo })
  balance = 0
  expect(await getCurShopMbrInfo(5, 7)).toMatchObject({ balance: 0, leveInfo })
})

test('a card whose level does not come is shown all the same', async () => {
  fakeServer.reply = address => (address.includes('member/level/') ? new Error() : { body: { code: 0, data: card } })
  expect(await getCurShopMbrInfo(5, 7)).toMatchObject({ balance: 123.45, leveInfo: null })
})
