/*
 * Runs the operations for placing, finding, changing and cancelling orders straight against a
 * state in memory, much as the client would call them. Orders are built from the current offer and
 * sent through `ask`, and what became of them is read back through the query operation or from the
 * rows in `state`. Refusals come in two shapes: most are thrown with words for the user, while a
 * missing binding or a taken table comes back as an `rspCode`. `state` and `me` are shared by the
 * helpers and made anew before each test, so a test may change shops, products, periods and the
 * buyer as it likes.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { sumOf } from '@/core/money'
import type { SMOrderInfo } from '@/core/store'
import { dowithCommonGetGWProductList } from '@/services/groupbuy/gwProductRow'
import type { OrderQueryRow } from '@/services/order/order'
import { fillTmpTeaSiteOrder } from '@/services/order/teaSite'
import { dowithTeaSiteProduct } from '@/services/order/teaSiteOrders'
import { inDraw } from '@/services/terms'
import { type Asked, type Operation, Whole } from '../operation'
import { orderingOperations } from './ordering'
import { orderOperations, removeExpired } from './orders'
import { offers } from '../groupbuy/offers'
import { productOperations, specsOf } from '../groupbuy/product'
import { shopGoodsOperations } from '../shops/shopGoods'
import { amountOf } from '../merchant/sellerOrders'
import { orderFor as orderAt } from '../testing/buying'
import type { State } from '../state'
import { createState } from '../history'

let state: State
let me: State['users'][number]
beforeEach(() => {
  state = createState()
  // Who is new here may buy everything.
  me = { ...state.users[0], id: 5, mobile: '13800130005' }
  // `SaveOrders` looks its buyer up among the users, so he has to stand there. Being last, he can
  // be fetched again with `at(-1)` after a test has switched `me` to somebody else.
  state.users.push(me)
})

const operations: Record<string, Operation> = { ...orderOperations, ...orderingOperations, ...productOperations, ...shopGoodsOperations }
/**
 * Reads `me` and `state` at the moment of the call, so giving `me` another user or another id
 * changes who is asking from then on. A `Whole` is unwrapped to its body, which lets `rspCode` be
 * read like any other field.
 */
function ask(action: string, params: Asked['params'] = {}, body: unknown = {}) {
  const data = operations[action].answer({ params, body, userId: me.id, channel: 'personal', rows: 0 }, state)
  return data instanceof Whole ? data.body : data
}
const save = (...orders: SMOrderInfo[]) =>
  ask('product_order/SaveOrders', {}, orders) as { payNo: string; orderId: string; rspCode?: number }
const found = (params: Asked['params']) => (ask('product_order/QueryOrdersNew', params) as { list: Partial<OrderQueryRow>[] }).list
/**
 * Looked up afresh at each call, because `cnt` and `sid` change as a period fills up and the next
 * one takes its place.
 */
const productOf = (gid: number) => offers(state).find(product => product.gid === gid)!
const stockOf = (gid: number) => specsOf([productOf(gid).id], state)[0].stock

const orderFor = (gid: number, buyNum = 1, change: Partial<SMOrderInfo> = {}, buyer = me) => orderAt(gid, buyer, state, buyNum, change)
const [hotpot, special, vegetables, beer, tea, newcomers, strawberries, flowers, firstCup, teaHouse, promoted, lunchBox, rice] = [
  3001, 3004, 3006, 3008, 3009, 3010, 3031, 3041, 3062, 3024, 3012, 3029, 3077,
]

test('what the product page orders is taken, whatever the type, and waits for a draw only where there is one', () => {
  // The map keeps one offer for a type, the last one listed. `totalNum` above 0 means there is a
  // draw, the same rule by which `termsOf` sets `linkNo`.
  const byType = new Map(offers(state).map(({ type, gid, totalNum }) => [type, { gid, linkNo: totalNum > 0 ? inDraw : 0 }]))
  for (const [type, { gid, linkNo }] of byType) {
    // He is new for each of them.
    me.id += 1
    const { payNo } = save(orderFor(gid))
    expect(found({ payNo }), `type ${type}`).toMatchObject([{ linkNo }])
  }
})

