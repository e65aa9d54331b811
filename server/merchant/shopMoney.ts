/*
 * Lists a shop's money movements and its available balance for two protocols. companyIn settles
 * which shop is meant, movements picks the ledger entries of the wanted dates, and rowsOf splits
 * them into rows by kind. Filtering, sorting and paging work on these common rows; movementRow or
 * billRow then gives them the field names of its protocol. Amounts are in cents inside kindsOf and
 * in yuan from rowsOf onward.
 */
import {
  BillType,
  FundBusinessType,
  FundFeeType,
  PayMeans,
  SettlementMode,
  ShopAccount,
  ShopBillType,
  WriteOffType,
} from '@/services/terms'
import { settlementOf } from '../data/settlements'
import { longId, matching, pagedShort, sorted } from '../lists'
import { type Asked, onlyAtCounter, type Operations, refuse, Whole } from '../operation'
import { periodOf } from '../groupbuy/periods'
import { payerOf } from '../rows/orders'
import type { ShopEntry } from '../rows/shopLedger'
import type { State } from '../state'
import { balanceAt } from '../wallet/shopBalance'
import { entriesAt, totalOf } from '../wallet/shopLedger'
import { papersOf } from './shopRecords'

// The same money as older pages of the back office ask for it: each movement is a row with a number for its kind.

type Kind = [type: number, typeValue: string, cents: number]
/** By the means of payment: cash, coins, or else WeChat and Alipay. */
const paidBy: Record<string, [sale: number, refund: number]> = {
  [PayMeans.purse]: [BillType.paid, BillType.paidBack],
  [PayMeans.coins]: [BillType.paidWithCoins, BillType.coinsPaidBack],
}
/**
 * A refund, recharge or withdrawal gives one kind. Other entries are split into six, some of which
 * may be 0 and are dropped by rowsOf.
 */
function kindsOf(entry: ShopEntry, pay: string, state: State): Kind[] {
  const of = (...feeTypes: number[]) => totalOf([entry], ...feeTypes)
  const [sale, refund] = paidBy[pay] ?? [BillType.paidOutside, BillType.outsidePaidBack]
  const all = totalOf([entry])
  // The sign tells the direction: a positive total is money that came back to the shop, and
  // anything else is a refund to the buyer. Withdrawals below are read the same way.
  if (entry.businessType === FundBusinessType.refund)
    return [all > 0 ? [ShopBillType.cameBack, '退款收回', all] : [refund, '订单退款', all]]
  if (entry.businessType === FundBusinessType.recharge) return [[ShopBillType.recharge, entry.reason, all]]
  if (entry.businessType === FundBusinessType.withdrawal) {
    // The entry doesn't say where the money went, so the withdrawal with the same number is looked
    // up.
    const isToAlipay = state.shopWithdrawals.some(({ transactionNo, way }) => transactionNo === entry.transactionNo && way === 'zfb')
    return all > 0
      ? [[ShopBillType.cameBack, '提现退回', all]]
      : [isToAlipay ? [BillType.withdrawn, '支付宝', all] : [ShopBillType.toWechat, '微信', all]]
  }
  // entry.paid is in yuan and the fee totals are in cents, so only the first is multiplied: 20
  // paid becomes 2000, and money is 20 again in the row.
  return [
    [sale, '订单收入', entry.paid * 100],
    [ShopBillType.share, '拼团分成', of(FundFeeType.order, FundFeeType.packaging, FundFeeType.gift)],
    [ShopBillType.service, '平台扣点', of(FundFeeType.service)],
    [ShopBillType.delivery, '配送费', of(FundFeeType.delivery)],
    [ShopBillType.rebate, '门店推广奖励', of(FundFeeType.promotion)],
    [BillType.won, '红包发放', of(FundFeeType.prizes, FundFeeType.deduction)],
  ]
}

/**
 * The position is the number in withdrawal.status: 0 waits, 1 succeeded, 2 failed.
 */
const withdrawalStates = [
  ['wait', '待确认收款'],
  ['success', '提现成功'],
  ['fail', '提现失败'],
]
function rowsOf(entry: ShopEntry, state: State) {
  const { companyId, transactionNo: payNo, createDate, reason } = entry
  // Recharges and withdrawals have no order under their number. Their rows keep the same fields,
  // filled with 0 or empty text.
  const order = state.orders.find(order => order.payNo === payNo)
  const payer = order && state.users.find(({ id }) => id === payerOf(order))
  const { gid, periods, totalNum } = order?.periodsid ? periodOf(order.periodsid, state) : { gid: 0, periods: 0, totalNum: 0 }
  // Without an order the means is an empty text, which kindsOf treats as paid outside.
  return kindsOf(entry, order?.pay ?? '', state)
    .filter(([, , amount]) => amount)
    .map(([type, typeValue, amount]) => ({
      // All that is booked at once has one id.
      id: longId(entry.id),
      payNo,
      orderId: order?.orderId ?? '',
      createDate,
      type,
      typeValue,
      money: amount / 100,
      contact: payer?.contact ?? '',
      userId: payer?.id ?? 0,
      productName: order ? reason : '',
      product: order?.lines[0].product_id ?? '',
      linkNo: order?.linkNo ?? 0,
      gid,
      periods,
      spellTotalNum: totalNum,
      spellType: order?.spellType ?? 0,
      way: order?.way ?? 0,
      odtype: order?.odtype ?? 0,
      pay: Number(order?.pay) || 1,
      clearingform: Number(settlementOf(companyId).mode === SettlementMode.guaranteed),
    }))
}
type Row = ReturnType<typeof rowsOf>[number]

