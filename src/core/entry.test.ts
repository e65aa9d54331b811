/*
 * Checks where links lead and whom they credit, with a real router and a fake server. `land` opens
 * an address from a neutral page, lets the guards redirect it, and loads the landing page only if
 * the router has stayed on its path. Router, store and kept values are shared, so the setup makes
 * user 7 the current one without a sharer, and tests about guests set the id to 0 themselves.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { getAppShareData, type LandingPage, noteFirstLink, tieToPromoter } from './entry'
import { router } from './router'
import { kept } from './storage'
import { store } from './store'

for (const path of ['/', '/spxiangq', '/lifeList', '/lotteryList', '/writeoff']) router.addRoute({ path, component: { template: '<i />' } })

beforeEach(() => {
  fakeServer.requests.length = 0
  localStorage.clear()
  store.tooggleCurUserId(7)
  store.tooggleCurShareUserId(0)
})

/** The landing page reads its link, if it is opened at all. */
async function land(address: string, page: Partial<LandingPage> = {}) {
  // A navigation from a matched page is needed: on the very first one the guard that notes senders
  // returns early, and the other lays the named page below.
  await router.replace('/writeoff')
  await router.push(address)
  const dowithAppInit = vi.fn()
  const { path, query } = router.currentRoute.value
  // After a redirect the path differs, the landing page is not loaded, and `told` stays undefined.
  if (path === router.resolve(address).path) getAppShareData({ dowithAppInit, ...page })
  await new Promise(done => setTimeout(done, 30))
  return { path, query, told: dowithAppInit.mock.calls[0] }
}

// The product's sharer 5 moves to `lsuid`, because `suid` becomes the current user 7. The lottery
// code is decoded by the router and encoded again, so a%2Fb comes out unchanged, while `x` is
// dropped.
test.each([
  ['a shop', '/?mutag=16&id=8', '/lifeList', { id: '8', scn: '1', rdm: expect.stringMatching(/^\d{3}$/) }],
  ['a product, for the user who opens it', '/?mutag=10&gid=3&suid=5', '/spxiangq', { gid: '3', lsuid: '5', suid: '7' }],
  [
    'packed parameters',
    `/?suid=9&content=${encodeURIComponent('mutag=17|pno=A1==|mark=%E5%BA%97')}`,
    '/writeoff',
    { pno: 'A1==', mark: '店' },
  ],
  [
    'a lottery code',
    '/?mutag=14&cd=a%2Fb&tid=5&x=1',
    '/lotteryList',
    { scanType: '1', qrCode: 'a%2Fb', qrCodeType: '0', curProductTypeID: '5', curProductTypeName: '', lt: '1' },
  ],
])('a link opens the page that it means, and not the one that it names: %s', async (_, address, path, query) => {
  expect(await land(address)).toEqual({ path, query, told: undefined })
})

test('whoever comes back from there is not sent on again', async () => {
  await land('/?mutag=16&id=8')
  router.back()
  // The guard replaces the link's own entry, so one step back skips it and reaches the page where
  // `land` began.
  await waitFor(() => expect(router.currentRoute.value.fullPath).toBe('/writeoff'))
})

test.each([
  ['no tag', '/?id=8', {}, { id: '8' }],
  ['an unknown tag', '/?mutag=3&id=8', {}, { id: '8' }],
  ['a product on its own page', '/spxiangq?mutag=10&gid=3&suid=5', { currentPath: '/spxiangq' }, { gid: '3', suid: '5' }],
  ['content that is badly encoded', '/?content=gid%3D100%25', {}, { gid: '100%' }],
])('the landing page loads itself: %s', async (_, address, page, params) => {
  expect((await land(address, page)).told).toEqual([0, params])
})

test('who shared the link is credited at once for a user, later for a guest, never for himself', async () => {
  const credited = () => fakeServer.requests.filter(({ address }) => address.includes('saveShareLog')).length
  await land('/?suid=7')
  expect(credited()).toBe(0)
  await land('/?suid=5')
  expect(credited()).toBe(1)

  store.tooggleCurUserId(0)
  await land('/?suid=6')
  // The count stays at 1: for a guest the sharer is only written down, together with the full
  // address.
  expect(credited()).toBe(1)
  expect([kept.shareSaveUserId.read(), kept.shareSaveUserIdUrl.read()]).toEqual(['6', location.href])
})

test('he is remembered although the guest has left before the page was there, or any script', async () => {
  store.tooggleCurUserId(0)
  router.addRoute({ path: '/slow', component: () => new Promise<never>(() => undefined) })
  void router.push('/slow?suid=6')
  // Gives the guard time to run and note user 6; the component never loads, so the navigation
  // itself can't finish.
  await new Promise(done => setTimeout(done))
  await router.push('/')
  expect(kept.shareSaveUserId.read()).toBe('6')

  // The browser's navigation entry still has the first address, while `location.href` has moved on
  // to another page.
  vi.spyOn(performance, 'getEntriesByType').mockReturnValueOnce([{ name: 'https://shop.test/#/slow?lp=1&suid=8' } as PerformanceEntry])
  noteFirstLink()
  expect(kept.shareSaveUserId.read()).toBe('8')
})

test('the promoter whose code a guest has scanned is told who he is once he has logged in', async () => {
  const told = () =>
    fakeServer.requests
      .filter(({ address }) => address.includes('savegpromoteoruser'))
      .map(({ address }) => /userId=(\d+)/.exec(address)![1])
  store.tooggleCurUserId(0)
  await land('/?sqrid=4')
  await tieToPromoter(7)
  // The first call succeeds and removes the kept code, so this one finds none and sends nothing.
  // The 0 comes from the guest's landing.
  await tieToPromoter(7)
  expect(told()).toEqual(['0', '7'])
})
