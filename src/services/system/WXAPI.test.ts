/*
 * Runs `initWXShareConfig` against a mocked SDK and a fake server. The grant is kept in the module
 * between tests, so their order counts: the second test sets no reply, as it uses the grant that
 * the first got for the same address.
 */
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { initWXShareConfig } from './WXAPI'

const sdk = {
  config: vi.fn(),
  // Calls back at once, so a grant resolves long before its timeout of ten seconds.
  ready: (done: () => void) => done(),
  error: vi.fn(),
  updateAppMessageShareData: vi.fn(),
  updateTimelineShareData: vi.fn(),
  onMenuShareQQ: vi.fn(),
  onMenuShareWeibo: vi.fn(),
}
vi.mock('@/platform/wechat', () => ({ loadJsSdk: async () => sdk }))

test('pages of one address share a grant, and a failed one is asked for again', async () => {
  const share = (title: string) => initWXShareConfig('https://a.b/', { title, desc: '', linkurl: 'https://a.b/#/x', img: '' })
  fakeServer.reply = () => new Error('Network Error')
  await expect(share('first')).rejects.toThrow()
  // An empty signature throws before `sdk.config` is reached, so this attempt adds nothing to the
  // count below.
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { timestamp: 1, nonceStr: 'n', signature: '' } } })
  await expect(share('unsigned')).rejects.toThrow()

  fakeServer.reply = () => ({ body: { rspCode: 0, data: { timestamp: 1, nonceStr: 'n', signature: 's' } } })
  // The third call finds the address already asked for and awaits the same promise.
  await Promise.all([share('second'), share('third')])
  expect(sdk.config).toHaveBeenCalledTimes(1)
  expect(sdk.updateAppMessageShareData.mock.lastCall?.[0]).toMatchObject({ title: 'third', link: 'https://a.b/#/x' })
})

test('Moments can get something else than friends', async () => {
  const record = (title: string) => ({ title, desc: '', linkurl: '', img: '' })
  await initWXShareConfig('https://a.b/', record('to friends'), record('to Moments'))
  expect(sdk.updateAppMessageShareData.mock.lastCall?.[0].title).toBe('to friends')
  expect(sdk.updateTimelineShareData.mock.lastCall?.[0].title).toBe('to Moments')
})
