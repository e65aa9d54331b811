/*
 * Checks `shareDouyinVideo` from the request for a client token to the hand-over to the Douyin
 * app. The shop's own server is played by `fakeServer`, which gives the token, while Douyin's
 * platform is played by `douyin` behind a stubbed global `fetch`. Both are set up afresh before
 * each test, and each test decides for itself what `douyin` answers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { encryptByMD5 } from '@/core/signing'
import { openDouyinShare } from '@/platform/douyin'
import { shareDouyinVideo } from './shopSharing'

// Only the last step is replaced. The rest of the module stays real, so that asking for the ticket
// and the share id still goes through `fetch`, where `douyin` sees it.
vi.mock('@/platform/douyin', async original => ({ ...(await original<object>()), openDouyinShare: vi.fn() }))

/** Douyin's open platform, and what it was asked. */
const douyin = vi.fn<(address: string, request: RequestInit) => unknown>()
beforeEach(() => {
  vi.clearAllMocks()
  fakeServer.requests = []
  fakeServer.reply = () => ({ body: { code: 0, data: { access_token: 'clt.1' } } })
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) => Response.json(douyin(address, request)))
})
afterEach(() => vi.unstubAllGlobals())

test('each video for Douyin is signed anew, with what Douyin gave for it', async () => {
  // One answer serves both requests, told apart by address: 'T' for the ticket, 'S' for anything
  // else.
  douyin.mockImplementation(address => ({ data: address.includes('getticket') ? { ticket: 'T' } : { share_id: 'S' } }))
  await shareDouyinVideo('https://a.b/1.mp4')
  await shareDouyinVideo('https://a.b/1.mp4')
  expect(douyin.mock.calls.slice(0, 2).map(([address]) => address)).toEqual([
    'https://open.douyin.com/open/getticket/',
    'https://open.douyin.com/share-id/?need_callback=true',
  ])
  expect(douyin.mock.calls[0][1].headers).toMatchObject({ 'access-token': 'clt.1' })

  const [first, second] = vi.mocked(openDouyinShare).mock.calls.map(([share]) => share)
  expect(first).toMatchObject({ state: 'S', video_path: 'https://a.b/1.mp4' })
  // Nonce and timestamp change from run to run, so the expected signature is built from the values
  // that were handed over.
  expect(first.signature).toBe(encryptByMD5(`nonce_str=${first.nonce_str}&ticket=T&timestamp=${first.timestamp}`))
  expect(second.nonce_str).not.toBe(first.nonce_str)
})

test('without a ticket nothing more is asked, and the page stays', async () => {
  // The ticket is asked for first, so a single call to `douyin` proves that the share id was never
  // requested.
  douyin.mockReturnValue({ data: { error_code: 2190008, description: 'access_token过期' } })
  await expect(shareDouyinVideo('https://a.b/1.mp4')).rejects.toThrow('2190008')
  expect(douyin).toHaveBeenCalledOnce()
  expect(openDouyinShare).not.toHaveBeenCalled()
})