/** As the REST protocol writes a movement, which knows no withdrawals. */
const movementRow = (companyId: number, { accounts, orders }: State) =>
  function ({ id: _, orderId, product: productId, gid: pid, ...row }: Row) {
    // A row without an order has an empty orderId, finds nothing here and is told as sent.
    const wxtype = orders.find(order => order.orderId === orderId)?.wxtype ?? WriteOffType.sent
    return { ...row, productId, pid, wxtype, tdesc: '', guserid: accounts.find(account => account.companyId === companyId)?.id }
  }
/** As the older protocol does. */
const billRow = (companyId: number, state: State) =>
  function ({ orderId: _, product: product_id, gid: pId, ...row }: Row) {
    // payNo holds the entry's transaction number, which for a withdrawal is the number of that
    // withdrawal. Money that came back under it carries the same status.
    const withdrawal = state.shopWithdrawals.find(({ transactionNo }) => transactionNo === row.payNo)
    if (!withdrawal) return { ...row, product_id, pId }
    const [status, statusDesc] = withdrawalStates[withdrawal.status]
    const { leading: accountName } = papersOf(companyId, state)
    return { ...row, product_id, pId, bankAccount: '', accountName, status, statusDesc, failReason: withdrawal.failReason }
  }

/** Some name the shop, others the account of its merchant. */
function companyIn(asked: Asked, { accounts }: State): number {
  const { companyId, guserid } = asked.params
  // A companyId that is absent, 0 or no number falls through to guserid, which is compared as
  // text.
  const id = Number(companyId) || accounts.find(account => String(account.id) === guserid)?.companyId
  // The right to see the shop is checked before its number is returned, so callers can read the
  // ledger and balance with it straight away.
  onlyAtCounter(id, asked)
  return id ?? refuse('店铺不存在')
}
function movements<Written>(asked: Asked, state: State, accountType: ShopAccount, written: (row: Row) => Written) {
  // Dates are compared as text. An empty start sorts before every date and a tilde after every
  // digit, so leaving out both lets everything through.
  const { notype = '', startDate = '', endDate = '~' } = asked.params
  const entries = entriesAt(companyIn(asked, state), state, accountType).filter(
    ({ createDate }) => createDate >= startDate && createDate <= endDate,
  )
  // A notype of "3,5" leaves out those two kinds. An empty one splits into a single empty text,
  // which equals no type.
  const rows = entries.flatMap(entry => rowsOf(entry, state)).filter(({ type }) => !notype.split(',').includes(String(type)))
  // The newest come first unless the request names a field to sort by.
  const order = asked.params.sField ? {} : { sField: 'createDate', sOrder: 'desc' }
  const wanted = { ...asked, params: { ...asked.params, ...order } }
  const found = sorted(matching(rows, wanted, { type: 'type', way: 'way', odtype: 'odtype' }), wanted, 'createDate', 'orderId')
  // Only rows that are left after paging are written out, which spares the others the lookups in
  // orders, accounts and withdrawals.
  return pagedShort(found, wanted).map(written)
}
/** This one says yes in the words of the other protocol. */
function answerMovements(asked: Asked, state: State, accountType: ShopAccount) {
  const data = movements(asked, state, accountType, movementRow(companyIn(asked, state), state))
  return new Whole({ rspCode: 200, rspMsg: '', data })
}

export const shopMoneyOperations: Operations = {
  'product_shopapply/QueryShopMoney': {
    role: 'personal',
    answer(asked, state) {
      const companyId = companyIn(asked, state)
      // The balance is that of the platform account, the same one whose movements are listed
      // beside it.
      const { available } = balanceAt(companyId, state, ShopAccount.platform)
      const list = movements(asked, state, ShopAccount.platform, billRow(companyId, state))
      return new Whole({ user: { inmoney: available / 100 }, list })
    },
  },
  'GET spellorder/QueryShopMoney': { role: 'personal', answer: (asked, state) => answerMovements(asked, state, ShopAccount.platform) },
  'GET spellorder/QuerySplitMoney': { role: 'personal', answer: (asked, state) => answerMovements(asked, state, ShopAccount.yinsheng) },
}
