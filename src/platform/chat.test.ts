/*
 * Plays the vendor's script by replacing `document.head.append`, then opens the chat three times:
 * unreachable, reachable, and for another visitor. State kept in the chat module carries over, so
 * the order matters.
 */
import { expect, test, vi } from 'vitest'
import { openChat } from './chat'

test('the chat knows who writes and about what; one that did not come is asked for again', async () => {
  let isReachable = false
  const opened = vi.fn()
  const append = document.head.append.bind(document.head)
  const scripts = () => document.querySelectorAll('script[src*="chat.test"]').length
  vi.spyOn(document.head, 'append').mockImplementation((...nodes) => {
    const [script] = nodes as HTMLScriptElement[]
    // The vendor's script reads the visitor only once, while it runs for the first time.
    const { qimoClientId: visitor } = window as { qimoClientId?: object }
    const qimoChatClick = () => opened(visitor, (window as { m7ProductInfo?: object }).m7ProductInfo)
    // A script of type text/plain is never run, but stands in the page to be counted and removed.
    append(Object.assign(document.createElement('script'), { type: 'text/plain', src: script.src }))
    if (isReachable) Object.assign(window, { qimoChatClick })
    setTimeout(() => (isReachable ? script.onload : script.onerror)?.call(script, new Event('')))
  })
  const open = (nickName: string, product?: object) => openChat('https://chat.test/init.js?accessId=1', { userId: 5, nickName }, product)

  expect(await open('小王')).toBe('absent')
  isReachable = true
  expect(await open('小王', { title: '肥牛' })).toBe('done')
  expect(opened).toHaveBeenLastCalledWith({ userId: 5, nickName: '小王' }, expect.objectContaining({ title: '肥牛', visible: true }))

  // A new name forces another load, and the missing product clears the earlier title.
  await open('小鹿')
  expect(opened).toHaveBeenLastCalledWith({ userId: 5, nickName: '小鹿' }, expect.objectContaining({ title: '' }))
  // Three loads leave one element, as each removes its predecessor.
  expect(scripts()).toBe(1)
})
