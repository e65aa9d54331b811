/*
 * Answers the platform operators' questions about money: balances, flows, the trace of one
 * payment, withdrawals and settlement terms. Entries of the shop ledger become fees in one of two
 * views, the shop's own or the platform's, and booked picks the view by the company asked for. The
 * list of flows and the fee totals both start from there, so they rest on the same entries. Sums
 * are kept in cents and divided by 100 only for the answer. Nothing here changes the state.
 */
import { sumOf } from '@/core/money'
import { FundBusinessType, FundFeeType, PayMeans, SettlementMode, ShopAccount } from '@/services/terms'
import { settlementOf } from '../data/settlements'
import { platformId } from '../data/shops'
import { longId, paged } from '../lists'
import { type Asked, type Operations, refuse } from '../operation'
import type { ShopEntry } from '../rows/shopLedger'
import type { State } from '../state'
import { timeText } from '../time'
import { cents } from '../wallet/ledger'
import { balanceAt } from '../wallet/shopBalance'
import { entriesAt, entriesFor, totalOf } from '../wallet/shopLedger'
import { papersOf } from './shopRecords'
import { payNames } from './sellerOrders'
import { withdrawalRow } from './withdrawals'

// What the platform's operators see of the money, worked out from what was booked for the shops.

const feeNames: Record<number, string> = {
  [FundFeeType.order]: '商家实际入账',
  [FundFeeType.service]: '技术服务费',
  [FundFeeType.delivery]: '外卖配送费',
  [FundFeeType.packaging]: '打包费',
  [FundFeeType.prizes]: '红包发放',
  [FundFeeType.withdrawal]: '余额提现',
  [FundFeeType.refund]: '退款',
  [FundFeeType.recharge]: '充值',
  [FundFeeType.deduction]: '红包补扣',
  [FundFeeType.other]: '商户保底溢价',
  [FundFeeType.promotion]: '促销人员推广费',
  [FundFeeType.subsidy]: '平台补贴商家',
}

/**
 * In the two views the sign tells the direction for the one whose view it is: above 0 comes in,
 * below 0 goes out.
 */
type Fee = [feeType: number, cents: number]
const centsOf = ([, cents]: Fee) => cents
/** Here gifts are one subsidy of several. */
const feesOfShop = ({ fees }: ShopEntry): Fee[] =>
  fees.map(({ feeType, amount }) => [feeType === FundFeeType.gift ? FundFeeType.subsidy : feeType, cents(amount)])
/** What something has cost, whoever pays for it. */
const costOf = (entries: ShopEntry[], ...feeTypes: number[]) =>
  -totalOf(
    entries.flatMap(({ fees, borne }) => [{ fees }, { fees: borne }]),
    ...feeTypes,
  )
/** What a movement of a shop is to the platform. It pays riders, promoters and winners at once, and has that back from the shop. */
function feesOfPlatform(entry: ShopEntry): Fee[] {
  const { delivery, promotion, prizes, deduction, service, order, packaging, refund, other, gift, subsidy } = FundFeeType
  // What the shop itself has borne. Its costs are booked below 0, so the minus makes them
  // positive.
  const [ridden, promoted, won] = [-totalOf([entry], delivery), -totalOf([entry], promotion), -totalOf([entry], prizes, deduction)]
  // Most of what costs the platform appears as a pair, the full cost going out and the shop's
  // share coming back. If a promotion costs 3.00 and the shop bears 2.00, the rows are -300 and
  // 200, and the platform is left with -100. The delivery pair cancels out. What a customer paid
  // beyond the shop's order, packaging and refund fees goes under other: 100.00 paid and 98.00
  // booked give 200.
  const fees: Fee[] = [
    [service, -totalOf([entry], service)],
    [other, entry.paid && cents(entry.paid) - totalOf([entry], order, packaging, refund)],
    [subsidy, -totalOf([entry], gift)],
    [delivery, -ridden],
    [delivery, ridden],
    [promotion, -costOf([entry], promotion)],
    [promotion, promoted],
    [prizes, -costOf([entry], prizes, deduction)],
    [deduction, won],
  ]
  // Only zeros go, including the -0 that negating an empty total gives. Negative rows have to
  // stay.
  return fees.filter(([, amount]) => amount)
}
/** Money of shops and customers that only passes through: the platform has no more and no less by it. */
function passedOn(entry: ShopEntry): Fee[] {
  // Both are negated, so money that leaves towards a shop or customer is positive. A refund with
  // -30.00 paid gives 3000 and is kept, while a sale with 30.00 paid gives -3000 and is dropped by
  // the filter below.
  const fees: Fee[] = [
    [FundFeeType.withdrawal, -totalOf([entry], FundFeeType.withdrawal)],
    [FundFeeType.refund, -cents(entry.paid)],
  ]
  return fees.filter(([, amount]) => amount > 0)
}

