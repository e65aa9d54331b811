/*
 * Checks how a product passes between its stored form and the form it is edited in, and what may
 * be saved. `stored` builds the edited form through `editInfoOf`; the tests then feed it to
 * `productFault`, `productOf`, `unsavedIn` and `changesOf`. Whether it has an id decides much:
 * without one the whole product counts as unsaved, with one only its own facts do.
 */
import { describe, expect, test } from 'vitest'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { GWType, SaleMode } from '@/services/terms'
import { changesOf, editInfoOf, type ProductEditInfo, productFault, productOf, unsavedIn, withChanges } from './product'

const classes = [{ id: 7, productTypeName: '火锅', companyId: 1, takeOut: 0, sort: 1, parentId: 0, status: 1 }]
const spec = (status = 0) => ({ id: '5', specType: 0, status, priceVo: { aprice: 10 } })
const setup = (type: number) => ({ type, totalNum: 2 })
/**
 * The product names classes 7 and 9, but only 7 is in `classes`, so `classList` gets a single
 * entry.
 */
const stored = (change: object = {}) =>
  editInfoOf(
    MerchantApi.merchantProductOf({ productName: '牛肉', productTypeId: '7,9', detailList: [spec()], spellList: [setup(12)], ...change }),
    classes,
  )

// Names are measured in half-width characters, two for a Chinese one: 40 make 80 and pass, 50 make
// 100 and break the limit of 80, 100 make 200 and meet the check for 120 first. The 11 coins
// exceed the lowest price on the shelf, 10.
test.each<[string, Partial<ProductEditInfo>, object | undefined]>([
  ['forty Chinese characters are a name', { productName: '肉'.repeat(40) }, undefined],
  ['signs that no keyboard should make it of', { productName: '🍜' }, { productName: '“商品名称”不能为空！' }],
  ['fifty are too many', { productName: '肉'.repeat(50) }, { productName: '“商品名称”长度超过限制(80个半角字符)！' }],
  ['a hundred, too', { productName: '肉'.repeat(100) }, { productName: '“商品名称”不能超过120个字符长度！' }],
  ['of two faults the upper one counts', { classList: [], specList: [] }, { classList: '“商品分类”不能为空！' }],
  ['all its specifications are off the shelf', stored({ detailList: [spec(1)] }), { specList: '“商品规格”不能全部下架！' }],
  ['nothing is drawn', { spellList: [] }, { setups: '“抽奖设置”不能为空！' }],
  ['a package without a package, though there are draws', { mark: SaleMode.package }, { setups: '“套餐设置”不能为空！' }],
  ['who buys it directly draws nothing', { spellList: [], mark: SaleMode.direct }, undefined],
  ['nobody draws at a till', { spellList: [], takeOut: 2 }, undefined],
  ['coins without a number', { productAttribute: 1 }, { actualAmount: '“购物币数额”不能为空！' }],
  ['more coins than are paid for', { productAttribute: 1, actualAmount: 11 }, { actualAmount: '“购物币数额”不能超过售价！' }],
  ['a coupon without a coupon', { productAttribute: 1, virtualType: 1 }, { couponId: '“关联优惠券”不能为空！' }],
])('before it is saved: %s', (_, change, fault) => expect(productFault({ ...stored(), ...change })).toEqual(fault))

describe('how it is sold', () => {
  // Without a usable mark the last package or direct setup decides. A draw among the setups leaves
  // the mark as it is, which is why direct followed by 12 stays at 0.
  test.each([
    ['an older product shows it by its setups', 0, [GWType.package, GWType.direct], SaleMode.direct],
    ['what was once sold directly can be drawn again', 0, [GWType.direct, 12], SaleMode.draw],
    ['what was once a package can be sold directly', 2, [GWType.direct, GWType.package], SaleMode.direct],
    ['a draw of coins stays one', 3, [13], 3],
  ])('%s', (_, mark, types, expected) => expect(stored({ mark, spellList: types.map(setup) }).mark).toBe(expected))

  test.each([
    [SaleMode.draw, [12]],
    [SaleMode.package, [12, 16]],
    [SaleMode.direct, []],
  ])('of a new product sold as %i the server gets what belongs to it', (mark, types) => {
    // Type 16 is the package: `editInfoOf` puts it into `setMealList`, and `productOf` brings it
    // back only when the mark asks for it.
    const info = { ...stored({ spellList: [setup(12), setup(16)] }), mark }
    expect(productOf(info).spellList.map(({ type }) => type)).toEqual(types)
  })
})

test('of a stored product only what it says of itself can get lost', () => {
  const [before, known] = [stored(), stored({ id: '3' })]
  expect(unsavedIn({ ...before, specList: [] })).not.toBe(unsavedIn(before))
  // With an id the lists are emptied before comparing, since their rows are saved as soon as they
  // change.
  expect(unsavedIn({ ...known, specList: [] })).toBe(unsavedIn(known))
  expect(unsavedIn({ ...known, productName: '羊肉' })).not.toBe(unsavedIn(known))
})

test('only what was changed is saved', () => {
  const info = stored({ id: '3', status: 1 })
  // Both sides go through `productOf`, so the emoji is gone before comparing, and the unchanged
  // status is not sent.
  const draft = { info: { ...info, productName: '羊肉🍜' }, stored: unsavedIn(info) }
  expect(changesOf(draft)).toEqual({ productName: '羊肉' })
})

test('an older package is saved as one, whatever else was changed', () => {
  const now = MerchantApi.merchantProductOf({ id: '3', mark: 0, spellList: [setup(GWType.package)] })
  // The mark comes from the setups of the stored product, though the changes name only
  // `productName`.
  expect(withChanges(now, { productName: '羊肉' })).toMatchObject({ id: '3', mark: SaleMode.package, productName: '羊肉' })
})
