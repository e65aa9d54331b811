/*
 * Checks how dishes that were chosen a while ago are brought up to date with what the shop sells
 * now. The first table calls `renewedLine` with plain rows and needs no server. The other tests go
 * through `fakeServer`: `renewCart` works on a stored cart, and `renewLines` on orders in memory,
 * which it corrects in place.
 */
import { expect, test } from 'vitest'
import { addShopCarInfo, getShopCarListByCompanyId } from '@/core/carts'
import type { ShopCarItem, ShopCarOrder } from '@/core/store'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import { fakeServer } from '@/testing/fakeServer'
import type { RawRow } from '@/services/rows'
import { renewCart, renewedLine, renewLines } from './renewedLines'

/** A rice dish with an egg, at the price when it was chosen. */
const line = { detail_id: 7, lbl_ids: '31,32', detail_price: 28, price: 30.5, number: 2, amount: 61 } as ShopCarItem
const rice = { id: 7, spellprice: 28, labels: null }
const offer = { gid: 1, type: 17, spellGroupPrice: 28 } as GWProductRow
/**
 * The line wants labels 31 and 32, so today it costs 28 + 1.5 + 1.5 = 31, and two of them 62,
 * against the stored 30.5 and 61.
 */
const extras = { id: 8, spec_type: 2, spellprice: 0, labels: [31, 32, 33].map(id => ({ id, lblprice: 1.5 })) }

// The two long ids differ in their last digit. As numbers both would round to the same value, so
// the last row fails if ids are compared that way.
test.each<[string, object[], { line?: object; offer?: object }, object | undefined]>([
  ['an extra costs more', [rice, extras], {}, { price: 31, amount: 62 }],
  ['so does the dish', [{ ...rice, spellprice: '30.00' }, extras], {}, { detail_price: 30, price: 33, amount: 66 }],
  ['an extra is gone', [rice, { ...extras, labels: extras.labels.slice(1) }], {}, undefined],
  ['the dish is gone', [extras], {}, undefined],
  ['a dish without sizes has one price', [extras], { line: { detail_id: '' } }, { price: 31 }],
  ['it has got sizes, and none is chosen', [rice, extras], { line: { detail_id: 0 } }, undefined],
  ['a new user has a price of his own', [rice, extras], { offer: { type: 3, spellGroupPrice: 1 } }, { detail_price: 1, price: 4 }],
  ['a deposit is no price', [rice, extras], { offer: { earnestMark: 1, earnestMoney: 5 } }, { detail_price: 28, price: 5, amount: 10 }],
  ['a long id', [{ ...rice, id: '1790123456789012345' }, extras], { line: { detail_id: '1790123456789012345' } }, { price: 31 }],
  ['another long id', [{ ...rice, id: '1790123456789012345' }, extras], { line: { detail_id: '1790123456789012346' } }, undefined],
])('%s', (_, specs, change, expected) => {
  const renewed = renewedLine({ ...line, ...change.line }, { ...offer, ...change.offer }, specs as RawRow[])
  if (expected) expect(renewed).toMatchObject(expected)
  else expect(renewed).toBeUndefined()
})

test('a dish off sale leaves the cart, the others stay', async () => {
  const order = (gid: number) =>
    ({ companyId: 101, gidMID: `${gid}`, spellType: 17, detail: [{ ...line, gid, product_id: gid }] }) as unknown
  for (const gid of [1, 2]) addShopCarInfo(null, 101, order(gid) as ShopCarOrder, 0)
  // Dish 1 is looked up by `gid` and, when that isn't on sale, by `pid`. The pattern gives both
  // lookups a `gstatus` of 1, so no offer is found, while dish 2 gets 0 and stays.
  fakeServer.reply = address => ({
    body: {
      rspCode: 0,
      data: address.includes('QuerySpellfast') ? [{ gid: 1, gstatus: Number(/[gp]id=1\b/.test(address)) }] : [rice, extras],
    },
  })
  expect(await renewCart(101, 0)).toMatchObject({ isChanged: true })
  expect(getShopCarListByCompanyId(101, '', 0).shopCarInfo).toMatchObject({ cnt: 2, amount: 62, orderList: [{ gidMID: '2' }] })
})

test('lines of one dish share what is left of it, and what is selected comes first', async () => {
  const taste = (lbl_ids: string, number: number, isSel: boolean) =>
    ({ gidMID: lbl_ids, spellType: 17, detail: [{ ...line, gid: 1, product_id: 1, lbl_ids, number, isSel }] }) as unknown as ShopCarOrder
  const orders = [taste('31', 1, false), taste('32', 2, true), taste('33', 2, true)]
  fakeServer.reply = () => ({ body: { rspCode: 0, data: [{ ...rice, ckstock: 1, stock: 3 }, extras] } })
  expect(await renewLines(orders)).toMatchObject({ isChanged: true })
  // All three lines draw on one stock of 3. The selected '32' takes 2, '33' gets the 1 that is
  // left, and '31' finds none, although it stood first, so its order is removed.
  expect(orders.map(({ gidMID, detail: [{ number }] }) => [gidMID, number])).toEqual([
    ['32', 2],
    ['33', 1],
  ])
})
