/*
 * Mounts the bar with one mix of shop, user and product at a time, clicks each button it shows and
 * compares labels and emitted events. Both events write to one list, so their order and their
 * absence are checked too. Each case overrides defaults that describe a half-full draw at a shop
 * with a cart.
 */
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import BottomProductDetailBar from './BottomProductDetailBar.vue'

const closed = { isYSValidShop: false }
/**
 * Equals the default `totalNum` of 8, which makes the case full.
 */
const full = { cnt: 8 }
const deposit = { earnestMark: 1 }
const noDraw = { mainPType: 1 }

// The last column is what the clicks emit from left to right: 1 for the cart, 0 for buying, `case`
// for opening one. It is empty where buttons are shown but must do nothing.
test.each<[name: string, props: object, product: object, buttons: string, told: string]>([
  ['a shop that may not sell', { ...closed, loginType: 1 }, {}, '加入购物车 立即购买', ''],
  ['a commander who may open a case', { loginType: 1 }, deposit, '我要当团长', 'case'],
  ['no draw', {}, noDraw, '加入购物车 立即购买', '1 0'],
  ['no draw, no cart', { isCanOpenShopCar: false }, { ...noDraw, ...deposit }, '支付', '0'],
  ['a full case', { loginType: 2 }, full, '已开奖', ''],
  ['an open case', { loginType: 2 }, deposit, '加入购物车 立即购买', '1 0'],
  ['a full case of what has no draw', { loginType: 2 }, { ...noDraw, ...full }, '加入购物车 立即购买', '1 0'],
  ['a deposit', {}, deposit, '付定金抽奖', '0'],
  ['a full period', {}, full, '加入购物车 立即购买', '1 0'],
  ['a shop without a cart', { shopType: 1 }, {}, '支付', '0'],
])('%s', (_, props, product, buttons, told) => {
  const heard: unknown[] = []
  const app = createApp(BottomProductDetailBar, {
    proDataInfo: { mainPType: 0, cnt: 3, totalNum: 8, earnestMark: 0, ...product },
    loginType: 0,
    shopType: 4,
    isCanOpenShopCar: true,
    isYSValidShop: true,
    ...props,
    onGotoGWTrade: (purpose: number) => heard.push(purpose),
    onOpenMyGWMasterCase: () => heard.push('case'),
  })
  const place = document.createElement('div')
  app.mount(place)
  const shown = [...place.querySelectorAll<HTMLButtonElement>('.van-button')]
  shown.forEach(button => button.click())
  expect(shown.map(({ textContent }) => textContent!.trim()).join(' ')).toBe(buttons)
  expect(heard.join(' ')).toBe(told)
  // Tests for the key, not its value: a case that sets `mainPType`, even to 0, is expected to lack
  // the notice of draws.
  expect(place.textContent!.includes('抽奖公示')).toBe(!('mainPType' in product))
  app.unmount()
})
