import { expect, test } from 'vitest'
import { getJJDataByTag, getWXJJCacheMainData, setCurProductManageClassList, setJJDataByTag, setMyShopPromotionList } from './pageCaches'
import { kept } from './storage'
import { store } from './store'

test('the data of one step is not taken for that of another', () => {
  setJJDataByTag(2, { account_name: '王芳' })
  expect([getJJDataByTag(2), getJJDataByTag(3)]).toEqual([{ account_name: '王芳' }, null])
  localStorage.setItem('QZV_WXJJ_DataInfo', '{"id":')
  expect(getWXJJCacheMainData()).toBeNull()
})

test('each user has the shops that he promotes', () => {
  setMyShopPromotionList(5, [{ companyId: 101, companyName: '', state: 1, remark: '', code: 'a', url: '', promo_code: 0, position: 0 }])
  expect([kept.shopPromotions(5).read()?.length, kept.shopPromotions(6).read()]).toEqual([1, null])
  setMyShopPromotionList(5, null)
  expect(kept.shopPromotions(5).read()).toBeNull()
})

test('a shop manages only what it sells by', () => {
  setCurProductManageClassList(0, 1)
  expect(store.sidebar.curProductManageClassList.map(({ name }) => name)).toEqual(['到店', '收银机'])
})
