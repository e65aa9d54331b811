import { restCall } from '@/core/answer'
import { getDBColDecimal, getDBColInt, getDBColStr } from '@/core/values'
import { fields, type ListBody, listOf, money, type RawRow } from './rows'
import { companyOf } from './shop'

/** A product whose buyers take part in a draw, with its open period. */
export type HotProductRow = ReturnType<typeof hotProductOf>
const hotProductOf = (row: RawRow) => ({
  ...fields(
    row,
    [
      'id',
      'sid',
      'gid',
      'ccnt',
      'type',
      'receiveUser', // 1: the first buyer can eat for nothing.
      'mark', // 3: the reward is shopping coins, otherwise money.
      'totalNum',
      'periods',
      'recommend', // 5: the period is not told.
    ],
    getDBColInt,
  ),
  ...fields(row, ['spellGroupPrice', 'allCouponMoney'], money),
  photos: getDBColStr(row.photos),
  productName: getDBColStr(row.productName),
  /** Joined by commas, at times with HTML around them. */
  label: getDBColStr(row.label),
  /** Kilometres to its shop, when the user's place is known. */
  number: getDBColDecimal(row.number, 0),
})

/** Near `lat` and `lon`, if these are given. */
export const queryOfflineProduct = restCall('queryOfflineProduct', {
  path: 'product/offline/product',
  label: '获取商品列表',
  answer: (body: ListBody) => listOf(body.data).map(hotProductOf),
})

/** Shops with the goods that are bought in groups there. */
export const queryProductGroup = restCall('queryProductGroup', {
  // The server knows this one by two slashes.
  path: '/product/product/group',
  label: '获取拼团商品列表',
  paging: 'pageSize',
  answer: (body: ListBody) => listOf(body.data).map(row => ({ ...companyOf(row), goods: listOf(row.goods) })),
})
