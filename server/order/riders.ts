import type { Point } from '@/platform/geolocation'
import { OrderStatus, Way } from '@/services/terms'
import type { ShopRow } from '../data/shops'
import { receiverAt } from './orders'
import { piecesKept } from './pieces'
import { onlyFor, type Operations, refuse } from '../operation'
import { kilometres } from '../shops/shop'
import type { State } from '../state'
import { stepTime } from '../rows/applications'
import { arrivalOf, hasRider, type OrderRow } from '../rows/orders'
import { timeText } from '../time'

const minute = 60_000
const minutesInKitchen = 20

// ---- From the kitchen to the door ----

const onItsWay: number[] = [OrderStatus.paid, OrderStatus.underWay, OrderStatus.shipped]
/** In life the shop's till takes an order in and riders report themselves. Here each step takes as long as somebody likes to watch it. */
export function bringOrders(state: State, now = Date.now()) {
  for (const order of state.orders)
    while (order.dueAt && order.dueAt <= now) {
      if (!onItsWay.includes(order.ostatus)) {
        order.dueAt = 0
        break
      }
      const deliveryStatus = order.deliveryStatus + 10
      const isThere = deliveryStatus >= 80
      const ostatus = isThere ? OrderStatus.done : deliveryStatus < 30 ? OrderStatus.underWay : OrderStatus.shipped
      Object.assign(order, { deliveryStatus, ostatus, dueAt: isThere ? 0 : order.dueAt + stepTime })
      if (isThere) Object.assign(order, { status: 2, hxcnt: piecesKept(order, state), update_date: timeText(new Date(now)) })
    }
}

// ---- The rider ----

/** How much of the way is behind the rider, by the state of the delivery. On the road he slows down and never quite arrives: a restart begins anew. */
const partOfWay: Record<number, number> = { 30: 0, 40: 0, 60: 1, 70: 1 }
function ridden({ create_date, deliveryStatus, dueAt }: OrderRow, now: Date): number {
  if (dueAt && deliveryStatus === 50) return 1 - Math.min(1, (dueAt - now.getTime()) / stepTime)
  const onRoad = (now.getTime() - new Date(create_date).getTime()) / minute - minutesInKitchen
  return partOfWay[deliveryStatus] ?? 1 - Math.exp(-Math.max(onRoad, 0) / 12)
}

/** He rides along one street and then along another. */
function placeOnWay(from: Point, to: Point, part: number): Point {
  const [east, north] = [to.lng - from.lng, to.lat - from.lat]
  const corner = Math.abs(north) / (Math.abs(east) + Math.abs(north) || 1)
  const [first, second] = [Math.min(part / (corner || 1), 1), Math.max((part - corner) / (1 - corner || 1), 0)]
  return { lng: from.lng + east * second, lat: from.lat + north * first }
}

/** Where the buyer has sent it, whatever his address book says by now. The sample order names no address: it goes to the nearest. */
function receiverOf({ userId, linkman, tele, addr, lon, lat }: OrderRow, shop: ShopRow, { addresses }: State) {
  if (addr) return { linkman, tele, addr, lon, lat }
  const away = ({ lon: longitude, lat: latitude }: (typeof addresses)[number]) => kilometres({ longitude, latitude }, shop)
  const own = addresses.filter(address => address.userId === userId && address.way === '0').sort((a, b) => away(a) - away(b))
  return own.length ? receiverAt(own[0]) : refuse('没有收货地址')
}

export const riderOperations: Operations = {
  'POST takeout/delivery/detail': {
    role: 'personal',
    forOperators: true,
    answer(asked, state) {
      const order =
        state.orders.find(({ payNo, way }) => payNo === asked.params.orderId && way === Way.brought) ?? refuse('没有这个外卖订单')
      const isAtShop = asked.isOperator || order.companyId === asked.shopId
      if (!isAtShop) onlyFor(order.userId, asked)
      // Until a rider has taken the order only the shop is told of its delivery: it has to know for whom it packs.
      if (!hasRider(order) && !isAtShop) return null
      const shop = state.shops.find(({ id }) => id === order.companyId)!
      const { lon, lat, linkman, tele, addr } = receiverOf(order, shop, state)
      const from = { lng: shop.longitude, lat: shop.latitude }
      const rider = placeOnWay(from, { lng: lon, lat }, ridden(order, new Date()))
      return {
        orderId: order.payNo,
        sender: shop.companyName,
        senderPhone: shop.companyPhone,
        fromLng: String(from.lng),
        fromLat: String(from.lat),
        receiver: linkman,
        receiverPhone: tele,
        toAddress: addr,
        toLng: String(lon),
        toLat: String(lat),
        deliveryStatus: String(order.deliveryStatus),
        deliveryCompanyName: '同城快送',
        driverName: '赵师傅',
        driverMobile: '13800135560',
        driverLastLoc: `${rider.lng.toFixed(6)},${rider.lat.toFixed(6)}`,
        expectedArriveTime: arrivalOf(order),
      }
    },
  },
}
