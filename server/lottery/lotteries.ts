/*
 * Draws lotteries whose time has come, pays out money and coins, and answers requests about
 * lotteries, prizes, records and rankings. All of it works on state.lotteries: drawDue walks that
 * list, has the records filled in and adds the next period. Its callers then differ: drawLotteries
 * pays the winners, while openLotteries, for the start of the server, only marks records as read.
 * Status 2 keeps a lottery from being drawn again.
 */
import { LedgerType, LotteryPrize } from '@/services/terms'
import { lotterySeries } from '../data/lotteries'
import { book } from '../wallet/ledger'
import { longId, matching, paged, pagedShort, sorted } from '../lists'
import { type Asked, type Operations, refuse } from '../operation'
import { groupBuyers } from '../home/rankings'
import type { State } from '../state'
import type { Lottery, LotteryRecord, LotterySeries } from '../rows/lotteries'
import { day, timeText } from '../time'

const hour = 3600_000
const daysForAddress = 7

/**
 * The id is the place of the series in lotterySeries times 1000, plus the period: the second
 * series in period 12 gets 1012. So the series must be the very object from that list, and periods
 * must stay below 1000 for ids to be unique.
 */
const period = (series: LotterySeries, periods: number, drawnAt: Date): Lottery => ({
  id: lotterySeries.indexOf(series) * 1000 + periods,
  series,
  name: series.name,
  type: series.type,
  periods,
  day: series.day,
  photos: series.photos,
  status: 1,
  startDate: timeText(drawnAt),
  records: [],
})

/** By goods, by draws, or in any order. */
function placed({ type }: Lottery, state: State) {
  const buyers = groupBuyers(type === 0 ? 2 : 3, state)
  return type === 2 ? shuffled(buyers, state) : buyers
}
/**
 * Takes rows from random places of a copy until none is left, so the rows passed in keep their
 * order. luck() has to stay below 1: with 4 rows left, 0.5 takes place 2, but 1 would point behind
 * the last row.
 */
function shuffled<Row>(rows: readonly Row[], { luck }: State): Row[] {
  const left = [...rows]
  return rows.map(() => left.splice(Math.floor(luck() * left.length), 1)[0])
}

/**
 * The first key found decides: a prize with a productName is goods whatever else it holds, and one
 * with neither key counts as coins.
 */
const kindOf = (prize: object) => ('productName' in prize ? LotteryPrize.goods : 'money' in prize ? LotteryPrize.money : LotteryPrize.coins)

/** Each tier draws among its ranks, the first prize first. Nobody wins twice. */
function draw(lottery: Lottery, state: State) {
  // The records are dated with the planned time of the draw, not with the moment this runs. The
  // time left for giving an address counts from there.
  const { id: activityId, type: activityType, name, periods, startDate: crateDate, series } = lottery
  const more = { activityId, activityType, name, periods, addrId: 0, addr: '', readStatus: 0 as const, crateDate }
  lottery.status = 2
  // The order of the buyers becomes the rank. With 30 buyers in lottery 1012, rank 1 is numbered
  // 1012030 and rank 30 is numbered 1012001, before longId.
  lottery.records = placed(lottery, state).map(({ userId, contact, headerImg, cnt, total }, at, { length }) => ({
    ...more,
    // The best have the highest ids: among equals the newest comes first.
    id: longId(activityId * 1000 + length - at),
    userId,
    contact,
    headerImg,
    pcount: cnt,
    rmoney: total,
    rank: at + 1,
    win: 0,
  }))
  series.tiers.forEach(({ from, to, num, prize }, grade) => {
    // Filtered anew for each tier, after the winners of the tier before have been marked; that is
    // what rules out a second win. With fewer candidates than num, the remaining prizes are not
    // given.
    const candidates = lottery.records.filter(({ rank, win }) => !win && rank >= from && rank <= to)
    for (const record of shuffled(candidates, state).slice(0, num)) Object.assign(record, { win: 1, type: kindOf(prize), grade, ...prize })
  })
}

