import { afterEach, expect, test, vi } from 'vitest'
import type { Outcome } from '@/core/outcome'
import { agreed, notice } from '@/core/question'
import { toast } from '@/core/toast'
import { type Deed, useDeed } from './deed'

vi.mock('@/core/toast', () => ({ toast: vi.fn(), unsay: vi.fn() }))
vi.mock('@/core/question', () => ({ agreed: vi.fn(async () => true), notice: vi.fn() }))
afterEach(() => {
  vi.clearAllMocks()
  vi.mocked(agreed).mockResolvedValue(true)
  localStorage.clear()
})

type State = 'unpaid' | 'cancelled' | 'paid'
const silence = { failure: { refused: false, message: '', code: 0 } }
const refused = (message = '') => ({ failure: { refused: true, message, code: 0 } })
const told = () => [...vi.mocked(toast).mock.calls, ...vi.mocked(notice).mock.calls].map(([text]) => text)

/** An order is cancelled. `looks` is what its record says, one look after the other. */
function cancelling(looks: (State | 'silence')[], sent: Outcome<string>) {
  const send = vi.fn(async () => sent)
  const deed: Deed<string, State> = {
    async look() {
      const state = looks.shift()!
      return state === 'silence' ? silence : { data: state }
    },
    obstacle: state => (state === 'paid' ? '该订单已支付' : undefined),
    question: '您确定取消订单吗？',
    send,
    isDone: state => state === 'cancelled',
    done: '订单已取消',
    failed: '取消订单失败！',
  }
  return { deed, send }
}

test.each<[string, (State | 'silence')[], Outcome<string>, number, string, { data?: string; now?: State } | undefined]>([
  ['what is agreed to is done', ['unpaid'], { data: 'ok' }, 1, '订单已取消', { data: 'ok' }],
  ['nothing is sent for what a friend has paid meanwhile', ['paid'], { data: 'ok' }, 0, '该订单已支付', undefined],
  ['nor while nobody can tell how things stand', ['silence'], { data: 'ok' }, 0, '取消订单失败！', undefined],
  ['nor for what a second phone has done already', ['cancelled'], { data: 'ok' }, 0, '订单已取消', { now: 'cancelled' }],
  ['an answer was lost, but the deed is done', ['unpaid', 'cancelled'], silence, 1, '订单已取消', { now: 'cancelled' }],
  [
    'a second phone was faster, and the server refuses',
    ['unpaid', 'cancelled'],
    refused('订单不存在'),
    1,
    '订单已取消',
    { now: 'cancelled' },
  ],
  ['a refusal is told in the words of the server', ['unpaid', 'unpaid'], refused('订单支付中'), 1, '订单支付中', undefined],
  ['the request was lost, and everybody may try again', ['unpaid', 'unpaid'], silence, 1, '取消订单失败！', undefined],
  ['nobody can tell what has become of it', ['unpaid', 'silence'], silence, 1, expect.stringContaining('可能已经成功'), undefined],
])('%s', async (_, looks, sent, times, words, result) => {
  const { deed, send } = cancelling(looks, sent)
  expect(await useDeed().carryOut(deed)).toEqual(result)
  expect([send.mock.calls.length, told()]).toEqual([times, [words]])
})

test.each([
  ['what was refused was done by somebody else', refused('订单已核销'), undefined],
  ['what was not answered can have been his own', silence, { now: 'cancelled' }],
])('where it matters who has done it: %s', async (_, sent, result) => {
  const { deed } = cancelling(['unpaid', 'cancelled'], sent)
  expect(await useDeed().carryOut({ ...deed, isDone: (state, isUnanswered) => isUnanswered && state === 'cancelled' })).toEqual(result)
})

