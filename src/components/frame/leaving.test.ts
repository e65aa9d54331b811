import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { layOnTop } from '@/components/pops/pop'
import { askThrough } from '@/core/question'
import { useLeaving } from './leaving'

test('a question that is still open goes with its page', () => {
  const close = vi.fn()
  askThrough(() => {
    layOnTop(close)
    return new Promise(() => {})
  })
  const page = createApp({
    setup() {
      void useLeaving(() => true).mayLeave()
      return () => null
    },
  })
  page.mount(document.createElement('div'))
  page.unmount()
  expect(close).toHaveBeenCalledOnce()
})
