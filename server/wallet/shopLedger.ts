import { sumOf } from '@/core/money'
import { atTill, FundBusinessType, FundFeeType, PayMeans, SettlementMode, ShopAccount, Way } from '@/services/terms'
import { settlementOf } from '../data/settlements'
import { hasRider, type OrderRow, paidFor } from '../rows/orders'
import type { ShopEntry } from '../rows/shopLedger'
import type { State } from '../state'
import { timeText } from '../time'
import { cents } from './ledger'

// What a shop has is the sum of its entries, as with users. Nothing else is kept of its money.

type Fee = [feeType: number, cents: number]
type Movement = Omit<ShopEntry, 'id' | 'createDate' | 'fees' | 'paid' | 'borne'> & { paid?: number; borne?: Fee[] }
const inYuan = (fees: Fee[]) => fees.filter(([, amount]) => amount).map(([feeType, amount]) => ({ feeType, amount: amount / 100 }))
export function bookAtShop({ paid = 0, borne = [], ...movement }: Movement, fees: Fee[], state: State, now = new Date()) {
  const facts = { id: state.shopLedger.length + 1, createDate: timeText(now), paid }
  state.shopLedger.unshift({ ...movement, ...facts, fees: inYuan(fees), borne: inYuan(borne) })
}

/** What entries come to in cents, altogether or in fees of some types. */
export const totalOf = (entries: Pick<ShopEntry, 'fees'>[], ...feeTypes: number[]) =>
  sumOf(
    entries.flatMap(({ fees }) => fees).filter(({ feeType }) => !feeTypes.length || feeTypes.includes(feeType)),
    ({ amount }) => cents(amount),
  )
export const entriesAt = (companyId: number, { shopLedger }: State, accountType?: ShopAccount) =>
  shopLedger.filter(entry => entry.companyId === companyId && (!accountType || entry.accountType === accountType) && entry.fees.length)
/** Also what was settled without the shop. */
export const entriesFor = (payNo: string, { shopLedger }: State) => shopLedger.filter(({ transactionNo }) => transactionNo === payNo)

/** The main means of payments that never leave the platform. */
const withinPlatform: string[] = [PayMeans.purse, PayMeans.coins]
/** What the shop has already: value that was stored with it, and notes in its till. */
const received: string[] = [PayMeans.stored, PayMeans.notes]
const accountOf = ({ pay }: OrderRow): ShopAccount => (withinPlatform.includes(pay) ? ShopAccount.platform : ShopAccount.yinsheng)
const businessOf = ({ odtype, way }: OrderRow) =>
  odtype === atTill ? FundBusinessType.till : way === Way.brought ? FundBusinessType.takeaway : FundBusinessType.inStore

/** What a shop gets of so many cents that its customers have paid, and what the platform keeps of that. */
function settled(paid: number, { companyId, businessType }: Pick<ShopEntry, 'companyId' | 'businessType'>) {
  const { mode, percent } = settlementOf(companyId)
  const share = Math.round((paid * percent[businessType]) / 100)
  return mode === SettlementMode.percentage ? { income: paid, service: -share } : { income: share, service: 0 }
}

/** Customers have paid. Whoever brings it to them is paid from it. */
export function bookSale(orders: OrderRow[], state: State, now = new Date()) {
  const [order] = orders
  const { companyId, payNo: transactionNo, pay, way, bgfee, exfee, fgfee } = order
  const paid = cents(sumOf(orders, paidFor))
  if (!paid || received.includes(pay)) return
  const reason = orders.map(({ lines }) => lines[0].productName).join('、')
  const sale = {
    companyId,
    accountType: accountOf(order),
    businessType: businessOf(order),
    transactionNo,
    reason,
    paid: paid / 100,
  } as const
  const { income, service } = settled(paid, sale)
  const isBrought = way === Way.brought && !fgfee && settlementOf(companyId).mode === SettlementMode.percentage
  const packed = Math.min(cents(bgfee), income)
  const fees: Fee[] = [
    [FundFeeType.order, income - packed],
    [FundFeeType.packaging, packed],
    [FundFeeType.service, service],
    [FundFeeType.delivery, isBrought ? -cents(exfee) : 0],
  ]
  bookAtShop(sale, fees, state, now)
}
/** What hangs on a payment is booked beside it, also where the shop had the money before. */
export const saleOf = (payNo: string, state: State) => entriesFor(payNo, state).find(({ paid }) => paid > 0)

