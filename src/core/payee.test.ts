/*
 * Checks which payee the store holds after the server has answered, or could not be reached.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { getPayMainObjID } from './payee'
import { store } from './store'

test.each([
  ['what the server says', { body: { rspCode: 0, data: { soruceId: '88' } } }, 88],
  ['nothing when it is not reached, so that the page can try again', new Error(), 0],
])('whom payments go to is %s', async (_, reply, expected) => {
  // The store outlives a row: without this the 88 of the first would still stand in the second.
  store.togglePayMainObjId(0)
  fakeServer.reply = () => reply
  await getPayMainObjID()
  expect(store.sidebar.payMainObjId).toBe(expected)
})
