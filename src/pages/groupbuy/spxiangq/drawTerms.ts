/*
 * Works out two terms of a draw from the product's fields: the gift that comes with it, and how
 * red packets are paid out. giftOf also looks at how the user came to the page, firstPayments at
 * the product alone. Both answer with nothing to show, undefined or an empty list, where the term
 * doesn't apply.
 */
import { Arrival } from '@/components/products/productLinks'
import { givesMoneyBack, GWType, isFullGroup, isInstant, isSpecialPrice } from '@/services/terms'
import type { Entry } from './entry'
import type { GWProductInfo } from './page'

/** The gift that goes with a draw, and the group buy behind it. */
export function giftOf(product: GWProductInfo, { loginType, lottery }: Pick<Entry, 'loginType' | 'lottery'>) {
  const { mainPType, gift_id, gift_name, pgift_id, pgift_name, linkNoGiftTag, type, earnestMark, receiveUser } = product
  if (mainPType !== 0) return
  // A positive tag settles it for `gift_id`: the way of entry and the kind of offer, which can
  // rule out the other gift below, are not looked at.
  if (linkNoGiftTag > 0) return gift_id > 0 ? { gid: gift_id, name: gift_name } : undefined
  const isPlainOffer = earnestMark !== 1 && receiveUser !== 1 && type !== GWType.forNewUsers && !isSpecialPrice(type)
  return pgift_id > 0 && isPlainOffer && loginType !== Arrival.toCase && lottery === 0 ? { gid: pgift_id, name: pgift_name } : undefined
}

interface Payment {
  title: string
  amount: string
  /** When the rest of it comes. */
  rest?: string
}

/** What of the red packets can be had at once, and what later. */
export function firstPayments(product: GWProductInfo): Payment[] {
  const { type, model, modelMoney, couponMoney, secend_modelMoney, secend_couponMoney, allCouponMoney, freeze_money_day } = product
  if (givesMoneyBack(type) || isInstant(type) || type === GWType.coins) return []
  // Without a remainder there is no text, so the payment has no `rest` to show.
  const later = (rest: number) => (rest > 0 ? `余数约${freeze_money_day}天到账` : undefined)
  const drawn = { title: '抽中红包首次提现', amount: `${modelMoney}元`, rest: later(secend_modelMoney) }
  const notDrawn = { title: '未抽中红包首次提现', amount: `${couponMoney}元`, rest: later(secend_couponMoney) }
  const everybody = { ...notDrawn, title: '红包首次提现' }
  const isPacketShown = !isFullGroup(type) && type !== GWType.grades

  // Equal amounts, say 20 and 20, need no distinction between drawn and not drawn. One line for
  // everybody replaces the two, and where the packet is shown even that is left out, as the lines
  // below would repeat it.
  const split = model !== 1 ? [] : modelMoney === couponMoney ? (isPacketShown ? [] : [everybody]) : [drawn, notDrawn]
  if (!isPacketShown || allCouponMoney <= 0) return split
  // Here the remainder is told with its amount, unlike in `later`: 1.2 at once and "余数￥3 约7天到账".
  const rest = secend_couponMoney > 0 ? `余数￥${secend_couponMoney} 约${freeze_money_day}天到账` : undefined
  return [...split, { title: '抽奖红包', amount: `￥${allCouponMoney}` }, { ...everybody, rest }]
}
