/*
 * Keeps the levels of commanders and the cases that they open. A level is stored as one row for
 * each user, while the figures that decide about it are counted from periods, orders and the purse
 * whenever they are needed. An upgrade goes one level at a time and compares these figures with
 * the next level; the level reached then limits how many cases checkCase lets its holder have
 * open. Cancelling a case sets its gstatus, which takes it out of both the figures and that limit.
 */
import { sumOf } from '@/core/money'
import { GWPeriodStatus, isDrawn, LedgerStatus, LedgerType, OrderStatus } from '@/services/terms'
import { commanderLevels } from '../data/commanders'
import { promotedBy } from './earnings'
import { sorted } from '../lists'
import { type Operations, refuse } from '../operation'
import { allPeriods, openCase, placesOf } from '../groupbuy/periods'
import { offers, periodAt, periodRow } from '../groupbuy/offers'
import { isPurchase } from '../order/boughtCoins'
import type { State } from '../state'
import { payerOf, spentOn } from '../rows/orders'
import { day } from '../time'

/**
 * Whoever has no row has level 0, which stands below all that can be reached.
 */
const rankOf = (wanted: number, { commanders }: State) => commanders.find(({ userId }) => userId === wanted)?.hrank ?? 0
const year = 365 * day

/** What somebody has done so far, as it counts for the levels. */
function figuresOf(userId: number, state: State, now = Date.now()) {
  // A cancelled case counts for nothing here, neither as open nor as drawn.
  const cases = state.periods.filter(({ mbId, gstatus }) => mbId === userId && gstatus === 0).map(period => periodRow(period, state))
  const drawn = cases.filter(({ pstatus }) => isDrawn(pstatus))
  // Sales count for 365 days from maxdate, but opens below takes drawn cases of any age. Each
  // place that wasn't refunded adds the price once: ten places at 30 yuan with seven refunded make
  // 90.
  const soldThisYear = drawn
    .filter(({ maxdate }) => now - Date.parse(maxdate) < year)
    .flatMap(({ sid, spellprice }) =>
      // Who hasn't won the goods has his money back.
      placesOf(sid, state)
        .filter(({ ostatus }) => ostatus !== OrderStatus.refunded)
        .map(() => spellprice),
    )
  const orders = state.orders.filter(order => payerOf(order) === userId && isPurchase(order, state))
  // Only entries that are done or waiting show up in the result, as broks and wbroks. Those with
  // another status are in neither sum.
  const commission = state.purse.filter(entry => entry.userId === userId && entry.type === LedgerType.commission)
  const shares = (wanted: number) => sumOf(commission.filter(({ status }) => status === wanted).map(({ money }) => money))
  return {
    buys: sumOf(orders, spentOn),
    opens: drawn.length,
    sopens: cases.filter(({ pstatus }) => pstatus === GWPeriodStatus.open).length,
    sells: sumOf(soldThisYear),
    news: promotedBy(userId, state).length,
    broks: shares(LedgerStatus.done),
    wbroks: shares(LedgerStatus.waiting),
  }
}

/** Why a commander can't open another case of a product: he has as many open as he may, or this one. */
export function checkCase(gid: number, userId: number, state: State) {
  const open = allPeriods(state).filter(
    ({ mbfg, mbId, gstatus, pstatus }) => mbfg === 1 && mbId === userId && gstatus === 0 && pstatus === GWPeriodStatus.open,
  )
  // Without a level maxNum falls back to 0, which skips the limit here and chooses the stricter
  // rule below. With a maxNum of 20, the twentieth case can still be opened and the next one is
  // refused.
  const { name = '', maxNum = 0 } = commanderLevels.find(({ rank }) => rank === rankOf(userId, state)) ?? {}
  if (maxNum && open.length >= maxNum) refuse(`${name}最多可建${maxNum}个团，已达上限！`)
  // Who has no level yet can have one case at a time.
  if (maxNum ? open.some(period => period.gid === gid) : open.length) refuse('对不起，您当前团拼完后才能创建新团！')
}

