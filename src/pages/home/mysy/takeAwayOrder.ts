import { onDeactivated, onScopeDispose, shallowRef } from 'vue'
import { toastFailure } from '@/components/pops/ask'
import { answerOf } from '@/core/answer'
import { getDBColDate } from '@/core/dates'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { OrderLineRow, OrderQueryRow } from '@/services/order'

export interface TakeAwayOrder {
  payNo: string
  orderStatus: number
  delivery_status: number
  photo: string
}

/** Ordered yesterday or today. */
function isRecent({ create_date }: Partial<OrderQueryRow>) {
  const now = new Date()
  return getDBColDate(create_date) > new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1)
}

/** One state for a payment with several orders: the first that applies. */
const states: [state: number, applies: (states: number[], orders: Partial<OrderQueryRow>[]) => boolean][] = [
  [-1, states => states.every(state => state === -1)],
  [6, states => states.every(state => state === 6)],
  [5, (states, orders) => states.every(state => state === 5) && orders.every(({ way }) => getDBColInt(way) === 72)],
  [4, states => states.every(state => [4, 14].includes(state))],
  [2, states => states.every(state => state === 2)],
  [3, states => states.includes(3)],
]
export function foldedState(orders: Partial<OrderQueryRow>[]): number {
  const each = orders.map(({ ostatus }) => getDBColInt(ostatus))
  return states.find(([, applies]) => applies(each, orders))?.[0] ?? 1
}

function photoOf({ photos, productPhotos }: Partial<OrderLineRow>): string {
  const pictures = (getDBColStr(photos) || getDBColStr(productPhotos)).split(',')
  return getSysImgUrl(pictures.find(path => /\.(png|jpe?g|webp)$/i.test(path.trim()))?.trim())
}

/** The user's newest take-away order, looked for again every two minutes while the page is shown. */
export function useTakeAwayOrder() {
  const order = shallowRef<TakeAwayOrder>()
  let timer: ReturnType<typeof setInterval> | undefined

  async function getWMOrderDataInfo() {
    const newest = `&sField=create_date&sOrder=desc&groupby=orderId&way=72&userId=${store.sidebar.curUserId}&ostatus=1,5,6`
    const [found] = await answerOf(AppCommon.getNewGWOrderSingleByNoList, newest, 0, 20, 1)
    if (!found) return
    const [first] = found.data ?? []
    if (!first || !isRecent(first)) return void (order.value = undefined)

    const payNo = getDBColStr(first.payNo)
    const [whole, status, message] = await answerOf(AppCommon.getNewGWOrderSingleByNoList, `&groupby=orderId&payNo=${payNo}`, 1, 20, 1)
    if (!whole) return toastFailure(status, message, '获取外卖订单信息失败！')
    const [lines, linesStatus, linesMessage] = await answerOf(AppCommon.getOrderDetailList, `&payNo=${payNo}`, 0)
    if (linesStatus !== 1) return toastFailure(linesStatus, linesMessage, '获取订单明细信息失败！')
    if (!whole.data?.length || !lines?.length) return

    const [{ way, deliveryStatus }] = whole.data
    const orderStatus = foldedState(whole.data)
    const delivery_status = AppCommon.getTAWStatDefault(getDBColInt(way), orderStatus, getDBColInt(deliveryStatus))
    order.value = { payNo, orderStatus, delivery_status, photo: photoOf(lines[0]) }
  }

  function startWMOrderAlertInfo() {
    clearWMOrderInteral()
    if (store.sidebar.curUserId <= 0) return void (order.value = undefined)
    void getWMOrderDataInfo()
    timer = setInterval(getWMOrderDataInfo, 120_000)
  }
  const clearWMOrderInteral = () => clearInterval(timer)
  onDeactivated(clearWMOrderInteral)
  onScopeDispose(clearWMOrderInteral)

  return { order, startWMOrderAlertInfo }
}
