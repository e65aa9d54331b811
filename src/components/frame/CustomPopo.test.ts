/*
 * Follows the location bubble through one long visit: hidden until the map is ready, then asking
 * for permission, closed, back again on return, and gone once permission is there. The steps build
 * on each other and on the shared `mapState`, so their order matters.
 */
import '@/testing/fakeServer'
import { expect, test, vi } from 'vitest'
import { createApp, defineComponent, h, KeepAlive, nextTick, ref } from 'vue'
import { kept } from '@/core/storage'
import { mapState } from '@/core/store'
import { waitFor } from '@/testing/waitFor'
import CustomPopo from './CustomPopo.vue'
import { openLocationPermission } from '@/components/phone/location'

vi.mock('@/components/phone/location', () => ({ openLocationPermission: vi.fn() }))

const bubble = () => document.querySelector('aside')
/**
 * Matches the whole text or the `aria-label`, so buttons without a text can be pressed too.
 */
const press = (label: string) =>
  [...document.querySelectorAll('button')].find(button => [button.textContent, button.getAttribute('aria-label')].includes(label))!.click()

test('the bubble asks for the location, after the privacy policy, and stays away for one visit', async () => {
  const isOnPage = ref(true)
  const Page = defineComponent(() => () => h(CustomPopo))
  // `KeepAlive` only deactivates the page when it is taken off, so its state survives. That makes
  // the return below a real test that closing the bubble lasts for one visit.
  const app = createApp(() => h(KeepAlive, () => isOnPage.value && h(Page)))
  app.mount(document.body.appendChild(document.createElement('div')))
  expect(bubble()).toBeNull()
  mapState.SetisReady(true)
  mapState.SetisSecurityReady(true)
  await nextTick()

  press('去开启')
  // Declining the policy must neither open the permission nor remove the bubble, which is pressed
  // again right after.
  await waitFor(() => press('拒绝'))
  expect(openLocationPermission).not.toHaveBeenCalled()
  press('去开启')
  await waitFor(() => press('同意并继续'))
  expect(openLocationPermission).toHaveBeenCalledOnce()
  expect(kept.readPolicy.read()).toBe('1')

  press('关闭')
  await nextTick()
  expect(bubble()).toBeNull()
  isOnPage.value = false
  await nextTick()
  isOnPage.value = true
  await nextTick()
  expect(bubble()).not.toBeNull()

  // Both permissions are set before the bubble is expected to go.
  mapState.SetLocationPermission(true)
  mapState.SetPhoneLocationPermission(true)
  await nextTick()
  expect(bubble()).toBeNull()
  app.unmount()
})
