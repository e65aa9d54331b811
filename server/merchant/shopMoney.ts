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
import { matching, paged, sorted } from '../lists'
import { type Asked, onlyAtCounter, type Operations, refuse, Whole } from '../operation'
import { periodOf } from '../groupbuy/periods'
import { payerOf } from '../rows/orders'
import type { ShopEntry } from '../rows/shopLedger'
import type { State } from '../state'
import { balanceAt } from '../wallet/shopBalance'
import { entriesAt, totalOf } from '../wallet/shopLedger'

// The same money as older pages of the back office ask for it: each movement is a row with a number for its kind.

type Kind = [type: number, typeValue: string, cents: number]
/** By the means of payment: cash, coins, or else WeChat and Alipay. */
const paidBy: Record<string, [sale: number, refund: number]> = {
  [PayMeans.purse]: [BillType.paid, BillType.paidBack],
  [PayMeans.coins]: [BillType.paidWithCoins, BillType.coinsPaidBack],
}
function kindsOf(entry: ShopEntry, pay: string, state: State): Kind[] {
  const of = (feeType: number) => totalOf([entry], feeType)
  const [sale, refund] = paidBy[pay] ?? [BillType.paidOutside, BillType.outsidePaidBack]
  const all = totalOf([entry])
  if (entry.businessType === FundBusinessType.refund) return [[refund, '订单退款', all]]
  if (entry.businessType === FundBusinessType.recharge) return [[ShopBillType.recharge, entry.reason, all]]
  if (entry.businessType === FundBusinessType.withdrawal) {
    const isToAlipay = state.shopWithdrawals.some(({ transactionNo, way }) => transactionNo === entry.transactionNo && way === 'zfb')
    return all > 0
      ? [[ShopBillType.withdrawalBack, '提现退回', all]]
      : [isToAlipay ? [BillType.withdrawn, '支付宝', all] : [ShopBillType.toWechat, '微信', all]]
  }
  return [
    [sale, '订单收入', entry.paid * 100],
    [ShopBillType.share, '拼团分成', of(FundFeeType.order)],
    [ShopBillType.service, '平台扣点', of(FundFeeType.service)],
    [ShopBillType.delivery, '配送费', of(FundFeeType.delivery)],
    [BillType.won, '红包发放', of(FundFeeType.prizes) + of(FundFeeType.deduction)],
  ]
}

const withdrawalStates = [
  ['wait', '待确认收款'],
  ['success', '提现成功'],
  ['fail', '提现失败'],
]
function rowsOf(entry: ShopEntry, state: State) {
  const { companyId, transactionNo: payNo, createDate, reason } = entry
  const order = state.orders.find(order => order.payNo === payNo)
  const payer = order && state.users.find(({ id }) => id === payerOf(order))
  const { gid, periods, totalNum } = order?.periodsid ? periodOf(order.periodsid, state) : { gid: 0, periods: 0, totalNum: 0 }
  const withdrawal = state.shopWithdrawals.find(({ transactionNo }) => transactionNo === payNo)
  const [status = '', statusDesc = ''] = withdrawal ? withdrawalStates[withdrawal.status] : []
  return kindsOf(entry, order?.pay ?? '', state)
    .filter(([, , amount]) => amount)
    .map(([type, typeValue, amount], at) => ({
      id: entry.id * 10 + at,
      payNo,
      orderId: order?.orderId ?? '',
      createDate,
      type,
      typeValue,
      money: amount / 100,
      tdesc: '',
      contact: payer?.contact ?? '',
      userId: payer?.id ?? 0,
      guserid: state.accounts.find(account => account.companyId === companyId)?.id,
      productName: order ? reason : '',
      productId: order?.lines[0].product_id ?? '',
      linkNo: order?.linkNo ?? 0,
      pid: gid,
      periods,
      spellTotalNum: totalNum,
      spellType: order?.spellType ?? 0,
      way: order?.way ?? 0,
      odtype: order?.odtype ?? 0,
      wxtype: order?.wxtype ?? WriteOffType.sent,
      pay: Number(order?.pay) || 1,
      clearingform: Number(settlementOf(companyId).mode === SettlementMode.guaranteed),
      status,
      statusDesc,
      failReason: withdrawal?.failReason ?? '',
    }))
}

/** Some name the shop, others the account of its merchant. */
function companyIn(asked: Asked, { accounts }: State): number {
  const { companyId, guserid } = asked.params
  const id = Number(companyId) || accounts.find(account => String(account.id) === guserid)?.companyId
  onlyAtCounter(id, asked)
  return id ?? refuse('店铺不存在')
}
function movements(asked: Asked, state: State, accountType: ShopAccount) {
  const { notype = '', startDate = '', endDate = '~' } = asked.params
  const entries = entriesAt(companyIn(asked, state), state, accountType).filter(
    ({ createDate }) => createDate >= startDate && createDate <= endDate,
  )
  const rows = entries.flatMap(entry => rowsOf(entry, state)).filter(({ type }) => !notype.split(',').includes(String(type)))
  const order = asked.params.sField ? {} : { sField: 'createDate', sOrder: 'desc' }
  const wanted = { ...asked, params: { ...asked.params, ...order } }
  return paged(sorted(matching(rows, wanted, { type: 'type', way: 'way', odtype: 'odtype' }), wanted, 'createDate', 'orderId'), wanted)
}

export const shopMoneyOperations: Operations = {
  'product_shopapply/QueryShopMoney': {
    role: 'personal',
    answer(asked, state) {
      const { available } = balanceAt(companyIn(asked, state), state, ShopAccount.platform)
      return new Whole({ user: { inmoney: available / 100 }, list: movements(asked, state, ShopAccount.platform) })
    },
  },
  'GET spellorder/QueryShopMoney': { role: 'personal', answer: (asked, state) => movements(asked, state, ShopAccount.platform) },
  'GET spellorder/QuerySplitMoney': { role: 'personal', answer: (asked, state) => movements(asked, state, ShopAccount.yinsheng) },
}
