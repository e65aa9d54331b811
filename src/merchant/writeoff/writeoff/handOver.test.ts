/*
 * Drives `useHandOver` without a real pop: a bare component runs it, and the four callbacks are
 * mocks whose calls are counted. The helper `handOver` plays the server, so that a test decides
 * how many pieces each look finds and when, or whether, the request is answered. Fake timers stand
 * in for the two seconds after which a pop closes by itself. Most of the tests turn on one
 * question: whether a request without an answer was carried out, and which opening of the pop its
 * result belongs to.
 */
import { createApp, effectScope } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { followChanges } from '@/components/lists/changes'
import { askThrough } from '@/core/question'
import type { Failure, Outcome } from '@/core/outcome'
import { kept } from '@/core/storage'
import { scanned, useHandOver } from './handOver'

const said = vi.hoisted(() => vi.fn())
vi.mock('@/core/toast', () => ({ toast: said, unsay: vi.fn() }))

type Pop = ReturnType<typeof useHandOver>
let pop: Pop
let leave: () => void
const [close, tell, show, reload] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()]
beforeEach(() => {
  // The note about a request without an answer lives in the storage under the same key T1, so one
  // left behind would change how the next test runs.
  localStorage.clear()
  vi.useFakeTimers()
  // `useHandOver` is called inside a setup, so that unmounting the app in `leave` ends whatever it
  // holds there.
  const app = createApp({ setup: () => ((pop = useHandOver(close)), () => null) })
  app.mount(document.createElement('div'))
  leave = () => app.unmount()
})
afterEach(() => {
  leave()
  vi.useRealTimers()
  vi.clearAllMocks()
})

/** Of three pieces one is handed over. So many wait, one look after the other, until none is answered; the server answers when the test lets it. */
function handOver(question?: string, waiting = [3, 3], pending = 3, count = 1, paidBack = 0) {
  let answer!: (outcome: Outcome<unknown>) => void
  const outcome = new Promise<Outcome<unknown>>(resolve => (answer = resolve))
  // All calls share one promise, which stays open until the test calls `answer`: what happens in
  // between can be checked while the request is under way.
  const request = vi.fn(() => outcome)
  // Three pieces in all: with 2 waiting, 1 was handed over, but with `paidBack` at 1 none was,
  // although just as few wait.
  const standing = (pending: number) => ({ data: { pending, handed: 3 - paidBack - pending } })
  // Each look takes the next number from the list. Once the list is empty a look fails without an
  // answer, which is how a test makes the outcome impossible to find out.
  const look = async () => (waiting.length ? standing(waiting.shift()!) : { failure: silence })
  const done = pop.handOver({ noted: 'T1', pending, count, look, question, request, show, tell, reload })
  return { request, done, answer: (failure?: Failure) => (answer(failure ? { failure } : { data: true }), done) }
}
const refused = { refused: true, message: '', code: 500 }
const silence = { ...refused, refused: false }

test('what was handed over is told once the pop has closed by itself, or at once if the merchant closes it', async () => {
  for (const isClosedByHand of [false, true]) {
    vi.clearAllMocks()
    pop.open(0)
    await handOver().answer()
    // The pop shows the result at once, but the page behind it hears nothing yet: `tell` is kept
    // until the pop closes.
    expect([show, tell].map(call => call.mock.calls.length)).toEqual([1, 0])
    if (isClosedByHand) pop.closeComponentPop()
    else vi.advanceTimersByTime(2000)
    // Far beyond the two seconds, so that a timer left running after closing by hand would show up
    // as a second `close`.
    vi.advanceTimersByTime(5000)
    expect([close, tell].map(call => call.mock.calls.length)).toEqual([1, 1])
  }
})

test('a second tap sends nothing', async () => {
  pop.open(0)
  const first = handOver()
  // The first request is still open, so the deed of this opening is busy, and the second call ends
  // before it sends anything.
  expect(handOver().request).not.toHaveBeenCalled()
  expect(said).toHaveBeenCalledWith('操作进行中......')
  await first.answer()
})

test('the timer of one order never closes the next', async () => {
  pop.open(scanned)
  await handOver().answer(refused)
  expect(said).toHaveBeenCalledWith('核销失败！')
  // The refusal after a scan has started the timer for closing. Opening the next order clears it;
  // otherwise the new pop would vanish after two seconds.
  pop.open(scanned)
  vi.advanceTimersByTime(5000)
  expect(pop.isShowAll.value).toBe(true)
})

test('an answer for an order that was closed changes nothing of the next one, but is told', async () => {
  pop.open(0)
  const first = handOver()
  pop.closeComponentPop()
  pop.open(0)
  await first.answer()
  vi.advanceTimersByTime(5000)
  // The new opening has another visit count, so `show` is left out and no timer is started. The
  // page is told straight away, since there is no closing left to wait for.
  expect([pop.isShowAll.value, show.mock.calls.length, tell.mock.calls.length]).toEqual([true, 0, 1])
  expect(said).toHaveBeenLastCalledWith('T1 核销成功！')
})

