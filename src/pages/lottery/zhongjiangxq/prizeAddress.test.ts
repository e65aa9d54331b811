/*
 * Plays the way to the address book and back without opening it: `askForAddress` hands out a
 * question, and `takeAnswer` gets a query made up from it.
 */
import { expect, test, vi } from 'vitest'
import { router } from '@/core/router'
import { askForAddress, takeAnswer } from './prizeAddress'

const push = vi.spyOn(router, 'push').mockResolvedValue(undefined)
/**
 * Asks anew and gives the query that the user would take along, with the fresh question in it.
 */
async function asked() {
  await askForAddress({ id: 7, recid: 3 })
  const { query } = push.mock.lastCall![0] as { query: Record<string, string> }
  return query
}
const chosen = { lt: '1', adid: '503', adn: '%E7%8E%8B%E8%8A%B3', adm: '13800138000', add: '%E7%A7%91%E6%8A%80%E8%B7%AF' }
const addr = { name: '王芳', mobile: '13800138000', address: '科技路' }

// The first taking removes the kept question, so the same link is worth nothing afterwards.
test('the address that was chosen counts once', async () => {
  const query = { ...(await asked()), ...chosen }
  expect(takeAnswer(query)).toEqual({ addrId: 503, addr })
  expect(takeAnswer(query)).toBeUndefined()
})

test('who fetches his prize needs none', async () => {
  const answer = takeAnswer({ ...(await asked()), lt: '1', adid: '-99' })
  expect(answer).toMatchObject({ addrId: -99, addr: { address: '自提（无需收货地址）' } })
})

// Each row asks anew, so it is the change that spoils the answer and not a used question. In the
// last row pickup was the choice before and still is, which leaves nothing to store.
test.each<[string, object]>([
  ['a link', { question: undefined }],
  ['a link that guesses', { question: 'x' }],
  ['a way back without a choice', { adn: undefined, adm: undefined, add: undefined }],
  ['a way back to a prize that is picked up', { adid: '-99', addrid: '-99', adn: undefined, adm: undefined, add: undefined }],
])('%s chooses no address', async (_, change) => {
  expect(takeAnswer({ ...(await asked()), ...chosen, ...change })).toBeUndefined()
})
