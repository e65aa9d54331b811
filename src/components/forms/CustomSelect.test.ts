/*
 * Drives a mounted CustomSelect by keyboard and input events, and checks what it emits for a
 * choice and for a search. Fake timers stand in for the pause after typing, so a test decides when
 * that pause is over. The spies and `options` are shared by the tests: the spies are cleared after
 * each one, but whoever changes `options` has to put the full list back.
 */
import { createApp, h, nextTick, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import CustomSelect from './CustomSelect.vue'

const shops = ['巷口老火锅', '半山茶铺', '麦田面包房'].map((name, index) => ({ id: index + 1, name }))
const select = vi.fn()
const search = vi.fn()

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.clearAllMocks()
  vi.useRealTimers()
})

const options = ref(shops)
function open() {
  const page = document.body.appendChild(document.createElement('div'))
  createApp({
    render: () => h(CustomSelect, { options: options.value, value: 1, isSearch: true, onSelect: select, onOnSearch: search }),
  }).mount(page)
  const box = page.querySelector('input')!
  return {
    box,
    press: (...keys: string[]) => keys.forEach(key => box.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))),
    type(text: string) {
      box.value = text
      box.dispatchEvent(new Event('input'))
    },
  }
}

// Shop 1 is chosen, and the first ArrowDown opens the list with the mark on it. From there ArrowUp
// wraps round to 3, and a second ArrowDown goes on to 2.
test.each([
  ['up from the first is the last', ['ArrowDown', 'ArrowUp', 'Enter'], 3],
  ['down from the last is the first', ['ArrowDown', 'ArrowUp', 'ArrowDown', 'Enter'], 1],
  ['down from the chosen is the next', ['ArrowDown', 'ArrowDown', 'Enter'], 2],
])('%s', (_, keys, id) => {
  open().press(...keys)
  expect(select.mock.calls).toEqual([[{ value: id }]])
})

test('Enter searches when the list is closed, and the pause after it does not search again', () => {
  const { type, press } = open()
  type('茶')
  press('Escape', 'Enter')
  // A search that was still waiting would make its second call here.
  vi.runAllTimers()
  expect(search.mock.calls).toEqual([[{ keyword: '茶' }]])
  expect(select).not.toHaveBeenCalled()
})

test('who chooses before the pause is over does not lose his choice to the search', () => {
  const { type, press } = open()
  press('ArrowDown')
  type('茶')
  press('ArrowDown', 'Enter')
  vi.runAllTimers()
  expect(select.mock.calls).toEqual([[{ value: 2 }]])
  expect(search).not.toHaveBeenCalled()
})

test('what is typed takes the place of the chosen name; who empties the box finds it empty, whatever the page answers', async () => {
  const { box, type } = open()
  box.focus()
  expect([box.selectionStart, box.selectionEnd]).toEqual([0, '巷口老火锅'.length])
  type('')
  // The chosen shop drops out of the options and comes back. Each state needs a tick of its own,
  // or the component would see no change at all.
  options.value = shops.slice(1)
  await nextTick()
  options.value = shops
  await nextTick()
  expect(box.value).toBe('')
})
