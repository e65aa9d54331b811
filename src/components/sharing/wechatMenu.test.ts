/*
 * Runs offerToWechat against a fake SDK and fake timers, to check that it tries again after an
 * empty signature and that a newer share ends the tries of an older one.
 */
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { offerToWechat } from './wechatMenu'

/**
 * Hoisted because the mock factories are lifted above ordinary declarations and would not find
 * these otherwise.
 */
const offered = vi.hoisted(() => [] as string[])
const sdk = vi.hoisted(() => ({
  config: () => undefined,
  ready: (done: () => void) => done(),
  error: () => undefined,
  updateAppMessageShareData: ({ title }: { title: string }) => offered.push(title),
  updateTimelineShareData: () => undefined,
  onMenuShareQQ: () => undefined,
  onMenuShareWeibo: () => undefined,
}))
vi.mock('@/platform/wechat', () => ({ loadJsSdk: async () => sdk }))
vi.mock('@/components/frame/screenHelpers', () => ({ isWechat: () => true }))

test('the menu passes a product on although its signature was empty at first, and never one that was left', async () => {
  vi.useFakeTimers()
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { timestamp: 1, nonceStr: 'n', signature: '' } } })
  const share = (title: string) => offerToWechat({ title, desc: '', linkurl: '', img: '' })
  void share('left')
  // Fake timers do not drive the dynamic import, so it has to settle before the clock moves.
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(500)
  void share('shown')
  await vi.advanceTimersByTimeAsync(500)
  // At 1000 ms the first share has woken and found a newer one. The second, begun at 500, tries
  // again at about 1500 and gets this signature.
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { timestamp: 1, nonceStr: 'n', signature: 's' } } })
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  expect(offered).toEqual(['shown'])
})
