/*
 * Turns an entry of the wallet's ledger into the bill that is shown for it. The type picks a kind
 * from a table, which settles title, unit, icon and direction. Types outside the table get a kind
 * made from the sign of the money and the server's own words. Status and failure then decide the
 * tone and the state, and lists of types decide which further details are told.
 */
import { BillType, LedgerStatus, PaidBy } from '@/services/terms'
import type { SmallChangeEntry } from '@/services/wallet/wallet'

interface Kind {
  title: string
  text?: string
  unit: '元' | '枚'
  /**
   * Whether the movement normally adds to what the user has. The sign follows this and not the
   * sign of the money, apart from purchases or exchanges that were taken back.
   */
  isIn: boolean
  icon: 'packet' | 'coin' | 'goods'
}
/**
 * The short text falls back to the title, and the unit follows from the icon: 枚 for coins, 元 for
 * the rest.
 */
const kind = (
  icon: Kind['icon'],
  isIn: boolean,
  title: string,
  text = title,
  unit: Kind['unit'] = icon === 'coin' ? '枚' : '元',
): Kind => ({
  title,
  text,
  unit,
  isIn,
  icon,
})

/** What a movement was, by its type. */
const kinds: Record<number, Kind> = {
  [BillType.won]: kind('packet', true, '抽奖获得的红包', '抽中红包'),
  [BillType.paidBack]: kind('packet', true, '订单退款-红包退回'),
  [BillType.paid]: kind('packet', false, '购物消费-红包余额支出'),
  [BillType.coinsWon]: kind('coin', true, '抽奖获得的购物币', '抽中购物币'),
  [BillType.coinsPaidBack]: kind('coin', true, '订单退款-购物币退回'),
  [BillType.ownRecharge]: kind('coin', true, '自己充值购物币'),
  [BillType.rechargeGot]: kind('coin', true, '他人给我充值购物币', '他人充值购物币'),
  [BillType.exchanged]: kind('coin', true, '购物额度兑换的购物币'),
  [BillType.paidWithCoins]: kind('coin', false, '购物消费-购物币支出'),
  [BillType.coinsBought]: kind('coin', true, '虚拟商品购买的购物币'),
  [BillType.outsidePaidBack]: kind('goods', true, '订单退款-商品退款', '商品退款'),
  [BillType.paidOutside]: kind('goods', false, '商品购买-消费支出', '在线购物支出'),
  [BillType.rechargeGiven]: kind('goods', false, '帮他人充值购物币'),
}
const { paid, paidBack, outsidePaidBack, paidOutside, paidWithCoins, coinsPaidBack, ownRecharge, rechargeGiven, rechargeGot } = BillType
const recharges: number[] = [ownRecharge, rechargeGiven, rechargeGot]
const refunds: number[] = [paidBack, outsidePaidBack, coinsPaidBack]
const ways: Record<number, string> = {
  [PaidBy.wechat]: '微信支付',
  [PaidBy.alipay]: '支付宝支付',
  [PaidBy.coins]: '购物币支付',
  [PaidBy.purse]: '余额支付',
}
/**
 * Only these types tell how they were paid. If the way is unknown they show a dash, while the
 * other types leave it empty.
 */
const toldWays: number[] = [paid, outsidePaidBack, paidOutside, paidWithCoins, ...recharges, BillType.coinsBought]

/** Rebates, rewards, the gift for new users: the server sends the names of these. */
const otherKind = (money: number, name: string, remark: string) => kind(money >= 0 ? 'packet' : 'goods', money >= 0, name || remark, name)

export type Bill = ReturnType<typeof billOf>
export function billOf({ id, type, money, bmoney, pay_type, status, hasFailed, typeValue, payNo, ...entry }: SmallChangeEntry) {
  const { title, text, unit, isIn, icon } = kinds[type] ?? otherKind(money, typeValue, entry.remark)
  // A failure outweighs the status: an entry that failed is bad even if it is still marked as
  // under way.
  const tone: 'ok' | 'warn' | 'bad' = hasFailed ? 'bad' : status === LedgerStatus.underWay ? 'warn' : 'ok'
  const action = refunds.includes(type) ? '退款' : '交易'
  // For a recharge given to somebody else, money counts the coins and bmoney what they cost: -50
  // and 45 make 45. The sign is dropped here, as it is shown on its own.
  const amount = Math.abs(type === rechargeGiven ? bmoney : money)
  // What was paid back takes the coins along that it had brought.
  const isTaken = money < 0 && [BillType.exchanged, BillType.coinsBought].some(kind => kind === type)
  // Nothing moved if it failed or the amount is zero, so there is no sign. An exchange of -5 is a
  // kind that comes in, but was taken back, so it gets a minus.
  const sign = hasFailed || !amount ? '' : isIn && !isTaken ? '+' : '-'
  return {
    id,
    title,
    unit,
    icon,
    tone,
    amount,
    sign,
    state: action + { ok: '成功', warn: '中', bad: '失败' }[tone],
    typeText: text,
    typeLabel: type === ownRecharge || type === rechargeGot ? '充值类型' : '交易类型',
    payWay: toldWays.includes(type) ? (ways[pay_type] ?? '-') : '',
    number: entry.partner_trade_no || String(id),
    createDate: entry.createDate,
    remark: entry.remarkDescr,
    /** Only a payment for an order leads to that order. */
    orderNo: recharges.includes(type) ? '' : payNo,
  }
}