test('an order shows in the period and in the stock until its user cancels it, or is too late; he himself still finds it', () => {
  // Places taken in the period, stock of the first specification, and the number of his unpaid
  // orders: the three things an order moves and a cancellation has to move back.
  const traces = () => [productOf(hotpot).cnt, stockOf(hotpot), found({ userId: String(me.id), status: '0' }).length]
  const [members, stock] = traces()
  const { payNo, orderId } = save(orderFor(hotpot))
  expect(traces()).toEqual([members + 1, stock - 1, 1])
  expect(found({ payNo })).toMatchObject([{ orderId, status: 0, anum: 1, amount: 128, way: 71, spellType: 12, pstatus: 0 }])

  ask('product_order/RemoveOrders', { payNo })
  expect(traces()).toEqual([members, stock, 0])
  expect(found({ payNo })).toMatchObject([{ orderId, status: 3, amount: 128 }])
  expect(() => ask('product_order/RemoveOrders', { payNo })).toThrow('订单不存在或已取消')
  expect(() => ask('product_order/UpdateOrdersNew', {}, { payNo, few: 3 })).toThrow('订单不存在或已取消')

  const late = save(orderFor(hotpot))
  // The clock is handed in, so nothing has to wait: eleven minutes after it was made, an unpaid
  // order has run out of time.
  removeExpired(state, new Date(Date.now() + 11 * 60_000))
  expect(traces()).toEqual([members, stock, 0])
  expect(found({ payNo: late.payNo })).toMatchObject([{ status: 3 }])
})

test('of a draw so much is ordered in a day, whoever buys and in whichever period; what was cancelled is free again', () => {
  const setup = state.products.flatMap(({ spellList }) => spellList).find(({ id }) => id === strawberries)!
  // `orderedToday` counts places by the date they begin with, so moving those from the history to
  // another day starts the count at 0.
  for (const place of state.periodOrders) place.create_date = '2024-05-01 12:00:00'
  const { sid, cnt, totalNum } = productOf(strawberries)
  // The limit for one order is lifted, as 0 means none, and the day gets what is free in this
  // period plus 2. After the period is filled and somebody else takes 1, just 1 is left: 2 are
  // refused, 1 is taken, and then the day is sold out.
  Object.assign(setup, { payMaxNum: 0, maxNum: totalNum - cnt + 2 })
  // A period that has begun carries a setup of its own, so the limit has to be lifted there too.
  for (const period of state.periods) if (period.sid === sid) period.soldWith!.setup.payMaxNum = 0
  const { payNo } = save(orderFor(strawberries, totalNum - cnt))
  me = state.users[1]
  save(orderFor(strawberries))
  expect(productOf(strawberries).sid).not.toBe(sid)
  expect(() => save(orderFor(strawberries, 2))).toThrow('“丹东草莓两斤”今天只剩1份')
  save(orderFor(strawberries))
  expect(() => save(orderFor(strawberries))).toThrow('“丹东草莓两斤”今天已售完，请明天再来')

  // Back to the first buyer, whose cancelled order gives its `totalNum - cnt` places back to the
  // day. Ordering as many again uses the day up once more.
  me = state.users.at(-1)!
  ask('product_order/RemoveOrders', { payNo })
  save(orderFor(strawberries, totalNum - cnt))
  expect(() => save(orderFor(strawberries))).toThrow('已售完')
  for (const place of state.periodOrders) place.create_date = '2024-05-01 12:00:00'
  save(orderFor(strawberries))
})

test('who has the last places and does not pay keeps nobody waiting, and makes room in time', () => {
  const { cnt, totalNum, sid } = productOf(hotpot)
  // Built before the period fills up, so it still names that period and is refused. The order
  // built after it names the next period and gets the first place there.
  const late = orderFor(hotpot)
  save(orderFor(hotpot, totalNum - cnt))
  expect(() => save(late)).toThrow('本期已满')
  save(orderFor(hotpot))
  expect(productOf(hotpot)).toMatchObject({ cnt: 1, psid: sid })

  // New orders stand at the front, so these are the two just saved; the refused one left no row.
  // Once both have expired, the earlier period is on offer again with its old count.
  for (const order of state.orders.slice(0, 2)) order.create_date = '2024-05-01 12:00:00'
  removeExpired(state)
  expect(productOf(hotpot)).toMatchObject({ cnt, sid })
})

