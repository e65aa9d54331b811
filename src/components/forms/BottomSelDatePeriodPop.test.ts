/*
 * Drives the date popup as a user does: it mounts the component, opens it in one of its modes,
 * presses buttons by their labels and reads what the submit event carried. Each test gets a fresh
 * component and a clock fixed at the last evening of January 2026. Because a test often opens the
 * popup several times, it also shows what is remembered between openings.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { toast } from '@/core/toast'
import BottomSelDatePeriodPop from './BottomSelDatePeriodPop.vue'

// Vitest lifts this above the imports, so the component gets the mock as well.
vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
const heard = vi.fn()
let pop: InstanceType<typeof BottomSelDatePeriodPop>
let unmount: () => void
beforeEach(() => {
  vi.clearAllMocks()
  // Just `Date` is faked, so Vue's updates and real timers go on. The 31st brings out errors in
  // month arithmetic, and half past eleven at night those of converting through UTC in zones
  // behind it.
  vi.useFakeTimers({ now: new Date(2026, 0, 31, 23, 30), toFake: ['Date'] })
  const app = createApp(BottomSelDatePeriodPop, { onOnSubmitQDate: heard })
  pop = app.mount(document.createElement('div')) as typeof pop
  unmount = () => app.unmount()
})
afterEach(() => {
  unmount()
  // The buttons are looked up in the whole document, so remains of one test could be pressed by
  // the next.
  document.body.replaceChildren()
  vi.useRealTimers()
})

async function press(...labels: string[]) {
  for (const label of labels) {
    // The previous click may have changed the buttons, so they are looked up after Vue has
    // rendered.
    await nextTick()
    const named = [...document.querySelectorAll('button')].filter(
      button => (button.getAttribute('aria-label') ?? button.textContent!.trim()) === label,
    )
    // The first match is taken; a label that isn't there throws here and fails the test.
    named[0].click()
  }
  await nextTick()
}
const chosen = () => heard.mock.lastCall?.[0].dataJson
const days = () => [chosen().dtStrStart, chosen().dtStrEnd].map(time => time.slice(0, 10))

test('without a tap the period counts that looks chosen, and the next time the one that was confirmed', async () => {
  pop.showComponentPop(3)
  await press('确认')
  expect(chosen()).toMatchObject({ year: 2026, period: 1 })
  pop.showComponentPop(3)
  await press('上一年', '10月11月12月', '确认')
  pop.showComponentPop(3)
  await press('确认')
  expect(chosen()).toMatchObject({ year: 2025, period: 4 })
  // Another mode is not touched by the quarter confirmed in 2025: it still begins with the current
  // month.
  pop.showComponentPop(2)
  await press('确认')
  expect(days()).toEqual(['2026-01-01', '2026-01-31'])
})

test('the arrows turn from the 31st to the next month, over the end of a year, and change nothing that is chosen', async () => {
  const title = () => document.querySelector('h2')!.textContent
  pop.showComponentPop(0)
  // Adding a month to 31 January naively gives 3 March; the title must say February.
  await press('下个月')
  expect(title()).toBe('2026年2月')
  await press('上个月', '上个月')
  expect(title()).toBe('2025年12月')
  await press('确认')
  expect(days()).toEqual(['2026-01-31', '2026-01-31'])
})

test('a range asks for both its ends, and a later tap moves the second', async () => {
  pop.showComponentPop(5)
  await press('确认', '10', '确认')
  expect(vi.mocked(toast).mock.calls.flat()).toEqual(['请选择开始日期！', '请选择结束日期！'])
  expect(heard).not.toHaveBeenCalled()
  // The 3rd lies before the start and must not replace it: the 10th stays, and the 15th becomes
  // the end.
  await press('3', '15', '确认')
  expect(days()).toEqual(['2026-01-10', '2026-01-15'])
  pop.showComponentPop(5)
  await press('确认')
  // Reopened, a range begins without its ends, so confirming at once leaves the popup open.
  expect(pop.isShowAll).toBe(true)
})

test('what is there already is where it opens, and it is kept', async () => {
  // Months count from 0: this is 20 May, so the next month is June, and month 3 below is April, in
  // the second quarter.
  pop.showComponentPop(0, new Date(1998, 4, 20))
  await press('下个月', '3', '确认')
  expect(days()).toEqual(['1998-06-03', '1998-06-03'])
  pop.showComponentPop(3, new Date(2024, 3, 1))
  await press('确认')
  expect(chosen()).toMatchObject({ year: 2024, period: 2 })
})

test('only 取消 tells the page that nothing was chosen', async () => {
  pop.showComponentPop(0)
  pop.closeComponentPop(0)
  expect(heard).not.toHaveBeenCalled()
  pop.showComponentPop(0)
  await press('取消')
  expect(heard.mock.calls).toEqual([[{ dataJson: null }]])
})
