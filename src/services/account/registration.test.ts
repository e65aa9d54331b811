/*
 * Feeds one bonus row of a chosen age and amount through the fake server.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import { getDateTimeStr } from '@/core/dates'
import * as AppCommon from '@/services/AppCommon'
import { fakeServer } from '@/testing/fakeServer'

// 100 and 121 seconds lie on either side of two minutes; a fresh row of 0 yuan is no reward.
test.each([
  [100, 5, true],
  [121, 5, false],
  [10, 0, false],
])('a reward of %i seconds ago over %i yuan is news: %s', async (seconds, money, isRewarded) => {
  const createDate = getDateTimeStr(new Date(Date.now() - seconds * 1000), '-', true)
  fakeServer.reply = () => ({ body: { rspCode: 0, data: [{ createDate, money }] } })
  expect(await ask(AppCommon.dowithUserRegister, 5)).toEqual({ data: isRewarded })
})
