/*
 * Plays recharges through on fake timers, from the payment to the words that the user is told.
 * `begin` starts one, `server` holds what the next answers will say, and the toasts and calls of
 * `ended` are compared after time has passed. The composables share the list of untold recharges
 * in the storage, so several of them can follow the same recharge in one test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { kept } from '@/core/storage'
import { toast } from '@/core/toast'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { cardOf, useMemberRecharge } from './recharging'
import { useRechargeEnd } from './untold'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
vi.mock('@/core/router', async original => ({ ...(await original<object>()), readdress: vi.fn() }))

const card = { mid: 501, cid: 101 }
const offer = { id: 31, type: 0, pay_amount: 300, give_amount: 30, free_order_amount: 0 }
const result = { message: '', orderId: '', paytype: 'wx' } as const
const server = { payStatus: 0, newest: 'M1' }
const ended = vi.fn()
const told = () => vi.mocked(toast).mock.calls.map(([words]) => words)
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  vi.useFakeTimers()
  Object.assign(server, { payStatus: 0, newest: 'M1' })
  fakeServer.reply = address => {
    if (address.includes('getPayResult')) return { body: { code: 0, data: { payStatus: server.payStatus } } }
    return { body: { code: 0, data: address.includes('memberCompany/records') ? [{ orderId: server.newest }] : null } }
  }
})

/** The user chooses an offer and pays: `tradeNo` is what the server calls it, if the client learns that. */
async function begin(tradeNo?: string) {
  // `recharge` ends only when the payment pop's `open` does, so it is not awaited. The second that
  // passes lets the newest recharge be read, which becomes `last`.
  const recharging = inSetup(() => useMemberRecharge(card, ended))
  void recharging.recharge(offer)
  await pass(1)
  // Written only now, because `recharge` removes this number when it starts and `released` reads
  // it.
  if (tradeNo) kept.mbrRechgOrderId.write(tradeNo)
  recharging.released()
  return recharging
}

test('money that takes its time is told of when it comes, once', async () => {
  const { payforCompleted, isLooking, isLate } = await begin('M2')
  payforCompleted({ ...result, tag: 1 })
  expect(isLooking.value).toBe(true)
  // `expect` grants six looks about a second apart. After the sixth, `ended(false)` reports that
  // nothing is known, but the recharge stays on the list and is asked for every 3 seconds.
  await pass(60)
  expect([told(), isLooking.value, isLate.value]).toEqual([['充值状态获取超时！'], false, true])
  expect(ended.mock.calls).toEqual([[false]])

  // The user thinks of paying a second time, and leaves it.
  const again = await begin()
  // Any tag but 1 forgets only this second recharge. The first survives its start as well, since
  // it has a `tradeNo`, and 300 seconds keep it within the 20 minutes after which it would be
  // dropped.
  again.payforCompleted({ ...result, tag: -9 })
  server.payStatus = 1
  await pass(300)
  expect([told(), isLate.value]).toEqual([['充值状态获取超时！', '充值成功！'], false])
})

test('a mini program doesn’t say how the server calls a recharge: it is the next one of the card', async () => {
  await begin()
  await pass(30)
  expect(told()).toEqual([])
  // Until now the newest recharge was M1, the same as `last`, which counts as state 0. M2 differs
  // from it and counts as arrived.
  server.newest = 'M2'
  // The user waits with his code at the till.
  const { follow } = inSetup(() => useRechargeEnd(() => card, ended))
  void follow()
  await pass(30)
  // Two followers look for the same recharge, but `forget` answers true only to the one that
  // removes it, so there is one toast and one call of `ended`.
  expect([told(), ended.mock.calls]).toEqual([['充值成功！'], [[true]]])
})

test('the first recharge of a card is one also where the server refuses to list none, an old one is not', async () => {
  const { reply } = fakeServer
  let listed: object | undefined
  fakeServer.reply = (address, request) => {
    if (!address.includes('memberCompany/records')) return reply(address, request)
    return { body: listed ? { code: 0, data: [listed] } : { code: 601, msg: '暂无充值记录', data: null } }
  }
  await begin()
  // The refusal has left `last` empty, so any listed recharge would look new. This one lies more
  // than a day before `begun` and is taken for an old one.
  listed = { orderId: 'M1', createDate: '2020-01-01 12:00:00' }
  await pass(30)
  expect(told()).toEqual([])
  listed = { orderId: 'M2', createDate: new Date().toISOString() }
  await pass(30)
  expect(told()).toEqual(['充值成功！'])
})

test('who has turned back is told nothing, and nobody is asked any more', async () => {
  const { payforCompleted } = await begin('M2')
  payforCompleted({ ...result, tag: 0 })
  // The loop notices that its list is empty only after its pause of 3 seconds, so the requests are
  // counted once that is over.
  await pass(10)
  const asked = fakeServer.requests.length
  server.payStatus = 5
  await pass(60)
  expect([told(), fakeServer.requests.length]).toEqual([[], asked])
})

test.each([
  ['its own number, of which all has been told', 'own', []],
  ['that of the server', 'M9', ['充值成功！']],
])('who comes from a payment with %s', async (_, oid, words) => {
  // A returning number equal to this `oid` is not remembered again, so nothing is left to follow.
  // M9 differs, is put on the list with itself as `tradeNo`, and is then asked for.
  kept.payforPayNo.write({ tag: 2, orderNo: { ...card, tag: 10, oid: 'own' } })
  server.payStatus = 1
  void inSetup(() => useMemberRecharge(card, ended)).resume({ tag: '10', oid })
  await pass(20)
  expect(told()).toEqual(words)
})

test('WeChat’s authorisation leads back without the card, which is that of the recharge', async () => {
  await begin()
  expect(cardOf({ tag: '4', openid: 'me' })).toEqual(card)
  // A `cid` in the query wins over the stored payment.
  expect(cardOf({ mid: '501', cid: '102' })).toEqual({ mid: 501, cid: 102 })
})
