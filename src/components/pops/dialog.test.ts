import { afterEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { toast } from '@/core/toast'
import { askByDialog } from './dialog'
import PopFrame from './PopFrame.vue'

afterEach(() => document.body.replaceChildren())

const layerOf = (selector: string) => Number(document.querySelector<HTMLElement>(selector)?.style.zIndex)
async function openSheet() {
  createApp(() => h(PopFrame, { show: true })).mount(document.createElement('div'))
  await nextTick()
}

test('what is said or asked now lies above all that has opened since the last time', async () => {
  toast('一')
  await vi.waitUntil(() => layerOf('.van-toast'))
  const first = askByDialog('一？')
  await vi.waitUntil(() => layerOf('.van-dialog'))
  await openSheet()

  toast('二')
  expect(layerOf('.van-toast')).toBeGreaterThan(layerOf('.pop'))
  void askByDialog('二？')
  expect(await first).toBe(false)
  await vi.waitFor(() => expect(layerOf('.van-dialog')).toBeGreaterThan(layerOf('.pop')))
  expect(document.body.textContent).toContain('二？')
})
