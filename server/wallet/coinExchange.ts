import { sumOf } from '@/core/money'
import { LedgerType } from '@/services/terms'
import { book, cents, isRecharge } from './ledger'
import { paged } from '../lists'
import { type Asked, onlyFor, type Operations, refuse } from '../operation'
import type { State } from '../state'

/** So many coins for so many yuan that were spent in the day. */
const tiers = [
  { id: 1, money: 50, num: 5, type: 0 },
  { id: 2, money: 20, num: 2, type: 0 },
  { id: 3, money: 100, num: 12, type: 0 },
]

const { exchanged, paidWithCoins } = LedgerType

/** What a user has paid in yuan, how much of that he has exchanged for how many coins, and what he has paid in coins: on a day, or altogether. */
function purchasesOf(userId: number, state: State, day = '') {
  const { purse, outside, coins } = state
  const entries = [...purse, ...outside, ...coins].filter(
    entry => entry.userId === userId && entry.createDate.startsWith(day) && !isRecharge(entry, state),
  )
  const sum = (types: number[], field: 'money' | 'bmoney') =>
    sumOf(
      entries.filter(({ type }) => types.includes(type)),
      entry => cents(entry[field] ?? 0),
    ) / 100
  // What came back was not spent.
  const spent = Math.max(0, -sum([LedgerType.paidOutside, LedgerType.paid, LedgerType.paidBack], 'money'))
  return { spent, exchanged: sum([exchanged], 'bmoney'), excoins: sum([exchanged], 'money'), usecoins: -sum([paidWithCoins], 'money') }
}
function allowanceOf(userId: number, state: State) {
  const { spent, exchanged } = purchasesOf(userId, state, new Date().toLocaleString('sv-SE').slice(0, 10))
  return { daybuys: Math.max(0, sumOf([spent, -exchanged])), dayexbuys: exchanged }
}

/** The user's entries of one kind, with the coins that came or went. */
const recordsOf = (kind: number): Operations[string] => ({
  role: 'personal',
  answer: (asked, { coins }) =>
    paged(
      coins
        .filter(({ userId, type }) => userId === asked.userId && type === kind)
        .map(({ money, bmoney, ...entry }) => ({ ...entry, num: Math.abs(money), money: bmoney ?? 0 })),
      asked,
    ),
})

export const coinExchangeOperations: Operations = {
  'product_custservice/QueryShoppingCurrency': { answer: () => tiers },
  'product_custservice/QueryShoppingCUser': {
    role: 'personal',
    answer(asked, state) {
      onlyFor(asked.params.userId, asked)
      const { spent: gubuys, excoins, usecoins } = purchasesOf(asked.userId, state)
      return [{ ...allowanceOf(asked.userId, state), excoins, usecoins, gubuys }]
    },
  },
  'product_custservice/QueryShoppingCUserEx': recordsOf(exchanged),
  'product_custservice/QueryShoppingCUseof': recordsOf(paidWithCoins),
  'product_custservice/ExchangeCurrency': {
    owner: 'userId',
    signed: ['appId', 'timestamp', 'userId', 'num'],
    answer: (asked: Asked, state) => {
      const { num, buy } = asked.params
      const tier = tiers.find(tier => String(tier.num) === num && String(tier.money) === buy) ?? refuse('兑换选项不存在')
      if (allowanceOf(asked.userId, state).daybuys < tier.money) refuse('可兑余额不足！')
      book('coins', { userId: asked.userId, type: exchanged, money: tier.num, bmoney: tier.money, remark: '手动兑换' }, state)
    },
  },
}
