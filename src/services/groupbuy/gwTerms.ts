import { accDiv, accMul } from '@/core/money'
import { money, type RawRow } from '../rows'
import { GWType } from '../terms'

/** What the products of group buys and the orders in them have in common. */

/** New users have a price of their own. */
export const groupPrice = (row: RawRow, type: number) => money(type === GWType.forNewUsers ? row.spellGroupPrice : row.spellprice)

export const percent = (part: number, whole: number) => (whole > 0 ? accMul(accDiv(part, whole), 100) : 0)
/** How full a period is. */
export const filled = (buyers: number, size: number) => (buyers >= size ? 100 : percent(buyers, size))

/** Some buyers get the goods, the others money. */
export function goodsOrMoney(size: number, winners: number, consolation: number): (string | false)[] {
  const others = size - winners
  return [
    winners > 0 && `满${size}人抽${winners}中商品`,
    consolation > 0 && others > 0 && `${others}人${others > 1 ? '各' : ''}得￥${consolation}`,
  ]
}

/** A gift can come with the group buy and another with the product: 2 both, 1 and 0 one of them, -1 none. */
export const giftKinds = (withGroup: boolean, withProduct: boolean) => (withGroup ? (withProduct ? 2 : 1) : withProduct ? 0 : -1)
