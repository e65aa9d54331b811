/*
 * Checks how a payment choice turns into way codes, offered ways, the attach, the server request
 * and the words shown to the user. The tables feed plain parameters to these functions, which also
 * read the shared store and settings. Each test therefore starts from a fresh sidebar in the app,
 * and `at` moves it to another place before the function under test is called.
 */
import { beforeEach, expect, test } from 'vitest'
import { createSidebar } from '@/core/store/state'
import { store } from '@/core/store'
import type { ShopMbrCard } from '@/services/member/memberCard'
import { settings } from '@/settings'
import { coinRecharge, memberRecharge, orderPayment, type OrderPayParams, type PayWay, type ValidPayAmount } from './payment'
import { firstWay, offeredWays, payModeCode, type Place } from './payWays'
import { attachOf, prePayRequest } from './prePay'
import { wayText } from './wayTexts'

beforeEach(() => {
  Object.assign(store.sidebar, createSidebar(), { curUserId: 99, payMainObjId: 5, wxPublicOpenId: 'wx-99' })
  at('app')
})
/**
 * `payPlace` looks at `hand` first, so the browser type counts only outside the app, where 1 means
 * WeChat's browser.
 */
function at(place: Place) {
  Object.assign(settings, { hand: place === 'app' ? 'app' : 'h5' })
  store.tooggCurBrowserType(place === 'wechat' ? 1 : 0)
}

// The last three columns are the codes in the app, in WeChat and in a browser. Modes 1 to 3
// replace the codes of `wx` alone: `balance` keeps 5 under mode 2. Mode 4 has no entry, so `wx`
// falls back to 1, 0 and 10.
test.each<[PayWay | 'zero', number, app: number, wechat: number, browser: number]>([
  ['zfb', 0, 21, 2, 2],
  ['wx', 0, 1, 0, 10],
  ['wx', 1, 31, 30, 30],
  ['wx', 2, 33, 32, 32],
  ['wx', 3, 35, 34, 34],
  ['wx', 4, 1, 0, 10],
  ['balance', 2, 5, 5, 5],
  ['coin', 0, 8, 8, 8],
  ['mbr', 0, 51, 51, 51],
  ['zero', 0, 4, 4, 4],
])('%s with wxPayMode %i has the code of the place', (way, mode, ...codes) => {
  store.toggleWXPayMode(mode)
  const places = ['app', 'wechat', 'browser'] as const
  // The comma expression switches the place before each code is read, because `payModeCode` takes
  // the place from shared state.
  expect(places.map(place => (at(place), payModeCode(way)))).toEqual(codes)
  expect(places.map(place => (at(place), payModeCode(way, true)))).toEqual(codes.map(code => code + 700))
})

const order: OrderPayParams = { ...orderPayment('P1', [12, 15]), payAmount: 50, orderPayType: 1 }
const coins = coinRecharge({ id: 7, name: '', price: 50 }, 99)
const all = ['wx', 'zfb', 'balance', 'coin', 'mbr']
const row = (way: string, change = {}) => ({ way, default: 0, enabled: 1, ...change })

// A stored value of 0 removes `mbr`. `appPTList` filters the usual ways and supplies the default,
// while `payforTypeList` replaces the list and its order. In the "its own order" row `wx` is
// switched off and nothing is marked as default, so the first entry, `coin`, wins. A way asked for
// by `paytype` goes before the default.
test.each<[string, Place, OrderPayParams, stored: number, system: object, ways: string[], first: string]>([
  ['all ways in the app', 'app', order, 1, {}, all, 'wx'],
  ['no WeChat outside its browser', 'browser', order, 1, {}, ['zfb', 'balance', 'coin', 'mbr'], 'zfb'],
  ['no Alipay inside it', 'wechat', order, 0, {}, ['wx', 'balance', 'coin'], 'wx'],
  ['money alone for what is not goods', 'app', { ...order, isVirtual: true }, 1, {}, ['wx', 'zfb', 'balance'], 'wx'],
  ['no purse for a recharge', 'app', coins, 0, {}, ['wx', 'zfb'], 'wx'],
  ['what the system leaves', 'app', order, 1, { appPTList: [row('zfb', { default: 1 })] }, ['zfb'], 'zfb'],
  ['its own order', 'app', order, 1, { payforTypeList: [row('coin'), row('wx', { enabled: 0 }), row('zfb')] }, ['coin', 'zfb'], 'coin'],
  ['the way that was asked for', 'app', { ...order, paytype: 'zfb' }, 0, {}, ['wx', 'zfb', 'balance', 'coin'], 'zfb'],
])('offered: %s', (_, place, params, stored, system, ways, first) => {
  at(place)
  Object.assign(store.sidebar, system)
  const offered = offeredWays(params, stored)
  // The arrays are compared in order, so a change in the sequence of the ways fails too.
  expect([offered.map(({ way }) => way), firstWay(offered, params.paytype)?.way]).toEqual([ways, first])
})

