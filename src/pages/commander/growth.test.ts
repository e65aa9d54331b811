/*
 * Pins down how resolveGrowth turns levels and server rows into a user's standing, and how the
 * percentage behaves at its ends. Small builders supply complete defaults, so a case spells out
 * only the values it is about.
 */
import { expect, test } from 'vitest'
import type { CommanderLevel, GWUserRankRow } from '@/services/commander/commanderLevels'
import { getGWFinishPercentage, noFigures, resolveGrowth } from './growth'

/**
 * Unless overridden, a level asks for purchases of 100, 3 drawn cases, sales of 500 and 3 new
 * users.
 */
const level = (gWRank: number, targets: Partial<CommanderLevel> = {}) =>
  ({ name: `L${gWRank}`, gWRank, gwBuyAmount: 100, gwGroupCnt: 3, gwGroupSellAmount: 500, gwPullNewCnt: 3, ...targets }) as CommanderLevel
/**
 * Ranks 1, 2 and 3, the lowest first, as resolveGrowth expects them.
 */
const levels = [1, 2, 3].map(rank => level(rank))
/**
 * With isnext 0 a row marks no held level; a case has to set it to 1 for its hrank to count.
 */
const row = (change: Partial<GWUserRankRow>) =>
  ({ hrank: 0, isnext: 0, buys: 0, opens: 0, sopens: 0, sells: 0, broks: 0, wbroks: 0, maxNum: 0, ...change }) as GWUserRankRow
/**
 * Meets three of the default targets. New users are missing because resolveGrowth takes them from
 * `promoted`: with 0 there, the percentages are 100, 100, 100 and 0, and their mean is 75.
 */
const all = { buys: 100, opens: 3, sells: 500 }

// The fields are title, levels, rows, `promoted` and the expected part of the result.
// toMatchObject ignores fields that a case leaves out, so a new one needs to name only what it is
// about.
test.each<[string, CommanderLevel[], GWUserRankRow[], number, object]>([
  [
    'who has no level needs to buy only',
    levels,
    [row({ buys: 50 })],
    0,
    { curGWRank: 0, gwItemDataInfo: levels[0], nextGWItemDataInfo: levels[0], remainTask: 1, remainTaskPercentage: 50, isDue: false },
  ],
  ['and then has reached the first one', levels, [row({ buys: 100 })], 0, { remainTask: 0, remainTaskPercentage: 100, isDue: true }],
  [
    'a commander needs all four',
    levels,
    [row({ hrank: 1, isnext: 1, ...all })],
    0,
    { gwItemDataInfo: levels[0], nextGWItemDataInfo: levels[1], remainTask: 1, remainTaskPercentage: 75, isDue: false },
  ],
  [
    'new users are those whom he has brought in',
    levels,
    [row({ hrank: 1, isnext: 1, ...all, news: 0 })],
    3,
    { nextGWRank: 2, isDue: true },
  ],
  [
    'of two held levels the first counts, the figures are those of the first row',
    levels,
    [row({ hrank: 3, ...all }), row({ hrank: 1, isnext: 1, maxNum: 7 }), row({ hrank: 2, isnext: 1 })],
    3,
    { curGWRank: 1, isDue: true, maxNum: 7 },
  ],
  [
    'above the last level there is none',
    levels,
    [row({ hrank: 3, isnext: 1, ...all })],
    3,
    { gwItemDataInfo: levels[2], nextGWItemDataInfo: undefined, nextGWRank: -1, remainTask: 0, remainTaskPercentage: 0, isDue: false },
  ],
  [
    'the next level is the first in their order with a higher rank',
    [level(1), level(3), level(2)],
    [row({ hrank: 1, isnext: 1 })],
    0,
    { nextGWRank: 3 },
  ],
  [
    'a rank 0 in the list is nothing to reach',
    [level(0), ...levels],
    [row({ buys: 50 })],
    0,
    { nextGWItemDataInfo: levels[0], remainTask: 1, isDue: false },
  ],
  [
    'a held level that is unknown has no rights',
    levels.slice(1),
    [row({ hrank: 1, isnext: 1 })],
    0,
    { gwItemDataInfo: { name: '', gwGroupMaxCnt: 0 }, nextGWRank: 2 },
  ],
  [
    'a target of 0 is not met by nothing',
    [level(1), level(2, { gwPullNewCnt: 0 })],
    [row({ hrank: 1, isnext: 1, ...all })],
    0,
    { finished: { gwPullNewCnt: 0 }, isDue: false },
  ],
])('%s', (_, known, rows, promoted, expected) => expect(resolveGrowth(known, rows, promoted)).toMatchObject(expected))

test('without rows the figures stay, and nothing is finished', () => {
  // 800 is well above the first level's target of 100, so a finished value of 0 proves that
  // nothing is measured without rows.
  const before = { ...noFigures, gwBuyAmount: 800 }
  expect(resolveGrowth(levels, [], 5, before)).toMatchObject({ curGWRank: 0, figures: before, finished: { gwBuyAmount: 0 }, isDue: false })
})

// Nothing achieved gives 0 even for a target of 0, because that is tested first; 1 of 0 is then
// full, and 12 of 10 stops at 100.
test.each([
  [1, 3, 33.33333],
  [1, 0, 100],
  [0, 0, 0],
  [12, 10, 100],
])('%d of %d is %d %', (achieved, target, percentage) => expect(getGWFinishPercentage(achieved, target)).toBeCloseTo(percentage, 4))
