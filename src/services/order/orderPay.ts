import { accAdd, accSub, sumOf } from '@/core/money'
import { getDBColDecimal, getDBColInt, myTrim } from '@/core/values'
import { payModeList } from '../choices'
import { Way } from '../terms'

/** What was paid by one means. */
interface OrderPayItem {
  name: string
  value: number
}

const coinPay = '购物币支付'
const balancePay = '余额支付'
/** Of these the balance is a part. */
const fromBalance = [balancePay, '会员储值']

/**
 * How an order was paid, one line for each means. The pay code "1,1,0,0" names the main means, then says whether shopping coins
 * and balance were used as well. A shorter one says nothing.
 */
export function getOrderPayList(
  payModeCode: string,
  fallbackName: string,
  cashAmount: number,
  _couponAmount: number,
  coinAmount: number,
  balanceAmount: number,
): OrderPayItem[] {
  const codes = myTrim(payModeCode).split(',').map(getDBColInt)
  const [main, coinsUsed, balanceUsed] = codes.length > 3 ? codes : [0, 0, 0]
  const coins = main !== 6 && coinsUsed > 0 ? coinAmount : 0
  const balance = main !== 5 && main !== 56 && balanceUsed > 0 ? balanceAmount : 0
  const name = payModeList.find(({ type }) => type === main)?.name ?? myTrim(fallbackName)

  const allInCoins = coins > 0 && ['零元支付', coinPay].includes(name)
  const lines = allInCoins
    ? [{ name: coinPay, value: accAdd(cashAmount, coins) }]
    : [
        { name, value: cashAmount },
        { name: coinPay, value: coins },
      ]
  const items = lines.filter(({ name, value }) => name && value > 0)

  const balanceItem = items.find(({ name }) => fromBalance.includes(name))
  if (balanceItem) balanceItem.value = accAdd(balanceItem.value, balance)
  else if (balance > 0) items.push({ name: balancePay, value: balance })

  return items.length || !name ? items : [{ name, value: sumOf([coinAmount, balanceAmount, cashAmount]) }]
}

/** 微信支付 gives 微信; 支付宝 is a name. */
const shortName = (name: string) => name.replace(/支付(?!宝)/g, '')

/** 组合支付(微信+购物币), or the name of the only means. */
export const getOrderPayDescribe = (items: OrderPayItem[]) =>
  items.length > 1 ? `组合支付(${items.map(({ name }) => shortName(name)).join('+')})` : (items[0]?.name ?? '')

/** 微信￥10+购物币￥5 */
export const getOrderPayAmountDescribe = (items: OrderPayItem[]) => items.map(({ name, value }) => `${shortName(name)}￥${value}`).join('+')

const paidAtTill = (payTypes: (number | string)[]) => payTypes.map(Number).find(type => type >= 30 && type <= 34)
/** Who has got something for nothing at the shop's till has made no payment. */
export const getCashOrderPayDescribe = (payTypes: (number | string)[]) =>
  payModeList.find(({ type }) => type === paidAtTill(payTypes))?.name.replace('免单支付', '免单') ?? ''
export const isCashPayed = (payTypes: (number | string)[]) => paidAtTill(payTypes) !== undefined

/** With what it costs to have it brought: the packing, and the delivery unless the shop bears it (`fgfee`). */
export function getOrderAmount(amount: number, way: number, bgfee: number, exfee: number, fgfee: number, decimals: number): number {
  const fees = getDBColInt(way) === Way.brought ? accAdd(bgfee, getDBColInt(fgfee) === 0 ? exfee : 0) : 0
  return getDBColDecimal(accAdd(amount, fees), decimals)
}

export const getOrderRealCounponAmount = (amount: number, paidAmount: number, decimals: number) =>
  getDBColDecimal(accSub(amount, paidAmount), decimals)
