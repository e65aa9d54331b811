import type { SmallChangeEntry } from '@/services/wallet/wallet'

interface Kind {
  title: string
  text?: string
  unit: '元' | '枚'
  isIn: boolean
  icon: 'packet' | 'coin' | 'goods'
}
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
  22: kind('packet', true, '抽奖获得的红包', '抽中红包'),
  20: kind('packet', true, '订单退款-红包退回'),
  18: kind('packet', false, '购物消费-红包余额支出'),
  40: kind('coin', true, '抽奖获得的购物币', '抽中购物币'),
  36: kind('coin', true, '订单退款-购物币退回'),
  41: kind('coin', true, '自己充值购物币'),
  43: kind('coin', true, '他人给我充值购物币', '他人充值购物币'),
  33: kind('coin', true, '购物额度兑换的购物币'),
  35: kind('coin', false, '购物消费-购物币支出'),
  44: kind('coin', true, '虚拟商品购买的购物币'),
  26: kind('goods', true, '订单退款-商品退款', '商品退款'),
  27: kind('goods', false, '商品购买-消费支出', '在线购物支出'),
  42: kind('goods', false, '帮他人充值购物币'),
}
const recharges = [41, 42, 43]
const refunds = [20, 26, 36]
const ways: Record<number, string> = { 1: '微信支付', 2: '支付宝支付', 3: '购物币支付', 4: '余额支付' }
const toldWays = [18, 26, 27, 35, 41, 42, 43, 44]

/** Rebates, rewards, the gift for new users: the server sends the names of these. */
const otherKind = (money: number, name: string, remark: string) => kind(money >= 0 ? 'packet' : 'goods', money >= 0, name || remark, name)

export type Bill = ReturnType<typeof billOf>
export function billOf({ id, type, money, bmoney, pay_type, status, hasFailed, typeValue, payNo, ...entry }: SmallChangeEntry) {
  const { title, text, unit, isIn, icon } = kinds[type] ?? otherKind(money, typeValue, entry.remark)
  const tone: 'ok' | 'warn' | 'bad' = hasFailed ? 'bad' : status === 0 ? 'warn' : 'ok'
  const action = refunds.includes(type) ? '退款' : '交易'
  const amount = Math.abs(type === 42 ? bmoney : money)
  const sign = hasFailed || !amount ? '' : isIn ? '+' : '-'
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
    typeLabel: type === 41 || type === 43 ? '充值类型' : '交易类型',
    payWay: toldWays.includes(type) ? (ways[pay_type] ?? '-') : '',
    number: entry.partner_trade_no || String(id),
    createDate: entry.createDate,
    remark: entry.remarkDescr,
    /** Only a payment for an order leads to one. */
    orderNo: recharges.includes(type) ? '' : payNo,
  }
}
