import { beforeEach, expect, test, vi } from 'vitest'
import { renewLines } from '@/components/ordering/renewedLines'
import { ask } from '@/core/ask'
import { exchangOrderListCurUser, getAddSCarOrderList, getShopCarListByCompanyId } from '@/core/carts'
import { askThrough } from '@/core/question'
import { router } from '@/core/router'
import { kept } from '@/core/storage'
import { type ShopCarOrder, store } from '@/core/store'
import { toast } from '@/core/toast'
import { toBuyAgain } from '@/pages/groupbuy/pintuan/buyAgain'
import { foldOrder } from '@/pages/groupbuy/pintuan/order'
import { unknownDraws } from '@/pages/groupbuy/pintuan/prizes'
import { cartOrderOf } from '@/pages/groupbuy/spxiangq/order'
import type { GWProductInfo } from '@/pages/groupbuy/spxiangq/page'
import * as AppCommon from '@/services/AppCommon'
import { dowithCommonGetGWProductList } from '@/services/groupbuy/gwProductRow'
import { GWType, SaleMode } from '@/services/terms'
import { offers } from '../groupbuy/offers'
import { openCase, openPeriod } from '../groupbuy/periods'
import { createState } from '../history'
import type { State } from '../state'
import { draw, orderFor } from '../testing/buying'
import { usePhone } from '../testing/phone'
import type { OrderRow } from '../rows/orders'
import { orderRests } from './orders'

const [hotpot, special, vegetables, tea, newcomers, fruit, strawberries, rice] = [3001, 3004, 3006, 3009, 3010, 3030, 3031, 3063]
let state: State
let me: State['users'][number]
beforeEach(() => {
  state = createState()
  me = { ...state.users[0], id: 5, mobile: '13800130005' }
  state.users.push(me)
  store.toggleOnlyUSERId(me.id)
  store.sidebar.shopCarList = []
  store.tooggleShopCarDelInfo(null)
  kept.shopCarDelInfo.remove()
  usePhone(state, me.id)
})

const productOf = (gid: number) => offers(state).find(offer => offer.gid === gid)!
const setupOf = (gid: number) => state.products.flatMap(({ spellList }) => spellList).find(({ id }) => id === gid)!
const dishOf = (gid: number) => state.products.find(({ spellList: [setup] }) => setup.id === gid)!
const priceOf = (gid: number) => dishOf(gid).detailList[0].priceVo!
/** What the user has put into his cart. */
function chosen(gid: number, number = 1): ShopCarOrder {
  const [product] = dowithCommonGetGWProductList({ rspCode: 0, data: [productOf(gid)] }) as GWProductInfo[]
  return cartOrderOf(orderFor(gid, me, state, number), product, '')
}
const send = (orders: ShopCarOrder[]) => ask(AppCommon.addSMOrderInfo, getAddSCarOrderList(orders, 101, false)!.addOrderList)
/** Somebody else takes the places that are left in its period, all or all but some. */
function fillUp(gid: number, left = 0) {
  const { cnt, totalNum } = productOf(gid)
  const [other] = state.users
  usePhone(state, other.id)
  return ask(AppCommon.addSMOrderInfo, [orderFor(gid, other, state, totalNum - cnt - left)]).finally(() => usePhone(state, me.id))
}

const [same, corrected] = [
  { isMoved: true, isChanged: false, news: '' },
  { isMoved: false, isChanged: true, news: '' },
]
const news = (text: string) => ({ isMoved: false, isChanged: true, news: expect.stringContaining(text) })
const altered = news('”新一期的价格或抽奖有变动，请核对后再下单')
const gone = news('”现在买不到了')
const fewer = expect.stringContaining('数量已减少')

/** What was ordered last is paid. */
function payLast() {
  const [{ payNo }] = state.orders
  for (const order of state.orders) if (order.payNo === payNo) Object.assign(order, { status: 1, ostatus: 1 })
  for (const place of state.periodOrders) if (place.payNo === payNo) place.ostatus = 1
  return payNo
}
const buy = (order: ShopCarOrder) => send([order]).then(payLast)

/** Its shop sells a dish in the way of another one from now on. */
function sellLike(other: number, gid: number) {
  const dish = dishOf(gid)
  const setup = { ...setupOf(other), id: 9001 }
  Object.assign(dish, { mark: setup.type === GWType.direct ? SaleMode.direct : 0, spellList: [...dish.spellList, setup] })
  openPeriod(setup, state, new Date())
}
/** He has ordered a dish and not paid yet. After that the others take of this period, and of the next one all but a place. */
async function waitIntoNext(gid: number) {
  await send([chosen(gid)])
  await fillUp(gid)
  await fillUp(gid, 1)
}
/** He has ordered the dish in another size and not paid yet. His own is sold out. */
async function orderOtherSize(gid: number) {
  await send([chosen(gid)])
  state.orders[0].lines[0].detail_id = '1'
  Object.assign(dishOf(gid).detailList[0], { ckStock: 1, stock: 0 })
}
/** A line from the time when ids were read as numbers: that of its product is rounded, that of its specification lost. */
function age({ detail: [line] }: ShopCarOrder, hasSpecs = true) {
  const dish = dishOf(Number(line.lblNa))
  Object.assign(dish, { id: '1790123456789012345', ...(!hasSpecs && { aprice: line.price, detailList: [] }) })
  Object.assign(line, { product_id: Number(dish.id), detail_id: 0, lbl_ids: '' })
}

