/*
 * Checks the sheet where a buyer picks a specification: what its button says, which event it
 * emits, and how the check of a special price holds a purchase back. `open` builds a real page and
 * choice over a fake server, loads the specifications, then mounts the sheet and returns the
 * handles. Popups and the sheet live in the shared document, so each test has to be cleaned up
 * before the next.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { waitFor } from '@/testing/waitFor'
import { closeTopPop } from '@/components/pops/pop'
import { useChoice } from './choice'
import { useProductPage } from './page'
import SpecSheet from './SpecSheet.vue'

/**
 * Does nothing until `open` has mounted, so the cleanup also works when a test fails earlier.
 */
let unmount = () => {}
beforeEach(() => (fakeServer.requests = []))
afterEach(() => {
  unmount()
  document.body.replaceChildren()
})

async function open({ product = {}, shopType = 4, promotion = {}, ...props }: Record<string, unknown> = {}) {
  // The two services report success under different names, `code` and `rspCode`, so the reply
  // depends on the address.
  fakeServer.reply = address => ({
    body: address.includes('queryPromotion')
      ? { code: 0, data: promotion }
      : { rspCode: 0, data: [{ id: 1, attributeOne: '大份', spellprice: 6.5 }] },
  })
  const page = inSetup(useProductPage)
  Object.assign(page, {
    proDataInfo: { id: 5, companyId: 7, photo: '', promotionSwitch: 0, ...(product as object) },
    brchShopDataInfo: { shopType },
  })
  const choice = useChoice(page)
  // Has to finish before mounting, because the button's label already shows the price of 6.5.
  await choice.getGWProductDetail()

  const told: string[] = []
  const shown = reactive({ show: true, sellMode: 0, opSpecPopType: 0, isCanOpenShopCar: true, isYSValidShop: true, ...props })
  const tell = (event: string) => () => void told.push(event)
  // The spread happens inside the render function, so changing `shown` later renders the sheet
  // again.
  const app = createApp(() => h(SpecSheet, { ...shown, page, choice, onBuy: tell('buy'), onCart: tell('cart'), onClose: tell('close') }))
  app.mount(document.body.appendChild(document.createElement('div')))
  unmount = () => app.unmount()
  await nextTick()
  const button = document.querySelector<HTMLButtonElement>('footer .van-button')!
  return { told, choice, shown, button }
}
const wordsOf = ({ textContent }: Element) => textContent!.replace(/\s/g, '')

// A shop of type 1 has no cart, so its button buys even if the sheet was opened to fill one.
test.each([
  ['buys at a shop with a cart', {}, '立即购买(￥6.5)', ['buy']],
  ['fills the cart', { opSpecPopType: 1 }, '加入购物车', ['cart']],
  ['pays where there is no cart', { shopType: 1, opSpecPopType: 1 }, '确认支付￥6.5', ['buy']],
  ['pays for what no cart may hold', { isCanOpenShopCar: false }, '确认支付￥6.5', ['buy']],
  ['does nothing while the shop may not sell', { isYSValidShop: false }, '立即购买', []],
])('the button %s', async (_, given, words, events) => {
  const { told, button } = await open(given)
  expect(wordsOf(button)).toBe(words)
  button.click()
  expect(told).toEqual(events)
})

test.each([
  ['in a group one piece stays one', { product: { type: 19 } }, 0],
  ['bought at once there can be more', { product: { type: 19 }, sellMode: 1 }, 2],
])('%s', async (_, given, buttons) => {
  await open(given)
  expect(document.querySelectorAll('.count button')).toHaveLength(buttons)
})

test('a special price is sold within the limit of the day, and once', async () => {
  // One of two is already bought. One more fits, and the second click during the check adds no
  // second purchase. After `+` it would be 1 + 2 = 3, above the limit.
  const promotion = { promotionNum: '2', buyNum: '1' }
  const { told, choice, button } = await open({ product: { promotionSwitch: 1 }, promotion })
  button.click()
  button.click()
  await waitFor(() => expect(told).toEqual(['buy']))

  choice.computeItemCount('+')
  button.click()
  await waitFor(() => expect(document.body.textContent).toContain('仅可购买2份'))
  expect(told).toEqual(['buy'])
})

test('whoever closes the sheet during the check buys nothing', async () => {
  const { told, shown, button } = await open({ product: { promotionSwitch: 1 } })
  button.click()
  closeTopPop()
  // `onClose` only records the event, so the test hides the sheet itself, as a parent would.
  shown.show = false
  await waitFor(() => expect(fakeServer.requests.at(-1)?.address).toContain('queryPromotion'))
  // A purchase that must not come can't be waited for, so the test gives the answer time to
  // arrive.
  await new Promise(done => setTimeout(done, 20))
  expect(told).toEqual(['close'])
})
