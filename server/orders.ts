/*
 * Builds one sample order and answers two queries on the orders in the state. One narrows them by
 * the request's filters, sorts them by create_date and cuts them into pages. The other gives the
 * lines of the fitting orders as one flat list, without the orders around them.
 */
import type { OrderLineRow, OrderQueryRow } from '@/services/order'
import type { ProductRow } from './data/products'
import { matching, paged, sorted } from './lists'
import type { Operations } from './operation'
import { orderNumber } from './periods'

export type OrderRow = OrderQueryRow & { userId: number; companyId: number; lines: OrderLineRow[] }

/** Dinner is on its way to the first of the sample users. */
export function sampleOrders(products: ProductRow[], now: Date): OrderRow[] {
  const ordered = new Date(now.getTime() - 25 * 60_000)
  // Both numbers share moment and count, so they differ only in the letter: P or D, fourteen
  // digits of time, then 001.
  const [payNo, orderId] = [orderNumber('P', ordered, 1), orderNumber('D', ordered, 1)]
  // Needs at least one product: an empty list would throw here.
  const { id, companyId, productName, photos } = products[0]
  const line = { payNo, orderId, product_id: String(id), detail_id: '1', productName, photos: '', productPhotos: photos }
  const create_date = ordered.toLocaleString('sv-SE')
  return [{ payNo, orderId, userId: 1028846, companyId, way: 72, ostatus: 6, deliveryStatus: 50, create_date, lines: [line] }]
}

export const orderOperations: Operations = {
  'product_goodtype/QueryOnlyOrder_new': {
    answer(asked, { orders }) {
      const fitting = matching(orders, asked, { payNo: 'payNo', orderId: 'orderId', userId: 'userId', ostatus: 'ostatus', way: 'way' })
      return paged(sorted(fitting, asked, 'create_date'), asked)
    },
  },
  'product_order/QueryOrdersDetailNew': {
    answer: (asked, { orders }) => matching(orders, asked, { payNo: 'payNo' }).flatMap(({ lines }) => lines),
  },
}
