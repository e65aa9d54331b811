/*
 * Mounts the product lists and compares all the text they show, so a changed word, price or order
 * of parts on a card fails a test. Rows take the way of real answers: through the service's
 * mapping, then into a paged list, then onto the cards. The recommendations instead go through the
 * fake server, and their result stays in the app's store from one mounting to the next.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { type App, createApp, effectScope, nextTick } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { store } from '@/core/store'
import { dowithCommonGetGWProductList } from '@/services/groupbuy/gwProductRow'
import GwProductList from './GwProductList.vue'
import { usePagedList } from '@/components/lists/pagedList'
import RelationGWProductList from './RelationGWProductList.vue'

// Observes nothing and never calls back, so no list loads more because something scrolled into
// view.
vi.stubGlobal('IntersectionObserver', class { observe() {} unobserve() {} disconnect() {} }) // prettier-ignore

const place = document.createElement('div')
let app: App | undefined
// All tests draw into the same `place`, so the app before has to go first.
beforeEach(() => {
  app?.unmount()
  fakeServer.requests = []
})
function mount(component: Parameters<typeof createApp>[0], props = {}) {
  app = createApp(component, props)
  app.mount(place)
}
const words = () => place.textContent!.replace(/\s/g, '')

/**
 * The row is laid over a plain product, so each case names only what differs. The advertisement is
 * added after the mapping. `usePagedList` runs here outside a component, so it gets a detached
 * scope of its own.
 */
async function show(row: object, loginType = 0, events = {}) {
  const rows = dowithCommonGetGWProductList({ rspCode: 0, data: [{ gid: 1, productName: '茶', spellprice: 15, ...row }] })
  const extra = { popImgUrl: '/a.png', popIsExist: true, popIsShow: true }
  const list = effectScope(true).run(() =>
    usePagedList(async () => ({ data: rows.map(each => ({ ...each, ...extra })) }), { size: Infinity }),
  )!
  mount(GwProductList, { list, loginType, ...events })
  await nextTick()
  return list
}

const big = { type: 12, totalNum: 8, lotteryNum: 1 }
// The number in each case is the `loginType`, and those above 0 are values of `Zone`. Amounts are
// worked out on the card: a price of 15 with a deposit of 4.9 leaves 10.1 to pay, and 7 of 10
// buyers leave 3 missing. A prize of 15 equals the price and reads as free, while one of 5
// doesn't.
test.each([
  ['a big prize', { ...big, big_red_money: 5 }, 0, '满团开奖大奖5元,倒赚钱茶优惠价￥15'],
  ['a big prize in coins', { ...big, big_red_money: 5, mark: 3 }, 0, '满团开奖大奖5购物币,倒赚钱茶优惠价￥15'],
  ['a prize as high as the price', { ...big, big_red_money: 15 }, 0, '满团开奖大奖15元,0元吃茶优惠价￥15'],
  ['a direct purchase', { type: 17 }, 0, '茶优惠价￥15'],
  ['buyers are missing', { type: 0, totalNum: 10, cnt: 7, successNum: 3 }, 0, '满10人抽3中商品茶优惠价￥15还差3人'],
  ['nobody is missing', { type: 0, totalNum: 10, cnt: 10 }, 0, '茶优惠价￥15已拼满'],
  ['a deposit', { type: 14, earnestMark: 1, earnestMoney: 4.9 }, 0, '定金即时开奖茶优惠价￥15首付定金￥4.9尾款￥10.1'],
  ['for new users', { type: 3, spellGroupPrice: 9 }, 0, '新人茶优惠价￥9'],
  [
    'what is paid back',
    { type: 4, totalNum: 8, cnt: 8, lotteryNum: 3 },
    5,
    '全中满8人抽3中大奖,退购物费茶满团后3人抽中大奖,退购物费(需支付0.3元),其余人正常购物。优惠价￥15已拼满',
  ],
  [
    'a case to open',
    { type: 3, spellGroupPrice: 9, profit: 2 },
    10,
    '新人茶优惠价￥9本团返利：￥2特价团团长返利为0，只有拉新返佣的佣金添加此团',
  ],
  ['a case of his own', { type: 17, profit: 2 }, 11, '茶优惠价￥15本团返利：￥2删除本团转发此团'],
  ['a case that was drawn', { type: 17, pstatus: 4 }, 20, '茶优惠价￥15团状态：已开奖抽奖详情'],
  ['a case that was dissolved', { type: 17, pstatus: 3 }, 20, '茶优惠价￥15团状态：已解散抽奖详情'],
])('the card says %s', async (_, row, loginType, text) => {
  await show(row, loginType)
  expect(words()).toBe(`${text}暂无更多商品~`)
})

test('an advertisement is closed on its own card, without opening it', async () => {
  const onOpenDataDetailPag = vi.fn()
  await show({ type: 17 }, 1, { onOpenDataDetailPag })
  // The button lies on the card, so its click must not also count as a tap on the product. The tap
  // on the heading afterwards shows that the listener does work.
  place.querySelector<HTMLElement>('[aria-label="关闭"]')!.click()
  await nextTick()
  expect(place.querySelector('[aria-label="关闭"]')).toBeNull()
  expect(onOpenDataDetailPag).not.toHaveBeenCalled()
  place.querySelector<HTMLElement>('h3')!.click()
  expect(onOpenDataDetailPag.mock.calls).toEqual([[expect.objectContaining({ gid: 1 }), 0]])
})

test('recommendations are asked for until they come, then kept', async () => {
  // The last column counts the requests of all rounds together. The failed answer isn't kept, so
  // the second round asks again. The third finds the stored product and asks no more, so the empty
  // answer is never fetched.
  for (const [body, text, requests] of [
    [{ rspCode: 1, rspMsg: '系统繁忙' }, '', 1],
    [{ rspCode: 0, data: [{ gid: 1, type: 17, productName: '茶', spellprice: 15 }] }, '更多茶优惠价￥15', 2],
    [{ rspCode: 0, data: [] }, '更多茶优惠价￥15', 2],
  ] as const) {
    app?.unmount()
    fakeServer.reply = () => ({ body })
    mount(RelationGWProductList, { besides: [] })
    await waitFor(() => expect(words()).toBe(text))
    // Gives a surplus request the time to show up before the requests are counted.
    await new Promise(done => setTimeout(done))
    expect(fakeServer.requests).toHaveLength(requests)
  }
  expect(store.sidebar.relateGWProductList?.relateGWProductList).toHaveLength(1)
})