/** Of a shop, or all that the platform has a part in. */
const booked = ({ companyId, accountType }: Asked['params'], state: State): { entry: ShopEntry; fees: Fee[]; passed: Fee[] }[] => {
  const account = Number(accountType) as ShopAccount
  // A shop's withdrawals already stand among its own fees, so nothing is listed as passing
  // through. The platform's view takes in the entries of all shops for the account.
  if (Number(companyId) !== platformId)
    return entriesAt(Number(companyId), state, account).map(entry => ({ entry, fees: feesOfShop(entry), passed: [] }))
  return state.shopLedger
    .filter(entry => entry.accountType === account)
    .map(entry => ({ entry, fees: feesOfPlatform(entry), passed: passedOn(entry) }))
}

/** The days of a period by its number: today, yesterday, the last seven, this month. */
function daysOf(queryType: string | undefined, now: Date): [first: string, last: string] {
  // Date accepts days below 1 and goes back into the month before: six days before 3 March is day
  // -3, which is 25 February in a common year.
  const day = (ago: number) => timeText(new Date(now.getFullYear(), now.getMonth(), now.getDate() - ago)).slice(0, 10)
  const today = day(0)
  const periods: Record<string, [string, string]> = {
    1: [today, today],
    2: [day(1), day(1)],
    3: [day(6), today],
    4: [`${today.slice(0, 7)}-01`, today],
  }
  // As text, '' comes before every date and '~' after it, so a missing or unknown number sets no
  // limits.
  return periods[queryType ?? ''] ?? ['', '~']
}

/** How the client knows the ways to pay. */
const payCodes: Record<string, number> = { [PayMeans.wechat]: 20, [PayMeans.alipay]: 21, [PayMeans.purse]: 5 }

function flows({ params }: Asked, state: State) {
  const { startDate, endDate, transactionNo, feeTypeCodeList } = params
  // Given dates count only when both are there; otherwise the numbered period decides. Both ends
  // are included, since only the day part of createDate is compared.
  const [first, last] = startDate && endDate ? [startDate, endDate] : daysOf(params.queryType, new Date())
  return booked(params, state)
    .filter(({ entry: { createDate } }) => createDate.slice(0, 10) >= first && createDate.slice(0, 10) <= last)
    .filter(({ entry }) => !transactionNo || entry.transactionNo === transactionNo)
    .toSorted(({ entry: a }, { entry: b }) => b.createDate.localeCompare(a.createDate) || b.id - a.id)
    .flatMap(({ entry, fees, passed }) => {
      const { id, companyId, transactionNo, createDate } = entry
      // A movement that belongs to no order, such as a withdrawal, finds nothing here and is shown
      // with code 0 and no name.
      const pay = state.orders.find(({ payNo }) => payNo === transactionNo)?.pay ?? ''
      // All fees of a movement have its id.
      const facts = { id: longId(id), companyId, transactionNo, createDate, merchantName: shopName(companyId, state) }
      // The amount is shown without its sign, which moves into the direction: 1 is in, 2 is out, 0
      // passes through. So -250 becomes 2.5 with direction 2.
      const row = ([feeType, amount]: Fee, direction: number) => ({
        feeType,
        feeTypeMessage: feeNames[feeType],
        direction,
        amount: Math.abs(amount) / 100,
        ...facts,
        pay: payCodes[pay] ?? 0,
        payMessage: payNames[pay] ?? '',
      })
      // One entry may give several rows. The kind is filtered after this, row by row, so an entry
      // can appear with only some of its fees.
      return [...fees.map(fee => row(fee, fee[1] < 0 ? 2 : 1)), ...passed.map(fee => row(fee, 0))]
    })
    .filter(({ feeType }) => !feeTypeCodeList || String(feeType) === feeTypeCodeList)
}
const shopName = (companyId: number, { shops }: State) => shops.find(({ id }) => id === companyId)?.companyName ?? ''

