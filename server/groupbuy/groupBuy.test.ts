/*
 * Checks the group-buy operations against a state in memory that is created anew before each test.
 * Questions go straight to an operation's `answer` through `ask`, and `body` wraps the answer as a
 * response, so that the client's own converters can read it where a test needs what the client
 * shows. Purchases skip ordering and payment: `buy` joins a period directly, and `fill` takes its
 * remaining places, which sets off the draw. The helpers read the shared `state` when they are
 * called, so a row fetched before a purchase keeps the old numbers and has to be fetched again to
 * see the new ones.
 */
import { beforeEach, expect, test } from 'vitest'
import { dowithCommonGetGWGiftData } from '@/services/groupbuy/gwGifts'
import { dowithCommonGetGWOrderList } from '@/services/groupbuy/gwOrderRow'
import { dowithCommonGetGWProductList } from '@/services/groupbuy/gwProductRow'
import type { RawRow } from '@/services/rows'
import { commanderOperations } from '../commander/commanders'
import { groupBuyOperations } from './groupBuy'
import type { Asked } from '../operation'
import { keep, lineOf } from '../order/orders'
import { offers, type PeriodRow } from './offers'
import { join, openOf, periodOf, placesOf } from './periods'
import type { State } from '../state'
import { createState } from '../history'

const [me, commander] = [1028846, 1020017]
let state: State
beforeEach(() => {
  state = createState()
  // `buy` puts its places under this S1 and P1, whoever the buyer is, and the gift test looks them
  // up by these numbers.
  keep({ orderId: 'S1', payNo: 'P1', userId: me, companyId: 101, lines: [lineOf(offers(state)[0], 1, 10)] }, state, new Date())
})

/**
 * Only `answer` is called, so the `role`, `owner` and `signed` declared beside it play no part
 * here. Without a `shopId` the asker has no shop; handing out gifts needs one.
 */
const ask = (operation: string, params: Asked['params'] = {}, body: unknown = {}, userId = me, shopId?: number) =>
  ({ ...groupBuyOperations, ...commanderOperations })[operation].answer(
    { params, body, userId, shopId, channel: 'personal', rows: 0 },
    state,
  )
/** What the client makes of an answer. */
const body = (...question: Parameters<typeof ask>) => ({ rspCode: 0, data: ask(...question) as RawRow[] })

const productOf = (type: number) => offers(state).find(product => product.type === type)!
const buy = (period: Pick<PeriodRow, 'sid'>, userId = me) => join(period, { userId, orderId: 'S1', payNo: 'P1' }, state)
/**
 * The number of free places is read once, before the first purchase: with 8 places and 6 sold, it
 * buys twice. The `sid` stays that of the old period, even when the draw has opened the next.
 */
const fill = ({ sid }: Pick<PeriodRow, 'sid'>) => {
  const { totalNum, cnt } = periodOf(sid, state)
  for (let left = totalNum - cnt; left > 0; left--) buy({ sid })
}

test('every type of group buy is on sale, 10 and 11 being those of orders', () => {
  const types = new Set(offers(state).map(({ type }) => type))
  // Without a comparator the numbers would be sorted as text, with 12 before 2.
  expect([...types].sort((a, b) => a - b)).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 12, 13, 14, 15, 16, 17, 18, 19])
})

// After the label come the type, the places expected with `isbc` 1 and those with `win` 1. For
// type 8 that is no big prize and 2 winners, so `wincnt` must be 2 as well.
test.each([
  ['one big prize, goods for all', 12, 1, 8],
  ['one gets the price back', 4, 1, 5],
  ['one first grade', 18, 1, 10],
  ['goods for some', 8, 0, 2],
  ['drawn at once', 14, 1, 5],
])('what is full is drawn: %s', (_, type, bigPrizes, goods) => {
  const product = productOf(type)
  const { sid, periods } = product
  fill(product)
  const places = placesOf(sid, state)
  const having = (field: 'isbc' | 'win') => places.filter(place => place[field] === 1).length
  expect([having('isbc'), having('win'), places.every(({ isrdsm }) => isrdsm === 2)]).toEqual([bigPrizes, goods, true])
  expect(periodOf(sid, state)).toMatchObject({ pstatus: 2, wincnt: goods })
  // `offers` lists open periods, so the same type now yields the successor: it is empty, counts
  // one further and points back to the drawn period by `psid`.
  expect(productOf(type)).toMatchObject({ psid: sid, periods: periods + 1, cnt: 0, pstatus: 0 })
})

