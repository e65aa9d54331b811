import type { RedeemItem, RedeemRequest } from '@/services/merchant/writeOff'
import { GWPeriodStatus, HandedItem, inDraw, LedgerStatus, LedgerType, OrderStatus, Pickup, restOfDeposit } from '@/services/terms'
import { giftsOf } from '../order/orderGifts'
import { lastDayOf, owesRest, piecesKept, placesIn } from '../order/pieces'
import { longId, matching, sorted } from '../lists'
import { type Asked, checkCounter, type Operations, refuse } from '../operation'
import { periodOf } from '../groupbuy/periods'
import type { State } from '../state'
import { isGivenBack, isPaid, type OrderRow, type WriteOffRow } from '../rows/orders'
import { timeText } from '../time'

/**
 * Guests who have paid at their table are served there, and those who have reserved come at their time: neither shows a code. A draw that is still to
 * come can bring more.
 */
export function handOverUnasked(state: State, now = new Date()) {
  const time = timeText(now)
  const isDue = ({ deliveryflag, deliverytime, table_num, wrQRCodeTag }: OrderRow) =>
    deliveryflag === Pickup.reserved ? deliverytime !== '' && deliverytime <= time : table_num !== '' && wrQRCodeTag === 1
  for (const order of state.orders) {
    if (order.ostatus !== OrderStatus.paid || !isDue(order)) continue
    if (order.linkNo === inDraw && !placesIn(order, state).every(({ win_date }) => win_date)) continue
    Object.assign(order, { hxcnt: piecesKept(order, state), status: 2, ostatus: OrderStatus.done, update_date: time })
  }
}

/** The older form of the request counts in another field, and asks for goods alone. */
type Item = Partial<RedeemItem> & { orderId: string; hxcnt?: number }

function goodsOf(order: OrderRow, count: number, state: State, now: Date) {
  if (order.printed === restOfDeposit) refuse('商品随定金订单发放，请核销定金订单')
  if (owesRest(order, state)) refuse('尾款未支付，不能核销')
  const pieces = piecesKept(order, state)
  if (!pieces) refuse(periodOf(order.periodsid, state).pstatus === GWPeriodStatus.open ? '订单未开奖，不能核销' : '未抽中商品，不能核销')
  if (order.hxcnt + count > pieces) refuse(order.hxcnt >= pieces ? '订单已核销' : '核销数量超出待核销数量')
  return {
    name: order.lines[0].productName,
    act() {
      order.hxcnt += count
      Object.assign(order, { update_date: timeText(now) })
      // Who has got everything waits for no refund any more.
      if (order.hxcnt >= pieces) Object.assign(order, { status: 2, ostatus: OrderStatus.done, failedRefund: 0 })
    },
  }
}
function giftOf(orders: OrderRow[], giftId: number, count: number, state: State) {
  const gift = giftsOf(orders, state).find(({ id }) => id === giftId) ?? refuse('赠品不存在')
  if (gift.refundNum) refuse('赠品已退，不能核销')
  if (gift.verNum + count > gift.giftQuantity) refuse('赠品已核销')
  return { name: gift.giftName, act: () => state.giftsHanded.set(orders[0].payNo, gift.verNum + count) }
}
function prizesOf(order: OrderRow, ids: number[], state: State) {
  const prizes = placesIn(order, state).flatMap(place => place.prizes)
  const wanted = ids.map(id => prizes.find(prize => prize.id === id && !prize.isHx) ?? refuse('奖品已核销'))
  if (!wanted.length) refuse('请选择核销奖品')
  return { name: wanted[0].prizeName, act: () => wanted.forEach(prize => (prize.isHx = 1)) }
}

const numberIn = ({ redeemQuantity, hxcnt }: Item) => redeemQuantity ?? hxcnt ?? 0
/** The goods of an order can stand in several lines. They are counted together against what is left of it. */
function gathered(list: Item[]): Item[] {
  const isGoods = ({ giftRedeemList, spellGradeIdList }: Item) => !giftRedeemList && !spellGradeIdList
  const counts = new Map<string, number>()
  for (const item of list.filter(isGoods)) counts.set(item.orderId, (counts.get(item.orderId) ?? 0) + numberIn(item))
  return [...[...counts].map(([orderId, redeemQuantity]) => ({ orderId, redeemQuantity })), ...list.filter(item => !isGoods(item))]
}

