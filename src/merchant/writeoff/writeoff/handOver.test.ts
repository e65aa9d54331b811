import { createApp } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { askThrough } from '@/core/question'
import type { Failure, Outcome } from '@/core/outcome'
import { scanned, useHandOver } from './handOver'

const said = vi.hoisted(() => vi.fn())
vi.mock('@/core/toast', () => ({ toast: said }))

type Pop = ReturnType<typeof useHandOver>
let pop: Pop
let leave: () => void
const [close, tell, show, look] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()]
beforeEach(() => {
  vi.useFakeTimers()
  const app = createApp({ setup: () => ((pop = useHandOver(close)), () => null) })
  app.mount(document.createElement('div'))
  leave = () => app.unmount()
})
afterEach(() => {
  leave()
  vi.useRealTimers()
  vi.clearAllMocks()
})

/** The server answers when the test lets it. */
function handOver(question?: string) {
  let answer!: (outcome: Outcome<unknown>) => void
  const request = vi.fn(() => new Promise<Outcome<unknown>>(resolve => (answer = resolve)))
  const done = pop.handOver({ what: '', question, request, show, tell, look })
  return { request, answer: (failure?: Failure) => (answer(failure ? { failure } : { data: true }), done) }
}
const refused = { refused: true, message: '', code: 500 }

test('what was handed over is told once the pop has closed by itself, or at once if the merchant closes it', async () => {
  for (const isClosedByHand of [false, true]) {
    vi.clearAllMocks()
    pop.open(0)
    await handOver().answer()
    expect([show, tell].map(call => call.mock.calls.length)).toEqual([1, 0])
    if (isClosedByHand) pop.closeComponentPop()
    else vi.advanceTimersByTime(2000)
    vi.advanceTimersByTime(5000)
    expect([close, tell].map(call => call.mock.calls.length)).toEqual([1, 1])
  }
})

test('a second tap sends nothing', async () => {
  pop.open(0)
  const first = handOver()
  expect(handOver().request).not.toHaveBeenCalled()
  expect(said).toHaveBeenCalledWith('操作进行中......')
  await first.answer()
})

test('the timer of one order never closes the next', async () => {
  pop.open(scanned)
  await handOver().answer(refused)
  expect(said).toHaveBeenCalledWith('核销失败！')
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
  expect([pop.isShowAll.value, show.mock.calls.length, tell.mock.calls.length]).toEqual([true, 0, 1])
})

test.each([
  ['after a scan it makes room for the next code', scanned, refused, false, 0],
  ['otherwise it can be tried again', 0, refused, true, 0],
  ['without an answer the order is looked at again', scanned, { ...refused, refused: false }, true, 1],
])('it was not handed over: %s', async (_, type, failure, isOpen, looks) => {
  pop.open(type)
  await handOver().answer(failure)
  vi.advanceTimersByTime(2000)
  expect([pop.isShowAll.value, look.mock.calls.length]).toEqual([isOpen, looks])
})

test('a merchant who says no sends nothing', async () => {
  askThrough(async () => false)
  pop.open(0)
  const { request } = handOver('您确定核销 2 份吗？')
  await vi.advanceTimersByTimeAsync(0)
  expect(request).not.toHaveBeenCalled()
})
