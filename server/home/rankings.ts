/*
 * Ranks users by their group buys and by their spending, worked out anew from the state at each
 * request. For group buys `groupBuyers` counts places, and `ownFigures` looks one user up in its
 * three rankings. For spending `purchasesOf` brings orders and past purchases into one form,
 * `spenders` narrows them to a period and a shop, and `honoursOf` calls it for one finished period
 * after another. Ranks are given before a list is reversed or cut into pages, so a row keeps its
 * rank wherever it is shown.
 */
import { sumOf } from '@/core/money'
import type { RankedPeriod } from '@/services/home/rankings'
import { OrderStatus } from '@/services/terms'
import { pastPurchases, type Purchase } from '../data/purchases'
import { paged } from '../lists'
import { type Asked, type Operations, Whole } from '../operation'
import { winnings } from '../groupbuy/draws'
import { periodAt, termsOf } from '../groupbuy/offers'
import { periodOf } from '../groupbuy/periods'
import { isPurchase } from '../order/boughtCoins'
import type { State } from '../state'
import { payerOf, spentOn } from '../rows/orders'
import type { PeriodOrder } from '../rows/places'

/** In yuan: shopping coins are no red envelope. */
const redEnvelope = (place: PeriodOrder, state: State) => winnings(place, termsOf(periodAt(place.periodsid, state), state)).money

// ---- Group buys ----

/** By red envelopes (1), by goods (2) or by all draws (3). In red envelopes their worth counts, else their number. */
export function groupBuyers(flag: number, state: State) {
  // Only unpaid places are left out: one that was refunded after a lost draw still counts as
  // taking part.
  const places = state.periodOrders.filter(({ ostatus }) => ostatus !== OrderStatus.unpaid)
  return state.users
    .map(({ id: userId, contact, headerImg }) => {
      const own = places.filter(place => place.userId === userId)
      const won = own.filter(({ win }) => win === 1)
      // Places that won no yuan are dropped here, so that `cnt` is the number of red envelopes and
      // not of places.
      const paid = own.map(place => redEnvelope(place, state)).filter(money => money > 0)
      // The order is that of `flag`, less one. With another flag nothing is spread into the row,
      // `cnt` is missing, and the filter below leaves an empty ranking.
      const worth = [
        { cnt: paid.length, total: sumOf(paid) },
        { cnt: won.length, total: sumOf(won, ({ periodsid }) => periodOf(periodsid, state).spellprice) },
        { cnt: own.length, total: 0 },
      ]
      return { userId, contact, headerImg, ...worth[flag - 1] }
    })
    .filter(({ cnt }) => cnt > 0)
    .sort((a, b) => (flag === 1 ? b.total - a.total || b.cnt - a.cnt : b.cnt - a.cnt || b.total - a.total))
    .map((row, at) => ({ ...row, seq: at + 1 }))
}

/** How a user's own count, amount and rank are called in each of the three. */
const ownNames = [
  ['nocnt', 'nototal', 'noseq'],
  ['wincnt', 'wintotal', 'winseq'],
  ['cnt', 'total', 'seq'],
]
/** Nothing for who has taken part in no draw yet. */
function ownFigures(userId: number, state: State) {
  // Ranking 3 counts whatever was paid for, so who is not in it cannot be in the other two.
  if (!groupBuyers(3, state).some(buyer => buyer.userId === userId)) return {}
  const { contact, headerImg } = state.users.find(({ id }) => id === userId) ?? {}
  const figures = ownNames.flatMap((names, at) => {
    // Who took part but won nothing is missing from ranking 2 and gets `wincnt`, `wintotal` and
    // `winseq` 0. Real ranks begin at 1, so 0 means unranked.
    const { cnt = 0, total = 0, seq = 0 } = groupBuyers(at + 1, state).find(buyer => buyer.userId === userId) ?? {}
    return [cnt, total, seq].map((figure, i) => [names[i], figure])
  })
  return { contact, headerImg, ...Object.fromEntries(figures) }
}

// ---- Spending ----

type Wanted = Partial<RankedPeriod> & { companyId?: number; userId?: number; pageSize?: number; pageIndex?: number }

function purchasesOf(state: State, now: Date): Purchase[] {
  const { users, shops, orders, periodOrders } = state
  const kept = orders
    .filter(order => isPurchase(order, state))
    .map(order => ({
      userId: payerOf(order),
      companyId: order.companyId,
      date: new Date(order.create_date),
      amount: spentOn(order),
      red: sumOf(
        periodOrders.filter(place => place.orderId === order.orderId),
        place => redEnvelope(place, state),
      ),
    }))
  return [...kept, ...pastPurchases(users, shops, now)]
}