/** Where the money of a payment has gone: to the shop, to those whom the platform had paid for it, and the rest is the platform's. */
function traceOf(entries: ShopEntry[], state: State) {
  // There must be at least one entry, as the first supplies the facts of the whole payment. The
  // caller refuses an empty list before it comes here.
  const [{ companyId, accountType, businessType, transactionNo, createDate }] = entries
  const { mode, percent } = settlementOf(companyId)
  // One entry of a sale is enough, so a later movement under the same number doesn't change what
  // the payment is.
  const isSale = entries.some(({ businessType }) => businessType <= FundBusinessType.till)
  const { order, service, delivery, promotion, prizes, deduction } = FundFeeType
  // The order item is what the shop is left with after all its fees. With 100.00 paid, 2.00 for
  // service and 5.00 for delivery, it is 93.00. Adding delivery and the platform's income of 2.00
  // gives 100.00 again; the service item is part of that income and must not be added twice.
  const items: Fee[] = [
    [order, totalOf(entries)],
    [service, -totalOf(entries, service)],
    [delivery, -totalOf(entries, delivery)],
    [promotion, costOf(entries, promotion)],
    [prizes, costOf(entries, prizes, deduction)],
  ]
  // This can fall below 0 when the platform bears more of a promotion or prize than it earns.
  const income = sumOf(entries.flatMap(feesOfPlatform), centsOf)
  const pay = state.orders.find(({ payNo }) => payNo === transactionNo)?.pay ?? ''
  return {
    // What was stored or paid in is all the shop's.
    totalAmount: (isSale ? sumOf(entries, ({ paid }) => cents(paid)) : totalOf(entries)) / 100,
    incomeTotalAmount: income / 100,
    transactionRecordReport: {
      transactionNo,
      companyName: shopName(companyId, state),
      createDate,
      mode: isSale ? mode : 0,
      accountType,
      percent: mode === SettlementMode.percentage ? `${percent[businessType]}%` : '',
      pay: payCodes[pay] ?? 0,
    },
    transactionFeeItemReportList: items
      .filter(([feeType, amount]) => amount || feeType === order)
      .map(([feeType, amount]) => ({ feeType, totalAmount: amount / 100 })),
  }
}

/**
 * The client's words for the kinds of business, and the numbers under which the settlement terms
 * are looked up.
 */
const businessTypes: Record<string, number> = {
  instore: FundBusinessType.inStore,
  takeaway: FundBusinessType.takeaway,
  cashier: FundBusinessType.till,
}