test('a purchase is seen in the period, in the orders and in the purse', () => {
  const product = productOf(12)
  const { sid, gid, cnt } = product
  const seen = () => dowithCommonGetGWProductList(body('product_custservice/QuerySpellfast', { gid: String(gid) }))
  buy(product)
  expect(seen()).toMatchObject([{ sid, cnt: cnt + 1, isFull: false }])

  // `before` is taken after the first purchase but before the period is full, so the difference is
  // what the draw pays in. Sums of decimals can be off by a rounding error, hence `toBeCloseTo`.
  const money = () => state.purse.filter(({ userId }) => userId === me).reduce((sum, entry) => sum + entry.money, 0)
  const before = money()
  fill(product)
  expect(seen()).toMatchObject([{ psid: sid, cnt: 0 }])
  const mine = dowithCommonGetGWOrderList(body('product_goodtype/QuerySpellOrder', { sid: String(sid), userId: String(me) }))
  const news = mine.filter(({ checked }) => !checked)
  expect(news).toMatchObject(Array(2).fill({ win: 1, pstatus: 2, isFull: true, contact: '林小鹿' }))
  expect(money() - before).toBeCloseTo(mine.reduce((sum, order) => sum + order.allRedCouponMoney, 0))
})

test('a period that is over is drawn with the buyers it has, once, and dissolved without any', () => {
  const { gid, sid, cnt } = productOf(12)
  // Changes the stored period itself. It looks up the open one at each call, so the second use
  // ends the successor, not the period already drawn.
  const isOver = () => void (openOf(gid, state).endDate = '2024-05-01 22:00:00')
  const askForDraw = () => ask('product_spell/spellonopen', { sid: String(sid) })
  askForDraw()
  expect(productOf(12).sid).toBe(sid)

  isOver()
  askForDraw()
  // Asking again must not draw again: there is still just one big prize below.
  askForDraw()
  expect(periodOf(sid, state)).toMatchObject({ pstatus: 2, cnt })
  expect(placesOf(sid, state).filter(({ isbc }) => isbc === 1)).toHaveLength(1)

  const next = productOf(12)
  isOver()
  ask('product_spell/spellonopen', { sid: String(next.sid) })
  expect(periodOf(next.sid, state)).toMatchObject({ psid: sid, pstatus: 3 })
})

test('a commander opens a group buy of his own, of what is meant for that, and ends it while nobody has bought', () => {
  expect(() => ask('product_spell/spellPeriodsAdd', { gid: String(productOf(12).gid) }, {}, commander)).toThrow('该商品不能建团')
  const gid = String(productOf(1).gid)
  const { sid } = ask('product_spell/spellPeriodsAdd', { gid }, {}, commander) as { sid: number }
  const cases = () => body('product_goodtype/QuerySpellPeriods', { mbfg: '1', mbId: String(commander), sid: String(sid) }).data
  expect(cases()).toMatchObject([{ sid, cnt: 0 }])
  // The case that was just opened is left out here, because this query asks for `mbfg` 0 unless
  // told otherwise.
  expect(body('product_custservice/QuerySpellfast', { gid }).data).toHaveLength(1)

  const cancel = (userId: number) => ask('product_spell/spellcancel', { sid: String(sid) }, {}, userId)
  expect(() => cancel(me)).toThrow('只能删除自己的团')
  // The newly opened case stands first in `state.periods`, so this purchase is what stops the
  // commander from cancelling. Once it is drawn, he can take it off the list.
  buy(state.periods[0])
  expect(() => cancel(commander)).toThrow('已有人抽奖')
  fill(state.periods[0])
  expect(cases()).toMatchObject([{ sid, pstatus: 2 }])
  cancel(commander)
  expect(cases()).toEqual([])
})

