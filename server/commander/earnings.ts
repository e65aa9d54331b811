import { sumOf } from '@/core/money'
import { LedgerStatus, LedgerType, OrderStatus } from '@/services/terms'
import { commanderLevels } from '../data/commanders'
import { book, cents, centsIn } from '../wallet/ledger'
import { matching, pagedShort } from '../lists'
import type { Operations } from '../operation'
import { isPurchase } from '../order/boughtCoins'
import type { State } from '../state'
import { isGivenBack, isPaid, type OrderRow, paidFor, payerOf, spentOn } from '../rows/orders'
import type { LedgerEntry } from '../rows/ledger'

/** Whom a user has brought in. */
export const promotedBy = (userId: number, { users, orders }: State) =>
  users
    .filter(({ shareuser }) => shareuser?.id === userId)
    .map(({ id, contact, headerImg }) => {
      const hasBought = orders.some(order => order.userId === id && isPaid(order))
      return { id, contact, headerImg, buyinfo: hasBought ? '已购' : '未购' }
    })

// ---- What somebody gets for the first thing that a friend buys ----

const { rebate } = LedgerType
/** In percent of what was paid for it. Commanders get more. */
const usualPercentage = 1

/** Called for every order that was paid. If a first order was paid back, the next one brings the rebate. */
export function thankInviter(paid: OrderRow, state: State) {
  const friend = payerOf(paid)
  const brought = state.purse.filter(({ type, buserId, status }) => type === rebate && buserId === friend && status !== LedgerStatus.lapsed)
  if (centsIn(brought) > 0) return
  const bought = state.orders.filter(order => payerOf(order) === friend && isPurchase(order, state))
  if (bought.every(({ payNo }) => payNo === paid.payNo)) bookRebate(bought, state, new Date())
}
/** For the orders of one payment. */
export function bookRebate(orders: OrderRow[], state: State, now: Date) {
  const [{ payNo, lines }] = orders
  const friend = payerOf(orders[0])
  const inviter = state.users.find(({ id }) => id === friend)?.shareuser?.id
  if (!inviter) return
  const rank = state.commanders.find(({ userId }) => userId === inviter)?.hrank
  const percentage = commanderLevels.find(level => level.rank === rank)?.rebatePercentage ?? usualPercentage
  const money = Math.round(sumOf(orders, paidFor) * percentage) / 100
  const entry = { userId: inviter, buserId: friend, money, remark: lines[0].productName, partner_trade_no: payNo }
  if (money > 0) book('purse', { ...entry, type: rebate, status: LedgerStatus.waiting }, state, now)
}

/** A rebate waits until the friend has got what he has paid for, and lapses when he gets his money back. */
export function payRebates(state: State) {
  for (const entry of state.purse.filter(({ type, status }) => type === rebate && status === LedgerStatus.waiting)) {
    const orders = state.orders.filter(({ payNo }) => payNo === entry.partner_trade_no)
    if (orders.every(isGivenBack)) entry.status = LedgerStatus.lapsed
    else if (orders.every(order => isGivenBack(order) || order.ostatus === OrderStatus.done)) {
      // He gets his share of what his friend has kept.
      const money = Math.round((cents(entry.money) * sumOf(orders, spentOn)) / sumOf(orders, paidFor)) / 100
      Object.assign(entry, { money, status: LedgerStatus.done })
    }
  }
}

/** So many cents of a payment have just been paid back. Who has spent his rebate for them already makes up for it with the next one. */
export function takeRebateBack(payNo: string, amount: number, state: State, now: Date) {
  const released = state.purse.filter(
    entry => entry.type === rebate && entry.partner_trade_no === payNo && entry.status === LedgerStatus.done,
  )
  if (!released.length) return
  const left = sumOf(
    state.orders.filter(order => order.payNo === payNo),
    order => cents(spentOn(order)),
  )
  const had = centsIn(released)
  const taken = had - Math.round((had * left) / (left + amount))
  if (taken > 0) book('purse', { ...released[0], money: -taken / 100 }, state, now)
}

const newestFirst = (entries: LedgerEntry[]) => entries.toSorted((a, b) => b.createDate.localeCompare(a.createDate))
/** Without those that have lapsed. */
const rebatesOf = (user: number, { purse }: State) =>
  purse.filter(({ userId, type, status }) => userId === user && type === rebate && status !== LedgerStatus.lapsed)
const moneyIn = (entries: LedgerEntry[]) => sumOf(entries, ({ money }) => money)

export const earningOperations: Operations = {
  'redEnvelope_changePurse/tgCommissionInfo': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer(asked, state) {
      const { userId } = asked
      const rebates = matching(rebatesOf(userId, state), asked, { type: 'type', mstatus: 'status' })
      const tgCommission = pagedShort(newestFirst(rebates), asked).map(
        ({ id, buserId, remark, money, status, partner_trade_no, createDate }) => {
          const { contact, headerImg } = state.users.find(({ id }) => id === buserId)!
          const typeValue = money < 0 ? '好友首单返佣扣回' : '好友首单返佣'
          const friend = { sharecontact: contact, shareuserId: buserId, headerImg }
          return { id, ...friend, money, status, typeValue, productName: remark, partner_trade_no, createDate }
        },
      )
      return { userList: promotedBy(userId, state), tgCommission }
    },
  },
  // Those who were invited before this platform opened count as well, and are reminded to log in.
  'redEnvelope_changePurse/tgCInfo': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer({ userId }, state) {
      const rebates = rebatesOf(userId, state)
      const friends = state.users.filter(({ shareuser }) => shareuser?.id === userId)
      const hasLoggedIn = (friend: number) =>
        state.orders.some(order => order.userId === friend) || [...state.tokens.values()].some(session => session.userId === friend)
      return {
        totalmoney: moneyIn(rebates),
        dffmoney: moneyIn(rebates.filter(({ status }) => status === LedgerStatus.waiting)),
        yffmoney: moneyIn(rebates.filter(({ status }) => status === LedgerStatus.done)),
        dataList: friends.map(({ id, contact, headerImg }) => ({ id, contact, um: '', headerImg, cz: Number(hasLoggedIn(id)) })),
      }
    },
  },
  'redEnvelope_changePurse/tgUserList': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer: ({ userId }, state) => ({ userList: promotedBy(userId, state) }),
  },
}
