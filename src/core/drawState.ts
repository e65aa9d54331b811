import { isNotNull } from './values'

// `type` is the group-buy type, `linkNo` 11 for a group buy and 0 for a direct purchase, `periodState` that of the period:
// 0 open, 1 invalid, 2 and 4 drawn, 3 dissolved, 5 being drawn.

const isDrawn = (periodState: number) => periodState >= 2 && periodState !== 3
/** Drawn with every purchase. */
const isInstant = (type: number) => [14, 15, 18, 19].includes(type)
/** Only the draw decides who gets the goods. */
const drawsGoods = (type: number) => [0, 8, 9].includes(type)

export const getIsRealOpenPrize = (type: number, linkNo: number, periodState: number) =>
  linkNo === 0 || isDrawn(periodState) || (linkNo === 11 && isInstant(type))

/** With `byLinkNo` a group buy also counts as drawn when its goods don't depend on the draw. */
export const getIsOpenPrize = (type: number, linkNo: number, periodState: number, _unused: unknown, byLinkNo: boolean) =>
  byLinkNo ? linkNo === 0 || isDrawn(periodState) || (linkNo === 11 && !drawsGoods(type)) : getIsRealOpenPrize(type, linkNo, periodState)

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
  isDrawn(periodState) ||
  (isInstant(type) && (isrdsm === 2 || isbc === 1 || redAmount > 0 || isNotNull(prizeAttachInfo))) ||
  ([10, 11].includes(type) && isrdsm === 1)

/** The group is full and its draw is due: asking again soon will show it. */
export const checkSecondRefreshGWData = (type: number, linkNo: number, periodState: number, totalNum: number, joinedCnt: number) =>
  linkNo === 11 && !getIsRealOpenPrize(type, linkNo, periodState) && totalNum > 0 && joinedCnt >= totalNum

export const getIsCanWriteOff = (type: number, linkNo: number, periodState: number) =>
  linkNo === 0 || (type !== 19 && (!drawsGoods(type) || isDrawn(periodState)))
