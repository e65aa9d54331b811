import { shareOf, sumOf } from '@/core/money'
import { samplePicture } from '../system/pictures'
import type { State } from '../state'
import { isServed, type OrderRow } from '../rows/orders'
import { cents } from '../wallet/ledger'
import { isOfCoins } from './boughtCoins'
import { piecesBought } from './pieces'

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
    from: 25,
    giftName: '凤梨月饼一枚',
    giftDisplayName: '',
    giftSpec: '',
    giftImage: samplePicture('product', 'butter', 'moon-cake', 'pineapple'),
    giftPrice: '8.00',
    giftQuantity: 1,
  },
]

/** What comes free with a payment, and how much of it was handed out. */
export function giftsOf(orders: OrderRow[], state: State) {
  const { giftsHanded } = state
  const [{ companyId, orderId, payNo }] = orders
  // Coins bring theirs when they are spent.
  const goods = orders.filter(order => !isOfCoins(order, state))
  const costOf = ({ lines }: OrderRow) => sumOf(lines, line => cents(line.amount))
  const keptOf = (order: OrderRow) => shareOf(costOf(order), [order.refundNum, piecesBought(order), piecesBought(order)])
  const own = gifts.filter(gift => gift.companyId === companyId && sumOf(goods, costOf) >= cents(gift.from))
  return own.map(({ companyId: _id, from, ...gift }) => {
    const verNum = orders.every(isServed) ? gift.giftQuantity : (giftsHanded.get(payNo) ?? 0)
    // What was paid back brings none any more, but nobody takes back what he has handed out.
    return { ...gift, orderId, verNum, refundNum: sumOf(goods, keptOf) < cents(from) ? gift.giftQuantity - verNum : 0 }
  })
}
