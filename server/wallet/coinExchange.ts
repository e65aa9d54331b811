import { sumOf } from '@/core/money'
import { LedgerType } from '@/services/terms'
import { book, cents } from './ledger'
import { paged } from '../lists'
import { type Asked, onlyFor, type Operations, refuse } from '../operation'
import type { LedgerEntry } from '../rows/ledger'
import type { State } from '../state'
import { timeText } from '../time'

/** So many coins for so many yuan that were spent in the day. */
const tiers = [
  { id: 1, money: 50, num: 5, type: 0 },
  { id: 2, money: 20, num: 2, type: 0 },
  { id: 3, money: 100, num: 12, type: 0 },
]

const { exchanged, paidWithCoins } = LedgerType

/** Nobody has bought anything yet with a recharge, or with the coins that a shop sells: they are spent later. */
const isPurchase = ({ partner_trade_no }: LedgerEntry, { orders, coins }: State) =>
  orders.some(({ payNo }) => payNo === partner_trade_no) &&
  !coins.some(coin => coin.type === LedgerType.recharged && coin.partner_trade_no === partner_trade_no)

/** What a user has paid in yuan, how much of that he has exchanged for how many coins, and what he has paid in coins: on a day, or altogether. */
function purchasesOf(userId: number, state: State, day = '') {
  const own = (entries: LedgerEntry[]) => entries.filter(entry => entry.userId === userId && entry.createDate.startsWith(day))
  const sum = (entries: LedgerEntry[], types: number[], field: 'money' | 'bmoney' = 'money') =>
    sumOf(
      entries.filter(({ type }) => types.includes(type)),
      entry => cents(entry[field] ?? 0),
    ) / 100
  const coins = own(state.coins)
  const paid = own([...state.purse, ...state.outside]).filter(entry => isPurchase(entry, state))
  return {
    // What came back was not spent.
    spent: -sum(paid, [LedgerType.paidOutside, LedgerType.paid, LedgerType.paidBack]),
    exchanged: sum(coins, [exchanged], 'bmoney'),
    excoins: sum(coins, [exchanged]),
    usecoins: -sum(coins, [paidWithCoins]),
  }
}

/** What a user can exchange, and has exchanged, of his purchases of a day ("2026-05-01"). */
export function allowanceOf(userId: number, day: string, state: State) {
  const [ofDay, ever] = [purchasesOf(userId, state, day), purchasesOf(userId, state)]
  // Who has exchanged a purchase and is paid back on a later day has to buy for as much before he can exchange again.
  const left = [ofDay, ever].map(({ spent, exchanged }) => sumOf([spent, -exchanged]))
  return { daybuys: Math.max(0, Math.min(...left)), dayexbuys: ofDay.exchanged }
}

/** At midnight what is left of a day's allowance is exchanged by itself, in the largest steps. What is too little for a step lapses. */
export function exchangeLeft(state: State, now = new Date()) {
  const today = timeText(now).slice(0, 10)
  if (state.exchangedUntil === today) return
  const days = [...state.purse, ...state.outside].map(({ userId, createDate }) => `${createDate.slice(0, 10)} ${userId}`)
  for (const entry of new Set(days)) {
    const [day, userId] = entry.split(' ')
    if (day >= state.exchangedUntil && day < today) exchangeDay(Number(userId), day, state)
  }
  state.exchangedUntil = today
}
function exchangeDay(userId: number, day: string, state: State) {
  let { daybuys: left } = allowanceOf(userId, day, state)
  const [before, steps] = [left, [] as typeof tiers]
  for (const tier of tiers.toSorted((a, b) => b.money - a.money))
    for (; left >= tier.money; left = sumOf([left, -tier.money])) steps.push(tier)
  if (!steps.length) return
  const entry = { userId, type: exchanged, money: sumOf(steps, ({ num }) => num), bmoney: sumOf([before, -left]), remark: '自动兑换' }
  book('coins', entry, state, new Date(`${day}T23:59:59`))
}

const allowanceToday = (userId: number, state: State) => allowanceOf(userId, timeText(new Date()).slice(0, 10), state)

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
      return [{ ...allowanceToday(asked.userId, state), excoins, usecoins, gubuys: Math.max(0, gubuys) }]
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
      if (allowanceToday(asked.userId, state).daybuys < tier.money) refuse('可兑余额不足！')
      book('coins', { userId: asked.userId, type: exchanged, money: tier.num, bmoney: tier.money, remark: '手动兑换' }, state)
    },
  },
}
