/*
 * Gives a payment's goods back, in part or in full, once a code sent with the request is accepted
 * for the shop's phone. The whole list is checked before the code is used and before an order is
 * changed here. After that, either the failure is noted on the orders or giveBack runs for each
 * entry.
 */
import { type Part, shareOf } from '@/core/money'
import type { RefundRequest } from '@/services/merchant/sellerOrders'
import { useCode } from '../account/login'
import { restOfDeposit } from '@/services/terms'
import { onlyAtCounter, type Operations, refuse } from '../operation'
import { checkCoinsLeft } from '../order/boughtCoins'
import { isPaid, paidFor } from '../rows/orders'
import { cents } from '../wallet/ledger'
import { giveBack } from '../wallet/payBack'
import { papersOf } from './shopRecords'
import { piecesBought } from '../order/pieces'

export const refundOperations: Operations = {
  'POST app/pay/refund': {
    role: 'personal',
    answer(asked, state) {
      const { payNo, verifyCode, detailReqVoList: wanted } = asked.body as RefundRequest
      const orders = state.orders.filter(order => order.payNo === payNo && isPaid(order))
      if (!orders.length) refuse('订单不存在')
      onlyAtCounter(orders[0].companyId, asked)
      if (!wanted?.length) refuse('退款商品数量不能为0！')
      // Entries are compared with what is left one at a time, so with 3 left, two entries of 2 for
      // the same order would both pass.
      if (new Set(wanted.map(({ orderId }) => orderId)).size < wanted.length) refuse('退款商品重复')
      const backs = wanted.map(({ orderId, num }) => {
        const order = orders.find(other => other.orderId === orderId) ?? refuse('订单不存在')
        if (order.periodsid || order.printed === restOfDeposit) refuse('抽奖商品不支持退款')
        if (!Number.isInteger(num) || num < 1) refuse('退款商品数量有误')
        if (num > piecesBought(order) - order.refundNum) refuse('退款数量超出可退数量')
        return { order, num }
      })
      checkCoinsLeft(backs, state)
      const { refundPhone, leadingTel } = papersOf(orders[0].companyId, state)
      const phone = refundPhone || leadingTel
      useCode(phone, verifyCode, state)
      // An earlier failure is cleared on the whole payment, since a single one left would keep it
      // shown as failed.
      for (const order of orders) order.failedRefund = 0
      if (asked.isRefundFailing) {
        for (const { order, num } of backs) {
          // With 3 pieces bought, 1 given back before and 2 wanted now, the part is [1, 3, 3].
          const part: Part = [order.refundNum, order.refundNum + num, piecesBought(order)]
          order.failedRefund = shareOf(cents(paidFor(order)), part) / 100
        }
        // The second try needs no other code.
        state.codes.get(phone)!.code = verifyCode
        refuse('退款失败，请稍后重试')
      }
      const now = new Date()
      for (const { order, num } of backs) giveBack(order, num, state, now)
    },
  },
}
