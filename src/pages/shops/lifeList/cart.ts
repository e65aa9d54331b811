import { soldAloneFault } from '@/components/ordering/soldAlone'
import { accSub } from '@/core/money'
import { checkTAWBussinessStat } from '@/core/openingHours'
import type { ShopCarInfo } from '@/core/store'
import { money } from '@/services/rows'
import type { CompanyRecord } from '@/services/shops/shop'

type Shop = Pick<CompanyRecord, 'business' | 'businessTime' | 'takeOutSwitch' | 'takeAwaySwitch' | 'minPrice'>
type Cart = Pick<ShopCarInfo, 'orderList' | 'selCnt' | 'selAmount'>

/** The selected lines of a cart, without the orders that have none. */
export const selectedOrders = ({ orderList }: Pick<Cart, 'orderList'>) =>
  orderList.map(order => ({ ...order, detail: order.detail.filter(({ isSel }) => isSel) })).filter(({ detail }) => detail.length)

/** The amount that the order lacks to the shop's minimum for a delivery. */
export const shortfallOf = ({ selAmount }: Pick<Cart, 'selAmount'>, { minPrice }: Pick<Shop, 'minPrice'>) =>
  Math.max(0, money(accSub(minPrice, selAmount)))

/** Why the selected lines can't be ordered now, if so. Kind 0 is for the shop, 1 for take-away. */
export function refusalOf(cart: Cart, shop: Shop, kind: number): string {
  if (cart.selCnt <= 0) return '请选择结算商品！'
  const orders = selectedOrders(cart)
  const alone = soldAloneFault(orders)
  if (alone) return alone

  const { business, businessTime, takeOutSwitch, takeAwaySwitch } = shop
  const { msg } = checkTAWBussinessStat(kind, business, businessTime, takeOutSwitch, takeAwaySwitch)
  const missing = kind === 1 ? shortfallOf(cart, shop) : 0
  return msg || (missing > 0 ? `还差￥${missing}，请继续添加哦！` : '')
}
