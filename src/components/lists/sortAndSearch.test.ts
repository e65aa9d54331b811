/*
 * Checks what a list is told when a sort is chosen or a keyword typed. The sort cases call the
 * composable directly, while the others mount a real bar and drive its input and form through DOM
 * events. One spy takes the reports of both and is cleared after each test. Fake timers are on
 * before a bar is mounted, so the typing pause passes only when a test advances the clock.
 */
import { createApp, h, nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { push, router } from '@/core/router'
import MSelect from '@/components/forms/MSelect.vue'
import MSelect2 from '@/components/forms/MSelect2.vue'
import { useSortAndSearch } from './sortAndSearch'

const selected = vi.fn()
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  selected.mockClear()
  vi.useRealTimers()
})

test.each([
  ['by its letter', 'h', { sField: 'noccnt', sOrder: 'desc' }],
  ['by its own field', 1, { sField: 'heatSort', sOrder: 'desc' }],
  ['an order alone is not enough', '2', { sField: 'gsort', sOrder: 'asc' }],
  ['nothing chosen', '', {}],
])('a sort is reported %s', (_, value, expected) => {
  // The second option has an order but no field, and its value is the number 2. The string '2'
  // still finds it, but without a field the choice falls through to the default, gsort ascending.
  const options = [
    { text: '综合排序', value: '1', sField: 'heatSort', sOrder: 'desc' },
    { text: '距离优先', value: 2, sOrder: 'desc' },
  ]
  useSortAndSearch(() => options, selected).sort(value)
  expect(selected.mock.calls).toEqual([[expected]])
})

function open(bar: typeof MSelect | typeof MSelect2 = MSelect2) {
  const page = document.createElement('div')
  createApp({ render: () => h(bar, { msg: [], onSelected: selected }) }).mount(page)
  const box = page.querySelector('input')!
  return {
    box,
    type(text: string) {
      box.value = text
      box.dispatchEvent(new Event('input'))
    },
    enter: () => page.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true })),
  }
}

test.each([
  [MSelect, 200],
  [MSelect2, 600],
])('searches once, when typing has paused', (bar, ms) => {
  const { type } = open(bar)
  for (const text of ['a', 'ab', 'abc']) {
    // Each gap ends one millisecond before the pause would, so every keystroke has to start the
    // wait again.
    vi.advanceTimersByTime(ms - 1)
    type(text)
  }
  vi.advanceTimersByTime(ms - 1)
  expect(selected).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(selected.mock.calls).toEqual([[{ name: 'abc', changeIndex: '' }]])
})

test('Enter does not wait, and the pause after it does not search again', () => {
  const { type, enter } = open()
  type('火锅')
  enter()
  vi.runAllTimers()
  expect(selected.mock.calls).toEqual([[{ name: '火锅', changeIndex: '' }]])
})

test('who comes back to a page finds the word that its list is searched by, not what he has typed after that', async () => {
  router.addRoute({ path: '/next', component: {} })
  const { box, type, enter } = open()
  type('火锅')
  enter()
  type('火锅店')
  // The new path puts the searched word back and forgets that anything was typed, so the pause
  // still pending for 火锅店 reports nothing.
  await push('/next')
  await nextTick()
  vi.runAllTimers()
  expect(box.value).toBe('火锅')
  expect(selected).toHaveBeenCalledTimes(1)
})
