import { createApp, h, nextTick, reactive, withDirectives } from 'vue'
import { expect, test } from 'vitest'
import { vZeroToEmpty } from './directives'

function open(amount: number | string) {
  const row = reactive({ amount, redraws: 0 })
  const page = document.createElement('div')
  createApp({ render: () => [row.redraws, withDirectives(h('input'), [[vZeroToEmpty, [row, 'amount']]])] }).mount(page)
  const box = page.querySelector('input')!
  return {
    row,
    box,
    type(text: string) {
      box.value = text
      box.dispatchEvent(new Event('input'))
    },
    leave: () => box.dispatchEvent(new Event('blur')),
  }
}

test.each([
  ['12.3', '12.3', 12.3, '12.3'],
  ['3.456', '3.456', 3.46, '3.46'],
  ['-', '-', 0, ''],
  ['', 0, 0, ''],
  ['12.3.4', '8', 8, '8'],
  ['八', '8', 8, '8'],
])('typing %j gives %j, and %j once the box is left', (text, typed, left, shown) => {
  const { row, box, type, leave } = open(5)
  type('8')
  type(text)
  expect(row.amount).toBe(typed)
  leave()
  expect([row.amount, box.value]).toEqual([left, shown])
})

test('a 0 is an empty box, but not while it may become 0.5', async () => {
  const { row, box, type } = open(0)
  expect(box.value).toBe('')
  type('0')
  row.redraws++
  await nextTick()
  expect(box.value).toBe('0')
  row.amount = 7
  await nextTick()
  expect(box.value).toBe('7')
})
