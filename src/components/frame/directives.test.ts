import { createApp, h, withDirectives } from 'vue'
import { expect, test, vi } from 'vitest'
import { vShakeAnimation } from './directives'

test('what shakes rests after each round', () => {
  vi.useFakeTimers()
  const page = document.createElement('div')
  const shake = { animationClass: 'shake-png', count: 3, duration: 1200 }
  createApp({ render: () => withDirectives(h('i', [h('b')]), [[vShakeAnimation, shake]]) }).mount(page)
  const [outer, inner] = page.querySelectorAll('i, b')
  const run = (element: Element) => element.dispatchEvent(new Event('animationiteration', { bubbles: true }))
  for (let round = 0; round < 2; round++) {
    run(outer)
    run(outer)
    run(inner)
    expect(outer.className).toBe('shake-png')
    run(outer)
    vi.advanceTimersByTime(1199)
    expect(outer.className).toBe('')
    vi.advanceTimersByTime(1)
  }
  vi.useRealTimers()
})
