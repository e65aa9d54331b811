/*
 * Runs the delayed preloading of draw animations on fake timers against a fake server, then looks
 * at what the store holds.
 */
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { preloadDrawAnimations } from './drawAnimations'
import { store } from './store'

test('animations are fetched for the draws that lack one, and what cannot be had is left out', async () => {
  vi.useFakeTimers()
  const kept = new Blob(['kept'])
  store.toggleGWCeremonyCircleGifBlob(kept)
  store.toggleGWCeremonyPrdGifBlob(kept)
  store.toggleGWCeremonyCmyGifBlob(kept)
  fakeServer.reply = address =>
    address.endsWith('_lost.gif') ? { status: 404, body: new Blob(['none']) } : { body: new Blob([address.split('/').at(-1)!]) }

  preloadDrawAnimations()
  await vi.runAllTimersAsync()
  vi.useRealTimers()

  const { gw23Ceremony0WinGifBlob, gw23Ceremony0LostGifBlob, gwCeremonyAllGifBlob1 } = store.sidebar
  // There are three kinds of three files. The first kind is complete in the store already, so only
  // 2 × 3 = 6 are requested, the lost one included.
  expect(fakeServer.requests).toHaveLength(6)
  expect(await gw23Ceremony0WinGifBlob?.text()).toBe('lottery_01_win.gif')
  expect(await gwCeremonyAllGifBlob1?.text()).toBe('lottery_1_All.gif')
  expect(gw23Ceremony0LostGifBlob).toBeNull()
})
