/*
 * Answers the queries about a shop's money: balances, ledger entries by day or month, single fees,
 * frozen sums, one whole bill and the prizes of a payment. Nearly all of them start at entriesIn,
 * which picks the ledger entries of one shop newest first, and then reshape these rows. totalOf
 * nets the fees of entries in cents, and dividing by 100 gives the yuan that go out. An entry's
 * transactionNo is also the payNo of its orders, which is how a bill finds its goods, payer and
 * cashier. The operations themselves write nothing to the state.
 */
import { sumOf } from '@/core/money'
import { FundBusinessType, FundFeeType, SettlementMode, ShopAccount } from '@/services/terms'
import { settlementOf } from '../data/settlements'
import { costOf } from '../groupbuy/periods'
import { longId, pagedShort } from '../lists'
import { type Asked, type Operations, refuse } from '../operation'
import { type OrderRow, payerOf } from '../rows/orders'
import type { ShopEntry } from '../rows/shopLedger'
import type { State } from '../state'
import { balanceAt, frozenIn, frozenNumbers } from '../wallet/shopBalance'
import { entriesAt, totalOf } from '../wallet/shopLedger'
import { payNames } from './sellerOrders'
import { papersOf } from './shopRecords'
import { withdrawalRow } from './withdrawals'
import { placesIn } from '../order/pieces'

/**
 * Keyed by business type; billOf also puts these names before "商品" in the detail of the service
 * fee.
 */
const businessNames: Record<number, string> = {
  [FundBusinessType.inStore]: '到店',
  [FundBusinessType.takeaway]: '外卖',
  [FundBusinessType.till]: '收银机',
  [FundBusinessType.refund]: '退款',
  [FundBusinessType.withdrawal]: '提现',
  [FundBusinessType.recharge]: '充值',
}
const feeNames: Record<number, string> = {
  [FundFeeType.order]: '订单结算',
  [FundFeeType.service]: '平台服务费',
  [FundFeeType.delivery]: '配送费',
  [FundFeeType.packaging]: '打包费',
  [FundFeeType.prizes]: '红包发放',
  [FundFeeType.withdrawal]: '提现',
  [FundFeeType.refund]: '退款',
  [FundFeeType.recharge]: '充值',
  [FundFeeType.deduction]: '红包补扣',
  [FundFeeType.promotion]: '促销人员推广费',
  [FundFeeType.gift]: '平台补贴费用（赠送商品）',
}

/** What entries are searched by. Some operations get it as parameters, others as a record, with the same names. */
type Wanted = Partial<Record<'companyId' | 'accountType' | 'startCreateDate' | 'endCreateDate' | 'transactionNo', string | number>>
/**
 * Entries of the same moment are told apart by id, the higher one first, so paging has a fixed
 * order.
 */
const newestFirst = (a: ShopEntry, b: ShopEntry) => b.createDate.localeCompare(a.createDate) || b.id - a.id

/**
 * Dates are compared as text, so the bounds must be written the way createDate is. '~' sorts after
 * digits and letters, which leaves the range open when no end is given.
 */
function entriesIn({ companyId, accountType, startCreateDate = '', endCreateDate = '~' }: Wanted, state: State) {
  // A missing accountType would become NaN and a zero would stay 0; both are turned into
  // undefined, meaning no particular account.
  const entries = entriesAt(Number(companyId), state, (Number(accountType) || undefined) as ShopAccount | undefined)
  return entries
    .filter(({ createDate }) => createDate >= String(startCreateDate) && createDate <= String(endCreateDate))
    .toSorted(newestFirst)
}
const facts = ({ id, createDate, companyId, transactionNo, reason }: ShopEntry) => ({
  id: longId(id),
  reason,
  createDate,
  companyId,
  transactionNo,
})
const businessOf = ({ businessType }: ShopEntry) => ({ businessType, businessTypeName: businessNames[businessType] })

/**
 * Relies on createDate beginning with year and month: '2024-05-17' gives '2024-05'.
 */
const monthOf = ({ createDate }: ShopEntry) => createDate.slice(0, 7)
/** Yuan that came in and went out. */
function flowOf(entries: ShopEntry[]) {
  // Each entry is netted before it is sorted into income or expenditure. A sale of 1000 cents with
  // a fee of 60 counts as 9.4 yuan of income and adds nothing to the expenditure; an entry that
  // nets to 0 is in neither.
  const sums = entries.map(entry => totalOf([entry]))
  const total = (isMeant: (sum: number) => boolean) => sumOf(sums.filter(isMeant), Math.abs) / 100
  return { income: total(sum => sum > 0), expenditure: total(sum => sum < 0) }
}

/**
 * A comparison of numbers, so a new business type numbered below the till would count as a sale as
 * well.
 */