test.each<[string, gid: number, number: number, (order: ShopCarOrder) => unknown, expected: object, left: number]>([
  ['its period is full', hotpot, 1, () => fillUp(hotpot), same, 1],
  ['its period is over', hotpot, 2, () => draw(productOf(hotpot), state), same, 2],
  ['the next period is dearer', hotpot, 1, () => ((priceOf(hotpot).aprice += 10), fillUp(hotpot)), altered, 1],
  ['the next one is for more buyers', hotpot, 1, () => (setupOf(hotpot).totalNum++, draw(productOf(hotpot), state)), altered, 1],
  ['there is no next one', hotpot, 1, () => ((setupOf(hotpot).maxPeriods = 1), fillUp(hotpot)), gone, 0],
  ['its price has changed', vegetables, 1, () => (priceOf(vegetables).aprice += 1), corrected, 1],
  ['it was taken off the shelf', vegetables, 1, () => (setupOf(vegetables).status = 1), gone, 0],
  ['the deposit for it is higher', rice, 1, () => (setupOf(rice).earnestMoney++, draw(productOf(rice), state)), altered, 1],
  ['an order can hold two', strawberries, 4, () => undefined, { ...corrected, fewer }, 2],
  ['what he has ordered of it lies in the period before', hotpot, 2, () => waitIntoNext(hotpot), { ...corrected, fewer }, 1],
  ['what he has ordered of it is another size', vegetables, 1, () => orderOtherSize(vegetables), gone, 0],
  ['it has got a draw', vegetables, 1, () => sellLike(hotpot, vegetables), altered, 1],
  ['it has become a special price', vegetables, 1, () => sellLike(special, vegetables), news('”改为特价抽奖了，请单独购买'), 0],
  ['it has lost its draw', hotpot, 1, () => sellLike(vegetables, hotpot), altered, 1],
  ['it was kept when ids were numbers', vegetables, 1, order => age(order, false), same, 1],
  ['its size was lost then', vegetables, 1, order => age(order), gone, 0],
])('what waits in the cart can be ordered, although %s', async (_, gid, number, happens, expected, left) => {
  const other = gid === vegetables ? hotpot : vegetables
  const orders = [chosen(gid, number), chosen(other)].filter(({ companyId }, _, [first]) => companyId === first.companyId)
  const rest = orders.length - 1
  await happens(orders[0])
  expect((await send(orders)).failure).toMatchObject({ refused: true })
  expect(await renewLines(orders)).toEqual(expected)
  expect(orders.flatMap(({ detail }) => detail.map(line => line.number))).toEqual([left, rest].filter(Boolean))
  if (orders.length) expect((await send(orders)).failure).toBeUndefined()
})

const unpaid = '您未付款的订单也算在内，请先支付或取消'
test.each<[string, gid: number, number: number, (order: ShopCarOrder) => unknown, why: string]>([
  ['has ordered his share of a special price', special, 1, order => send([order]), `每人每期限购1份，${unpaid}`],
  ['has ordered the last pieces', vegetables, 2, order => send([order]), '剩下的在您未付款的订单里'],
  ['has had his share of a special price', special, 1, () => buy(chosen(special)), '每人每期限购1份'],
  ['is no new user any more', newcomers, 1, () => buy(chosen(vegetables)), '仅限新用户购买'],
  ['is one until he pays for something else', newcomers, 1, () => send([chosen(vegetables)]), `仅限新用户购买，${unpaid}`],
])(
  'what the others could have stays in the cart of a user who %s, and keeps him from nothing else',
  async (_, gid, number, happens, why) => {
    Object.assign(dishOf(gid).detailList[0], { ckStock: 1, stock: 2 })
    const { companyId, takeOut } = productOf(gid)
    const others = offers(state).filter(offer => offer.companyId === companyId && offer.takeOut === takeOut && offer.gid !== gid)
    const neighbour = others.find(({ type, receiveUser, max_num }) => type !== GWType.coins && !receiveUser && !max_num)!
    const orders = [chosen(gid, number), chosen(neighbour.gid)]
    await happens(orders[0])
    const [before, other] = structuredClone(orders)
    expect((await send(orders)).failure).toMatchObject({ refused: true })
    expect(await renewLines(orders)).toEqual(news(`“${before.detail[0].productName}”${why}，已取消勾选`))
    expect(orders).toEqual([{ ...before, detail: [{ ...before.detail[0], isSel: false }] }, other])
    expect((await send(orders)).failure).toBeUndefined()
  },
)

