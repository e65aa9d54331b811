import { findLast } from '@/core/lists'
import { accDiv, accMul, sumOf } from '@/core/money'
import * as AppCommon from '@/services/AppCommon'
import type { CommanderLevel, GWUserRankRow } from '@/services/commander/commanderLevels'

/** What a user has done so far. All amounts are yuan. */
export interface GWCommanderInfo {
  /** The user's own purchases. */
  gwBuyAmount: number
  /** The cases that the user has opened (group-buy periods of his own): those that are drawn, and those still waiting for their draw. */
  gwGroupCnt: number
  gwNGroupCnt: number
  /** What the user's drawn cases have sold in a year. */
  gwGroupSellAmount: number
  /** New users whom he has brought in. */
  gwPullNewCnt: number
  /** Commission that the user has got, and commission that is still to come. */
  gwGetRBAmount: number
  gwUnGetRBAmount: number
}
export const noFigures: GWCommanderInfo = {
  gwBuyAmount: 0,
  gwGroupCnt: 0,
  gwNGroupCnt: 0,
  gwGroupSellAmount: 0,
  gwPullNewCnt: 0,
  gwGetRBAmount: 0,
  gwUnGetRBAmount: 0,
}

/** How much of a target is reached, from 0 to 100. */
export function getGWFinishPercentage(achieved: number, target: number): number {
  if (achieved <= 0) return 0
  return achieved >= target ? 100 : accMul(accDiv(achieved, target), 100)
}

/** What a level asks for, in its order: purchases, drawn cases, their sales, new users. */
export const targets = ['gwBuyAmount', 'gwGroupCnt', 'gwGroupSellAmount', 'gwPullNewCnt'] as const
type Target = (typeof targets)[number]
type Finished = Record<Target, number>

export const finishedOf = (figures: Pick<GWCommanderInfo, Target>, level?: CommanderLevel) =>
  Object.fromEntries(targets.map(target => [target, level ? getGWFinishPercentage(figures[target], level[target]) : 0])) as Finished
export const isAllFinished = (finished: Finished) => targets.every(target => finished[target] >= 100)

/** Where a user stands among the levels. */
export type Growth = ReturnType<typeof resolveGrowth>

/**
 * What the server says of a user, one row for each level that he has come to, against all `levels`, the lowest first. Without rows the
 * figures stay those `before`.
 */
export function resolveGrowth(levels: readonly CommanderLevel[], rows: readonly GWUserRankRow[], promoted: number, before = noFigures) {
  const held = rows.find(({ isnext }) => isnext === 1)
  const curGWRank = held?.hrank ?? 0
  // The list can begin with a rank 0, which stands for no level.
  const above = levels.findIndex(({ gWRank }) => gWRank > curGWRank)
  const next: CommanderLevel | undefined = levels[above]
  const passed = above < 0 ? levels : levels.slice(0, above)
  // A user without a level is measured by the first one.
  const level = held ? (findLast(passed, ({ gWRank }) => gWRank === curGWRank) ?? AppCommon.noLevel()) : levels[0]

  const figures = rows.length ? figuresOf(rows[0], promoted) : before
  const finished = finishedOf(figures, rows.length ? next : undefined)
  const counted: readonly Target[] = curGWRank > 0 ? targets : targets.slice(0, 1)
  const sum = sumOf(counted, target => finished[target])
  return {
    curGWRank,
    /** The level that the user holds. */
    gwItemDataInfo: level,
    nextGWRank: next?.gWRank ?? -1,
    nextGWItemDataInfo: next,
    figures,
    finished,
    remainTask: next ? counted.filter(target => finished[target] < 100).length : 0,
    remainTaskPercentage: next ? accDiv(sum, counted.length) : 0,
    /** The user has reached all that the next level asks for. */
    isDue: next !== undefined && counted.every(target => finished[target] >= 100),
    /** How many cases the user may have open, if the server has said so. */
    maxNum: AppCommon.caseLimitOf(rows),
  }
}

const figuresOf = ({ buys, opens, sopens, sells, broks, wbroks }: GWUserRankRow, promoted: number): GWCommanderInfo => ({
  gwBuyAmount: buys,
  gwGroupCnt: opens,
  gwNGroupCnt: sopens,
  gwGroupSellAmount: sells,
  gwPullNewCnt: promoted,
  gwGetRBAmount: broks,
  gwUnGetRBAmount: wbroks,
})
