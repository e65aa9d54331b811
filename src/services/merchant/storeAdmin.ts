import { clsCall, dataOf, sent, wholeBody } from '@/core/answer'
import type { RawRow } from '../rows'
import { shopBillOf } from './subAccounts'

// What a shop's own people asked before the back office had operations of its own. Older deployments know only these.

/** No log holds the password. */
export const loginStoreAdmin = clsCall('loginStoreAdmin', {
  cls: 'main_guser',
  action: 'userLogin',
  label: '商家登录',
  before: ['username', 'password'],
  answer: dataOf<RawRow | null>(),
})
export const getStoreAdminStatData = clsCall('getStoreAdminStatData', {
  cls: 'product_shopapply',
  action: 'QueryShopOrderCnt',
  label: '商家统计数据',
  signed: ['companyId'],
  answer: wholeBody<RawRow>(),
})

// ---- The shop's money ----

export const getStoreBillList = clsCall('getStoreBillList', {
  cls: 'product_shopapply',
  action: 'QueryShopMoney',
  label: '商家账单明细',
  paging: 'pSize',
  answer: shopBillOf,
})
export const addStoreBill = clsCall('addStoreBill', {
  cls: 'product_shopapply',
  action: 'SaveShopMoney',
  label: '新增商家账单明细',
  signed: ['guserid'],
  record: sent<RawRow>(),
  answer: dataOf<unknown>(),
})

// ---- Its goods ----

export const updateStoreProductType = clsCall('updateStoreProductType', {
  cls: 'product_goodtype',
  action: 'SaveProductTypes',
  label: '更新商品分类',
  record: sent<unknown>(),
  answer: dataOf<unknown>(),
})
export const updateStoreProduct = clsCall('updateStoreProduct', {
  cls: 'product_goodtype',
  action: 'SaveProducts',
  label: '更新商品信息',
  signed: ['userby'],
  record: sent<unknown>(),
  answer: dataOf<unknown>(),
})
