import { getDateTimeStr, getDateTimeStr3, getDBColDate } from '@/core/dates'
import { formatAmount } from '@/core/money'
import { store } from '@/core/store'
import { BillType, LedgerType, PaidBy } from '@/services/terms'
import type { CoinLedgerEntry } from '@/services/wallet/wallet'

const payNames: Record<number, string> = {
  [PaidBy.wechat]: '微信',
  [PaidBy.alipay]: '支付宝',
  [PaidBy.coins]: '购物币',
  [PaidBy.purse]: '余额',
}
const person = (name: string, id: number) => `（${name}|${id || ''}）`

const recharges: number[] = [LedgerType.recharged, BillType.ownRecharge, BillType.rechargeGiven, BillType.rechargeGot]
/** Only recharges have a receipt. */
export const isRecharge = ({ type }: Pick<CoinLedgerEntry, 'type'>) => recharges.includes(type)

/** The receipt of a recharge. With `isToldWay` it also says who has paid for whom. */
export function receiptOf(entry: CoinLedgerEntry, isToldWay: boolean) {
  const { type, typeValue, userId, contact, buserId, bcontact, mobile, money, createDate } = entry
  const ways: Record<number, string> = {
    [BillType.ownRecharge]: '自己充值购物币',
    [BillType.rechargeGiven]: `帮他人充值购物币${person(contact, userId)}`,
    [BillType.rechargeGot]: `他人给我充值购物币${person(bcontact, buserId)}`,
  }
  const payName = payNames[entry.pay_type] ?? ''
  const paid = formatAmount(entry.bmoney)
  return {
    title: `${payName}充值成功`,
    paid,
    rows: [
      ['充值单号:', entry.partner_trade_no],
      ...(isToldWay ? [['充值方式:', ways[type] ?? typeValue]] : []),
      ['会员手机号:', mobile],
      ['充值用户ID:', userId && String(userId)],
      ['到账购物币:', `${money} 枚`],
      ['实付金额:', `¥ ${paid}`],
      ['支付方式:', payName && `${payName}支付`],
      ['支付时间:', createDate && getDateTimeStr3(getDBColDate(createDate), '-', 101)],
    ].map(([label, value]) => [label, value || '-'] as const),
  }
}

/** A made-up recharge, with which developers can see the receipt and pass it on. */
export const sampleRecharge = () =>
  ({
    type: BillType.rechargeGiven,
    money: 50,
    bmoney: 50,
    pay_type: PaidBy.wechat,
    partner_trade_no: `TEST-${Date.now()}`,
    mobile: '13800000000',
    userId: 10001,
    contact: '测试用户',
    buserId: store.sidebar.curUserId,
    bcontact: '我',
    createDate: getDateTimeStr(new Date(), '-', true),
  }) as CoinLedgerEntry

/** The text for a friend who gets the receipt. */
export function receiptWords({ userId, contact, buserId, bcontact, money, createDate }: CoinLedgerEntry): string {
  if (!buserId || buserId === userId) return `${contact}已经成功充值${money}枚购物币，请查看充值回单。`
  const date = createDate && getDateTimeStr3(getDBColDate(createDate), '-', 101)
  return `${bcontact}给${contact}成功充值${money}枚购物币，已到账！${date}`
}
