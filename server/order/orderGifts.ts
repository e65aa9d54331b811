import { sumOf } from '@/core/money'
import { samplePicture } from '../system/pictures'
import type { State } from '../state'
import { isServed, type OrderRow } from '../rows/orders'
import { isOfCoins } from './boughtCoins'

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
  {
    id: 2,
    companyId: 102,
    from: 40,
    giftName: '凤梨月饼两枚',
    giftDisplayName: '',
    giftSpec: '',
    giftImage: samplePicture('product', 'butter', 'moon-cake', 'pineapple'),
    giftPrice: '12.00',
    giftQuantity: 1,
  },
]

/** What comes free with a payment, and how much of it was handed out. */
export function giftsOf(orders: OrderRow[], state: State) {
  const { giftsHanded } = state
  const [{ companyId, orderId, payNo }] = orders
  // What was paid back brings none any more, but nobody takes back what he has handed out. Coins bring theirs when they are spent.
  const goods = orders.filter(order => !isOfCoins(order, state))
  const amount = sumOf(goods, ({ lines, refundAmount }) => sumOf(lines, line => line.amount) - refundAmount)
  const own = gifts.filter(gift => gift.companyId === companyId && (amount >= gift.from || giftsHanded.has(payNo)))
  return own.map(({ companyId: _id, from: _from, ...gift }) => ({
    ...gift,
    orderId,
    refundNum: 0,
    verNum: orders.every(isServed) ? gift.giftQuantity : (giftsHanded.get(payNo) ?? 0),
  }))
}
