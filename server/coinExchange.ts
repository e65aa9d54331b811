/*
 * Lets a user turn what he has spent during the day into coins, at fixed rates. His allowance is
 * stored nowhere: it is worked out anew from the ledgers for each request. The entry that an
 * exchange books is therefore also what lowers the allowance for the next one.
 */
import { balanceOf, book, cents } from './ledger'
import { type Asked, onlyFor, type Operations, refuse } from './operation'
import type { State } from './state'

/** So many coins for so many yuan that were spent in the day. */
const tiers = [
  { id: 1, money: 50, num: 5, type: 0 },
  { id: 2, money: 20, num: 2, type: 0 },
  { id: 3, money: 100, num: 12, type: 0 },
]

/** In yuan. */
function allowanceOf(userId: number, { purse, outside, coins }: State) {
  // The Swedish locale writes dates as YYYY-MM-DD, so ten characters give the local day, to be
  // compared with the start of createDate.
  const today = new Date().toLocaleString('sv-SE').slice(0, 10)
  const ofDay = [...purse, ...outside, ...coins].filter(entry => entry.userId === userId && entry.createDate.startsWith(today))
  const sum = (types: number[], field: 'money' | 'bmoney') =>
    ofDay.reduce((total, entry) => total + (types.includes(entry.type) ? cents(entry[field] ?? 0) : 0), 0) / 100
  // Payments are negative in the ledgers, hence the minus. After 120 yuan spent and 50 exchanged,
  // 70 are left.
  const [spent, exchanged] = [-sum([18, 27], 'money'), sum([33], 'bmoney')]
  return { daybuys: Math.round((spent - exchanged) * 100) / 100, dayexbuys: exchanged }
}

export const coinExchangeOperations: Operations = {
  'product_custservice/QueryShoppingCurrency': { answer: () => tiers },
  'product_custservice/QueryShoppingCUser': {
    role: 'personal',
    answer(asked, state) {
      onlyFor(asked.params.userId, asked)
      return [{ ...allowanceOf(asked.userId, state), excoins: balanceOf('coins', asked, state) / 100, usecoins: 0, gubuys: 0 }]
    },
  },
  'product_custservice/ExchangeCurrency': {
    owner: 'userId',
    signed: ['appId', 'timestamp', 'userId', 'num'],
    answer: (asked: Asked, state) => {
      const { num, buy } = asked.params
      // Both numbers have to fit the same tier: 12 coins for 20 yuan finds none.
      const tier = tiers.find(tier => String(tier.num) === num && String(tier.money) === buy) ?? refuse('兑换选项不存在')
      if (allowanceOf(asked.userId, state).daybuys < tier.money) refuse('可兑余额不足！')
      book('coins', { userId: asked.userId, type: 33, money: tier.num, bmoney: tier.money, remark: '手动兑换' }, state)
    },
  },
}
