/*
 * Polls for the newest order of the current user and reduces it to what a small notice needs. The
 * page has to call `startWMOrderAlertInfo`, which asks at once and then on a timer; leaving the
 * page stops the timer, and nothing here starts it again on return. One round makes three requests
 * in turn: the newest order, all orders of the same payment, and the lines of that payment. Their
 * results are joined into one object, and `order` is replaced only when all three have succeeded.
 */
import { onDeactivated, onScopeDispose, shallowRef } from 'vue'
import { ask, toastFailure } from '@/core/ask'
import { getDBColDate } from '@/core/dates'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import type { OrderLineRow, OrderQueryRow } from '@/services/order/order'
import { isPaidBack, OrderStatus, Way } from '@/services/terms'

interface TakeAwayOrder {
  payNo: string
  orderStatus: number
  delivery_status: number
  photo: string
}

/** The order was made yesterday or today. */
function isRecent({ create_date }: OrderQueryRow) {
  const now = new Date()
  // `Date` carries a day of zero over into the month before, so on 1 March this gives the last day
  // of February at midnight. An order made at exactly that moment is already too old.
  return getDBColDate(create_date) > new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1)
}

const { expired, paid, done, cancelled, refunded, underWay, shipped } = OrderStatus

/** One state for a payment with several orders: the first that applies. */
const states: [state: number, applies: (states: number[], orders: Pick<OrderQueryRow, 'way'>[]) => boolean][] = [
  [expired, states => states.every(state => state === expired)],
  [shipped, states => states.every(state => state === shipped)],
  [underWay, (states, orders) => states.every(state => state === underWay) && orders.every(({ way }) => way === Way.brought)],
  [refunded, states => states.every(isPaidBack)],
  [done, states => states.every(state => state === done)],
  [cancelled, states => states.includes(cancelled)],
]
/**
 * The order of the rules decides. `[2, 3]` fails all rules that ask for one common state and is
 * caught by the last, which needs a single cancelled order. An empty list would count as expired,
 * since `every` holds for no elements, so callers must rule it out first.
 */
export function foldedState(orders: Pick<OrderQueryRow, 'ostatus' | 'way'>[]): number {
  const each = orders.map(({ ostatus }) => ostatus)
  return states.find(([, applies]) => applies(each, orders))?.[0] ?? paid
}

function photoOf({ photos, productPhotos }: OrderLineRow): string {
  // `photos` wins whenever it isn't empty; `productPhotos` is read only in its place, the two are
  // never mixed.
  const pictures = (photos || productPhotos).split(',')
  return getSysImgUrl(pictures.find(path => /\.(png|jpe?g|webp)$/i.test(path.trim()))?.trim())
}

/**
 * Serves both order queries, which differ only in their filter: first the user with some states,
 * then the payment number.
 */
const ordersBy = (wanted: Record<string, string | number>) =>
  ask(AppCommon.getNewGWOrderSingleByNoList, { ...wanted, groupby: 'orderId' }, { size: 20, index: 1 })

/** The user's newest take-away order, looked for again every two minutes while the page is shown. */
export function useTakeAwayOrder() {
  // A shallow ref, so a change shows only when the whole object is replaced.
  const order = shallowRef<TakeAwayOrder>()
  let timer: ReturnType<typeof setInterval> | undefined

  async function getWMOrderDataInfo() {
    // Sorted by date downwards, so the first row is the newest. Orders in other states are not
    // asked for and can't become the newest.
    const ofUser = {
      sField: 'create_date',
      sOrder: 'desc',
      way: Way.brought,
      userId: store.sidebar.curUserId,
      ostatus: [paid, underWay, shipped].join(),
    }
    const newest = await ordersBy(ofUser)
    // A failure here stays silent and keeps the order last shown, unlike the two requests below,
    // which raise a toast.
    if (!newest.data) return
    const first = newest.data.at(0)
    if (!first || !isRecent(first)) return void (order.value = undefined)

    const { payNo } = first
    // The first answer held only three states. Without that filter the cancelled or refunded
    // orders of the same payment come too, and `foldedState` needs them.
    const whole = await ordersBy({ payNo })
    if (whole.failure) return toastFailure(whole.failure, '获取外卖订单信息失败！')
    const lines = await ask(AppCommon.getOrderDetailList, { payNo })
    if (lines.failure) return toastFailure(lines.failure, '获取订单明细信息失败！')
    if (!whole.data.length || !lines.data.length) return

    // Way and delivery status are taken from the first order alone, the state from all of them.
    const [{ way, deliveryStatus }] = whole.data
    const orderStatus = foldedState(whole.data)
    const delivery_status = AppCommon.getTAWStatDefault(way, orderStatus, deliveryStatus)
    order.value = { payNo, orderStatus, delivery_status, photo: photoOf(lines.data[0]) }
  }

  function startWMOrderAlertInfo() {
    // A second start would otherwise leave the earlier interval running, with no handle left to
    // stop it.
    clearWMOrderInteral()
    // Without a user the order of the one before must not stay on screen.
    if (store.sidebar.curUserId <= 0) return void (order.value = undefined)
    void getWMOrderDataInfo()
    timer = setInterval(getWMOrderDataInfo, 120_000)
  }
  const clearWMOrderInteral = () => clearInterval(timer)
  // Deactivation covers a page that is kept alive, disposal one that is unmounted. Clearing twice,
  // or before any start, does nothing.
  onDeactivated(clearWMOrderInteral)
  onScopeDispose(clearWMOrderInteral)

  return { order, startWMOrderAlertInfo }
}
