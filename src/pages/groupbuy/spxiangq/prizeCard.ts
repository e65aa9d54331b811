/*
 * Picks at most one prize card for a product by a fixed order of tests, in which the first match
 * decides. The small builders shape the card, and prizeCardOf chooses among them by the way of
 * delivery, the type and the sale mode. No result means that nothing is laid over the pictures.
 */
import { getGWDescribe, plainText } from '@/services/groupbuy/gwDescribe'
import { givesMoneyBack, GWPrizeKind, GWType, hasBigPrize, Prize, SaleMode, WriteOffType } from '@/services/terms'
import type { GWProductInfo } from './page'

/** The prize that lies over the pictures of a product. */
export interface PrizeCard {
  kind: 'packet' | 'coins' | 'goods' | 'meal'
  title?: string
  /** In yuan. */
  money?: number
  text?: string
  /** All others shake. */
  isStill?: true
}

const packet = (money: number, title = '大红包'): PrizeCard => ({ kind: 'packet', title, money })
const coins = (amount: number, title = '购物币'): PrizeCard => ({ kind: 'coins', title, text: `${amount}枚` })

function gradeCard({ gradeType, gradeCnValue, gradeRedPacket, gradeProductName }: GWProductInfo): PrizeCard {
  const title = `${gradeCnValue}等奖`
  if (gradeType === GWPrizeKind.coins) return coins(gradeRedPacket, title)
  return gradeType === GWPrizeKind.money ? packet(gradeRedPacket, title) : { kind: 'goods', title, text: `${gradeProductName}一个` }
}

/** The prize of an offer that is used at the shop, where it is not money alone. */
function shopCard(product: GWProductInfo): PrizeCard | undefined {
  const { mark, bigType, allCouponMoney, bigShoppingCoin } = product
  // The mark outranks bigType: with allCouponMoney 20 the card reads 20枚, whatever bigType says.
  if (mark === SaleMode.drawOfCoins) return coins(allCouponMoney)
  if (bigType === Prize.coins) return coins(bigShoppingCoin)
  if (bigType === Prize.all) return { kind: 'goods', title: '大奖', text: plainText(getGWDescribe(0, product)) }
  return allCouponMoney > 0 ? packet(allCouponMoney, '免费拿') : undefined
}

export function prizeCardOf(product: GWProductInfo): PrizeCard | undefined {
  const { mainPType, write_off_type, type, model, mark, allModelMoney, allCouponMoney } = product
  const isSent = write_off_type === WriteOffType.sent
  if (mainPType === 1) return
  // Stands before the tests of the type, so a sent product of model 1 with allModelMoney 50 shows
  // a still packet of 50 even where its type has grades or a big prize.
  if (isSent && model === 1 && !givesMoneyBack(type) && allModelMoney > 0)
    return { kind: 'packet', title: '大红包', money: allModelMoney, isStill: true }
  if (type === GWType.grades) return product.gradeValue > 0 ? gradeCard(product) : undefined
  if (hasBigPrize(type)) {
    // Types with a big prize end in this block. Without money, or with a mark that is neither of
    // the two draws, they get no card and don't fall through to shopCard.
    if (allCouponMoney <= 0) return
    return mark === SaleMode.draw ? packet(allCouponMoney) : mark === SaleMode.drawOfCoins ? coins(allCouponMoney) : undefined
  }
  if (type === GWType.coins) return
  if (isSent) return !givesMoneyBack(type) && allCouponMoney > 0 ? packet(allCouponMoney) : undefined
  return givesMoneyBack(type) ? { kind: 'meal', title: '霸王餐' } : shopCard(product)
}
