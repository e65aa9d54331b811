/*
 * Types texts into a mounted `NumInput` and compares what the box shows with the number it
 * reports, both while typing and after the box is left. `open` plays the parent: it keeps the
 * number in a ref and feeds each update back as `modelValue`.
 */
import { createApp, h, nextTick, ref } from 'vue'
import { expect, test } from 'vitest'
import NumInput from './NumInput.vue'

function open(start: number, props = {}) {
  const number = ref(start)
  const page = document.createElement('div')
  const set = (now: number) => (number.value = now)
  createApp({ render: () => h(NumInput, { modelValue: number.value, 'onUpdate:modelValue': set, ...props }) }).mount(page)
  const box = page.querySelector('input')!
  const type = (text: string) => {
    box.value = text
    box.dispatchEvent(new Event('input'))
    return nextTick()
  }
  return { number, box, type, leave: () => (box.dispatchEvent(new Event('blur')), nextTick()) }
}

// Further decimals are cut off, not rounded: 3.456 becomes 3.45. `0.` has to stay while typing, or
// no decimal could follow it; it means 0, and a 0 leaves the box empty on blur.
test.each([
  ['12.3', '12.3', 12.3, '12.3'],
  ['3.456', '3.45', 3.45, '3.45'],
  ['0.', '0.', 0, ''],
  ['', '', 0, ''],
  ['12.3.4', '12.34', 12.34, '12.34'],
  ['八', '', 0, ''],
])('typing %j shows %j and means %j; once the box is left it shows %j', async (text, typed, value, shown) => {
  const { number, box, type, leave } = open(5)
  await type(text)
  expect([box.value, number.value]).toEqual([typed, value])
  await leave()
  expect(box.value).toBe(shown)
})

test('a whole number has digits alone, and another one takes the place of what was typed', async () => {
  const { number, box, type } = open(0, { allowDecimal: false })
  expect(box.value).toBe('')
  await type('1.5')
  expect(number.value).toBe(15)
  // Set from outside, not typed: the box must drop its own text, 15, for the new number.
  number.value = 7
  await nextTick()
  expect(box.value).toBe('7')
})
