/*
 * Stands in for a server within the page: queries, cancelling and paying work on one shared
 * object, which `window.server` also exposes to the tests.
 */
import type { Outcome, WantedPage } from '@/core/outcome'

interface Order {
  payNo: number
  state: string
}

export const states = ['待支付', '待发货', '待收货/待使用', '待评价', '已完成', '已退款']

/** A made-up server, whose orders and failures the tests control. */
const server = {
  orders: Array.from({ length: 85 }, (_, at): Order => ({ payNo: at + 1, state: '待支付' })),
  isBusy: false,
}
declare global {
  interface Window {
    server: typeof server
  }
}
window.server = server

export async function queryOrders(state: string, { size, index }: WantedPage): Promise<Outcome<Order[]>> {
  await new Promise(done => setTimeout(done, 50))
  if (server.isBusy) return { failure: { refused: true, message: '系统繁忙', code: 1 } }
  // Pages count from 1: size 20 and index 2 give positions 20 to 39. Beyond the end the answer is
  // an empty list, not a failure.
  return { data: server.orders.filter(order => order.state.includes(state)).slice(size * (index - 1), size * index) }
}
export const cancel = (payNo: number) => void (server.orders = server.orders.filter(order => order.payNo !== payNo))
export const pay = (payNo: number) =>
  void (server.orders = server.orders.map(order => (order.payNo === payNo ? { ...order, state: '待发货' } : order)))