const atTable = (table_num: string, payNo = '') => orderFor(beer, 1, { odtype: 7, table_num, payNo })
function orderIn(circumstances: Partial<State['shops'][number]>, gid: number) {
  Object.assign(
    state.shops.find(({ id }) => id === productOf(gid).companyId)!,
    circumstances,
  )
  return orderFor(gid)
}
/**
 * Marks only the places as paid, since `checkLimits` tells "not paid yet" from "already bought" by
 * `ostatus` of the place and not by the order.
 */
function buy(gid: number) {
  const { payNo } = save(orderFor(gid))
  for (const place of state.periodOrders) if (place.payNo === payNo) place.ostatus = 1
}
/**
 * Changes the amount and the lines alike, so the sum still agrees and the order gets as far as the
 * comparison with the product's own price.
 */
const priced = (price: number) => ({ amount: price, detail: orderFor(hotpot).detail.map(line => ({ ...line, price, amount: price })) })
// Each order is wrapped in a function because the rows are put together before `beforeEach` has
// made a state. The words need only be a part of the message. In the first row the amount is
// changed after signing, in the others the change goes in through `orderFor`.
test.each<[string, () => unknown, string]>([
  ['an amount that was changed on the way', () => save({ ...orderFor(hotpot), amount: 1 }), '订单校验失败'],
  ['a price that the product does not have', () => save(orderFor(hotpot, 1, priced(1))), '商品价格已变动'],
  ['an amount that is not exact', () => save(orderFor(hotpot, 1, { amount: 128.00000000000003 })), '订单金额有误'],
  ['the order of somebody else', () => save(orderFor(hotpot, 1, {}, state.users[1])), '登录信息已变化'],
  ['more than there is', () => save(orderFor(flowers)), '库存不足！'],
  ['more than fits into one order', () => save(orderFor(strawberries, 3)), '最多只能选2份'],
  ['more than fits into one order, in two tastes', () => save(orderFor(strawberries, 2), orderFor(strawberries)), '最多只能选2份'],
  ['a special price that he has not paid yet', () => [1, 2].map(() => save(orderFor(special))), '还未付款，请先支付或取消'],
  ['a special price twice', () => [1, 2].map(() => buy(special)), '本期特价您已买过'],
  ['goods of a draw without the draw', () => save(orderFor(hotpot, 1, { linkNo: 0 })), '商品信息已变动'],
  ['the goods of two shops in one payment', () => save(orderFor(hotpot), orderFor(tea)), '不同店铺的商品请分开下单'],
  ['an offer for newcomers to who has bought before', () => [tea, newcomers].map(gid => save(orderFor(gid))), '仅限新用户购买'],
  ['a meal that is too small to be brought', () => save(orderFor(rice)), '还差7.5元起送'],
  ['a meal to be brought from a closed kitchen', () => save(orderIn({ businessTime: '17:00 - 23:00' }, lunchBox)), '店铺已打烊'],
  ['a dish of a shop that has paused', () => save(orderIn({ business: 1 }, hotpot)), '店铺暂停营业'],
  ['a dish onto the bill of another table', () => save(atTable('B02', save(atTable('A08')).payNo)), '该订单不是本桌的'],
])('refused: %s', (_, order, words) => expect(order).toThrow(words))

test.each([
  ['alone', ''],
  ['onto the bill of a table', 'A08'],
])('what is refused because its period has just ended leaves nothing behind: ordered %s', (_, table) => {
  // For a table the bill is opened first, so that `before` already counts its order and only the
  // refused one could make a difference.
  const late = orderFor(hotpot, 1, table ? { odtype: 7, table_num: table, payNo: save(atTable(table)).payNo } : {})
  const traces = () => [state.orders.length, stockOf(hotpot), productOf(hotpot).cnt]
  const before = traces()
  // Ended only after `late` was built. That check is the last in `checkLimits`, and it comes
  // before `take` keeps a row, moves stock or reserves a place.
  state.periods.find(({ sid }) => sid === productOf(hotpot).sid)!.endDate = '2024-05-01 12:00:00'
  expect(() => save(late)).toThrow('本期已结束')
  expect(traces()).toEqual(before)
})

