/*
 * Checks the building of orders on plain objects, without a page or a server. `order` lays a
 * test's changes over the common product, shop, choice and page, so a case states just what
 * differs. The tests follow an order from its terms and its line to the buyer's digest and the
 * keys of a cart.
 */
import { expect, test } from 'vitest'
import { encryptByMD5 } from '@/core/signing'
import type { BranchShopInfo } from './branchShop'
import { getSpellType } from '@/services/order/orderTerms'
import { cartOrderOf, completed, orderOf } from './order'
import type { GWProductInfo } from './page'
import type { ProductSpec } from './specs'

const product = { id: 5, gid: 3, sid: 30, companyId: 7, type: 12, mbfg: 0, mbId: 0, totalNum: 10, write_off_type: 0 } as GWProductInfo
const shop = { shopType: 1, packingCharges: 1.5, coverCostUse: 1 } as BranchShopInfo
const label = (id: number, group = 21) => ({
  selLblSpecId: group,
  selLblSpec: `组${group}`,
  selLblNames: `L${id}`,
  selLblIds: String(id),
})
/**
 * The labels are deliberately not in ascending order, and `unitPrice` differs from
 * `spellGroupPrice`, so that a mix-up of either would show.
 */
const chosen = {
  selSpec: { productDetailId: 11, specs: '大份', spellGroupPrice: 10.1 } as ProductSpec,
  mustSelList: [label(4, 22), label(1)],
  unitPrice: 10.8,
  buyNum: 3,
}
const page = { sellMode: 0, selTAWType: 0, curTableNo: '', shopInvCode: 'abc' }
/**
 * The merge is shallow: a changed `mustSelList` replaces the whole list. The last argument, 66, is
 * the delivery address, expected only in an order that is taken away.
 */
const order = (change: { product?: object; shop?: object; chosen?: object; page?: object } = {}) =>
  orderOf({ ...product, ...change.product }, { ...shop, ...change.shop }, { ...chosen, ...change.chosen }, { ...page, ...change.page }, 66)

// Take-away wins over a table: with both, the way is 72 and not 71. The deposit is 3 times 0.1 and
// must give 0.3, where plain multiplication gives 0.30000000000000004.
test.each<[string, Parameters<typeof order>[0], object]>([
  ['sent by post', {}, { linkNo: 11, way: 0, wxtype: 0, deliveryId: 0, sourceId: 'abc', synid: '' }],
  ['at a table', { page: { curTableNo: '8' } }, { way: '71', table_num: '8' }],
  ['used at the shop', { product: { write_off_type: 1 } }, { way: '71', wxtype: 1 }],
  ['of a shop where all is used there', { shop: { shopType: 4 } }, { way: '71', wxtype: 1 }],
  ['taken away from a table', { page: { selTAWType: 1, curTableNo: '8' } }, { way: '72', deliveryId: 66, bgfee: 1.5, fgfee: 1 }],
  ['bought at once', { page: { sellMode: 1 } }, { linkNo: 0, detail: [expect.not.objectContaining({ periods: 30 })] }],
  ['a package', { product: { combo_num: 2, mark: 1 } }, { synid: '2', mark: 1 }],
  ['a deposit', { chosen: { unitPrice: 0.1 } }, { amount: 0.3, detail: [expect.objectContaining({ price: 0.1, detail_price: 10.1 })] }],
])('an order %s', (_, change, expected) => expect(order(change)).toMatchObject(expected))

test('its line names the specification and all labels', () =>
  expect(order().detail).toMatchObject([
    {
      product_id: 5,
      detail_id: 11,
      attributeOne: '大份',
      son_detail_id: '22,21',
      son_attributeOne: '组22,组21',
      lbl_ids: '4,1',
      lblname: 'L4/L1',
      lblNa: '3',
      number: 3,
      amount: 32.4,
      periods: 30,
    },
  ]))

// Read the lists by position. For products type 8 becomes 10 and type 9 becomes 11. For a case
// types 0, 1 and 3 all become 9 and type 4 becomes 8, while the others come out as for products.
test.each([
  ['products', 0, [0, 1, 2, 3, 4, 10, 11, 12]],
  ['a case of a commander', 1, [9, 9, 2, 9, 8, 10, 11, 12]],
])('orders number the kinds of %s', (_, mbfg, expected) =>
  expect([0, 1, 2, 3, 4, 8, 9, 12].map(type => getSpellType({ type, mbfg, mbId: 9 }))).toEqual(expected),
)

// One piece at 12.5 makes the amount 12.5. The text also holds user 8 and his mobile number, which
// the order gets only from `buyer`, so a digest made before the merge would differ.
test('the digest is over what is sent', () => {
  const buyer = { userId: 8, shareuserId: 0, mobile: '13800132046', openid: '' }
  expect(completed(order({ chosen: { unitPrice: 12.5, buyNum: 1 } }), buyer)).toMatchObject({
    ...buyer,
    sign: encryptByMD5('1112.57813800132046'),
  })
})

test('the same choice is the same line of a cart, in whatever order its labels were chosen', () => {
  const keys = (...mustSelList: object[]) => {
    const { gidMID, detail } = cartOrderOf(order({ chosen: { mustSelList } }), product, '')
    return [gidMID, detail[0].specidMID]
  }
  // Label 9 is chosen twice but counts once, and the ids are sorted as numbers: sorted as text, 10
  // would come before 9.
  expect(keys(label(10), label(9), label(9))).toEqual(['5-3-11-12-11-9,10', '11-9,10'])
  // One choice can hold several ids. '9,10' in a single one gives the same key as two separate
  // choices.
  expect(keys({ ...label(9), selLblIds: '9,10' })).toEqual(keys(label(10), label(9)))
  // Without labels the key ends after the specification, with no dash left over.
  expect(keys()).toEqual(['5-3-11-12-11', '11'])
})
