/*
 * Runs the client's WeChat functions through the real `offerWechat`, with only Capacitor and the
 * plugin replaced. Each test first calls `offerWechat`, which puts the SDK on `window`, and then
 * checks both the outcome for the caller and, mostly, what reached the plugin.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { isWechatInstalled, openMiniProgram, shareToWechat } from './wechat'
import { offerWechat } from './wechatApp'
import { payInWechat } from './wechatPay'

/**
 * Vitest moves `vi.mock` above the imports, so what its factories use has to be hoisted too.
 */
const phone = vi.hoisted(() => ({ system: 'android' }))
const plugin = vi.hoisted(() => ({
  initialize: vi.fn(async () => undefined),
  isInstalled: async () => ({ installed: true }),
  sendPaymentRequest: vi.fn(async (_: object) => undefined),
  share: vi.fn(async (_: object) => undefined),
  openMiniProgram: vi.fn(),
}))
vi.mock('@capacitor/core', () => ({ Capacitor: { getPlatform: () => phone.system } }))
vi.mock('@capgo/capacitor-wechat', () => ({ CapacitorWechat: plugin }))

const link = 'https://shop.example/app/'
const order = { appid: 'wx1', partnerid: '19', prepayid: 'wx26', package: 'Sign=WXPay', noncestr: 'n', timestamp: '1766725200', sign: 's' }
// `offerWechat` leaves `window` untouched when it declines, so an SDK left by an earlier test
// would spoil the "absent" rows.
afterEach(() => void delete (window as { Wechat?: object }).Wechat)

test.each([
  ['android', '', link, 'absent'],
  ['ios', 'wx1', '', 'absent'],
  ['android', 'wx1', '', true],
  ['ios', 'wx1', link, true],
])('on %s, with the id "%s" and the link "%s", WeChat is %s', async (system, id, link, outcome) => {
  // Has to be set before `offerWechat`, which asks for the platform at once.
  phone.system = system
  offerWechat(id, link)
  expect(await isWechatInstalled()).toBe(outcome)
})

test.each([
  ['is paid', undefined, 'done'],
  ['is left on Android', 'User cancelled', 'cancelled'],
  ['is left on an iPhone', 'User cancelled the WeChat operation.', 'cancelled'],
  ['fails', 'WeChat error (-1)', { failed: 'WeChat error (-1)' }],
])('an order that %s', async (_, reason, outcome) => {
  offerWechat('wx1', link)
  // Holds for one call only, so the next row starts with a plugin that succeeds again.
  if (reason) plugin.sendPaymentRequest.mockRejectedValueOnce(new Error(reason))
  expect(await payInWechat(order)).toEqual(outcome)
  // The plugin spells these names in camel case, and `appid` is not passed on to it.
  const { partnerid: partnerId, prepayid: prepayId, noncestr: nonceStr, timestamp: timeStamp, sign } = order
  expect(plugin.sendPaymentRequest).toHaveBeenLastCalledWith({ partnerId, prepayId, nonceStr, timeStamp, package: 'Sign=WXPay', sign })
})

test('a mini program that never answers has opened once WeChat covers the app', async () => {
  offerWechat('wx1', link)
  plugin.openMiniProgram.mockReturnValue(new Promise(() => undefined))
  const opening = openMiniProgram({ userName: 'gh_1', path: 'pages/index/index?pay=1' })
  // The timer hands "waiting" to `done` after 20 ms, which wins the race only while `opening` is
  // still unsettled.
  const early = Promise.race([opening, new Promise(done => setTimeout(done, 20, 'waiting'))])
  expect(await early).toBe('waiting')
  document.dispatchEvent(new Event('visibilitychange'))
  expect(await opening).toBe('done')
  expect(plugin.openMiniProgram).toHaveBeenCalledWith({ username: 'gh_1', path: 'pages/index/index?pay=1', type: 0 })
})

test.each([
  ['its picture', 'https://shop.example/a.jpg', { thumbUrl: 'https://shop.example/a.jpg' }],
  ['no picture', '', {}],
])('a page is shared with its address and %s, in the Moments as well', async (_, imgUrl, thumbnail) => {
  offerWechat('wx1', link)
  expect(await shareToWechat('moments', { title: '火锅', desc: '两人餐', link, imgUrl })).toBe('done')
  // The strict comparison also rejects a `thumbUrl` that is present but undefined: without a
  // picture the key itself has to be missing.
  expect(plugin.share.mock.lastCall?.[0]).toStrictEqual({
    scene: 1,
    type: 'link',
    title: '火锅',
    description: '两人餐',
    link,
    ...thumbnail,
  })
})
