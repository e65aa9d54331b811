import { getDateTimeAddDays, getDateTimeStr, getDBColDate } from '@/core/dates'
import { getGroupNum } from '@/core/text'
import { getDBColInt } from '@/core/values'
import type { GWGiftInfo } from '@/services/groupbuy/gwGifts'
import type { GWOrderRow } from '@/services/groupbuy/gwOrderRow'
import { statusAt } from '@/services/order/fetching'
import type { OrderQueryRow } from '@/services/order/order'
import { money } from '@/services/rows'
import {
  drawsGoods,
  givesMoneyBack,
  inDraw,
  isDrawStarted,
  isForAll,
  isFullGroup,
  isInstant,
  OrderStatus,
  WriteOffType,
} from '@/services/terms'

/** An order that was found by its own number: how much of it there is, and how much waits. */
export type CodeOrder = ReturnType<typeof orderOf>
export function orderOf(row: OrderQueryRow, now = new Date()) {
  const { linkNo, hxcnt, payamount, coinsAmount, otamount } = row
  const [isPlain, isDraw] = [[0, 15, 16].includes(linkNo), linkNo === inDraw]
  // Of some draws only the winners get the goods.
  const winCnt = isDraw && drawsGoods(row.spellType) ? row.owcnt : row.anum
  const orderMultiple = row.combo_num > 0 ? row.combo_num : getDBColInt(row.synid)
  const created = getDBColDate(row.create_date)
  return {
    ...row,
    isPlain,
    isDraw,
    created,
    create_dateStr: getDateTimeStr(created, '-', true),
    winCnt,
    orderMultiple,
    curHaveWOCnt: hxcnt,
    curNoWOCnt: winCnt * Math.max(1, orderMultiple) - hxcnt,
    /** All that was bought, and not handed over yet. */
    leftOfAll: row.anum * Math.max(1, orderMultiple) - hxcnt,
    orderStatus: statusAt(now, row),
    orderFactPayAmount: money(payamount + coinsAmount + otamount),
    curWOTypeOrderId: getGroupNum(row.orderId),
  }
}

// ---- What a draw has to say to it ----

export type OrderDraw = ReturnType<typeof drawOf>
export function drawOf(order: CodeOrder, members: GWOrderRow[], now = new Date()) {
  const own = members.filter(({ orderId }) => orderId === order.orderId)
  const last = own.at(-1)
  const type = last?.type ?? order.type
  /** The period says how long its winners can come. */
  const standings = own
    .filter(({ win, write_off_day }) => win === 1 && write_off_day > 0)
    .map(({ write_off_day: wxday, create_date, win_date }) => statusAt(now, { ...order, type, wxday, owcnt: 1, create_date, win_date }))
  const isOpenPrize = own.some(({ pstatus }) => isDrawStarted(pstatus))
  return {
    type,
    members,
    orderStatus: standings.find(status => status === OrderStatus.expired) ?? standings[0] ?? order.orderStatus,
    gid: members.find(({ gid }) => gid > 0)?.gid ?? 0,
    payPrice: members.find(({ oSpellprice }) => oSpellprice > 0)?.oSpellprice ?? 0,
    isOpenPrize,
    isAHeadWO: order.wxtype === WriteOffType.atShop && (isForAll(type) || last?.receiveUser === 1),
    isGetBigRedPacket: own.some(({ isbc }) => isbc === 1),
    orderPCAllCouponMoney: last?.cmoney ?? 0,
    orderWinDateStr: own.find(({ win_dateStr }) => win_dateStr)?.win_dateStr ?? '',
    winDate: own.find(({ win_date }) => win_date)?.win_date ?? null,
    orderFactPayAmount: money(order.orderFactPayAmount - (last?.fmoney ?? 0)),
    /** Neither drawn nor to be had before. */
    isTooEarly: !isOpenPrize && !(order.wxtype === WriteOffType.atShop && (isForAll(type) || last?.receiveUser === 1)),
  }
}

/** How many pieces wait. Where they are had before the draw nobody has won or lost yet. */
export const waitingIn = ({ curNoWOCnt, leftOfAll }: CodeOrder, draw: OrderDraw | undefined) =>
  draw?.isAHeadWO && !draw.isOpenPrize ? leftOfAll : curNoWOCnt

/** 1 all of it was fetched, 0 not yet, -1 too late. */
export function giftStateOf({ hxDays, hxStatus }: GWGiftInfo, order: CodeOrder, draw: OrderDraw | undefined, now = new Date()): number {
  const begin = draw && !isForAll(draw.type) ? (draw.winDate ?? now) : order.created
  return hxStatus !== 1 && hxDays > 0 && getDateTimeAddDays(begin, hxDays) < now ? -1 : hxStatus
}

// ---- In words ----

type Period = Record<'type' | 'bigRedNum' | 'big_red_money' | 'successNum' | 'lostNum' | 'allCouponMoney', number>
export function ruleOf({ type, bigRedNum, big_red_money, successNum, lostNum, allCouponMoney }: Period): string {
  if (givesMoneyBack(type)) return `满团后${bigRedNum}人抽中大奖,退购物费(需支付0.1元),其余人正常购物。`
  if (isFullGroup(type)) return `满团后${bigRedNum}人抽得大红包￥${big_red_money}`
  if (isInstant(type)) return `即时开奖，${bigRedNum}人抽得大红包￥${big_red_money}`
  return `${successNum}人抽中大奖,${lostNum}人${lostNum > 1 ? '各' : ''}得￥${allCouponMoney}`
}

/** What a member of the period has won. */
type Won = Pick<GWOrderRow, 'type' | 'isrd' | 'win' | 'allRedCouponMoney' | 'isInCoins'>
export function resultOf({ type, isrd, win, allRedCouponMoney, isInCoins }: Won): string {
  if (givesMoneyBack(type)) return win === 1 ? (isrd === 3 ? '大奖1份' : '正常购物1个') : ''
  const won = `${allRedCouponMoney}${isInCoins ? '枚购物币' : '元'}`
  if (isFullGroup(type)) return isrd === 3 ? (win === 1 ? '大奖1份' : '') : won
  return win === 1 ? '商品1个' : won
}
