import { sumOf } from '@/core/money'
import { samplePicture } from '../system/pictures'
import type { State } from '../state'
import { isServed, type OrderRow } from '../rows/orders'

/** What some shops add to an order from an amount on. */
const gifts = [
  {
    id: 1,
    companyId: 101,
    from: 100,
    giftName: '手工酸梅汤一壶',
    giftDisplayName: '',
    giftSpec: '800ml',
    giftImage: samplePicture('product', 'rose', 'teapot', 'cherries'),
    giftPrice: '16.00',
    giftQuantity: 1,
  },
]

/** What comes free with a payment, and how much of it was handed out. */
export function giftsOf(orders: OrderRow[], { giftsHanded }: State) {
  const [{ companyId, orderId, payNo }] = orders
  const amount = sumOf(
    orders.flatMap(({ lines }) => lines),
    line => line.amount,
  )
  const own = gifts.filter(gift => gift.companyId === companyId && amount >= gift.from)
  return own.map(({ companyId: _id, from: _from, ...gift }) => ({
    ...gift,
    orderId,
    refundNum: 0,
    verNum: orders.every(isServed) ? gift.giftQuantity : (giftsHanded.get(payNo) ?? 0),
  }))
}
