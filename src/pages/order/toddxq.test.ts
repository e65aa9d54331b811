/*
 * Mounts the whole app on the checkout page as it is when a buyer returns from WeChat's
 * authorisation, with a half-finished payment in storage. Settings, session, kept payment and
 * signed link have to be in place before mounting, because the page picks them up by itself. The
 * result is read from the order update that the page sends to the fake server.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { coinRecharge, orderPayment } from '@/components/payment/payment'
import { askThrough } from '@/core/question'
import { push, router } from '@/core/router'
import { getMD5Sign } from '@/core/signing'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import type { ShopMbrCard } from '@/services/member/memberCard'
import { settings } from '@/settings'
import App from '@/shell/App.vue'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import toddxq from './toddxq.vue'

const order = { payNo: 'P1', orderId: 'A', userId: 99, companyId: 7, odtype: 1, way: 71, wxtype: 1, amount: 50 }
const coupon = { useType: '0', over_date: '2099-01-01' }
/**
 * The first pattern that fits an address wins, and its object is laid over an empty successful
 * answer. Coupon 12 takes off 5 and coupon 15 takes off 2, so a couponAmount of 2 can only come
 * from 15.
 */
const answers: [RegExp, object][] = [
  [/QueryOrdersNew/, { list: [order] }],
  [/QueryOrdersDetailNew/, { data: [{ ...order, price: 50, number: 1 }] }],
  [/QueryCompany/, { data: [{ id: 7, ysMerchantApplyStatus: 41 }] }],
  [
    /QueryUserSpellCoupons/,
    {
      data: [
        { ...coupon, id: 12, couponMoney: 5 },
        { ...coupon, id: 15, couponMoney: 2 },
      ],
    },
  ],
  [/selectByUserId|memberCompany/, { data: { id: 4, memberId: 4, companyId: 7 } }],
  [/memberFreeOrder/, { data: [{ id: 31, freeOrderAmount: 1000 }] }],
  [/memberList/, { data: { payRankList: [{ id: 8, freely: 1 }] } }],
  [/getChongZhiList/, { data: [{ id: 1 }] }],
]

router.addRoute({ path: '/toddxq', name: 'toddxq', component: toddxq, meta: { keepAlive: true } })
router.addRoute({ path: '/pintuan', component: { template: '<i />' } })

// Each row gives the kept coupons, the kept free order (0 for none) and what the saved order must
// say was taken off.
test.each([
  ['no coupon', [], 0, { couponids: '', couponAmount: 0, memberDiscountAmount: 0 }],
  ['another coupon than the proposed one', [15], 0, { couponids: '15', couponAmount: 2, memberDiscountAmount: 0 }],
  ['an order that he has free', [], 31, { couponids: '', couponAmount: 0, memberDiscountAmount: 10 }],
])('who was away for WeChat’s authorisation pays with what he had chosen: %s', async (_, couponIds, selOrderFreeID, takenOff) => {
  const question = vi.fn(async () => true)
  askThrough(question)
  Object.assign(settings, { hand: 'h5' })
  Object.assign(store.sidebar, { curUserId: 99, payMainObjId: 5 })
  store.tooggCurBrowserType(1)
  const invoke = (_: string, __: object, answer: (said: object) => void) => answer({ err_msg: 'get_brand_wcpay_request:ok' })
  Object.assign(window, { WeixinJSBridge: { invoke } })
  fakeServer.requests.length = 0
  fakeServer.reply = address => ({
    body: { rspCode: 0, code: 0, data: null, msg: '', ...answers.find(([asked]) => asked.test(address))?.[1] },
  })
  const curMbrInfo = { selOrderFreeID } as ShopMbrCard & { selOrderFreeID: number }
  // The payment under way is a recharge of 40 which, with the 10 already held, covers the order of
  // 50. findTakenOff therefore has to read the choice from waiting.order and not from params, and
  // it does so only while orderId equals the number of the payment.
  kept.srcPayOrder.write({
    orderId: 'P1',
    params: coinRecharge({ id: 8, name: '', price: 40 }),
    choice: { payType: 'wx', payAmount: 40, balanceAmount: 0, coinAmount: 0 },
    waiting: { order: { ...orderPayment('P1', couponIds), payAmount: 50, curMbrInfo }, held: 10, bought: 40 },
  })
  kept.wxpTimeStamp.write('1')
  // The signature covers the same user 99 and timestamp 1 that were stored above; change them
  // together.
  await push(`/toddxq?oid=P1&openid=me&sign=${getMD5Sign('userId=99&timestamp=1', settings.signKey)}`)
  const app = createApp(App).use(router)
  app.mount(document.createElement('div'))

  // The update goes out some time after mounting, so the search is repeated until it is there.
  const check = await waitFor(() => {
    const sent = fakeServer.requests.find(({ address }) => address.includes('UpdateOrdersNew'))
    expect(sent).toBeDefined()
    return JSON.parse(new URLSearchParams(String(sent!.body)).get('data')!)
  })
  expect(check).toMatchObject([takenOff])
  // The stubbed question would agree to anything, so a needless one would go unnoticed without
  // this check.
  expect(question).not.toHaveBeenCalled()
  app.unmount()
})