/**
 * The year must fit; month and quarter narrow it only if given. May is month 4 for `getMonth`, so
 * it counts as 5, and 5 / 3 rounded up is quarter 2.
 */
const isWithin = (date: Date, { year, month, quarter }: Wanted) =>
  date.getFullYear() === Number(year) &&
  (!month || date.getMonth() + 1 === Number(month)) &&
  (!quarter || Math.ceil((date.getMonth() + 1) / 3) === Number(quarter))

function spenders(wanted: Wanted, state: State, now = new Date()) {
  // No shop, or 0, stands for all shops together.
  const shopId = Number(wanted.companyId ?? 0)
  const purchases = purchasesOf(state, now).filter(({ date, companyId }) => isWithin(date, wanted) && (!shopId || companyId === shopId))
  // The sort is stable: users who spent the same keep their order in `state.users` and still get
  // different ranks, so a period has one champion at most.
  return state.users
    .map(({ id: userId, contact, headerImg }) => {
      const own = purchases.filter(purchase => purchase.userId === userId)
      const [totalAmount, totalRedmoneysm] = [sumOf(own, ({ amount }) => amount), sumOf(own, ({ red }) => red)]
      return { userId, contact, headerImg, count: own.length, totalAmount, totalRedmoneysm }
    })
    .filter(({ count }) => count > 0)
    .sort((a, b) => b.totalAmount - a.totalAmount)
    .map((row, at) => ({ ...row, rankPosition: at + 1 }))
}

/** How often a user was first, second and third in the periods of a year that are over. */
function honoursOf({ userId, companyId, year }: Wanted, state: State, now = new Date()) {
  // `getMonth` counts from 0 and so gives the months already over. In August of the current year
  // that is 7: months 1 to 7, quarters 1 and 2 (7 / 3 rounded down), and no year yet.
  const monthsOver = Number(year) < now.getFullYear() ? 12 : now.getMonth()
  const upTo = (count: number, name: string) => Array.from({ length: Math.floor(count) }, (_, at) => ({ year, companyId, [name]: at + 1 }))
  const periods = {
    monthly: upTo(monthsOver, 'month'),
    quarterly: upTo(monthsOver / 3, 'quarter'),
    yearly: monthsOver === 12 ? [{ year, companyId }] : [],
  }
  const places = ['ChampionCount', 'RunnerUpCount', 'SecondRunnerUpCount']
  return Object.fromEntries(
    Object.entries(periods).flatMap(([kind, each]) => {
      // Who spent nothing in a period has index -1, which matches none of the three places.
      const ranks = each.map(period => spenders(period, state, now).findIndex(row => row.userId === Number(userId)))
      return places.map((place, at) => [kind + place, ranks.filter(rank => rank === at).length])
    }),
  )
}

const pageOf = <Row extends object>(rows: Row[], asked: Asked) => {
  const { pageSize, pageIndex } = asked.body as Wanted
  // `paged` reads the page from `params`, but these requests carry it in the body. A missing size
  // becomes NaN there, which answers all rows.
  return paged(rows, { ...asked, params: { pageSize: String(pageSize), pageIndex: String(pageIndex) } })
}

export const rankingOperations: Operations = {
  'product_shopapply/QuerySpellUserSeq': {
    owner: 'userId',
    answer(asked, state) {
      const ranked = groupBuyers(Number(asked.params.flag ?? 3), state)
      const list = paged(asked.params.sort === 'asc' ? ranked.toReversed() : ranked, asked)
      return new Whole({ list, user: ownFigures(asked.userId, state) })
    },
  },
  'POST ranking/list': { answer: (asked, state) => pageOf(spenders(asked.body as Wanted, state), asked) },
  'POST ranking/userRanking': {
    role: 'personal',
    // Null for who has bought nothing in that period.
    answer: (asked, state) => spenders(asked.body as Wanted, state).find(({ userId }) => userId === asked.userId) ?? null,
  },
  'POST ranking/honorInfo': {
    role: 'personal',
    // The asking user comes last in the spread, so a `userId` in the body cannot replace him.
    answer: (asked, state) => honoursOf({ ...(asked.body as Wanted), userId: asked.userId }, state),
  },
}