// Each function works out the sort value from the fields of the answered row, because the server
// drops its own sort keys before answering. With 2 winners among 10 places, the chance of the
// goods is 0.2 and that of a red envelope 0.8.
test.each<[string, string, (row: { successNum: number; totalNum: number; couponMoney: number }) => number]>([
  ['best chance of the goods', 'successNum', ({ successNum, totalNum }) => successNum / totalNum],
  ['best chance of a red envelope', 'unNum', ({ successNum, totalNum }) => 1 - successNum / totalNum],
  ['largest red envelope', 'secend_couponMoney', ({ couponMoney }) => couponMoney],
])('draws by their %s', (_, sField, valueOf) => {
  const { data } = body('product_custservice/QuerySpellfast', { type: '0,1,2,7', sField, sOrder: 'desc' })
  const values = (data as never[]).map(valueOf)
  // Rows with equal values would pass in whatever order they came, so there must be at least three
  // different ones.
  expect(new Set(values).size).toBeGreaterThan(2)
  expect(values).toEqual(values.toSorted((a, b) => b - a))
})

test('the mall shows nothing of the shops in town', () => {
  const [mall, all] = ['0,1,2,3', ''].map(shopType => body('product_custservice/QuerySpellfast', { type: '4,6,13', shopType }).data)
  const local = state.shops.filter(({ shopType }) => shopType === 4).map(({ id }) => id)
  // The second list has to contain local shops; otherwise their absence from the first would prove
  // nothing.
  expect([mall, all].map(rows => rows.filter(({ companyId }) => local.includes(companyId as number)).length > 0)).toEqual([false, true])
  expect(mall.length).toBeGreaterThan(0)
})

test('favourites are marked in the lists of their user', () => {
  const { gid } = productOf(8)
  // Any `uId` other than zero narrows the list to favourites, but whose they are is decided by the
  // asking user. `mbfg` is given to lift the usual limit to 0.
  const marked = (userId: number) => body('product_custservice/QuerySpellfast', { uId: String(userId), mbfg: '0,1' }, {}, userId).data
  ask('product_shopapply/SaveFav', {}, [{ userId: me, pid: gid }])
  const [{ fid }] = marked(me)
  expect([marked(me), marked(commander)]).toMatchObject([[{ gid, fid: 1 }], []])
  // The mark belongs to somebody else, so none is found: the index is -1, the number to remove is
  // 0, and the list stays as it was.
  ask('product_shopapply/SaveFav', {}, [{ id: fid, del: 1 }], commander)
  expect(marked(me)).toHaveLength(1)
  ask('product_shopapply/SaveFav', {}, [{ id: fid, del: 1 }])
  expect(marked(me)).toEqual([])
})

test('the shop hands out the gift of an order, once', () => {
  buy(offers(state).find(({ spell_gift_id }) => spell_gift_id)!)
  const gifts = () => dowithCommonGetGWGiftData(body('product_business/QueryGift', { payNo: 'P1' }))
  expect(gifts()).toMatchObject({ name: '精酿小麦啤酒500ml', allCnt: 1, hxStatus: 0 })
  // Returns a function, so that `expect` can catch the refusal; the successful call has to be made
  // with a second pair of brackets.
  const handOut = (shop?: number) => () => ask('product_business/UpdateGift', { orderId: 'S1', zpcnt: '1' }, {}, me, shop)
  expect(handOut()).toThrow('无权核销该赠品')
  handOut(101)()
  expect(gifts()).toMatchObject({ noCnt: 0, hxStatus: 1 })
  // No gift is waiting any more, so asking for 1 exceeds the 0 that are left.
  expect(handOut(101)).toThrow('赠品已核销')
})