test('what everybody gets once is on the bill of his table: the guest orders the rest', async () => {
  const bill = { odtype: 7, table_num: '8', few: 2 }
  const { data } = await send([{ ...chosen(newcomers), ...bill }])
  const payNo = data!.data!.payNo as string
  const orders = [chosen(newcomers), chosen(tea)].map(order => ({ ...order, ...bill, payNo }))
  expect((await send(orders)).failure).toMatchObject({ refused: true })
  expect(await renewLines(orders, { bill: payNo })).toEqual(news('每人限购1份，已取消勾选'))
  expect((await send(orders)).failure).toBeUndefined()
})

test('who has joined the case of a commander stays in it as long as it is open', async () => {
  const { sid } = openCase(productOf(hotpot), state.users[1].id, state, new Date())
  const order = chosen(hotpot)
  Object.assign(order.detail[0], { periods: sid })
  await renewLines([order])
  expect((await send([order])).failure).toBeUndefined()
  expect(state.orders[0].periodsid).toBe(sid)
})

// ---- What was bought before ----

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
for (const name of ['pintuan', 'lifeList', 'spxiangq']) router.addRoute({ path: `/${name}`, name, component: { template: '<i />' } })

/** The user taps 再买一单 on the page of a payment. */
async function buyAgain(payNo: string) {
  await router.replace('/pintuan')
  const { data: rows } = await ask(AppCommon.getNewGWOrderSingleByNoList, { groupby: 'orderId', payNo }, { size: 500, index: 1 })
  const { data: lines } = await ask(AppCommon.getOrderDetailList, { payNo })
  await toBuyAgain(foldOrder({ rows: rows!, lines: lines!, draws: unknownDraws }, me.id)!, undefined)
  return router.currentRoute.value
}
/** What was ordered last is paid, and lies a while back. */
function settle(gid: number) {
  const payNo = payLast()
  draw(productOf(gid), state)
  return payNo
}

test('what was on one bill can be ordered again as a whole, a special price among it', async () => {
  await send([chosen(special), chosen(vegetables)])
  const { path, query } = await buyAgain(settle(special))
  expect([path, query]).toEqual(['/lifeList', { id: '101', taw: '0' }])
  const { orderList } = getShopCarListByCompanyId(101, '', 0).shopCarInfo
  expect(orderList.map(({ spellType }) => spellType).sort()).toEqual([10, 17])
  expect(kept.moreBuyOne.read()).toEqual(orderList.map(({ gidMID }) => gidMID))
  expect((await send(exchangOrderListCurUser(orderList, me.id, 0, me.mobile))).failure).toBeUndefined()
})

/** There is one more than he buys. */
function scarce(gid: number, number: number) {
  Object.assign(dishOf(gid).detailList[0], { ckStock: 1, stock: number + 1 })
  return chosen(gid, number)
}
test.each<[string, () => ShopCarOrder[], words: string, left: number]>([
  ['so many pieces', () => [scarce(strawberries, 2), chosen(fruit)], '“丹东草莓两斤”现在买不到这么多，数量已减少', 2],
  ['what is for new users', () => [chosen(newcomers), chosen(tea)], '“手捣鸭屎香柠檬茶”现在买不到了', 1],
])('who buys again and can not have %s any more hears it', async (_, choose, words, left) => {
  const tell = vi.fn(async () => true)
  askThrough(tell)
  const orders = choose()
  await send(orders)
  for (const order of state.orders.slice(0, 2)) Object.assign(order, { status: 1, ostatus: 1 })
  await buyAgain(state.orders[0].payNo)
  expect(tell).toHaveBeenCalledExactlyOnceWith(words, '提示', expect.anything())
  expect(getShopCarListByCompanyId(orders[0].companyId, '', 0).shopCarInfo.cnt).toBe(left)
})

test('an order of one product leads to it, also when it says neither what it was nor in which size', async () => {
  await send([chosen(vegetables)])
  delete (state.orders[0] as Partial<OrderRow>).spellType
  state.orders[0].lines[0].detail_id = ''
  const { path, query } = await buyAgain(settle(vegetables))
  expect([path, query]).toEqual(['/spxiangq', expect.objectContaining({ pid: '20006', tp: '17' })])
})

test('a product that has got a draw since it was bought is found all the same', async () => {
  await send([chosen(vegetables)])
  const payNo = settle(vegetables)
  sellLike(hotpot, vegetables)
  const { path, query } = await buyAgain(payNo)
  expect([path, query]).toEqual(['/spxiangq', expect.objectContaining({ gid: '9001' })])
})

test('the rest after a deposit leads to what it was for', async () => {
  await send([chosen(rice)])
  state.periodOrders.at(-1)!.win = 1
  settle(rice)
  orderRests(state)
  const { path, query } = await buyAgain(settle(rice))
  expect([path, query]).toEqual(['/spxiangq', expect.objectContaining({ gid: String(rice) })])
})

test('what is not sold any more opens no page that has nothing to show', async () => {
  await send([chosen(hotpot)])
  const payNo = settle(hotpot)
  setupOf(hotpot).status = 1
  expect((await buyAgain(payNo)).path).toBe('/pintuan')
  expect(toast).toHaveBeenLastCalledWith(expect.stringContaining('现在买不到了'))
})