/** Points are spent: `orders` is how many orders there are at each look. */
function spending(orders: (number | 'silence')[], sent: Outcome<string>) {
  const send = vi.fn(async () => sent)
  const deed: Deed<string, number> = {
    look: async () => (orders[0] === 'silence' ? (orders.shift(), silence) : { data: orders.shift() as number }),
    obstacle: count => (count >= 2 ? '积分不足' : undefined),
    send,
    isDone: (now, isUnanswered, before = now) => isUnanswered && now > before,
    failed: '兑换失败！',
    noted: 'points',
  }
  return { deed, send }
}
/** The user tries again after he has reloaded the page. */
const tryAgain = (orders: number[]) => {
  const { deed, send } = spending(orders, { data: 'ok' })
  return useDeed()
    .carryOut(deed)
    .then(result => ({ result, times: send.mock.calls.length }))
}

test.each<[string, number[], boolean, object]>([
  ['was done, and is not spent twice', [2], false, { result: { now: 2 }, times: 0 }],
  ['was done, and he wants another', [1], true, { result: { data: 'ok' }, times: 1 }],
  ['never reached the server', [0], false, { result: { data: 'ok' }, times: 1 }],
])('what nobody has answered %s', async (_, orders, wantsAnother, expected) => {
  const { deed } = spending([0, 'silence'], silence)
  expect(await useDeed().carryOut(deed)).toBeUndefined()
  vi.mocked(agreed).mockResolvedValue(wantsAnother)
  expect(await tryAgain(orders)).toEqual(expected)
  // From here on the end of the first try is known, so nothing is asked.
  vi.mocked(agreed).mockClear()
  await tryAgain([1])
  expect(agreed).not.toHaveBeenCalled()
})

test.each([1, null])('where nobody could tell what there was before, a second try asks first, whatever there is now (%s)', async now => {
  const orders = [null, now, now]
  const send = vi.fn(async () => silence)
  const deed: Deed<string, number | null> = {
    look: async () => ({ data: orders.shift()! }),
    send,
    isDone: (now, isUnanswered, before = now) => isUnanswered && before !== null && now! > before,
    failed: '兑换失败！',
    noted: 'points',
  }
  await useDeed().carryOut(deed)
  expect(told()).toEqual([expect.stringContaining('可能已经成功')])
  vi.mocked(agreed).mockResolvedValue(false)
  await useDeed().carryOut(deed)
  expect([send.mock.calls.length, vi.mocked(agreed).mock.calls.length]).toEqual([1, 1])
})

test.each<[string, (number | null)[], boolean]>([
  ['nobody tells any more what there is', [0, null, null], false],
  ['what he did can be listed later', [0, 0, 0], true],
])(
  'who has had no answer does not read that it has failed, and is asked before he tries again, where %s',
  async (_, orders, isListedLate) => {
    const send = vi.fn(async () => silence)
    const deed: Deed<string, number | null> = {
      look: async () => ({ data: orders.shift()! }),
      send,
      isDone: (now, isUnanswered, before = now) => isUnanswered && now !== null && now > before!,
      failed: '提现失败',
      noted: 'points',
      isListedLate,
    }
    await useDeed().carryOut(deed)
    expect(told()).toEqual([expect.stringContaining('可能已经成功')])
    vi.mocked(agreed).mockResolvedValue(false)
    await useDeed().carryOut(deed)
    expect([send.mock.calls.length, vi.mocked(agreed).mock.calls.length]).toEqual([1, 1])
  },
)

test('what is still on its way when the page is left is not sent again beside it', async () => {
  const { deed } = spending([0], silence)
  void useDeed().carryOut({ ...deed, send: () => new Promise(() => {}) })
  await new Promise(done => setTimeout(done))
  expect([await tryAgain([0]), told()]).toEqual([{ result: undefined, times: 0 }, ['上次的提交还在处理中，请稍后再试']])
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 31_000)
  expect((await tryAgain([0])).times).toBe(1)
  clock.mockRestore()
})

test('a second tap sends nothing, nor does a no', async () => {
  const deeds = useDeed()
  const { deed, send } = cancelling(['unpaid', 'unpaid'], { data: 'ok' })
  await Promise.all([deeds.carryOut(deed, 7), deeds.carryOut(deed, 7)])
  vi.mocked(agreed).mockResolvedValueOnce(false)
  expect(await deeds.carryOut(deed)).toBeUndefined()
  expect(send).toHaveBeenCalledOnce()
  expect(deeds.busy).toBeUndefined()
})