/** Whoever has no level yet gets the first one for what he has bought. */
function hasReached(level: (typeof commanderLevels)[number], userId: number, state: State): boolean {
  const { buys, opens, sells, news } = figuresOf(userId, state)
  const hasBought = buys >= level.headSpellMoney
  const hasLed = opens >= level.completedNum && sells >= level.headGroupSpellMoney && news >= level.pullNewUserNum
  // Buying enough is needed for every level. At level 0 that will do; from level 1 on, the drawn
  // cases, the sales and the people brought in must all suffice too.
  return hasBought && (hasLed || !rankOf(userId, state))
}

export const commanderOperations: Operations = {
  'product_spell/QuerySpellRank': { answer: asked => sorted(commanderLevels, asked, 'sort', 'rank') },
  'product_spell/QuerySpellUserRank': {
    answer({ params, userId: asking }, state) {
      const user = state.users.find(({ id }) => String(id) === params.userId)
      if (!user) return []
      // What he has spent and earned is his own business.
      const { buys, broks, wbroks, ...figures } = figuresOf(user.id, state)
      // Level 0 has no entry in commanderLevels, so held is then undefined and the fields taken
      // from it become 0.
      const hrank = rankOf(user.id, state)
      const held = commanderLevels.find(({ rank }) => rank === hrank)
      return [
        {
          ...figures,
          ...(user.id === asking && { buys, broks, wbroks }),
          userId: user.id,
          contact: user.contact,
          headerImg: user.headerImg,
          hrank,
          isnext: held ? 1 : 0,
          maxNum: held?.maxNum ?? 0,
          headPercentage: held?.headPercentage ?? 0,
        },
      ]
    },
  },
  'product_spell/UpdateSpellUserRank': {
    owner: 'userId',
    signed: ['appId', 'timestamp', 'userId'],
    answer({ params, userId }, state) {
      // Takes the first level above the present one, so commanderLevels must be listed from the
      // lowest rank up. At the top there is none, and no number that is asked for fits.
      const next = commanderLevels.find(({ rank }) => rank > rankOf(userId, state))
      if (String(next?.rank) !== params.rank) refuse('只能逐级升级')
      if (!hasReached(next!, userId, state)) refuse('您还没有达到升级条件')
      // The old row goes before the new one is added, so that nobody has two and rankOf can take
      // the first it finds. The array is replaced, not changed: a reference to the earlier one
      // goes stale.
      const others = state.commanders.filter(commander => commander.userId !== userId)
      state.commanders = [...others, { userId, hrank: next!.rank }]
    },
  },
  'product_custservice/QuerySpellMbOrder': {
    owner: 'userId',
    answer({ userId: buyer }, state) {
      // Looks for periods in which the buyer has a place. Going through the users afterwards lists
      // each commander once, however many of his cases the buyer has joined.
      const joined = allPeriods(state).filter(({ sid }) => placesOf(sid, state).some(({ userId }) => userId === buyer))
      return state.users
        .filter(({ id }) => joined.some(({ mbfg, mbId }) => mbfg === 1 && mbId === id))
        .map(({ id, contact, headerImg }) => ({
          mbId: id,
          userId: id,
          mb_contact: contact,
          mb_headerImg: headerImg,
          hrank: rankOf(id, state),
        }))
    },
  },

  // ---- Cases: periods that commanders open themselves ----

  'product_spell/spellPeriodsAdd': {
    role: 'personal',
    signed: ['appId', 'timestamp', 'gid'],
    answer({ params, userId }, state) {
      const gid = Number(params.gid)
      const product = offers(state).find(offer => offer.gid === gid && !offer.gstatus) ?? refuse('商品已下架')
      if (!product.regimental) refuse('该商品不能建团')
      // Has to come before openCase: it refuses by throwing, and so nothing has been added to the
      // state by then.
      checkCase(gid, userId, state)
      return { sid: openCase({ gid }, userId, state, new Date()).sid }
    },
  },
  'product_spell/spellcancel': {
    role: 'personal',
    signed: ['appId', 'timestamp', 'sid'],
    answer({ params, userId }, state) {
      const period = periodAt(params.sid, state)
      if (period.mbfg !== 1 || period.mbId !== userId) refuse('只能删除自己的团')
      // Once somebody has a place in an open case, it has to run to its end. An empty one can go
      // at any time.
      if (period.pstatus === GWPeriodStatus.open && period.cnt > 0) refuse('已有人抽奖不能删除！')
      period.gstatus = 1
    },
  },
}
