/*
 * Follows a shop's extra charges, tea by heads and tissues by a fixed number, from the product
 * list into a table's orders, then through recounts and a repeated purchase. The functions under
 * test read the charges from storage and a switch in the store, so `dowithTeaSiteProduct` has to
 * finish before they are called. Amounts are compared as short texts such as 13×1=28.8. A last
 * test joins order lines and needs none of this.
 */
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { encryptByMD5 } from '@/core/signing'
import type { SMOrderInfo } from '@/core/store'
import type { Id } from '@/core/values'
import { dowithCommonGetGWProductList } from '../groupbuy/gwProductRow'
import {
  changeTmpTeaSitePersonCnt,
  fillTmpTeaSiteOrder,
  organizeOrderDetail,
  reBuyTmpTeaSiteFilter,
  reCalcuteTmpTeaSiteOrderAmount,
  reCalcuteTmpTeaSiteOrderCnt,
} from './teaSite'
import { dowithTeaSiteProduct } from './teaSiteOrders'

// Read as numbers the charges would be one.
const [shop, tea, tissues, dish] = [107, '1790123456789012345', '1790123456789012346', 13]
const product = (productId: Id, productName: string, spellprice: number) => ({
  productId,
  productName,
  spellprice,
  companyId: shop,
  type: 16,
})
const menu = [product(dish, '虾饺', 28.8), product(tea, '茶位费', 6.6), product(tissues, '纸巾', 1)]
const products = dowithCommonGetGWProductList({ rspCode: 0, data: menu })
const switches = { id: shop, shopType: 4, coverChargeSwitch: 1, tissueSwitch: 1, tissueNum: 2 }

const line = (product_id: Id, number: number, price: number) => {
  const { productName } = menu.find(({ productId }) => productId === product_id)!
  return { product_id, productName, number, price, amount: number * price }
}
const dinner = (more: Partial<SMOrderInfo> = {}) =>
  ({
    companyId: shop,
    linkNo: 11,
    userId: 5,
    mobile: '13800138000',
    table_num: '8',
    way: '71',
    amount: 28.8,
    detail: [line(dish, 1, 28.8)],
    ...more,
  }) as SMOrderInfo
const inWords = (orders: { amount: number; detail: { product_id: Id; number: number }[] }[]) =>
  orders.map(({ amount, detail }) => `${detail.map(({ product_id, number }) => `${product_id}×${number}`).join()}=${amount}`)

// Storage is emptied first, so that no charges of an earlier test remain. The reply knows an id
// for the tea alone, which is where `detail_id` 701 comes from.
beforeEach(async () => {
  localStorage.clear()
  fakeServer.reply = () => ({ body: { code: 0, data: [{ id: 701, productId: tea }] } })
  await dowithTeaSiteProduct(switches, products, true)
})

test('the first order of a table brings the charges along, once, signed, and by heads', () => {
  const orders = fillTmpTeaSiteOrder([dinner({ few: 4 })])
  // Four guests make 4 × 6.6 = 26.4 for tea; the tissues stay at 2, as they are not counted by
  // heads.
  expect(inWords(orders)).toEqual(['13×1=28.8', `${tea}×4=26.4`, `${tissues}×2=2`])
  // `linkNo` is 0 although the dinner has 11: it is not among the fields copied from the first
  // order.
  expect(orders[1]).toMatchObject({ linkNo: 0, userId: 5, table_num: '8', few: 4, way: '71', wxtype: 1, detail: [{ detail_id: 701 }] })
  // The signed text holds 26.4, so signing must come after the recount by heads.
  expect(orders[1].sign).toBe(encryptByMD5(`026.4${shop}513800138000`))
  // Charges already among the orders are not added again, and another shop's order gets none.
  expect(fillTmpTeaSiteOrder(orders)).toHaveLength(3)
  expect(fillTmpTeaSiteOrder([dinner({ companyId: 108 })])).toHaveLength(1)
})

// Both charges are already stored by `beforeEach`, so the rows with 0 also show that a later call
// takes them out of use.
test.each([
  ['who is not at a table', switches, false, 0],
  ['a shop that charges for tea alone', { ...switches, tissueSwitch: 0 }, true, 1],
  ['a shop that charges nothing', { ...switches, tissueSwitch: 0, coverChargeSwitch: 0 }, true, 0],
])('%s', async (_, company, isAtTable, charges) => {
  await dowithTeaSiteProduct(company, products, isAtTable)
  expect(fillTmpTeaSiteOrder([dinner()])).toHaveLength(1 + charges)
})

test('counts change with the guests', () => {
  const orders = [
    { ...dinner(), orderId: 'D1' },
    { companyId: shop, orderId: 'D2', amount: 8.6, detail: [line(tea, 1, 6.6), line(tissues, 2, 1)] },
  ]
  const seen = ({ list, ...rest }: { list: Parameters<typeof inWords>[0] }) => ({ ...rest, list: inWords(list) })
  // Tea becomes 3 × 6.6 = 19.8, with tissues 21.8, and with the dish 50.6.
  expect(seen(reCalcuteTmpTeaSiteOrderAmount(orders, 3))).toEqual({ list: ['13×1=28.8', `${tea}×3,${tissues}×2=21.8`], amount: 50.6 })
  const named = orders as Parameters<typeof reCalcuteTmpTeaSiteOrderCnt>[0]
  // Count 0 for kind 1 removes the tissues, yet D2 is still named, because the search runs over
  // the orders as they were passed in.
  expect(seen(reCalcuteTmpTeaSiteOrderCnt(named, 0, 1))).toEqual({ list: ['13×1=28.8', `${tea}×1=6.6`], amount: 35.4, orderId: 'D2' })
  // This call changes the tea line of `orders[1]` itself, so it has to follow the sums above: tea
  // would otherwise stand at 19.8 there. The `amount` it notes is that of the line, not of the
  // order.
  expect(changeTmpTeaSitePersonCnt({ orderId: 'D2', few: 0 }, orders[1], 3)).toEqual({ orderId: 'D2', few: 3, amount: 19.8, anum: 3 })
  expect(reBuyTmpTeaSiteFilter(named, switches)).toHaveLength(1)
  // With no charge switched on, the order that holds charges is kept too.
  expect(reBuyTmpTeaSiteFilter(named, { coverChargeSwitch: 0 })).toHaveLength(2)
})

test('the specifications of a product stand in one line, unless another product lies between them', () => {
  const row = (product_id: number, attributeOne: string, lblname?: string) => ({ orderId: 'D1', product_id, attributeOne, lblname })
  // A row is compared with the last joined line alone, so the fourth row starts a new line
  // although product 1 came before.
  const rows = [row(1, '大杯', '少冰'), row(1, '中杯'), row(2, '一份'), row(1, '大杯')]
  expect(organizeOrderDetail(rows).map(({ attributeOne }) => attributeOne)).toEqual(['大杯:少冰,中杯', '一份', '大杯'])
})
