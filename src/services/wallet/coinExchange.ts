import { clsCall, dataOf } from '@/core/answer'
import { accAdd } from '@/core/money'
import { getDBColInt } from '@/core/values'
import { fields, listOf, money, type RawRow } from '../rows'

// What a user buys in a day lets him exchange as many yuan for shopping coins, in steps that the platform sets.

/** So many coins (`num`) for so many yuan of the allowance (`money`). */
const tierOf = (row: RawRow) => ({ ...fields(row, ['id', 'num'], getDBColInt), money: money(row.money) })
export const getShoppingGiveSetting = clsCall('getShoppingGiveSetting', {
  cls: 'product_custservice',
  action: 'QueryShoppingCurrency',
  label: '查询购物送设置信息',
  answer: ({ data }: { data: unknown }) =>
    listOf(data)
      .map(tierOf)
      .sort((a, b) => a.money - b.money),
})

/** `daybuys` is what he can still exchange today. */
export type ShoppingGiveInfo = ReturnType<typeof infoOf>
function infoOf(row: RawRow) {
  const info = fields(row, ['daybuys', 'dayexbuys', 'excoins', 'usecoins', 'gubuys'], money)
  return { ...info, dayallbuys: Math.max(0, accAdd(info.daybuys, info.dayexbuys)) }
}
export const getUserShoppingGiveInfo = clsCall('getUserShoppingGiveInfo', {
  cls: 'product_custservice',
  action: 'QueryShoppingCUser',
  label: '查询用户购物送信息',
  answer: ({ data }: { data: unknown }) => infoOf(listOf(data)[0] ?? {}),
})

/** `buy` is what the coins (`num`) use up. */
export const exchangeSGOperation = clsCall('exchangeSGOperation', {
  cls: 'product_custservice',
  action: 'ExchangeCurrency',
  label: '兑换购物送操作',
  signed: ['userId', 'num'],
  answer: dataOf<unknown>(),
})

/** What a user has exchanged, and what he has used of it. */
export const getUserExchangeSGRecordList = clsCall('getUserExchangeSGRecordList', {
  cls: 'product_custservice',
  action: 'QueryShoppingCUserEx',
  label: '查询用户购物送兑换记录',
  paging: 'pSize',
  answer: ({ data }: { data: unknown }) => listOf(data),
})
export const getUserApplySGRecordList = clsCall('getUserApplySGRecordList', {
  cls: 'product_custservice',
  action: 'QueryShoppingCUseof',
  label: '查询用户购物送使用记录',
  paging: 'pSize',
  answer: ({ data }: { data: unknown }) => listOf(data),
})