const isSale = ({ businessType }: ShopEntry) => businessType <= FundBusinessType.till
/**
 * One payment can cover several orders, hence a list.
 */
const ordersOf = (payNo: string, { orders }: State) => orders.filter(order => order.payNo === payNo)

// ---- One bill, with all that has become of it ----

function billOf(entries: ShopEntry[], state: State) {
  // Entries must not be empty and must come oldest first, so that the first sale is found. A bill
  // without a sale, such as a withdrawal, is described by its oldest entry.
  const sale = entries.find(isSale) ?? entries[0]
  const { companyId, transactionNo, businessType, id: recordId } = sale
  const { mode, percent } = settlementOf(companyId)
  const orders = ordersOf(transactionNo, state)
  const payer = orders.length ? state.users.find(({ id }) => id === payerOf(orders[0])) : undefined
  const cashier = state.users.find(({ contact }) => contact === orders[0]?.createBy)
  const goods = orders.flatMap(({ lines }) => lines).map(({ productName: name, price, number: num }) => ({ name, price, num }))
  // Gifts are taken out of the main income and shown as their own line: 5000 cents booked with 300
  // of gifts become 47 and 3 yuan.
  const [booked, gifts] = [totalOf(entries), totalOf(entries, FundFeeType.gift)]
  const incomes = [
    { name: sale.reason, amount: (booked - gifts) / 100 },
    ...(gifts ? [{ name: feeNames[FundFeeType.gift], amount: gifts / 100 }] : []),
  ]
  // Only the order and service lines carry details. They are keyed by fee type, so the fees below
  // can look them up and leave the others blank.
  const extensions: Record<number, object> = {
    [FundFeeType.order]: incomes.map(income => ({ ...income, state: 2, stateText: '已入账' })),
    [FundFeeType.service]: [
      {
        text: `${businessNames[businessType]}商品`,
        ratio: `${percent[businessType]}%`,
        amount: -totalOf(entries, FundFeeType.service) / 100,
        type: 1,
        list: goods,
      },
    ],
  }
  // Entries with negative paid are the ones where money went back to the customer.
  const refunds = entries.filter(({ paid }) => paid < 0)
  const partOf = (feeType: number) => {
    // The order line is the net of the whole bill without gifts, not the sum of one fee type. The
    // other lines explain it and must not be added to it.
    if (feeType === FundFeeType.order) return (booked - gifts) / 100
    // The packing is within what the customer has paid, and got back.
    if (feeType === FundFeeType.refund) return totalOf(refunds, feeType, FundFeeType.packaging) / 100
    // What customers have won is one amount here, whenever the shop has paid for it.
    return totalOf(entries, feeType, ...(feeType === FundFeeType.prizes ? [FundFeeType.deduction] : [])) / 100
  }
  // Deductions are already counted under prizes, and packaging gets no line of its own. Lines that
  // come to 0 disappear, except the order line, which stays.
  const lines = Object.values(FundFeeType)
    .filter(feeType => feeType !== FundFeeType.deduction && feeType !== FundFeeType.packaging)
    .map(feeType => ({ feeType, amount: partOf(feeType) }))
    .filter(({ feeType, amount }) => amount || feeType === FundFeeType.order)
  const isFrozen = frozenNumbers(companyId, state).has(transactionNo)
  // Row ids are made from the entry's id times ten plus the position: entry 57 gives 570, 571 and
  // so on. More than ten lines would run into the ids of entry 58. Only the order line keeps its
  // sign; the others show the bare amount and leave the sign to direction, 2 being money that goes
  // out.
  return {
    ...businessOf(sale),
    transactionNo,
    reason: sale.reason,
    mode: isSale(sale) ? mode : 0,
    status: isFrozen ? 1 : isSale(sale) ? 2 : 5,
    /** What the customer has paid. */
    totalAmount: isSale(sale) ? sale.paid : Math.abs(booked) / 100,
    tradeSn: `LS${transactionNo.replace(/\D/g, '')}`,
    contact: payer?.contact,
    userId: payer?.id,
    ...(cashier && { payeeName: cashier.contact, mobile: cashier.mobile }),
    payName: payNames[orders[0]?.pay] ?? '',
    updateDate: isFrozen ? '' : (orders[0]?.update_date ?? sale.createDate),
    fees: lines.map(({ feeType, amount }, at) => ({
      id: longId(recordId * 10 + at),
      recordId: longId(recordId),
      feeType,
      feeTypeName: feeNames[feeType],
      amount: feeType === FundFeeType.order ? amount : Math.abs(amount),
      direction: amount < 0 ? 2 : 1,
      extendJson: extensions[feeType] ? JSON.stringify(extensions[feeType]) : '',
    })),
  }
}

