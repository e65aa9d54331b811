import type { LineRow, OrderRow } from '../rows/orders'
import type { State } from '../state'

const specOf = ({ product_id, detail_id }: LineRow, { products }: State) =>
  products.find(({ id }) => String(id) === product_id)?.detailList.find(({ id }) => String(id) === detail_id)

/** Takes what an order holds out of the stock, or puts it back. */
export function moveStock({ lines }: Pick<OrderRow, 'lines'>, direction: 1 | -1, state: State) {
  for (const line of lines) {
    const spec = specOf(line, state)
    if (spec?.ckStock === 1) spec.stock += direction * line.number
  }
}
