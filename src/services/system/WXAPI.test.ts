import { expect, test, vi } from 'vitest'
import { ask } from '@/core/ask'
import { fakeServer } from '@/testing/fakeServer'
import { getWXPersonWithdraw, getWXToken, initWXShareConfig } from './WXAPI'

const sdk = {
  config: vi.fn(),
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
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { timestamp: 1, nonceStr: 'n', signature: '' } } })
  await expect(share('unsigned')).rejects.toThrow()

  fakeServer.reply = () => ({ body: { rspCode: 0, data: { timestamp: 1, nonceStr: 'n', signature: 's' } } })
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

test.each([
  [0, true],
  [1, true],
  [500, false],
  [-1, false],
])('a withdrawal that is answered with %i', async (rspCode, isPaid) => {
  fakeServer.reply = () => ({ body: { rspCode, rspMsg: '余额不足', data: { state: 'SUCCESS' } } })
  const { data, failure } = await ask(getWXPersonWithdraw, { userId: 5, partner_trade_no: 'T1' })
  expect([data?.state, failure?.message]).toEqual(isPaid ? ['SUCCESS', undefined] : [undefined, '余额不足'])
})

test('WeChat names no user: nobody is paid', async () => {
  fakeServer.reply = () => ({ body: { code: 0, data: { errcode: 40029 } } })
  expect((await ask(getWXToken, { code: 'used' })).failure).toBeDefined()
})