test('the server knows by itself what is ordered, and what it takes to bring it', () => {
  // The negative charges, the foreign `synid` and the rest are only claimed by the request;
  // `termsOf` and `chargesOf` work them out from the product and the shop instead.
  const wished = { synid: '75', wxday: 9999, mark: 3, odtype: 6, bgfee: -20, exfee: -300, fgfee: 1 }
  const { payNo } = save(orderFor(lunchBox, 1, wished))
  const known = { synid: '', wxday: 180, mark: 2, odtype: 1, bgfee: 1, exfee: 5, fgfee: 0 }
  expect(found({ payNo })).toMatchObject([known])
  ask('product_order/UpdateOrdersNew', {}, { payNo, few: 1, bgfee: -20, exfee: -300 })
  expect(found({ payNo })).toMatchObject([known])
  // Several dishes come with one rider.
  const meal = save(orderFor(lunchBox), orderFor(lunchBox))
  // Two meals at 28.8, but packing 1 and way 5 are charged once for the payment: 57.6 + 6 = 63.6.
  expect(amountOf(state.orders.filter(order => order.payNo === meal.payNo))).toBe(2 * 28.8 + 6)
})

test('of a payment all orders are taken or none', () => {
  const { cnt } = productOf(hotpot)
  const soldOut = state.products.find(({ spellList: [setup] }) => setup.id === beer)!
  for (const detail of soldOut.detailList) Object.assign(detail, { ckStock: 1, stock: 0 })
  // The hotpot comes first and is already taken when the beer fails, so `takeAll` has to remove it
  // again.
  expect(() => save(orderFor(hotpot), orderFor(beer))).toThrow('库存不足！')
  expect([productOf(hotpot).cnt, found({ userId: String(me.id) })]).toEqual([cnt, []])
  const { payNo } = save(orderFor(tea), orderFor(newcomers))
  expect(found({ payNo })).toMatchObject(Array(2).fill({ allanum: 2, allamt: 31.8 }))
})

test('of two sizes of a dish each is an order, with the price and the name that it is handed over and paid back by', () => {
  const [small] = orderFor(vegetables).detail
  const [, { id: detail_id, spellprice: price }] = specsOf([productOf(vegetables).id], state)
  // One small at 26 and two of the second size at 36.4 make 72.8 and together 98.8. The later line
  // is found first, as new orders go to the front.
  const detail = [small, { ...small, detail_id, detail_price: price, price, number: 2, amount: price * 2 }]
  const { payNo } = save(orderFor(vegetables, 1, { amount: sumOf(detail, ({ amount }) => amount), detail }))
  expect(found({ payNo })).toMatchObject([
    { anum: 2, amount: 72.8, allamt: 98.8 },
    { anum: 1, amount: 26 },
  ])
  expect(state.orders.slice(0, 2).map(({ lines }) => lines.map(({ attributeOne }) => attributeOne))).toEqual([['加量装'], ['一份']])
})

test('the user binds his phone first, and his WeChat for what only new users get', () => {
  me.userloginList = []
  expect(save(orderFor(hotpot)).rspCode).toBeUndefined()
  expect(save(orderFor(firstCup)).rspCode).toBe(-2)
  // The phone is asked for before anything else, whatever is ordered, so this wins over the
  // missing WeChat.
  me.mobile = ''
  expect(save(orderFor(hotpot)).rspCode).toBe(-3)
})

