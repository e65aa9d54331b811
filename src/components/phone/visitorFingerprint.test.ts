import { expect, test } from 'vitest'
import { steadyUserAgent } from './visitorFingerprint'

test('a visitor is the same on his way home', () => {
  const wechatOn = (network: string) => steadyUserAgent(`Mozilla/5.0 MicroMessenger/8.0 NetType/${network} Language/zh_CN`)
  expect(wechatOn('WIFI')).toBe(wechatOn('3G_PLUS'))
  expect(wechatOn('WIFI')).toContain('Language/zh_CN')
})