/** What is to be done for one item, once it is sure that all are there. */
function handOver(item: Item, orders: OrderRow[], state: State, now: Date) {
  const { orderId, itemType = HandedItem.goods } = item
  const order = orders.find(other => other.orderId === orderId) ?? refuse('订单不存在')
  const count = numberIn(item)
  if (!Number.isInteger(count) || count < 1) refuse('核销数量有误')
  if (isGivenBack(order)) refuse(order.periodsid ? '未抽中商品，不能核销' : '订单已退款，不能核销')
  if (![OrderStatus.paid, OrderStatus.done].includes(order.ostatus)) refuse('订单状态已变更，不能核销')
  const until = lastDayOf(order, state)
  if (until && until < now) refuse('订单已过期，不能核销')
  const { name, act } = item.giftRedeemList
    ? giftOf(orders, item.giftRedeemList[0]?.giftId, count, state)
    : item.spellGradeIdList
      ? prizesOf(order, item.spellGradeIdList, state)
      : goodsOf(order, count, state, now)
  return { order, itemType, count, name, act }
}

/** A shop hands over its own orders. Where no code is needed the buyer himself says that he has come for the goods. */
function checkHand(orders: OrderRow[], asked: Asked) {
  const { userId, shopId } = asked
  const isOfShop = orders.every(({ companyId }) => companyId === shopId)
  const isBuyer = orders.every(order => order.userId === userId && order.wrQRCodeTag === 1)
  if (isOfShop || isBuyer) return
  checkCounter(asked)
  refuse('无权核销该订单')
}

export const writeOffOperations: Operations = {
  'POST app/spell/redeem': {
    role: 'personal',
    answer(asked, state) {
      const { payNo, createBy, list } = asked.body as Omit<RedeemRequest, 'list'> & { list?: Item[] }
      const now = new Date()
      const orders = state.orders.filter(order => order.payNo === payNo && isPaid(order))
      if (!orders.length) refuse('订单不存在')
      if (!list?.length) refuse('请选择核销记录')
      checkHand(orders, asked)
      const items = gathered(list!)
      // If an item were listed twice, each would be counted against the same rest.
      const keyOf = ({ orderId, itemType, giftRedeemList, spellGradeIdList }: Item) =>
        [orderId, itemType, giftRedeemList?.[0]?.giftId, spellGradeIdList].join()
      if (new Set(items.map(keyOf)).size < items.length) refuse('核销记录重复')
      for (const { order, itemType, count, name, act } of items.map(item => handOver(item, orders, state, now))) {
        act()
        const { orderId: orderid, companyId } = order
        const id = longId(state.writeOffs.length)
        const done = { itemType, productName: name, hxnum: count, create_date: timeText(now), create_by: createBy }
        state.writeOffs.unshift({ id, payNo, orderid, companyId, ...done })
      }
    },
  },
  'product_order/QuerySpellhx': {
    role: 'personal',
    answer(asked, state) {
      const isSeen = ({ payNo, companyId }: WriteOffRow) =>
        asked.shopId === companyId || state.orders.some(order => order.payNo === payNo && order.userId === asked.userId)
      const found = matching(state.writeOffs.filter(isSeen), asked, { payNo: 'payNo', orderId: 'orderid' })
      return sorted(found, asked, 'create_date').map(({ id, productName, orderid, hxnum, create_date }) => ({
        id,
        productName,
        orderid,
        spellType: state.orders.find(({ orderId }) => orderId === orderid)?.spellType,
        hxnum,
        create_date,
      }))
    },
  },
  // The shop has looked at who has won the big prize, and lets him have it.
  'product_custservice/UpdateBGRedStatue': {
    role: 'personal',
    answer(asked, state) {
      const { payNo, orderId } = asked.params
      const order = state.orders.find(other => other.orderId === orderId || other.payNo === payNo) ?? refuse('订单不存在')
      checkCounter(asked)
      if (order.companyId !== asked.shopId) refuse('无权发放该红包')
      const waiting = state.purse.filter(
        ({ partner_trade_no, status, type }) =>
          partner_trade_no === order.payNo && status === LedgerStatus.waiting && type === LedgerType.won,
      )
      if (!waiting.length) refuse('没有待发放的红包')
      for (const entry of waiting) entry.status = LedgerStatus.done
    },
  },
}
