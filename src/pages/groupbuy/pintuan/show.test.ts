/*
 * Drives useDrawShow through waiting and settled orders against a fake pop, and checks which wheel
 * methods run and which place ids go to markSeen. The orders go through the real foldOrder, so the
 * rules that turn raw rows and draws into results are exercised too. The isOpen ref is shared
 * between the fake wheel and the tests, which set it to false to act as the user closing the pop.
 */
import * as AppCommon from '@/services/AppCommon'
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { foldOrder } from './order'
import { useDrawShow } from './show'

const isOpen = ref(false)
const opens = (isOn: boolean) => vi.fn(async () => void (isOpen.value = isOn))
/** The wheel, as far as its user notices. */
const wheel = {
  showComponentPop: opens(true),
  showComponentPop2: opens(true),
  onPrizeDataReceived: vi.fn(),
  onTimeoutNoPrize: vi.fn(),
  closeComponentPop: opens(false),
}
// Vitest hoists this above the constants, so isOpen and wheel may only be read inside the returned
// functions, which run later.
vi.mock('@/components/pops/pop', () => ({ usePop: () => ({ isOpen, ready: async () => wheel }), whenNothingIsOpen: async () => undefined }))
beforeEach(() => {
  isOpen.value = false
  vi.clearAllMocks()
})

/**
 * Must equal store.sidebar.curUserId, or show returns before doing anything.
 */
const buyer = 0
const order = (draw: object, row: object = {}) => {
  const common = { orderId: 'A', spellType: 14, linkNo: 11, pstatus: 0 }
  const rows = [AppCommon.orderOf({ ...common, ostatus: 1, userId: buyer, create_date: new Date().toLocaleString('sv-SE'), ...row })]
  const draws = { remainAwardCount: 0, usedAwardCount: 0, list: [AppCommon.drawOf({ ...common, oid: 1, ...draw })] }
  return foldOrder({ rows, lines: [], draws }, buyer)!
}
const waiting = order({})
const won = order({ issp: 2, isrdsm: 2, redmoneysm: 3 }, { isrdsm: 2 })
const nothing = order({ spellType: 8, pstatus: 2 }, { spellType: 8, pstatus: 2, ostatus: 4 })
const consoled = order({ spellType: 8, pstatus: 2, redmoneysm: 3 }, { spellType: 8, pstatus: 2, ostatus: 4 })

const markSeen = vi.fn()
/**
 * Names come in the order of the wheel's keys, not of the calls, and once however often a method
 * ran.
 */
const called = () => Object.entries(wheel).flatMap(([name, { mock }]) => (mock.calls.length ? name : []))

test('the wheel turns until there is a result, and stops at it', async () => {
  const draws = useDrawShow({ hold: vi.fn(), markSeen })
  await draws.show(waiting, false)
  await draws.show(waiting, false)
  await draws.show(won, true)
  expect(called()).toEqual(['showComponentPop2', 'onPrizeDataReceived'])
  expect(wheel.showComponentPop2).toHaveBeenCalledOnce()
  draws.onSeen()
  expect(markSeen).toHaveBeenCalledWith([1])
})

test('who closes it meanwhile is not bothered again before there is a result, and then sees his win', async () => {
  const draws = useDrawShow({ hold: vi.fn(), markSeen })
  await draws.show(waiting, false)
  // show doesn't wait for the wheel to open; closing earlier would be undone by the late opening.
  await vi.waitUntil(() => isOpen.value)
  isOpen.value = false
  draws.onSeen()
  await draws.show(waiting, false)
  expect(isOpen.value).toBe(false)
  await draws.show(won, true)
  expect(called()).toEqual(['showComponentPop', 'showComponentPop2'])
  // onSeen ran while no result was current, so markSeen got an empty list; flattening leaves just
  // the ids.
  expect(markSeen.mock.calls.flat(2)).toEqual([])
})

test('a draw that takes too long is given up', async () => {
  const draws = useDrawShow({ hold: vi.fn(), markSeen })
  await draws.show(waiting, false)
  await draws.show(waiting, true)
  // show doesn't await the stop either, and waitUntil throws if the call never comes.
  await vi.waitUntil(() => wheel.onTimeoutNoPrize.mock.calls.length)
})

test.each([
  ['who has lost', nothing],
  ['who was paid back and consoled', consoled],
])('%s reads so on the page, without a show', async (_, lost) => {
  await useDrawShow({ hold: vi.fn(), markSeen }).show(lost, true)
  expect([called(), markSeen.mock.calls]).toEqual([[], [[[1]]]])
})

test('what the server has not heard is told once more', async () => {
  const draws = useDrawShow({ hold: vi.fn(), markSeen })
  await draws.show(won, true)
  // Closed without onSeen: place 1 counts as shown, so the second show only reports it.
  isOpen.value = false
  await draws.show(won, true)
  expect(wheel.showComponentPop).toHaveBeenCalledOnce()
  expect(markSeen).toHaveBeenCalledWith([1])
})
