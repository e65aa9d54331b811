import { sumOf } from '@/core/money'
import { GWType, LedgerType, PayMeans } from '@/services/terms'
import { balanceOf, book, cents } from './ledger'
import { paged } from '../lists'
import { type Asked, onlyFor, type Operations, refuse } from '../operation'
import type { LedgerEntry } from '../rows/ledger'
import { type OrderRow, paidFor, payerOf, spentOn } from '../rows/orders'
import type { State } from '../state'
import { timeText } from '../time'

/** So many coins for so many yuan that were spent in the day on goods that earn them. */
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

/** In cents: what a user has paid in money, what of that can earn coins, how much he has exchanged for how many, and what he has paid in coins. */
const nothing = { spent: 0, earning: 0, exchanged: 0, excoins: 0, usecoins: 0 }
type Figures = typeof nothing

const dayOf = ({ createDate }: LedgerEntry) => createDate.slice(0, 10)
/** What a user has paid for his purchases, and got back of it. */
const paymentsOf = (userId: number, state: State) =>
  [...state.purse, ...state.outside].filter(entry => entry.userId === userId && isPurchase(entry, state))
/** On which day something was bought, by its number. What is paid once more later is paid back, and was no purchase. */
const daysOf = (payments: LedgerEntry[]) =>
  new Map(
    payments
      .filter(({ money }) => money < 0)
      .toSorted((a, b) => b.createDate.localeCompare(a.createDate))
      .map(entry => [entry.partner_trade_no, dayOf(entry)]),
  )

const isCash = (pay: string) => pay !== PayMeans.coins && pay !== PayMeans.stored
/** What was paid in money for goods that earn coins, and not paid back. Others can have been paid for together with them. */
function earningWith(order: OrderRow): number {
  if (order.spellType !== GWType.bonus) return 0
  const money = sumOf([isCash(order.pay) ? order.payamount : 0, order.otamount])
  return money && (money * spentOn(order)) / paidFor(order)
}

/** By days. What was paid back, and what was taken back with it, counts for the day of the purchase. */
function purchasesOf(userId: number, state: State): Map<string, Figures> {
  const payments = paymentsOf(userId, state)
  const bought = daysOf(payments)
  const days = new Map<string, Figures>()
  function countOn(day: string, name: keyof Figures, yuan: number) {
    const figures = days.get(day) ?? nothing
    days.set(day, { ...figures, [name]: figures[name] + cents(yuan) })
  }
  const count = (entry: LedgerEntry, name: keyof Figures, yuan = 0) =>
    countOn(bought.get(entry.partner_trade_no) ?? dayOf(entry), name, yuan)
  const spent: number[] = [LedgerType.paidOutside, LedgerType.paid, LedgerType.paidBack]
  for (const entry of payments) if (spent.includes(entry.type)) count(entry, 'spent', -entry.money)
  for (const order of state.orders) {
    const day = payerOf(order) === userId && bought.get(order.payNo)
    if (day) countOn(day, 'earning', earningWith(order))
  }
  for (const entry of state.coins.filter(entry => entry.userId === userId)) {
    if (entry.type === paidWithCoins) count(entry, 'usecoins', -entry.money)
    if (entry.type !== exchanged) continue
    count(entry, 'exchanged', entry.bmoney)
    count(entry, 'excoins', entry.money)
  }
  return days
}

/** What a user can exchange, and has exchanged, of his purchases of a day ("2026-05-01"). */
export function allowanceOf(userId: number, day: string, state: State) {
  const days = purchasesOf(userId, state)
  const { earning, exchanged: used } = days.get(day) ?? nothing
  // Who has exchanged a purchase that was paid back later has to buy for as much before he can exchange again.
  const earlier = [...days].filter(([date]) => date < day).sort(([a], [b]) => a.localeCompare(b))
  const owing = earlier.reduce((debt, [, figures]) => Math.max(0, debt + figures.exchanged - figures.earning), 0)
  return { daybuys: Math.max(0, earning - used - owing) / 100, dayexbuys: used / 100 }
}

/** Coins that were exchanged for what is paid back go as well, as far as they are still there. */
export function takeExchangeBack(userId: number, payNo: string, state: State, now: Date) {
  const day = daysOf(paymentsOf(userId, state)).get(payNo)
  const { earning, exchanged: used, excoins } = purchasesOf(userId, state).get(day ?? '') ?? nothing
  const over = Math.min(used, used - earning)
  const owed = over > 0 ? Math.round((excoins * over) / used) : 0
  const taken = Math.min(owed, balanceOf('coins', { userId }, state))
  if (taken <= 0) return
  const entry = { userId, type: exchanged, money: -taken / 100, bmoney: -Math.round((over * taken) / owed) / 100 }
  book('coins', { ...entry, partner_trade_no: payNo, remark: '退款扣回' }, state, now)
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
        .map(({ money, bmoney, ...entry }) => ({ ...entry, num: kind === exchanged ? money : -money, money: bmoney ?? 0 })),
      asked,
    ),
})

export const coinExchangeOperations: Operations = {
  'product_custservice/QueryShoppingCurrency': { answer: () => tiers },
  'product_custservice/QueryShoppingCUser': {
    role: 'personal',
    answer(asked, state) {
      onlyFor(asked.params.userId, asked)
      const days = [...purchasesOf(asked.userId, state).values()]
      const total = (name: keyof Figures) => sumOf(days, figures => figures[name]) / 100
      const ever = { excoins: total('excoins'), usecoins: total('usecoins'), gubuys: Math.max(0, total('spent')) }
      return [{ ...allowanceToday(asked.userId, state), ...ever }]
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