test('a table has one bill, which grows until it is paid', () => {
  const dish = () => orderFor(hotpot, 1, { odtype: 7, table_num: '8', few: 2 })
  const { payNo } = save(dish())
  // Without a `payNo` the guest would open a second bill at a table that has one, which is
  // answered with -5. With the `payNo` of the bill his dish joins it.
  expect(save(dish()).rspCode).toBe(-5)
  expect(save({ ...dish(), payNo }).payNo).toBe(payNo)
  expect(found({ odtype: '7', status: '0', tablenum: '8', companyId: '101' })).toMatchObject(Array(2).fill({ payNo, few: 2, allanum: 2 }))
})

test('a table can order as much again as fits into one order, but what is for new users only once', () => {
  const atTable = (gid: number, number: number, payNo = '') => orderFor(gid, number, { odtype: 7, table_num: '8', few: 2, payNo })
  const { payNo } = save(atTable(newcomers, 1))
  expect(() => save(atTable(newcomers, 1, payNo))).toThrow('最多只能选1份')
  const bill = save(atTable(strawberries, 2))
  // Within one request the lines are added up, and 2 + 1 is more than the 2 that fit into one
  // order. Sent later by itself, the 1 passes, because what the bill held before is not counted
  // for such goods.
  expect(() => save(atTable(strawberries, 2, bill.payNo), atTable(strawberries, 1, bill.payNo))).toThrow()
  expect(save(atTable(strawberries, 1, bill.payNo)).payNo).toBe(bill.payNo)
})

test('the charges of a tea house come with the first order of a table, by heads; who wants no tissues goes without', async () => {
  const shop = state.shops.find(({ coverChargeSwitch }) => coverChargeSwitch)!
  const products = dowithCommonGetGWProductList({ rspCode: 0, data: offers(state).filter(({ companyId }) => companyId === shop.id) })
  fakeServer.reply = () => ({
    body: {
      code: 0,
      data: ask(
        'POST app/productDetail/query-batch',
        {},
        products.map(({ id }) => id),
      ),
    },
  })
  await dowithTeaSiteProduct(shop, products, true)
  const { payNo } = save(...fillTmpTeaSiteOrder([orderFor(teaHouse, 1, { odtype: 7, table_num: '8', few: 3 })]))
  const bill = found({ payNo })
  expect(bill.map(({ amount, few }) => [amount, few])).toEqual([
    [2, 3],
    [15, 3],
    [78, 3],
  ])
  // What the kitchen has already can't be counted down.
  ask(
    'product_order/UpdateOrdersNew',
    {},
    [0, 2].map(at => ({ orderId: bill[at].orderId, few: 3, anum: 0 })),
  )
  // Both rows were set to 0, but only the 2 for the tissues is gone; the 78 for the tea stays.
  expect(found({ payNo }).map(({ amount }) => amount)).toEqual([15, 78])
})

test('a promoted product counts against the limit of its day', () => {
  const { companyId } = productOf(promoted)
  const counted = () => ask('POST app/product/queryPromotionProductBuyCount', {}, { userId: me.id, companyId, tableNum: '' })
  save(orderFor(promoted))
  // Moved to another day, this one drops out of the count. Of the next payment the 2 promoted
  // pieces count and the tea beside them does not.
  state.orders[0].create_date = '2024-05-01 12:00:00'
  save(orderFor(promoted, 2), orderFor(tea))
  expect(counted()).toEqual({ promotionNum: 2, buyNum: 2, otherBuyNum: 2 })
})

test('the checkout writes on what is not paid, and the buyer confirms what is', () => {
  const { payNo } = save(orderFor(hotpot))
  const update = (changes: object) => ask('product_order/UpdateOrdersNew', {}, { payNo, ...changes })
  update({ few: 3, table_num: '8', amount: 1 })
  expect(found({ payNo })).toMatchObject([{ few: 3, table_num: '8', amount: 128 }])

  expect(() => update({ status: 2 })).toThrow('订单未支付')
  // Stands in for a payment. From here on the order can't be edited or cancelled, and confirming
  // it with status 2 is still accepted.
  state.orders[0].status = 1
  expect(() => update({ few: 4 })).toThrow('订单已支付')
  expect(() => ask('product_order/RemoveOrders', { payNo })).toThrow('订单已支付')
  update({ status: 2 })
  expect(found({ payNo })).toMatchObject([{ status: 2 }])
})
