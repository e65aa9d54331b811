import { isNotNull } from '@/core/values'
import { GWPrizeKind, GWType, inDraw, isAmount, isDrawnAtOnce, isDrawStarted, isListedMark, isSpecialPrice, kindOfMode } from '../terms'

// `type` is the kind of the group buy, `linkNo` says whether the purchase takes part in its draw, `periodState` how far that is.

export const getIsRealOpenPrize = (type: number, linkNo: number, periodState: number) =>
  linkNo === 0 || isDrawStarted(periodState) || (linkNo === inDraw && isDrawnAtOnce(type))

/** Of all draws these alone hold the goods back until they are over. */
const waitsForDraw = (type: number) => type === 0 || isSpecialPrice(type)

/** With `byLinkNo` a group buy also counts as drawn when its goods don't depend on the draw. */
export const getIsOpenPrize = (type: number, linkNo: number, periodState: number, _unused: unknown, byLinkNo: boolean) =>
  byLinkNo
    ? linkNo === 0 || isDrawStarted(periodState) || (linkNo === inDraw && !waitsForDraw(type))
    : getIsRealOpenPrize(type, linkNo, periodState)

/** The group is full and its draw is due: asking again soon will show it. */
export const checkSecondRefreshGWData = (type: number, linkNo: number, periodState: number, totalNum: number, joinedCnt: number) =>
  linkNo === inDraw && !getIsRealOpenPrize(type, linkNo, periodState) && totalNum > 0 && joinedCnt >= totalNum

/** Whether the result is there: an instant draw takes a moment, and shows by what it brought. */
export const checkIsRealOpenPrize = (
  type: number,
  linkNo: number,
  freeOrderCnt: number,
  periodState: number,
  isrdsm: number,
  isbc: number,
  redAmount: number,
  prizeAttachInfo: unknown,
) =>
  linkNo === 0 ||
  freeOrderCnt > 0 ||
  isDrawStarted(periodState) ||
  (isDrawnAtOnce(type) && (isrdsm === 2 || isbc === 1 || redAmount > 0 || isNotNull(prizeAttachInfo))) ||
  ([10, 11].includes(type) && isrdsm === 1)

export const getIsCanWriteOff = (type: number, linkNo: number, periodState: number) =>
  linkNo === 0 || (type !== GWType.coins && (!waitsForDraw(type) || isDrawStarted(periodState)))

// ---- What it has brought ----

/** What a place in a draw says of its prize. */
export interface Told {
  spellType: number
  /** How the product is sold: see `SaleMode`. */
  mark: number
  /** A grade says by it what it is. */
  prizeType: number
  winMark: number
}
/** `winMark` counts only where `prizeType` says nothing. */
const winMarkOf = ({ prizeType, winMark }: Told) => (prizeType === 0 ? winMark : 0)
export const isListed = (told: Told) => isListedMark(winMarkOf(told))
/** What the amount is that a place has won, a `GWPrizeKind`. */
export function kindOfPrize(told: Told): number {
  const { spellType, mark, prizeType } = told
  const ofGrade = spellType === GWType.grades && isAmount(prizeType) ? prizeType : undefined
  return kindOfMode(mark) ?? ofGrade ?? kindOfMode(winMarkOf(told)) ?? (isListed(told) ? GWPrizeKind.several : GWPrizeKind.money)
}
