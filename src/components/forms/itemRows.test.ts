/*
 * Mounts `ItemRows` with three rows and moves the last one up twice, clicking whatever has the
 * focus, to show that the focus travels with the row.
 */
import { expect, test } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import ItemRows from './ItemRows.vue'

test('who moves a row by the keyboard goes on with the same row', async () => {
  const rows = shallowRef(['葱', '姜', '蒜'].map(name => ({ name })))
  const frame = document.body.appendChild(document.createElement('div'))
  const move = (index: number, by: number) => {
    const moved = [...rows.value]
    // The inner `splice` takes the row out before the outer one puts it back: for index 2 and -1,
    // 葱姜蒜 becomes 葱姜 and then 葱蒜姜.
    moved.splice(index + by, 0, ...moved.splice(index, 1))
    rows.value = moved
  }
  createApp(() => h(ItemRows<{ name: string }>, { rows: rows.value, nameOf: ({ name }) => name, isSorting: true, onMove: move })).mount(
    frame,
  )

  frame.querySelector<HTMLElement>('[aria-label=上移蒜]')!.focus()
  // Nothing is focused again between the clicks, so the second order comes about only if the
  // button of 蒜 kept the focus.
  for (const order of ['葱蒜姜', '蒜葱姜']) {
    ;(document.activeElement as HTMLElement).click()
    await nextTick()
    expect(rows.value.map(({ name }) => name).join('')).toBe(order)
  }
})
