import type { DrawResultRow } from '@/services/groupBuy'
import { sampleCommanders } from './data/commanders'
import { sampleCoupons } from './data/coupons'
import { fillPeriods, orderDinner } from './data/history'
import { type ProductRow, sampleTrade } from './data/products'
import { sampleReviews } from './data/reviews'
import { banners, pagePops, ruleTexts, systemParameters } from './data/system'
import { sampleAccounts, sampleUsers } from './data/users'
import type { OrderRow } from './orders'
import type { GiftRow, PeriodOrder } from './periods'
import type { Session } from './sessions'

interface PurseEntry {
  id: number
  userId: number
  /** 31: the bonus for registering. */
  type: number
  status: number
  money: number
  remarks: string
  createDate: string
}

/** All that the server knows. It lives in memory: a fresh one is the sample data again. */
export type State = ReturnType<typeof createState>
export function createState(now = new Date()) {
  const [trade, users] = [sampleTrade(now), sampleUsers()]
  const state = {
    ...trade,
    /** Periods beside those that `products` has open: the past ones, and those that commanders have opened. */
    periods: [] as ProductRow[],
    periodOrders: [] as PeriodOrder[],
    gifts: [] as GiftRow[],
    /** Newest first, and how many have had a number. */
    orders: [] as OrderRow[],
    numbered: 0,
    /** The last big prizes, newest first. */
    results: [] as (DrawResultRow & { userId: number; pstatus: number })[],
    /** Group buys that users have marked: `pid` is their gid. */
    favourites: [] as { id: number; userId: number; pid: number }[],
    users,
    coupons: sampleCoupons(users, now),
    reviews: sampleReviews(trade.products, users, now),
    commanders: sampleCommanders(),
    accounts: sampleAccounts(),
    ...structuredClone({ systemParameters, ruleTexts, banners, pagePops }),
    /** Sessions by the value of their token. */
    tokens: new Map<string, Session>(),
    /** The last SMS code of a number, and when it got the others of the day. */
    codes: new Map<string, { code: string; until: number; tries: number; sent: { time: number }[] }>(),
    /** Authorisation codes of WeChat that have been used. */
    usedCodes: new Set<string>(),
    /** WeChat logins that wait for their user, by the id that the link carries. */
    waitingLogins: new Map([[1, 'ajie']]),
    /** Money that came into a user's purse or left it, newest first. */
    purse: [] as PurseEntry[],
    /** The same in shopping coins. */
    coins: [] as PurseEntry[],
    /** The key-value cache of the clients. */
    cache: new Map<string, { value: string; until: number }>(),
    uploads: new Map<string, File>(),
    /** Shops that a user follows, as "user-shop". */
    follows: new Set<string>(),
    /** The city that a user chose last. */
    cities: new Map<number, string>(),
  }
  fillPeriods(state, now)
  orderDinner(state, now)
  return state
}

/** The sample data as it is now. Who is logged in stays so. */
export function renewed({ tokens, users }: State): State {
  const state = createState()
  const newcomers = users.filter(({ id }) => !state.users.some(user => user.id === id))
  return { ...state, tokens, users: [...state.users, ...newcomers] }
}
