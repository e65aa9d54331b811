/*
 * Asks the server's operations directly, without HTTP, and compares what different lists say of
 * the same state. A product that is hidden has to vanish from all of them at once, and a count has
 * to agree with the list it stands for. All tests share one state, so a test that changes a
 * product puts it back.
 */
import { expect, test } from 'vitest'
import { loginOperations } from '../account/login'
import { contentOperations } from '../content/content'
import { productOperations } from '../groupbuy/product'
import { createState } from '../history'
import { cityOperations } from '../location/cities'
import type { Asked } from '../operation'
import { shopOperations } from './shop'
import { shopGoodsOperations } from './shopGoods'
import { shopListOperations } from './shopLists'

const state = createState()
const operations = {
  ...{ ...loginOperations, ...contentOperations, ...productOperations, ...cityOperations },
  ...{ ...shopOperations, ...shopGoodsOperations, ...shopListOperations },
}
/**
 * Only `answer` runs, so the `role` of an operation isn't checked here. `more` comes last and can
 * replace any default, such as the user or the body.
 */
const ask = (operation: string, params: Asked['params'] = {}, more: Partial<Asked> = {}) =>
  operations[operation].answer({ params, body: {}, userId: 0, channel: 'personal', rows: 0, ...more }, state)
/**
 * Asks for the classes with `show` 0 and 2. One with `show` 1 is in the answer only if something
 * has opened it.
 */
const menuOf = (companyId: number, more: Asked['params'] = {}, userId = 0) =>
  ask('product_goodtype/QueryTypes', { companyId: String(companyId), show: '0,2', takeOut: '0', ...more }, { userId }) as { id: number }[]

test.each(['taken off the shelf', 'deleted', 'a draw that its merchant keeps out of lists'])('on no list and no menu: what is %s', why => {
  // It stands alone in its category.
  const skewers = state.products.find(({ productName }) => productName === '招牌鸡肉串五支')!
  const [setup] = skewers.spellList
  // The three lists are searched as text for the name, whatever their shape. The menu is searched
  // for the class, which works because this product is in one class only: `productTypeId` could
  // hold several, joined by commas.
  const isSeen = () => [
    ...['GET product/offline/product', 'GET companyMsg/queryCompany', 'GET product/product/group'].map(list =>
      JSON.stringify(ask(list, { city: '深圳市', lat: '22.5353', lon: '114.0258' })).includes(skewers.productName),
    ),
    menuOf(skewers.companyId).some(({ id }) => String(id) === skewers.productTypeId),
  ]
  // Without this a product that was never listed would pass the check below.
  expect(isSeen()).toEqual([true, true, true, true])
  // The setup needs a copy of its own: the third case changes it in place, and a copy of the
  // product alone would still point to the changed one.
  const before = { ...skewers, spellList: [{ ...setup }] }
  if (why === 'deleted') skewers.invalid = 1
  else if (why === 'taken off the shelf') skewers.status = 1
  else setup.displaySwitch = 1
  expect(isSeen()).toEqual([false, false, false, false])
  // The next case uses the same product and starts by expecting it everywhere.
  Object.assign(skewers, before)
})

test('a part of a menu opens by its code alone, and stays open for the user who has scanned it', () => {
  const { id, companyId } = state.productTypes.find(({ show }) => show === 1)!
  // README.md leads there.
  expect([id, companyId]).toEqual([173, 107])
  const isOpen = (...visit: [more?: Asked['params'], userId?: number]) => menuOf(companyId, ...visit).some(type => type.id === id)
  expect([isOpen(), isOpen({ scpid: String(id) })]).toEqual([false, true])
  // The body names user 8, but the request comes from user 7: the class opens for the one who
  // asks, not for the one who is named.
  ask('product_goodtype/SaveTypesUser', {}, { userId: 7, body: [{ productTypeId: id, userId: 8 }] })
  expect([7, 8].map(userId => isOpen({ userId: String(userId) }, userId))).toEqual([true, false])
})

test('the map counts the shops that it lists', () => {
  const city = '深圳市'
  const counts = ask('GET companyMsgType/list/byCompany', { city }) as { id: number; numner: number }[]
  const listed = counts.map(({ id }) => {
    // `business` 0 leaves out shops that have paused, so the counts must leave them out as well.
    const shops = ask('GET companyMsg/queryCompany', { city, typeId: String(id), shopType: '4', business: '0' })
    return { id, count: (shops as object[]).length }
  })
  expect(counts.map(({ id, numner }) => ({ id, count: numner }))).toEqual(listed)
})

test('only activities are online or not', () => {
  const count = (type: number, online: number) =>
    (ask('GET hemuji-jiekou/exhibitionInfo/list', { type: String(type), online: String(online) }) as object[]).length
  // Articles of type 1 are split between the two values of `online`, so both answers together make
  // up the whole. Those of type 3 all come, though `online` is asked for.
  expect([count(1, 0) + count(1, 1), count(3, 1)]).toEqual([
    state.articles.filter(({ type }) => type === 1).length,
    state.articles.filter(({ type }) => type === 3).length,
  ])
})
