import { shallowRef } from 'vue'
import { day } from '@/core/dates'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import type { Id } from '@/core/values'
import type { Transfer } from '@/services/wallet/providers'
import type { Purse, WithdrawalWay, Withdrawn } from './purse'

/** A withdrawal as this phone remembers it. */
export interface Payout {
  /** The purse, and the user who has begun it. */
  owner: string
  way: WithdrawalWay
  money: number
  /** WeChat pays once for each number, however often it is asked. Alipay has none, and pays each time. */
  number: string
  /** The account that gets the money, if it is known here. */
  payee?: string
  /** When the server was last asked for the money, in ms. */
  since: number
  /** The ids of what was recorded before, if the server told. */
  before?: Id[]
  /** "unpaid": the server has said no. "open": money may have left. "told": the user knows how it has ended. "arrived": he knows that it has come. */
  state: 'unpaid' | 'open' | 'told' | 'arrived'
}
declare module '@/core/store/types' {
  interface KeptRecords {
    payout: Payout
  }
}

/** The latest stands first. Storage can be full: until the app is closed they are known without it. */
const payouts = shallowRef(kept.payouts.read() ?? [])
const keyOf = ({ number, owner, money }: Payout) => number || owner + money
export function note(payout: Payout) {
  payouts.value = [payout, ...payouts.value.filter(other => keyOf(other) !== keyOf(payout))].slice(0, 50)
  kept.payouts.write(payouts.value)
}
/** The records say so only some time later. An hour on they are right: it can have been called paid before WeChat had asked him to take it. */
export const isTaken = (number: string) =>
  payouts.value.some(payout => payout.number === number && payout.state === 'arrived' && Date.now() - payout.since < day / 24)

const ownerOf = ({ name }: Purse) => `${name}-${store.sidebar.curUserId}`
export const begun = (purse: Purse, way: WithdrawalWay, money: number, state: Payout['state'], number = ''): Payout => ({
  ...{ owner: ownerOf(purse), way, money, number, state },
  payee: purse.bound?.[way],
  since: Date.now(),
})
/** One that was begun on another phone is unknown here, and how much it is stands in its record alone. */
export const numbered = (purse: Purse, number: string) =>
  payouts.value.find(payout => payout.number === number) ?? { ...begun(purse, 'wx', 0, 'open', number), since: 0 }

/** An older release has noted its last one elsewhere, if nobody knew how it had ended. */
function takeOver({ name }: Purse, way: WithdrawalWay) {
  const older = kept.unansweredDeed(`${name}-${way}`)
  const last = older.read() as {
    userId: number
    before?: Withdrawn[] | null
    transfer?: { number: string; amount: number; since: number }
  } | null
  if (last?.transfer) {
    const { number, amount: money, since } = last.transfer
    note({ owner: `${name}-${last.userId}`, way, money, number, since, before: last.before?.map(({ id }) => id), state: 'open' })
  }
  older.remove()
}

/** What may be the withdrawal that the user wants now: he was never told how it has ended. After a day he knows, or wants another one. */
export function untold(purse: Purse, way: WithdrawalWay, money: number, records: Withdrawn[] | null): Payout[] {
  takeOver(purse, way)
  const isRecent = ({ since = Date.now() }) => Date.now() - since < day
  const isAlike = (one: Payout | Withdrawn) => one.way === way && one.money === money
  const alike = records?.filter(entry => isAlike(entry) && entry.partner_trade_no) ?? []
  const isThis = (payout: Payout) => isAlike(payout) || alike.some(entry => entry.partner_trade_no === payout.number)
  const all = payouts.value.filter(payout => payout.owner === ownerOf(purse) && isRecent(payout) && isThis(payout))
  // WeChat keeps money for a day. Some records never say that theirs has arrived.
  const last = alike.find(entry => entry.state === 'waiting' && isRecent(entry))?.partner_trade_no
  if (last && all.every(({ number }) => number !== last)) all.push(numbered(purse, last))
  return all.filter(({ state }) => state === 'unpaid' || state === 'open')
}

/** What has become of a payout, by the records and by what the server answers to its number. Nothing where nobody knows. */
export function fateOf({ way, money, number, before }: Payout, records: Withdrawn[] | null, transfer?: Transfer) {
  const isOwn = ({ id, ...entry }: Withdrawn) =>
    number ? entry.partner_trade_no === number : entry.way === way && entry.money === money && before?.includes(id) === false
  const recorded = records?.find(isOwn)?.state
  if (recorded && recorded !== 'waiting') return recorded
  if (!transfer || transfer.words !== undefined) return undefined
  const { state, mchId, appId, package: contents } = transfer
  if (['FAIL', 'CANCELLED', 'CANCELING'].includes(state)) return 'failed'
  if (state !== 'WAIT_USER_CONFIRM') return 'arrived'
  return mchId && appId && contents ? 'waiting' : undefined
}
