import { sumOf } from '@/core/money'
import type { RefundRequest } from '@/services/merchant/sellerOrders'
import { OrderStatus } from '@/services/terms'
import { takeRewardBack } from '../commander/promoters'
import { useCode } from '../account/login'
import { onlyAtCounter, type Operations, refuse } from '../operation'
import { checkCoinsLeft, takeCoinsBack } from '../order/boughtCoins'
import { moveStock } from '../order/orders'
import { isPaid, isServed, type OrderRow } from '../rows/orders'
import type { State } from '../state'
import { timeText } from '../time'
import { payBack } from '../wallet/payBack'
import { papersOf } from './shopRecords'
import { piecesBought } from '../order/pieces'

/**
 * How many portions go back into stock with so many more pieces: those that still lie in the shop. What was handed over can have been bad, and
 * is paid back as well, but it has left the stock for good, as has what was eaten at a table or is on its way.
 */
function portionsBack(order: OrderRow, num: number): number {
  const { ostatus, hxcnt, refundNum, synid } = order
  const inShop = ostatus === OrderStatus.paid && !isServed(order) ? piecesBought(order) - hxcnt : 0
  const until = (pieces: number) => Math.floor(Math.min(pieces, inShop) / Math.max(1, Number(synid) || 1))
  return until(refundNum + num) - until(refundNum)
}

/** Takes so many pieces back, and pays for each what was paid for it. */
export function giveBack(order: OrderRow, num: number, state: State, now: Date) {
  takeCoinsBack({ order, num }, state, now)
  const { payNo, orderId, refundNum, hxcnt } = order
  const pieces = piecesBought(order)
  const amount = payBack(order, [refundNum, refundNum + num, pieces], 'outside', state, now)
  state.refunds.unshift({ payNo, orderId, num, amount, createDate: timeText(now) })
  const number = portionsBack(order, num)
  moveStock({ ...order, lines: order.lines.map(line => ({ ...line, number })) }, 1, state)
  Object.assign(order, { refundNum: refundNum + num, refundAmount: sumOf([order.refundAmount, amount]) })
  if (order.refundNum >= pieces) order.ostatus = OrderStatus.refunded
  else if (order.refundNum + hxcnt >= pieces) Object.assign(order, { status: 2, ostatus: OrderStatus.done })
  order.update_date = timeText(now)
  takeRewardBack(payNo, state, now)
}

export const refundOperations: Operations = {
  'POST app/pay/refund': {
    role: 'personal',
    answer(asked, state) {
      const { payNo, verifyCode, detailReqVoList: wanted } = asked.body as RefundRequest
      const orders = state.orders.filter(order => order.payNo === payNo && isPaid(order))
      if (!orders.length) refuse('订单不存在')
      onlyAtCounter(orders[0].companyId, asked)
      if (!wanted?.length) refuse('退款商品数量不能为0！')
      if (new Set(wanted.map(({ orderId }) => orderId)).size < wanted.length) refuse('退款商品重复')
      const backs = wanted.map(({ orderId, num }) => {
        const order = orders.find(other => other.orderId === orderId) ?? refuse('订单不存在')
        if (order.periodsid) refuse('抽奖商品不支持退款')
        if (!Number.isInteger(num) || num < 1) refuse('退款商品数量有误')
        if (num > piecesBought(order) - order.refundNum) refuse('退款数量超出可退数量')
        return { order, num }
      })
      checkCoinsLeft(backs, state)
      const { refundPhone, leadingTel } = papersOf(orders[0].companyId, state)
      useCode(refundPhone || leadingTel, verifyCode, state)
      const now = new Date()
      for (const { order, num } of backs) giveBack(order, num, state, now)
    },
  },
}
