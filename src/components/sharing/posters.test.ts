/*
 * Mounts the real poster pop, clicks a share button and inspects what reaches a fake
 * `Wechat.share`. The fake reports a failure, so each run covers both the message sent and the
 * toast shown for it.
 */
import '@/testing/fakeServer'
import { expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import PosterSharePop from './PosterSharePop.vue'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))

test.each([
  ['credits who shares it', '微信好友', 1028846, 0, 'lp=1&suid=1028846&userId=1028846'],
  ['of a guest credits nobody', '微信朋友圈', 0, 1, 'lp=1&suid=0'],
])('the link of a poster in WeChat %s', async (_, way, userId, scene, query) => {
  const share = vi.fn((_message: unknown, _done: () => void, failed: (reason: string) => void) => failed('网络不可用'))
  vi.stubGlobal('Wechat', { share })
  store.sidebar.curUserId = userId
  const app = createApp(PosterSharePop, { picture: 'https://shop.example/poster.png' })
  const pop = app.mount(document.createElement('div')) as InstanceType<typeof PosterSharePop>
  pop.showComponentPop()
  // The buttons exist only after Vue has rendered the opened pop. They are sought in the whole
  // document because the mounting div is never attached to it.
  await nextTick()
  ;[...document.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === way)!.click()
  await vi.waitFor(() => expect(toast).toHaveBeenLastCalledWith('APP分享失败: 网络不可用'))
  const media = { type: 7, webpageUrl: `${store.sidebar.Url}#/kuaipinqu?${query}` }
  expect(share.mock.lastCall?.[0]).toMatchObject({ scene, message: { thumb: 'https://shop.example/poster.png', media } })
  app.unmount()
})