/** Yuan and coins are there at once. */
function payOut({ series, records, name, periods }: Lottery, state: State) {
  for (const { userId, win, grade } of records.filter(({ win }) => win)) {
    // draw sets grade together with win, so a winner has one, and it is the index of his tier.
    const prize = series.tiers[grade!].prize
    const entry = { userId, type: LedgerType.won, remark: `${name}第${periods}期` }
    if (win && 'money' in prize) book('purse', { ...entry, money: prize.money }, state)
    if (win && 'shopNum' in prize) book('coins', { ...entry, money: prize.shopNum }, state)
  }
}

/** Draws what is due. With each draw the next period begins. */
function drawDue(state: State, now: Date): Lottery[] {
  const drawn: Lottery[] = []
  for (const lottery of state.lotteries) {
    const drawnAt = new Date(lottery.startDate)
    // A lottery due exactly now is drawn as well.
    if (lottery.status === 2 || drawnAt > now) continue
    draw(lottery, state)
    drawn.push(lottery)
    // The loop comes to the new period, too: its draw can be due as well.
    state.lotteries.push(period(lottery.series, lottery.periods + 1, new Date(drawnAt.getTime() + lottery.day * day)))
  }
  // Just those drawn in this call, so that the caller pays each draw once. The next date counts
  // from the planned one, so a late call shifts nothing: a daily lottery that was due 60 hours ago
  // is drawn three times, and the fourth period stays open. The day of a series must be above 0,
  // or the loop would never end.
  return drawn
}
/** The winners have their money and coins at once, whether anybody looks at the result or not. */
export function drawLotteries(state: State, now = new Date()) {
  for (const lottery of drawDue(state, now)) payOut(lottery, state)
}

/**
 * What was won before the server started has been seen, and was spent long ago. The first of the sample users has had one prize sent, and
 * doesn't know of her last one.
 */
export function openLotteries(state: State, now: Date) {
  // series.drawn is in hours from now, and negative for the past. With -30 and a day of 1, draws
  // take place for 30 and 6 hours ago, and a period due in 18 hours stays open.
  state.lotteries = lotterySeries.map(series => period(series, series.first, new Date(now.getTime() + series.drawn * hour)))
  for (const { records } of drawDue(state, now)) records.forEach(record => (record.readStatus = 1))
  const [{ id: userId, contact: name, mobile }] = state.users
  // Users and addresses have to be in the state before this runs, and the first user needs an
  // address with way '1'.
  const { id: addrId, area, address } = state.addresses.find(row => row.userId === userId && row.way === '1')!
  const addr = JSON.stringify({ name, mobile, address: `${area} ${address.replaceAll('%|%', '')}` })
  // The first user must have won at least once. With a single win, both changes below would meet
  // in the same record.
  const own = state.lotteries.flatMap(({ records }) => records).filter(record => record.userId === userId && record.win)
  Object.assign(own[0], { addrId, addr })
  own.at(-1)!.readStatus = 0
}

// ---- What a lottery gives ----

/** For each grade a rule, and what its winners get. */
const prizesOf = ({ id: activityId, series }: Lottery) =>
  series.tiers.flatMap(({ from: rankStart, to: rankEnd, num, prize, photos }, grade) => [
    { id: activityId * 10 + grade * 2, type: LotteryPrize.rule, grade, rankStart, rankEnd, num, photos },
    { id: activityId * 10 + grade * 2 + 1, type: kindOf(prize), grade, photos, ...prize },
  ])

// ---- Where a prize goes ----

function sendTo(record: LotteryRecord, { params, userId }: Asked, state: State) {
  const addrId = Number(params.addrId)
  // With -99 no address is looked up, but the deadline below still holds.
  const isFetched = addrId === -99
  if (!isFetched && !state.addresses.some(({ id, userId: owner }) => id === addrId && owner === userId)) refuse('收货地址不存在')
  // A prize drawn on 1 March at noon takes its first address until just before noon on 8 March. A
  // record that has an addrId already can still be changed later.
  const isTooLate = Date.now() >= new Date(record.crateDate).getTime() + daysForAddress * day
  if (!record.addrId && isTooLate) refuse('已按默认地址发货')
  Object.assign(record, { addrId, addr: params.addr })
}

/**
 * Gives a date with slashes the form of crateDate, so that the two compare as text. A missing date
 * becomes '', which sorts before every other text and so sets no lower limit.
 */
