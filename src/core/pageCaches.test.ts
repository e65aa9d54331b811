/*
 * Checks that promoted shops are kept per user, and that the switches of a shop narrow its product
 * management.
 */
import { expect, test } from 'vitest'
import { setCurProductManageClassList, setMyShopPromotionList } from './pageCaches'
import { kept } from './storage'
import { store } from './store'

test('each user has the shops that he promotes', () => {
  setMyShopPromotionList(5, [{ companyId: 101, companyName: '', state: 1, remark: '', code: 'a', url: '', promo_code: 0, position: 0 }])
  expect([kept.shopPromotions(5).read()?.length, kept.shopPromotions(6).read()]).toEqual([1, null])
  // Null removes the entry instead of storing it, so reading gives null again.
  setMyShopPromotionList(5, null)
  expect(kept.shopPromotions(5).read()).toBeNull()
})

test('a shop manages only what it sells by', () => {
  // Take-away is 0 and the cash register 1, which leaves the ids 0 and 2.
  setCurProductManageClassList(0, 1)
  expect(store.sidebar.curProductManageClassList.map(({ name }) => name)).toEqual(['到店', '收银机'])
})
