import { getDBColInt, getDBColIntDecimal, getDBColStr } from '@/core/values'
import { fields, money, type RawRow } from '../rows'

/** What a shop sells, in short, as the shop queries add it to their rows. */
export type ShopGoods = ReturnType<typeof shopGoodsOf>
export const shopGoodsOf = (row: RawRow) => ({
  ...fields(
    row,
    [
      'gid',
      'mbId', // The commander who has opened the group, 0 for none.
      'type',
      'bigRedNum', // How many of a group eat for nothing.
      'gradeValue',
      'gradeType',
    ],
    getDBColInt,
  ),
  ...fields(row, ['price', 'spellprice', 'allCouponMoney'], money),
  gradeRedPacket: getDBColIntDecimal(row.gradeRedPacket, 2),
  ...fields(row, ['productName', 'photos'], getDBColStr),
})
