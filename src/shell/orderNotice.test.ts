/*
 * Sends the same push event under two user agents and counts the calls of `play`, which is mocked.
 */
import { expect, test, vi } from 'vitest'
import { ringForOrders } from './orderNotice'

test('an order notice is heard in the open app, except on an iPhone, which rings by itself', () => {
  document.body.innerHTML = '<audio id="vd"></audio>'
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  const agent = vi.spyOn(navigator, 'userAgent', 'get')
  ringForOrders()
  for (const phone of ['iPhone; CPU iPhone OS 16_5', 'Linux; Android 13']) {
    // In the second round this proves that the iPhone's notice stayed silent, so the iPhone must
    // come first.
    expect(play).not.toHaveBeenCalled()
    agent.mockReturnValue(phone)
    document.dispatchEvent(new Event('jpush.receiveNotification'))
  }
  expect(play).toHaveBeenCalledOnce()
})
