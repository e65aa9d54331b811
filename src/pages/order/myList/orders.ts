import { allOrders, cardsOf, type OrderCardRow } from '@/components/ordering/orderCards'
import { ask, toastFailure } from '@/core/ask'
import type { Outcome, WantedPage } from '@/core/outcome'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import type { OrderQueryRow } from '@/services/order/order'
import { OrderStatus, Way } from '@/services/terms'

const { unpaid, paid, shipped, done } = OrderStatus

export const tabs = [
  { value: allOrders, text: '全部' },
  { value: unpaid, text: '待支付' },
  { value: paid, text: '待发货' },
  { value: shipped, text: '待收货/待使用' },
  { value: done, text: '已完成' },
]
export const kinds = [
  { value: '', text: '全部' },
  { value: [Way.packed, Way.eatenIn].join(), text: '到店订单' },
  { value: String(Way.brought), text: '外卖订单' },
  { value: String(Way.sent), text: '线上订单' },
]
const [, atShop, ...elsewhere] = kinds.map(({ value }) => value)

/** What the server is asked for. Among "shipped" an order for the shop counts once it is paid, any other one once it is on its way. */
export function filterOf(tab: number, way: string) {
  if (tab === shipped) {
    if (way) return { ostatus: way === atShop ? '1,6,5,14' : '6,5,14', way }
    return { ostatus: '1,6,5,14', way: atShop, ostatus1: '6,5', way1: elsewhere.join() }
  }
  const ostatus = { [unpaid]: '0', [paid]: '1', [done]: '2,4' }[tab]
  return { ostatus, way: way || ([paid, done].includes(tab) ? [atShop, ...elsewhere].join() : undefined) }
}

/** `reviewed` names those orders of the payment that the buyer has written about. */
export type ListedOrder = OrderCardRow & { reviewed: string[] }

export async function queryOrders(tab: number, way: string, page: WantedPage): Promise<Outcome<{ rows: ListedOrder[]; isLast: boolean }>> {
  const { curUserId: userId } = store.sidebar
  if (userId <= 0) return { data: { rows: [], isLast: true } }
  const wanted = { groupby: 'orderId', userId, sField: 'create_date', sOrder: 'desc', ...filterOf(tab, way) }
  const { data: rows, failure } = await ask(AppCommon.getNewGWOrderSingleByNoList, wanted, page)
  if (failure) return { failure }

  const [lines, reviewed] = await Promise.all([linesOf(rows), reviewedOf(rows)])
  // The other orders of a payment can lie on the next page, or in another state.
  const known = new Set(rows.map(({ orderId }) => orderId))
  const cut = lines.filter(({ orderId }) => !known.has(orderId)).map(({ payNo }) => payNo)
  const others = cut.length ? await rowsOf([...new Set(cut)]) : { data: [] }
  if (others.failure) return others
  const all = [...rows, ...others.data.filter(({ orderId }) => !known.has(orderId))]
  const cards = cardsOf(all, lines, tab).map(card => ({ ...card, reviewed: card.doneOrders.filter(id => reviewed.includes(id)) }))
  return { data: { rows: cards, isLast: rows.length < page.size } }
}

const rowsOf = (payNos: string[]) =>
  ask(AppCommon.getNewGWOrderSingleByNoList, { groupby: 'orderId', payNo: payNos.join() }, { size: 800, index: 1 })

/** When the lines can't be read, the cards still say what was paid to which shop. */
async function linesOf(rows: OrderQueryRow[]) {
  if (!rows.length) return []
  const payNo = [...new Set(rows.map(row => row.payNo))].join()
  const { data = [], failure } = await ask(AppCommon.getOrderDetailList, { payNo })
  if (failure) toastFailure(failure, '获取订单明细信息失败！')
  return data
}

async function reviewedOf(rows: OrderQueryRow[]) {
  const orderIds = rows.filter(({ ostatus }) => ostatus === done).map(({ orderId }) => orderId)
  if (!orderIds.length) return []
  const { data } = await ask(AppCommon.getGWCommentList, { parentId: 0, orderId: orderIds.join() }, { size: orderIds.length, index: 1 })
  return data?.dataList.map(({ orderId }) => orderId) ?? []
}
