/*
 * Counts the requests that a fake server receives, to show when the kept card is handed out again
 * and when it is read anew.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { clearCurShopMbrInfo, getCurShopMbrInfo } from './memberCard'

test('the card that was read last serves for its own shop and member alone', async () => {
  fakeServer.reply = address => {
    const [, companyId, memberId] = /companyId=(\d+)&memberId=(\d+)/.exec(address)!
    // No level is named here, so each miss costs one request and not two; 12345 cents are read as
    // 123.45.
    return { body: { code: 0, data: { companyId, memberId, balance: 12345 } } }
  }
  const read = async (companyId: number, memberId: number) => {
    const card = await getCurShopMbrInfo(companyId, memberId)
    return [card?.companyId, card?.memberId, card?.balance, fakeServer.requests.length]
  }
  expect(await read(5, 1)).toEqual([5, 1, 123.45, 1])
  expect(await read(5, 1)).toEqual([5, 1, 123.45, 1])
  expect(await read(7, 1)).toEqual([7, 1, 123.45, 2])
  expect(await read(7, 2)).toEqual([7, 2, 123.45, 3])
  clearCurShopMbrInfo()
  // Same pair as before, yet the count goes from 3 to 4, because nothing is kept any more.
  expect(await read(7, 2)).toEqual([7, 2, 123.45, 4])
})