const dashed = (time = '') => time.replaceAll('/', '-')
const inList = (rows: object[], asked: Asked) => ({ dataList: paged(rows, asked) })
/** As it is now, under the word that the ranking has for its count. */
const ranked = (flag: number, word: 'wincnt' | 'cnt', state: State) =>
  groupBuyers(flag, state).map(({ userId, contact, headerImg, cnt, total }) => ({
    id: userId,
    userId,
    contact,
    headerImg,
    [word]: cnt,
    rmoney: total,
  }))

export const lotteryOperations: Operations = {
  'main_spellActivity/getSpellActivityList': {
    answer(asked, state) {
      const found = matching(state.lotteries, asked, { id: 'id', status: 'status' })
      const newestFirst = found.toSorted((a, b) => b.startDate.localeCompare(a.startDate))
      return inList(
        newestFirst.map(({ series: _series, records: _records, ...row }) => row),
        asked,
      )
    },
  },
  'main_spellActivityProduct/getSpellActivityProductList': {
    // The lottery is matched before its prizes are made, the type after that: a lottery has a type
    // of its own, with another meaning.
    answer: (asked, state) =>
      inList(matching(matching(state.lotteries, asked, { activityId: 'id' }).flatMap(prizesOf), asked, { type: 'type' }), asked),
  },
  'main_spellActivityRecord/getSpellActivityRecordList': {
    answer(asked, state) {
      const { startDate, endDate } = asked.params
      const fields = { activityId: 'activityId', userId: 'userId', win: 'win', readStatus: 'readStatus' } as const
      const records = matching(
        state.lotteries.flatMap(lottery => lottery.records),
        asked,
        fields,
      )
        .filter(({ crateDate }) => crateDate >= dashed(startDate) && (!endDate || crateDate <= dashed(endDate)))
        .toSorted((a, b) => b.crateDate.localeCompare(a.crateDate))
      // Where a prize goes is for its winner alone.
      const told = records.map(({ pcount: _pcount, rmoney: _rmoney, ...record }) =>
        record.userId === asked.userId ? record : { ...record, addrId: 0, addr: '' },
      )
      return { dataList: pagedShort(told, asked) }
    },
  },
  'main_spellActivityRecord/updateSpellActivityRecord': {
    role: 'personal',
    answer(asked, state) {
      const { id = '', addrId, readStatus } = asked.params
      const own = state.lotteries.flatMap(({ records }) => records).filter(({ userId, win }) => userId === asked.userId && win)
      // Several ids can come at once, separated by commas.
      const meant = own.filter(record => id.split(',').includes(record.id))
      if (!meant.length) refuse('中奖记录不存在')
      // The address goes to the first record meant, the read mark to all of them. As sendTo comes
      // first, its refusal leaves the read marks as they were.
      if (addrId) sendTo(meant[0], asked, state)
      if (readStatus === '1') meant.forEach(record => (record.readStatus = 1))
    },
  },
  'main_spellActivitySort/getSpellActivitySortList': {
    answer(asked, state) {
      const { activityId, sort } = asked.params
      // An unknown lottery gives an empty list, not a refusal.
      const { records = [] } = state.lotteries.find(({ id }) => id === Number(activityId)) ?? {}
      const rows = records.map(({ id, userId, contact, headerImg, pcount, rmoney }) => ({ id, userId, contact, headerImg, pcount, rmoney }))
      return inList(sorted(rows, { ...asked, params: { orderby: sort } }, 'pcount', 'id'), asked)
    },
  },
  'main_spellActivityProduct/getSpellOrderList': {
    answer: (asked, state) => ({ spList: paged(ranked(2, 'wincnt', state), asked), countList: paged(ranked(3, 'cnt', state), asked) }),
  },
  'main_conferenceActivity/getConferenceActivityList': {
    // The code and the spellids it opens stay out of the list; checkConferenceActivity gives the
    // spellids to those who know the code.
    answer: (asked, { meetings }) =>
      inList(
        meetings.map(({ code: _code, spellids: _spellids, ...meeting }) => meeting),
        asked,
      ),
  },
}
