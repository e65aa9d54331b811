/*
 * Hands over paid goods, gifts and prizes, and lists what was handed over. A request is first
 * checked item by item, each check giving back an `act` that makes the change later; only when all
 * have passed do the acts run and leave a row each in `state.writeOffs`. Refusing therefore has to
 * happen in the checks, never in an `act`.
 */
import type { RedeemItem, RedeemRequest } from '@/services/writeOff'
import { giftsOf } from './checkout'
import { matching, sorted } from './lists'
import { type Asked, type Operations, refuse } from './operation'
import type { OrderRow } from './orders'
import { periodOf, placesOf, timeText } from './periods'
import type { State } from './state'

/** What was handed over to a customer. */
export interface WriteOffRow {
  id: number
  payNo: string
  orderid: string
  companyId: number
  productName: string
  hxnum: number
  create_date: string
  create_by: string
}

/** Only the draw decides who gets the goods. */
const drawsGoods = ({ spellType }: OrderRow) => [0, 8, 9, 10, 11].includes(spellType)

/** How many pieces of an order there are to hand over. Who has not won them has none. */
export function piecesOf(order: OrderRow, state: State): number {
  const bought = order.lines.reduce((sum, { number }) => sum + number, 0)
  const won = placesOf(order.periodsid, state).filter(place => place.orderId === order.orderId && place.win === 1).length
  // Of 3 bought in a draw for the goods with 1 place won, 1 piece is due; elsewhere all 3. `synid`
  // multiplies that, and counts as 1 where it is missing, zero or no number.
  return (order.periodsid && drawsGoods(order) ? won : bought) * Math.max(1, Number(order.synid) || 1)
}

const everyDay = 180
function isLate({ create_date, wxday }: OrderRow, now: Date) {
  return new Date(create_date).getTime() + (wxday || everyDay) * 86400_000 < now.getTime()
}

/** Everything is there, or nothing is handed over. */
function handOver(item: RedeemItem & { hxcnt?: number }, orders: OrderRow[], state: State, now: Date) {
  const order = orders.find(({ orderId }) => orderId === item.orderId) ?? refuse('订单不存在')
  const count = item.redeemQuantity ?? item.hxcnt ?? 0
  if (!Number.isInteger(count) || count < 1) refuse('核销数量有误')
  // 2 is allowed as well: the last piece sets it, and gifts or prizes of the same order may still
  // be waiting.
  if (![1, 2].includes(order.ostatus)) refuse('订单状态已变更，不能核销')
  if (isLate(order, now)) refuse('订单已过期，不能核销')

  if (item.giftRedeemList) {
    const gift = giftsOf(orders, state).find(({ id }) => id === item.giftRedeemList![0].giftId) ?? refuse('赠品不存在')
    if (gift.verNum + count > gift.giftQuantity) refuse('赠品已核销')
    // The new total is stored, not the difference: 1 handed over before and 2 now are kept as 3.
    return { order, count, name: gift.giftName, act: () => state.giftsHanded.set(order.payNo, gift.verNum + count) }
  }
  if (item.spellGradeIdList) {
    const prizes = placesOf(order.periodsid, state).flatMap(place => (place.orderId === order.orderId ? place.prizes : []))
    // One prize that was not won by this order, or is already handed over, refuses the whole
    // request.
    const wanted = item.spellGradeIdList.map(id => prizes.find(prize => prize.id === id && !prize.isHx) ?? refuse('奖品已核销'))
    return { order, count, name: wanted[0].prizeName, act: () => wanted.forEach(prize => (prize.isHx = 1)) }
  }
  const pieces = piecesOf(order, state)
  if (!pieces) refuse(periodOf(order.periodsid, state).pstatus === 0 ? '订单未开奖，不能核销' : '未抽中商品，不能核销')
  if (order.hxcnt + count > pieces) refuse(order.hxcnt >= pieces ? '订单已核销' : '核销数量超出待核销数量')
  return {
    order,
    count,
    name: order.lines[0].productName,
    act() {
      order.hxcnt += count
      // With pieces still left the second argument is `false`, which `Object.assign` skips, so
      // only the date changes.
      Object.assign(order, order.hxcnt >= pieces && { status: 2, ostatus: 2 }, { update_date: timeText(now) })
    },
  }
}

/** Who is behind the counter of a shop hands over its orders. Where no code is needed the buyer says himself that he is there. */
function checkHand(orders: OrderRow[], { userId }: Asked, { staff }: State) {
  const isStaff = orders.every(({ companyId }) => staff.get(userId) === companyId)
  const isBuyer = orders.every(order => order.userId === userId && order.wrQRCodeTag === 1)
  if (!isStaff && !isBuyer) refuse('无权核销该订单')
}

export const writeOffOperations: Operations = {
  'POST app/spell/redeem': {
    role: 'personal',
    answer(asked, state) {
      const { payNo, createBy, list } = asked.body as RedeemRequest
      const now = new Date()
      const orders = state.orders.filter(order => order.payNo === payNo && order.status !== 0)
      // Has to come before `checkHand`: `every` is true of an empty list, and anybody would pass
      // as staff.
      if (!orders.length) refuse('订单不存在')
      if (!list?.length) refuse('请选择核销记录')
      checkHand(orders, asked, state)
      // `map` finishes all checks before the first `act` runs, so a refusal leaves the state as it
      // was.
      for (const { order, count, name, act } of list.map(item => handOver(item, orders, state, now))) {
        act()
        const { orderId: orderid, companyId } = order
        const id = state.writeOffs.length + 1
        state.writeOffs.unshift({
          id,
          payNo,
          orderid,
          companyId,
          productName: name,
          hxnum: count,
          create_date: timeText(now),
          create_by: createBy,
        })
      }
    },
  },
  'product_order/QuerySpellhx': {
    role: 'personal',
    answer(asked, state) {
      // Staff see the rows of their own shop, everybody else those of payments in which he has an
      // order.
      const isSeen = ({ payNo, companyId }: WriteOffRow) =>
        state.staff.get(asked.userId) === companyId || state.orders.some(order => order.payNo === payNo && order.userId === asked.userId)
      return sorted(matching(state.writeOffs.filter(isSeen), asked, { payNo: 'payNo', orderId: 'orderid' }), asked, 'create_date')
    },
  },
}