// The last column counts the calls of `show` and `reload`. A refusal settles the matter whatever
// the second look would find, so 3 falling to 2 is not taken for success there. Without an answer
// the same fall means that handed went from 0 to 1, which covers the one piece asked for. A scan
// closes the pop after a refusal, but not after a lost answer whose pieces still wait.
test.each<[string, number, Failure, number[], boolean, string, number[]]>([
  ['after a refusal the merchant sees how the order stands', 0, refused, [3, 3], true, '核销失败！', [0, 1]],
  ['after a scan he goes on to the next code', scanned, refused, [3, 3], false, '核销失败！', [0, 1]],
  ['what the other counter has handed over meanwhile is not handed over twice', 0, refused, [3, 2], true, '核销失败！', [0, 1]],
  ['an answer is lost, and the pieces are gone', 0, silence, [3, 2], false, '核销成功！', [1, 0]],
  ['an answer is lost, and they still wait', scanned, silence, [3, 3], true, '核销失败！', [0, 1]],
])('%s', async (_, type, failure, waiting, isOpen, words, calls) => {
  pop.open(type)
  await handOver(undefined, waiting).answer(failure)
  vi.advanceTimersByTime(2000)
  expect(pop.isShowAll.value).toBe(isOpen)
  expect(said).toHaveBeenLastCalledWith(words)
  expect([show, reload].map(call => call.mock.calls.length)).toEqual(calls)
})

test('what the other counter has handed over before is not asked for: the merchant looks at the order first, and the lists hear of it', async () => {
  const list = { markStale: vi.fn(), update: vi.fn(), remove: vi.fn() }
  effectScope().run(() => followChanges('orders', list))
  pop.open(0)
  // The merchant has seen 3 waiting and the look finds 0, so it stops before the question and
  // before the request.
  const { request, done } = handOver('您确定核销 1 份吗？', [0])
  await done
  expect([request.mock.calls.length, reload.mock.calls.length]).toEqual([0, 1])
  expect(said).toHaveBeenCalledWith('订单状态已变更，请核对后再核销')
  expect(list.markStale).toHaveBeenCalledOnce()
})

test('a merchant who says no sends nothing', async () => {
  askThrough(async () => false)
  pop.open(0)
  const { request } = handOver('您确定核销 2 份吗？')
  // Advancing by nothing lets the waiting promises run on, so that the question has been answered
  // before the check.
  await vi.advanceTimersByTimeAsync(0)
  expect(request).not.toHaveBeenCalled()
})

test.each([
  ['this release', {}],
  ['an older one', { before: 3 }],
])('when nobody could tell %s whether it was done, the merchant reads so before he hands over the same once more', async (_, older) => {
  const ask = vi.fn(async () => false)
  askThrough(ask)
  pop.open(0)
  // Only one look is answered: the one after the lost request fails too, so its outcome stays open
  // and the note is kept for the next attempt.
  await handOver(undefined, [3]).answer(silence)
  const note = kept.unansweredDeed('handOver-T1')
  // Puts the note into the older form, in which `before` is the bare number that had waited. It is
  // then judged by 2 being less than 3, while the present form compares what was handed over.
  note.write({ ...note.read()!, ...older })
  pop.open(0)
  const { request, done } = handOver('您确定核销 1 份吗？', [2], 2)
  await done
  expect([request, show].map(call => call.mock.calls.length)).toEqual([0, 0])
  // Once after the lost request and once now: that the earlier request proves done counts as a
  // result although nothing was sent this time.
  expect(reload).toHaveBeenCalledTimes(2)
  expect(ask).toHaveBeenLastCalledWith(expect.stringContaining('您上次的提交已经成功'), '提示', expect.anything())
  // It would be taken for what he has just chosen.
  expect(said).not.toHaveBeenCalled()
})

// The numbers are: pieces in the lost request, pieces wanted now, pieces paid back, and requests
// expected. Two pieces wait in each case, so that number alone could not tell them apart. With 1
// handed over, a lost request for 1 was done and one for 2 was not. With one paid back, none was
// handed over, so the lost one was not done either.
test.each([
  ['one was handed over, now he wants two', 1, 2, 0, 0],
  ['two were not handed over, but the other counter has handed over one', 2, 1, 0, 1],
  ['one was not handed over, but paid back', 1, 1, 1, 1],
])('a request without an answer is judged by its own number: %s', async (_, lost, wanted, paidBack, requests) => {
  // Says no only to the question about the last request and yes to the ordinary one, so a request
  // is sent exactly where the last one is judged not to have been done.
  askThrough(async question => !question.includes('上次'))
  pop.open(0)
  await handOver(undefined, [3], 3, lost).answer(silence)
  pop.open(0)
  const next = handOver('您确定核销吗？', [2, 2], 2, wanted, paidBack)
  await next.answer()
  expect(next.request).toHaveBeenCalledTimes(requests)
})
