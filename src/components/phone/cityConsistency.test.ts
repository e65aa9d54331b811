/*
 * Checks when the home page asks the user about his city. The pop and the router are mocked, so
 * each case sets a path and the city asked about last, and counts how often the dialog was opened.
 */
import { expect, test, vi } from 'vitest'
import { kept } from '@/core/storage'
import { mapState } from '@/core/store'
import { askForCity } from './cityConsistency'

const showComponentPop = vi.hoisted(() => vi.fn())
vi.mock('@/components/pops/pop', () => ({ appPop: () => ({ showComponentPop }), whenNothingIsOpen: async () => undefined }))
const currentRoute = vi.hoisted(() => ({ value: { path: '/' } }))
vi.mock('@/core/router', () => ({ router: { currentRoute } }))

test.each([
  ['on the home page, when he was never asked', '/', '', 1],
  ['not about the same city again', '/', '广州市', 0],
  ['about yet another city', '/', '厦门市', 1],
  ['on no other page', '/mymine', '', 0],
])('the user is asked %s', async (_, path, asked, times) => {
  showComponentPop.mockClear()
  currentRoute.value = { path }
  kept.askedCity.write({ city: asked })
  // The user is in 广州市 in each case; 厦门市 as the city asked about last differs from it, so he is
  // asked again.
  mapState.setLoctionCity({ city: '广州市' })
  await askForCity()
  expect(showComponentPop).toHaveBeenCalledTimes(times)
})
