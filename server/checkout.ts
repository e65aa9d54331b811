/*
 * Works out which gifts the orders of one payment earn, by holding the sum of their lines against
 * the amount from which their shop gives something.
 */
import type { Operations } from './operation'
import { named } from './orders'
import { samplePicture } from './pictures'

/** What some shops add to an order from an amount on. */
const gifts = [
  {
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

export const checkoutOperations: Operations = {
  'GET order/getGiftByPayNo': {
    role: 'personal',
    answer(asked, state) {
      const orders = named({ payNo: asked.params.payNo }, asked, state)
      // Lines of all orders found add up, and the limit itself is enough: 60 and 40 yuan reach a
      // gift from 100.
      const amount = orders.flatMap(({ lines }) => lines).reduce((sum, line) => sum + line.amount, 0)
      return gifts
        .filter(({ companyId, from }) => companyId === orders[0].companyId && amount >= from)
        .map(({ companyId: _id, from: _from, ...gift }) => gift)
    },
  },
}
