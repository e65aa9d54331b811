/*
 * Builds one state and looks in it for at least one example of each listed case, so that sample
 * data which loses a case fails here under its name. Products pass through the client's own
 * mapping first, while notices, results, orders and shops are read as the server keeps them. The
 * tests change nothing in the state they share, so their order doesn't matter.
 */
import { expect, test } from 'vitest'
import { dowithCommonGetGWProductList, type GWProductRow } from '@/services/groupbuy/gwProductRow'
import { isForSale } from './groupbuy/offers'
import { allPeriods } from './groupbuy/periods'
import { createState } from './history'
import { GWPeriodStatus, GWType, isSpecialPrice, OrderStatus, SoldAt } from '@/services/terms'

const state = createState()
/**
 * The conditions below read fields in the client's form, which this mapping gives to the server's
 * rows, one for each period.
 */
const products = dowithCommonGetGWProductList({ rspCode: 0, data: allPeriods(state) })
/**
 * A row tells nothing of single specifications, so they come from the product in the state. An
 * empty list means that it has none; 'sold out' asks for the length first, since `every` is true
 * of an empty list.
 */
const stockOf = (row: GWProductRow) => state.products.find(({ id }) => id === row.id)!.detailList.filter(isForSale)

// Each face of the product page can be seen in the local run.
test.each<[string, (product: GWProductRow) => boolean]>([
  ['a deposit', ({ earnestMoney, remainPayMoney }) => earnestMoney > 0 && remainPayMoney > 0],
  ['a gift of the group buy', ({ linkNoGiftTag, gift_id }) => linkNoGiftTag > 0 && gift_id > 0],
  ['a gift of the product', ({ pgift_id }) => pgift_id > 0],
  ['to be shared first', ({ tiktok_index, type }) => tiktok_index === 1 && type !== 19],
  ['take-away', ({ takeOut }) => takeOut === SoldAt.takeaway],
  ['drawn', ({ isFull, pstatus }) => isFull && pstatus === 2],
  ['an open case of a commander', ({ mbId, pstatus }) => mbId > 0 && pstatus === 0],
  ['withdrawn', ({ gstatus }) => gstatus === 1],
  ['sold out', product => stockOf(product).length > 0 && stockOf(product).every(({ ckStock, stock }) => ckStock === 1 && stock === 0)],
  ['without specifications', product => !stockOf(product).length],
  ['a package of several pieces', ({ type, combo_num }) => type === GWType.package && combo_num > 1],
])('there is a product that is %s', (_, fits) => expect(products.some(fits)).toBe(true))

test('pages have something to tell: notices of each kind, prizes and refunds, a group that has found too few buyers', () => {
  const kinds = [1, 2, 3, 4, 5, 6, 7, 9, 10, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24]
  // Comparing the kinds without a notice to an empty list makes a failure name those that are
  // missing.
  expect(kinds.filter(kind => !state.pagePops.some(({ type }) => type === kind))).toEqual([])
  const latest = state.results.slice(0, 30)
  // The two may be different results, but a small prize and money paid back must meet in the same
  // one.
  expect([latest.some(({ bigred }) => bigred > 0), latest.some(({ smallred, retmoney }) => smallred > 0 && retmoney > 0)]).toEqual([
    true,
    true,
  ])
  const dissolved = state.periods.filter(({ pstatus }) => pstatus === GWPeriodStatus.dissolved).map(({ sid }) => sid)
  // `find` takes the first order in any dissolved period, so this also depends on the order in
  // which the state keeps them.
  expect(state.orders.find(({ periodsid }) => dissolved.includes(periodsid))).toMatchObject({
    userId: 1028846,
    ostatus: OrderStatus.refunded,
  })
})

// Shops have their own ways, too.
type Shop = (typeof state.shops)[number]
/**
 * What a commander has taken down doesn't count, as customers couldn't find it in the shop.
 */
const hasGoods = (shop: Shop, fits: (product: GWProductRow) => boolean) =>
  products.some(product => product.companyId === shop.id && !product.gstatus && fits(product))
// One shop has to meet a whole condition by itself; two shops with half of it each are not enough.
test.each<[string, (shop: Shop) => boolean]>([
  ['has paused', ({ business }) => business === 1],
  [
    'has a simple menu, with tabs for new users and special prices',
    shop =>
      !shop.menuSwitch && hasGoods(shop, ({ receiveUser }) => receiveUser === 1) && hasGoods(shop, ({ type }) => isSpecialPrice(type)),
  ],
  ['brings for nothing', shop => shop.coverCostUse === 1 && hasGoods(shop, ({ takeOut }) => takeOut === SoldAt.takeaway)],
  ['is helped with its deliveries', shop => shop.deliverySubsidy > 0 && hasGoods(shop, ({ takeOut }) => takeOut === SoldAt.takeaway)],
  [
    'has tables for those whom a promoter has invited',
    ({ rewTableSwitch, id }) => rewTableSwitch === 1 && state.promoters.some(({ companyId, state }) => companyId === id && state === 1),
  ],
])('there is a shop that %s', (_, fits) => expect(state.shops.some(fits)).toBe(true))