// ---- Single movements that somebody looks for ----

interface Condition extends Wanted {
  /**
   * 1 is money that comes in, 2 money that goes out.
   */
  direction?: number[]
  businessType?: number[]
  feeType?: number[]
  /**
   * Both limits are inclusive and are held against single fees without their sign.
   */
  minTotalAmount?: number
  maxTotalAmount?: number
}
/**
 * Entries are split into one row per fee, and only then are direction, fee type and amount judged.
 * A sale with an order fee of 5000 and a service fee of -300 thus yields just the service row for
 * direction 2.
 */
function feesFor(wanted: Condition, state: State) {
  const { direction, businessType, feeType, transactionNo, minTotalAmount = 0, maxTotalAmount = Infinity } = wanted
  // A missing or empty list accepts every value.
  const fits = (list: number[] | undefined, value: number) => !list?.length || list.includes(value)
  return (
    entriesIn(wanted, state)
      .filter(entry => !transactionNo || entry.transactionNo === transactionNo)
      .filter(entry => fits(businessType, entry.businessType))
      // All fees of a movement have its id.
      .flatMap(entry => entry.fees.map(fee => ({ ...facts(entry), ...fee })))
      .filter(fee => fits(direction, fee.amount < 0 ? 2 : 1) && fits(feeType, fee.feeType))
      .filter(({ amount }) => Math.abs(amount) >= minTotalAmount && Math.abs(amount) <= maxTotalAmount)
      .map(fee => {
        // Only movements that belong to a withdrawal carry details, found by the shared
        // transactionNo.
        const withdrawal = state.shopWithdrawals.find(({ transactionNo }) => transactionNo === fee.transactionNo)
        const extendJson = withdrawal ? JSON.stringify(withdrawalRow(withdrawal, state)) : ''
        return { ...fee, consumeIllustrate: feeNames[fee.feeType], extendJson }
      })
  )
}

/** What customers have won with a payment, and what is still to be drawn. */
const prizesIn = (payNo: string, state: State) =>
  ordersOf(payNo, state).flatMap((order: OrderRow) =>
    placesIn(order, state).map(place => {
      const { win_date: time, isbc } = place
      // A prize counts as deducted only once it is drawn, has isbc 1 and the shop settles by
      // percentage. This decides the status name, the fee type and whether details are sent.
      const isDeducted = time && isbc === 1 && settlementOf(order.companyId).mode === SettlementMode.percentage
      const [desc, typeText] = [order.lines[0].productName, isbc === 1 ? '大红包' : '红包']
      // The number is the payment's own with its first character replaced: 'X123' gives 'BK123'.
      const deduction = { name: '大红包补扣', reason: '平台已先行垫付', mode: '从货款中扣除', sn: `BK${payNo.slice(1)}` }
      return {
        status: time ? 2 : 1,
        statusName: isDeducted ? '已补扣' : time ? '已发放' : '待开奖',
        productName: desc,
        typeName: typeText,
        amount: costOf(place, order, state) / 100,
        feeType: isDeducted ? FundFeeType.deduction : FundFeeType.prizes,
        extendJson: isDeducted ? JSON.stringify({ ...deduction, time, payNo, desc, typeText }) : '',
      }
    }),
  )

/** Where an application for an account at Yinsheng stands: in force, not asked for, refused, or under way. */
function validStatusOf(state: number): number {
  // The checks run from the particular to the general, so a state that no list knows ends as 2,
  // under way. For example 41 gives 0, -1 gives 1, 22 gives 3 and 5 gives 2.
  if ([30, 41].includes(state)) return 0
  if (state < 0) return 1
  return [3, 7, 22, 23, 33, 34, 35, 42].includes(state) ? 3 : 2
}
/**
 * Uses the same scale as validStatusOf, so that both kinds of account can be read alike.
 */
const wxStatuses = { '': 3, FINISH: 0, CHECKING: 2, NEED_SIGN: 2, REJECTED: 3 }

/**
 * The shop has to exist. A WeChat account is listed only where there is an application, and with 0
 * available, since its money is already within the Yinsheng balance and would otherwise be shown
 * twice.
 */