export const platformFinanceOperations: Operations = {
  'GET yinsheng/accountAmount': {
    role: 'platform',
    answer({ params }, state) {
      const companyId = Number(params.companyId)
      const accountType = Number(params.accountType) as ShopAccount
      const movements = booked(params, state)
      // What merely passes through is left out, or it would count as the platform's own money.
      const fees = movements.flatMap(({ fees }) => fees)
      const entries = movements.map(({ entry }) => entry)
      const sum = (isMeant: (fee: Fee) => boolean) => sumOf(fees.filter(isMeant), centsOf)
      // The platform has no balance of its own on record: it is the sum of its fees. A shop's
      // comes from balanceAt, which gives what is available.
      const there = companyId === platformId ? sum(() => true) : balanceAt(companyId, state, accountType).available
      // Only the amount of the account asked for is named in the answer. The service fee is
      // positive for the platform and negative for a shop, so Math.abs serves both views.
      return {
        [accountType === ShopAccount.yinsheng ? 'ysAmount' : 'qzvAmount']: there / 100,
        technicalAmount: Math.abs(sum(([feeType]) => feeType === FundFeeType.service)) / 100,
        deliveryFeeAmount: -totalOf(entries, FundFeeType.delivery) / 100,
        userRedPacketAmount: -sum(([feeType, amount]) => feeType === FundFeeType.prizes && amount < 0) / 100,
      }
    },
  },
  'GET yinsheng/recordFeeList': { role: 'platform', answer: (asked, state) => ({ list: paged(flows(asked, state), asked) }) },
  'GET yinsheng/recordFeeDetail': {
    role: 'platform',
    answer({ params: { transactionNo = '' } }, state) {
      const entries = entriesFor(transactionNo, state)
      // The reversed copy decides which entry traceOf takes its facts from; the sums don't depend
      // on the order.
      return entries.length ? traceOf(entries.toReversed(), state) : refuse('流水不存在')
    },
  },
  'GET yinsheng/merchantRecord': {
    role: 'platform',
    answer({ params }, state) {
      const withdrawal =
        state.shopWithdrawals.find(({ transactionNo }) => transactionNo === params.transactionNo) ?? refuse('提现记录不存在')
      const { companyId, way, transactionNo } = withdrawal
      const { processInfoList, bankName, amount, serviceCharge, createDate } = withdrawalRow(withdrawal, state)
      // The account number is filled in only for a withdrawal to a bank. outTradeNo swaps the
      // first two characters of the number for YS, so 'AB123' would become 'YS123'. The steps go
      // out as JSON text, in the reverse of the order that withdrawalRow gives.
      const record = {
        bankAccount: way === 'bank' ? papersOf(companyId, state).bankAccount : '',
        bankName,
        amount,
        serviceCharge,
        createDate,
        withdrawNo: transactionNo,
        outTradeNo: `YS${transactionNo.slice(2)}`,
        remark: withdrawal.failReason,
        processInfo: JSON.stringify(processInfoList.toReversed().map(({ status, updateTime }) => ({ status, updateTime }))),
      }
      return { companyName: shopName(companyId, state), mchWithdrawRecordEntity: record }
    },
  },
  'GET yinsheng/getCompanyByParams': {
    role: 'platform',
    // Name and id are searched as one text, so '10' finds shop 101 too. An empty text finds every
    // shop.
    answer: ({ params: { text = '' } }, { shops }) =>
      shops
        .filter(({ id, companyName }) => `${companyName} ${id}`.includes(text.trim()))
        .map(({ id, companyName }) => ({ id, companyName })),
  },
  'GET businessSettlement/getSettlementConfig/:companyId': {
    role: 'platform',
    answer({ params: { companyId } }) {
      const { mode, percent, lowest } = settlementOf(Number(companyId))
      // Each kind of business gets a row, even under a guaranteed settlement, where the list of
      // rates is empty. Without a lowest rate the range starts at 0.
      return Object.entries(businessTypes).map(([businessType, business]) => ({
        businessType,
        settlementMode: mode === SettlementMode.percentage ? 'commission' : 'guaranteed',
        deductions: mode === SettlementMode.percentage ? [{ minRate: lowest?.[business] ?? 0, maxRate: percent[business] }] : [],
      }))
    },
  },
}
