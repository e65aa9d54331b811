import { broughtData, restCall } from '@/core/answer'
import { getDBColDecimal, getDBColInt, getDBColStr, idOf } from '@/core/values'
import { fields, type ListBody, listOf, money, type RawRow } from '../rows'
import { companyOf } from './shop'
import { shopGoodsOf } from './shopGoods'

/** A product whose buyers take part in a draw, with its open period. */
export type HotProductRow = ReturnType<typeof hotProductOf>
const hotProductOf = (row: RawRow) => ({
  id: idOf(row.id),
  ...fields(
    row,
    [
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
  success: broughtData,
  answer: (body: ListBody) => listOf(body.data).map(hotProductOf),
})

/** What is bought in groups at a shop, with its open period. */
export type GroupGoods = ReturnType<typeof groupGoodsOf>
const groupGoodsOf = (row: RawRow) => ({
  ...shopGoodsOf(row),
  ...fields(row, ['totalNum', 'cnt', 'periods', 'lotteryNum', 'successNum', 'write_off_type', 'receiveUser'], getDBColInt),
  ...fields(row, ['spellGroupPrice', 'big_red_money', 'couponMoney', 'secend_couponMoney'], money),
  endDate: getDBColStr(row.endDate),
})

/** Shops with the goods that are bought in groups there, of one kind: `mark` 1 for new users, 2 for everybody. */
export const queryProductGroup = restCall('queryProductGroup', {
  // The server knows this one by two slashes.
  path: '/product/product/group',
  label: '获取拼团商品列表',
  success: broughtData,
  paging: 'pageSize',
  answer: ({ data, total }: ListBody & { total?: unknown }) => ({
    rows: listOf(data).map(row => ({ ...companyOf(row), goods: listOf(row.goods).map(groupGoodsOf) })),
    total: getDBColInt(total),
  }),
})