function accountsOf(companyId: number, state: State) {
  const { bankName, bankAccount, leading: accountName, wxWithdrawClientUserId, alipayWithdrawClientUserId } = papersOf(companyId, state)
  const { ysMerchantApplyStatus } = state.shops.find(({ id }) => id === companyId)!
  const [yinsheng, platform] = [ShopAccount.yinsheng, ShopAccount.platform].map(
    accountType => balanceAt(companyId, state, accountType).available,
  )
  const bank = { bankName, bankAccount, accountName }
  const wx = state.wxApplications.find(application => application.companyId === companyId)
  // What customers pay by WeChat arrives with the rest at Yinsheng.
  const wxAccount = { accountType: 'WECHAT', mchId: wx?.businessCode, ...bank, availableAmount: 0 }
  return [
    ...(wx ? [{ ...wxAccount, validStatus: wxStatuses[wx.applymentState] }] : []),
    { accountType: 'YS', mchId: `YS${companyId}`, ...bank, availableAmount: yinsheng, validStatus: validStatusOf(ysMerchantApplyStatus) },
    {
      accountType: 'QZV',
      mchId: `HM${companyId}`,
      accountName,
      availableAmount: platform,
      validStatus: 0,
      wxAccount: wxWithdrawClientUserId,
      alipayAccount: alipayWithdrawClientUserId,
    },
  ]
}

const listed = <Row extends object>(rows: Row[], asked: Asked) => ({ list: pagedShort(rows, asked) })

export const fundOperations: Operations = {
  'GET fund/summary': {
    shop: 'companyId',
    answer(asked, state) {
      const companyId = Number(asked.params.companyId)
      // Adds up one figure of the balance over the accounts of the shop.
      const sum = (name: 'total' | 'frozen' | 'available') =>
        sumOf(Object.values(ShopAccount), accountType => balanceAt(companyId, state, accountType)[name])
      return {
        totalBalance: sum('total'),
        totalFrozenBalance: sum('frozen'),
        totalAvailableBalance: sum('available'),
        accountList: accountsOf(companyId, state),
      }
    },
  },
  'GET fund/withdraw/transactionRecordByDay': {
    shop: 'companyId',
    answer: (asked, state) =>
      listed(
        entriesIn(asked.params, state).map(entry => {
          // An entry that nets to exactly 0 gets direction 1.
          const amount = totalOf([entry]) / 100
          return { ...facts(entry), ...businessOf(entry), direction: amount < 0 ? 2 : 1, totalAmount: amount }
        }),
        asked,
      ),
  },
  'GET fund/withdraw/merchantIncomeAndExpenditure': {
    shop: 'companyId',
    answer: ({ params }, state) => flowOf(entriesIn(params, state)),
  },
  'GET fund/withdraw/transactionRecordByMonth': {
    shop: 'companyId',
    answer(asked, state) {
      const entries = entriesIn(asked.params, state)
      // A Set keeps the order of first appearance, so the months come newest first like the
      // entries. A month without entries has no row.
      const rows = [...new Set(entries.map(monthOf))].map(month => {
        const own = entries.filter(entry => monthOf(entry) === month)
        return { month, quantity: own.length, ...flowOf(own) }
      })
      return listed(rows, asked)
    },
  },
  'POST fund/withdraw/queryTransactionRecordDetail': {
    shop: 'companyId',
    answer(asked, state) {
      const wanted = asked.body as Condition
      // The conditions arrive in the body, but paging reads params, so the body takes their place.
      return listed(feesFor(wanted, state), { ...asked, params: wanted as Asked['params'] })
    },
  },
  'GET fund/withdraw/freezeRecordList': {
    shop: 'companyId',
    answer(asked, state) {
      const entries = entriesIn(asked.params, state)
      const amounts = frozenIn(entries, frozenNumbers(asked.shopId!, state))
      // Keeps only the paid sale of each frozen number; a refund with the same number would
      // otherwise list the amount again.
      const rows = entries.filter(entry => isSale(entry) && entry.paid > 0 && amounts.has(entry.transactionNo))
      return listed(
        rows.map(entry => ({ ...facts(entry), ...businessOf(entry), amount: amounts.get(entry.transactionNo)! / 100 })),
        asked,
      )
    },
  },
  'GET fund/withdraw/queryTransactionBillDetail': {
    shop: 'companyId',
    answer({ params }, state) {
      const entries = entriesIn(params, state).filter(({ transactionNo }) => transactionNo === params.transactionNo)
      // billOf wants the oldest entry first. Reversing in place touches only the array that filter
      // has just made.
      return entries.length ? billOf(entries.reverse(), state) : refuse('账单不存在')
    },
  },
  'GET fund/withdraw/queryRedEnvelopeList': {
    shop: 'companyId',
    forOperators: true,
    answer({ params: { companyId, transactionNo = '', feeType } }, state) {
      // Orders are looked up across all shops, so a payment with an order of another shop yields
      // an empty list.
      const isOwn = ordersOf(transactionNo, state).every(order => String(order.companyId) === companyId)
      const prizes = isOwn ? prizesIn(transactionNo, state) : []
      return feeType ? prizes.filter(prize => String(prize.feeType) === feeType) : prizes
    },
  },
}
