import { expect, test } from 'vitest'
import { createApp, h, KeepAlive, nextTick, ref } from 'vue'
import { listenOnScreen } from './onScreen'

test('a kept page hears of nothing while it is left, and of each thing once when it is back', async () => {
  let heard = 0
  const Page = {
    setup() {
      listenOnScreen(window, 'scroll', () => heard++)
      return () => null
    },
  }
  const isShown = ref(true)
  const app = createApp({ render: () => h(KeepAlive, () => isShown.value && h(Page)) })
  app.mount(document.createElement('div'))
  const counts: number[] = []
  for (const step of [() => undefined, () => (isShown.value = false), () => (isShown.value = true), () => app.unmount()]) {
    step()
    await nextTick()
    window.dispatchEvent(new Event('scroll'))
    counts.push(heard)
  }
  expect(counts).toEqual([1, 1, 2, 2])
})