/**
 * `payAmount` is what remains for the chosen way; the other two amounts are the parts covered by
 * balance or coins.
 */
const choice = (payType: ValidPayAmount['payType'], payAmount = 50, balanceAmount = 0, coinAmount = 0) => ({
  payType,
  payAmount,
  balanceAmount,
  coinAmount,
})
// A combined payment adds 700 to the code and appends both parts: WeChat's 1 with 30 from the
// balance gives `701_30_0`, Alipay's 21 with 30 in coins gives `721_0_30`. With nothing left to
// pay, the code is 4 even though `mbr` was chosen.
test.each([
  ['Alipay', choice('zfb'), '71_1_5_21,P1_12*15,99'],
  ['WeChat', choice('wx'), '71_1_5_1,P1_12*15'],
  ['balance and WeChat', choice('wx', 20, 30), '71_1_5_701_30_0,P1_12*15,99'],
  ['coins and Alipay', choice('zfb', 20, 0, 30), '71_1_5_721_0_30,P1_12*15,99'],
  ['nothing left to pay', choice('mbr', 0), '71_1_5_4,P1_12*15'],
])('what travels through the providers: %s', (_, chosen, attach) => expect(attachOf(order, chosen)).toBe(attach))

const card = { premode: 1, leveInfo: { levelName: '黄金会员', discount: 8.5 }, selOrderFreeID: 0 } as ShopMbrCard & {
  selOrderFreeID: number
}
const member = { ...order, curMbrInfo: card, payMbrAmount: 45, payMbrDiscount: 5 }
// `toMatchObject` compares just the fields named in a row. The long coupon id must stay a string,
// since it exceeds the integers a number holds exactly. Coins bought for user 99, the current
// user, have no receiver and mode 1; for user 1234 the receiver is sent with mode 2.
test.each<[string, OrderPayParams, ValidPayAmount, object]>([
  ['the first coupon alone', order, choice('wx'), { payTag: 1, orderType: 71, couponId: 12, openId: 'wx-99', freeOrderId: null }],
  [
    'a coupon whose id no number can hold',
    { ...order, ...orderPayment('P1', ['1871234567890123457', 15]) },
    choice('wx'),
    { couponId: '1871234567890123457' },
  ],
  ['a part from the purse', order, choice('wx', 20, 30), { payTag: 5, comboPay: 1, comboPayType: 1, payAmount: 20, otherPayAmount: 30 }],
  ['a part in coins', order, choice('zfb', 20, 0, 30), { payTag: 8, comboPay: 1, comboPayType: 2, otherPayAmount: 30 }],
  ['stored value', member, choice('mbr', 45), { payTag: 12, memberDiscount: 85, freeOrderId: 0, openId: 'h5app' }],
  ['coins', coins, choice('zfb'), { payTag: 2, orderType: 16, businessId: 7, receiveUserId: null, rechargeMode: 1 }],
  [
    'coins for a friend',
    { ...coinRecharge({ id: 7, name: '', price: 50 }, 1234) },
    choice('wx'),
    { payNo: expect.stringMatching(/^CZ-1234-\d{11,14}$/), receiveUserId: 1234, rechargeMode: 2 },
  ],
  [
    'value to store',
    memberRecharge({ id: 31, pay_amount: 300 }, 101),
    choice('wx', 300),
    { orderType: 18, companyId: 101, memberRechargeRuleId: 31, userId: 99, payAmount: 300 },
  ],
])('what the server is asked for: %s', (_, params, chosen, request) => expect(prePayRequest(params, chosen)).toMatchObject(request))

// The missing amount is passed in, not worked out from the order: 12 coins held and 8 missing do
// not add up to its 50. An undefined balance is shown as `--`, and a card without `premode` shows
// its stored value in place of the level.
test.each<[PayWay, OrderPayParams, held: number | undefined, missing: number, string]>([
  ['balance', order, undefined, 50, '红包余额: --'],
  ['balance', order, 30, 20, '红包余额: ￥30.00 (差 ￥20.00) 余额不足'],
  ['coin', order, 12, 8, '可用购物币: 12.00 枚 (差 8.00 枚) 差额可充值'],
  ['mbr', member, 100, 0, '黄金会员享8.5折,优惠￥5'],
  ['mbr', { ...member, curMbrInfo: { ...card, premode: 0 } }, 100, 0, '储值余额￥100.00,优惠￥5'],
  ['mbr', { ...member, curMbrInfo: { ...card, leveInfo: null } }, 100, 0, '优惠￥5'],
  ['mbr', { ...member, payMbrDiscount: 0 }, 1, 44, '储值余额￥1.00 储值不足'],
])('%s says what it has', (way, params, held, missing, words) => {
  const { about, short, tag } = wayText(way, params, held, missing)
  // Empty parts are dropped before joining, so a row's text has no stray spaces.
  expect([about, short, tag].filter(Boolean).join(' ')).toBe(words)
})
