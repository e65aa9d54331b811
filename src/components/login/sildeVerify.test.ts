/*
 * Opens the drag check in its puzzle form and works the slider by keyboard, first missing and then
 * hitting the gap. The callback must stay silent after the miss and be called once after the hit,
 * with the 3 that was handed in on opening.
 */
import { expect, test, vi } from 'vitest'
import { store } from '@/core/store'
import { waitFor } from '@/testing/waitFor'
import { verifyPop } from './sildeVerify'

const slider = () => document.querySelector('[role=slider]')!
const press = (key: string) => slider().dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))

test('where the server has not switched it off, a puzzle stands before the code; who misses gets another one', async () => {
  store.toggleIsUseSelfSildeVerifyPop(false)
  const dowithSildeVerifySucceedPop = vi.fn()
  void verifyPop().showComponentPop({ dowithSildeVerifySucceedPop }, '', 3)
  await waitFor(() => expect(slider()).not.toBeNull())
  const isAt = (place: string) => slider().getAttribute('aria-valuetext') === place

  press('ArrowRight')
  press('Enter')
  await waitFor(() => expect(document.body.textContent).toContain('没有对准'))
  expect(dowithSildeVerifySucceedPop).not.toHaveBeenCalled()

  while (!isAt('对准了')) {
    press('ArrowRight')
    // Gives Vue a microtask to render the move, or the next check would read the old text.
    await Promise.resolve()
  }
  press('Enter')
  expect(dowithSildeVerifySucceedPop.mock.calls).toEqual([[3]])
})
