import { sumOf } from '@/core/money'
import { FundBusinessType, FundFeeType, SettlementMode } from '@/services/terms'
import { settlementOf } from '../data/settlements'
import type { OrderRow } from '../rows/orders'
import type { State } from '../state'
import { cents } from '../wallet/ledger'
import { bookAtShop, entriesFor, saleOf, totalOf } from '../wallet/shopLedger'
import { giftsOf } from './orderGifts'

/**
 * A shop with a guaranteed price gets from the platform what the gifts cost that come with an order. Called again after a refund, it gives back what
 * was paid for those that its buyer doesn't get any more.
 */
export function payForGifts({ payNo }: Pick<OrderRow, 'payNo'>, state: State, now = new Date()) {
  const sale = saleOf(payNo, state)
  if (!sale || settlementOf(sale.companyId).mode !== SettlementMode.guaranteed) return
  const gifts = giftsOf(
    state.orders.filter(order => order.payNo === payNo),
    state,
  )
  const worth = sumOf(gifts, ({ giftPrice, giftQuantity, refundNum }) => cents(Number(giftPrice)) * (giftQuantity - refundNum))
  const owed = worth - totalOf(entriesFor(payNo, state), FundFeeType.gift)
  if (!owed) return
  const { companyId, accountType, transactionNo } = sale
  const businessType = owed < 0 ? FundBusinessType.refund : sale.businessType
  const reason = gifts.map(({ giftName }) => giftName).join('、')
  bookAtShop({ companyId, accountType, businessType, transactionNo, reason }, [[FundFeeType.gift, owed]], state, now)
}