/** A customer has got money back. So has the shop, of what the platform had kept, and of the way that nobody has begun. */
export function bookRefund(
  order: Pick<OrderRow, 'payNo' | 'deliveryStatus'>,
  reason: string,
  amount: number,
  state: State,
  now = new Date(),
) {
  const sale = saleOf(order.payNo, state)
  if (!sale) return
  const { companyId, accountType, transactionNo } = sale
  const entries = entriesFor(order.payNo, state)
  const left = sumOf(entries, ({ paid }) => cents(paid))
  const [before, after] = [left, left - amount].map(paid => settled(paid, sale))
  const unpacked = left && Math.round((totalOf(entries, FundFeeType.packaging) * amount) / left)
  const fees: Fee[] = [
    [FundFeeType.refund, after.income - before.income + unpacked],
    [FundFeeType.packaging, -unpacked],
    [FundFeeType.service, after.service - before.service],
    [FundFeeType.delivery, amount >= left && !hasRider(order) ? -totalOf(entries, FundFeeType.delivery) : 0],
  ]
  const movement = { companyId, accountType, transactionNo, businessType: FundBusinessType.refund, reason }
  bookAtShop({ ...movement, paid: -amount / 100 }, fees, state, now)
}

/** What an order brings its buyer besides. */
const movementFor = (order: OrderRow) => ({
  companyId: order.companyId,
  accountType: accountOf(order),
  businessType: businessOf(order),
  transactionNo: order.payNo,
  reason: order.lines[0].productName,
})

/** What somebody gets for an order is the shop's to pay, unless the platform has sold its goods at a guaranteed price. What comes back is below 0. */
function bookShare(order: OrderRow, feeType: number, amount: number, state: State, now?: Date) {
  if (!amount) return
  const movement = { ...movementFor(order), ...(amount < 0 && { businessType: FundBusinessType.refund }) }
  const isBorne = settlementOf(order.companyId).mode === SettlementMode.guaranteed && !received.includes(order.pay)
  const fees: Fee[] = [[feeType, -amount]]
  bookAtShop({ ...movement, borne: isBorne ? fees : [] }, isBorne ? [] : fees, state, now)
}
/** What a customer has won. */
export const bookPrize = (order: OrderRow, isBig: boolean, amount: number, state: State, now?: Date) =>
  bookShare(order, isBig ? FundFeeType.deduction : FundFeeType.prizes, amount, state, now)
/** The share of the promoter who has brought the customer. */
export const bookPromotion = (order: OrderRow, amount: number, state: State, now?: Date) =>
  bookShare(order, FundFeeType.promotion, amount, state, now)

/** Shopping coins that a shop has sold are money to their buyer. It pays for them in full, and has that back when they are returned: below 0. */
export function bookCoins(order: OrderRow, amount: number, state: State, now = new Date()) {
  const movement = movementFor(order)
  const businessType = amount < 0 ? FundBusinessType.refund : movement.businessType
  bookAtShop({ ...movement, businessType }, [[FundFeeType.prizes, -amount]], state, now)
}

/** A member stores value (so many cents), or the merchant himself puts money in. What is bought with it later is paid already. */
export function bookRecharge(
  movement: Pick<ShopEntry, 'companyId' | 'accountType' | 'transactionNo' | 'reason'>,
  amount: number,
  state: State,
  now?: Date,
) {
  bookAtShop({ ...movement, businessType: FundBusinessType.recharge }, [[FundFeeType.recharge, amount]], state, now)
}
