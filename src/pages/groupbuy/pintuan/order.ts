import { getDateTimeStr, getDateTimeStr3, getDBColDate } from '@/core/dates'
import { findLast } from '@/core/lists'
import { sumOf } from '@/core/money'
import { checkIsRealOpenPrize, getIsCanWriteOff } from '@/services/groupbuy/drawState'
import {
  getCashOrderPayDescribe,
  getOrderAmount,
  getOrderPayAmountDescribe,
  getOrderPayDescribe,
  getOrderPayList,
} from '@/services/order/orderPay'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import { getFullTableNo, isTable } from '@/core/tables'
import { getGroupNum } from '@/core/text'
import { getDBColInt, getSourceType } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { getCobinNumSpellGradeList } from '@/services/groupbuy/wonPrizes'
import { getGMOrderType } from '@/services/order/orderType'
import { fetchableUntil, statusAt } from '@/services/order/fetching'
import type { FreeGift, OrderLineRow, OrderQueryRow } from '@/services/order/order'
import { dateOrNull, firstPicture, money } from '@/services/rows'
import {
  drawsGoods,
  GWPeriodStatus,
  GWPrizeKind,
  inDraw,
  isDrawnAtOnce,
  isVirtual,
  OrderStatus as state,
  OrderType,
  Pickup,
  Way,
  WriteOffType,
} from '@/services/terms'
import { type Draws, foldPrizes, prizesOf } from './prizes'

/** Everything that was loaded of a payment. `lines` and `draws` come a moment after the orders. */
export interface Loaded {
  rows: OrderQueryRow[]
  lines: OrderLineRow[]
  draws: Draws
}

// ---- One order ----

/**
 * The pieces of an order: bought, handed over, left and expired. Where a draw gives the goods only the won ones count: those that were lost are
 * paid back, and what was won is left all the same.
 */
function countsOf(row: OrderQueryRow, type: number, ostatus: number) {
  const inPackage = Math.max(1, getDBColInt(row.synid))
  const bought = row.anum * inPackage
  const pieces = row.linkNo === inDraw && drawsGoods(type) ? row.owcnt * inPackage : bought
  const returned = row.ostatus === state.refundFailed ? 0 : row.refundNum
  const left = Math.min(pieces, Math.max(pieces, bought) - returned) - row.hxcnt
  const isExpired = ostatus === state.expired
  return {
    orderWOCnt: pieces,
    orderHaveWOCnt: row.hxcnt,
    orderNoWOCnt: isExpired || [state.done, state.refunded, state.cancelled].includes(ostatus) ? 0 : left,
    orderInvalidCnt: isExpired ? left : 0,
  }
}

const lineOf = ({ attributeOne: specs, lblname, photos, productPhotos, ...line }: OrderLineRow) => ({
  ...line,
  lblname,
  srcAttributeOne: specs,
  attributeOne: [specs, lblname].filter(Boolean).join('/'),
  productPhotos: firstPicture(photos || productPhotos),
  specidMID: `${line.detail_id}-${line.lbl_ids}`,
  gid: getDBColInt(line.lblNa),
})
type GWOrderDetailItem = ReturnType<typeof lineOf>

/** A line that is answered twice counts once. */
function linesOf(orderId: string, lines: OrderLineRow[]): GWOrderDetailItem[] {
  const own = lines.filter(line => line.orderId === orderId && line.number > 0).map(lineOf)
  const keyOf = ({ product_id, specidMID, lblNa, periods }: GWOrderDetailItem) => [product_id, specidMID, lblNa, periods].join()
  return [...new Map(own.map(line => [keyOf(line), line])).values()]
}

export type GWSubOrder = ReturnType<typeof subOrderOf> & { isTitle: boolean }
function subOrderOf(row: OrderQueryRow, { lines, draws }: Loaded, now: Date) {
  const type = getSourceType(row.spellType)
  const dtWOEnd = fetchableUntil(row)
  const ostatus = statusAt(now, row)
  const isPaidOut = row.isrdsm === 2 || [2, 3].includes(row.isrd)
  const amount = row.cmoney + row.redmoneysm + row.shoppingCoinMoney
  const detail = linesOf(row.orderId, lines)
  const won = dateOrNull(row.win_date) ?? getDBColDate(row.create_date)
  const prizes = foldPrizes({ ...row, won }, draws.list, now)
  return {
    ...row,
    spellType: type,
    isVirtual: isVirtual(type, row.productAttribute),
    ostatus,
    combo_num: Math.max(1, getDBColInt(row.synid)),
    gid: row.gid || (detail[0]?.gid ?? 0),
    ...countsOf(row, type, ostatus),
    dtWOEnd,
    dtWOEndStr: getDateTimeStr(dtWOEnd, '-', true),
    create_dateStr: getDateTimeStr(getDBColDate(row.create_date), '-', true),
    isOpenPrize: checkIsRealOpenPrize(
      type,
      row.linkNo,
      row.freeOrderCnt,
      row.pstatus,
      isPaidOut ? 2 : row.isrdsm,
      row.isbc,
      amount,
      row.hasPrizes || null,
    ),
    isCanWriteOff: getIsCanWriteOff(type, row.linkNo, row.pstatus),
    detail,
    ...prizes,
    isDrawAwaited: takesPart(row) && !draws.isUnknown && prizes.hasWaiting && ostatus !== state.refunded,
  }
}

const takesPart = ({ linkNo, freeOrderCnt, ostatus }: OrderQueryRow) =>
  linkNo === inDraw && freeOrderCnt <= 0 && ostatus !== state.cancelled
/** The draw comes with the purchase, but its result takes a moment and isn't there yet. */
export const isDrawPending = (order: GWSubOrder) =>
  takesPart(order) &&
  isDrawnAtOnce(order.spellType) &&
  [GWPeriodStatus.open, GWPeriodStatus.drawing].includes(order.pstatus) &&
  !order.isOpenPrize

/** The draw will say whether there is anything to fetch. */
const isUndecided = ({ linkNo, spellType, ostatus, isOpenPrize }: GWSubOrder) =>
  linkNo === inDraw && drawsGoods(spellType) && ostatus === state.paid && !isOpenPrize

/** Goods and prizes that were not fetched in time, the newest first. */
function expired(orders: GWSubOrder[]) {
  const late = orders.filter(({ ostatus }) => ostatus === state.expired)
  const entries = late.flatMap(({ dtWOEnd, dtWOEndStr, detail, orderInvalidCnt, sidDataList }) => {
    const goods = detail.map(({ productName }) => ({ productName, cnt: orderInvalidCnt }))
    const prizes = sidDataList.flatMap(({ spellGradeList }) => getCobinNumSpellGradeList(spellGradeList, 0))
    const won = prizes.filter(({ gradeType }) => gradeType === GWPrizeKind.goods).map(({ productName, cnt }) => ({ productName, cnt }))
    return [...goods, ...won].map(item => ({ ...item, date: dtWOEndStr, dtInvalid: dtWOEnd! }))
  })
  return entries.sort((one, other) => other.dtInvalid.getTime() - one.dtInvalid.getTime())
}

// ---- The payment as a whole ----

/** The state that all orders share. Of different ones a partial refund counts first, then a cancelled order; all others count as paid. */
export function stateOf(orders: Pick<GWSubOrder, 'ostatus' | 'way'>[]): number {
  const all = (wanted: number) => orders.every(({ ostatus }) => ostatus === wanted)
  const any = (wanted: number) => orders.some(({ ostatus }) => ostatus === wanted)
  if (all(state.expired)) return state.expired
  if (any(state.partlyRefunded)) return state.partlyRefunded
  for (const common of [state.shipped, state.refundFailed, state.refunded, state.done]) if (all(common)) return common
  if (all(state.underWay) && orders.every(({ way }) => way === Way.brought)) return state.underWay
  return any(state.cancelled) ? state.cancelled : state.paid
}

const tableOf = ({ table_num, way }: OrderQueryRow) => (isTable(table_num) && way !== Way.brought ? getFullTableNo(table_num) : '')

function amountsOf(orders: GWSubOrder[]) {
  const [first] = orders
  const withFees = (amount: number) => getOrderAmount(amount, first.way, first.bgfee, first.exfee, first.fgfee, store.sidebar.limitQPDecCnt)
  const saved = (name: 'couponAmount' | 'memberDiscountAmount') => orders.map(order => order[name]).find(amount => amount > 0)

  const orderAllAmount = withFees(sumOf(orders, ({ amount }) => amount))
  const realPayAmount = sumOf(orders, order => order.payamount + order.coinsAmount + order.otamount)
  // What was cancelled before anybody had paid was not cheaper for that.
  const isUnpaid = realPayAmount === 0 && orders.every(({ ostatus }) => ostatus === state.cancelled)
  const couponAmount = saved('couponAmount') ?? (isUnpaid ? 0 : money(orderAllAmount - realPayAmount))
  // Older orders don't say what a member would have paid.
  const orderDAmount = first.damount > 0 ? withFees(first.damount) : orderAllAmount
  const pay = first.pay.split(',').filter(Boolean).map(Number)
  const isMemberPrice = pay.includes(56) || first.freeOrderCnt > 0
  const ways = getOrderPayList(
    first.paymodecode,
    first.oug_trade_no,
    sumOf(orders, ({ payamount }) => payamount),
    couponAmount,
    sumOf(orders, ({ coinsAmount }) => coinsAmount),
    sumOf(orders, ({ otamount }) => otamount),
  )
  return {
    orderAllAmount,
    realPayAmount,
    couponAmount,
    orderDAmount,
    couponMbrAmount: saved('memberDiscountAmount') ?? money(orderAllAmount - orderDAmount),
    couponMbrDiscount: orders.at(-1)!.memberDiscountRate,
    haveSaveDiscount: isMemberPrice && saved('memberDiscountAmount') !== undefined,
    pay,
    payOrderType: getOrderPayDescribe(ways) || getCashOrderPayDescribe(pay),
    realPayAmountStr: getOrderPayAmountDescribe(ways),
    curPayModeCnt: ways.length,
    refundAmount: sumOf(orders, ({ refundAmount }) => refundAmount),
  }
}

/** The last day on which what is left can be fetched, if there is one. */
function lastDayOf(orders: GWSubOrder[]): string {
  const left = orders.filter(({ orderNoWOCnt }) => orderNoWOCnt > 0)
  const ends = (left.length ? left : orders).map(({ dtWOEnd }) => dtWOEnd)
  return ends.includes(undefined) ? '' : getDateTimeStr(new Date(Math.max(...ends.map(Number))), '-', true)
}

/** When the order is to be ready or delivered. The buyer can have chosen a time. */
function timesOf(first: GWSubOrder, orderType: number) {
  const at = (time: string) => getDateTimeStr3(dateOrNull(time), '-', 104)
  const booked = first.deliveryflag === Pickup.reserved ? first.deliverytime : ''
  // Parcels have this order type, too, but are not ready at once.
  const isAtOnce = orderType === OrderType.reserved && first.deliveryflag === Pickup.now && first.wxtype === WriteOffType.atShop
  return { tawSendTimeStr: at(first.expectedArriveTime), deliverytimeStr: booked || (isAtOnce ? first.create_dateStr : '') }
}

export type GWPayOrderData = NonNullable<ReturnType<typeof foldOrder>>

/** What its buyer sees of a payment. Orders that are not paid are left out; without a paid one there is nothing to see. */
export function foldOrder(loaded: Loaded, viewerId: number, now = new Date()) {
  const rows = loaded.rows.filter(({ ostatus }) => ostatus !== state.unpaid)
  if (!rows.length) return undefined
  const batchOf = ({ odtype, way, create_date }: OrderQueryRow) => [odtype, way, create_date].join()
  const orderList: GWSubOrder[] = rows.map((row, at) => ({
    ...subOrderOf(row, loaded, now),
    isTitle: at === 0 || batchOf(row) !== batchOf(rows[at - 1]),
  }))
  const [first] = orderList
  const ofDraws = orderList.filter(({ linkNo }) => linkNo === inDraw)
  const toFetch = orderList.filter(order => !order.isVirtual)
  const prizes = prizesOf(orderList)

  const orderNoWOCnt = sumOf(toFetch, order => order.orderNoWOCnt)
  const orderHaveWOCnt = sumOf(toFetch, order => order.orderHaveWOCnt)
  const { remainAwardCount, usedAwardCount } = loaded.draws
  const amounts = amountsOf(orderList)
  const isNothingLeft = orderNoWOCnt + remainAwardCount <= 0 && !toFetch.some(isUndecided)
  const uncancelled = orderList.filter(({ ostatus }) => ostatus !== state.cancelled)
  const isCancelled = !uncancelled.length
  // Once all is over, it is told how those orders have ended that were not cancelled. Where a rider brings them, a cancelled one still is for
  // the shop to see to.
  const common = stateOf(isNothingLeft && !isCancelled && first.way !== Way.brought ? uncancelled : orderList)
  /** The state where the orders differ, or where none says that all was handed over. */
  function ended() {
    if (!isNothingLeft) return state.paid
    if (orderHaveWOCnt + usedAwardCount > 0 || toFetch.some(({ ostatus }) => ostatus === state.done)) return state.done
    if (toFetch.some(({ ostatus }) => ostatus === state.expired)) return state.expired
    return amounts.refundAmount > 0 ? state.refunded : state.paid
  }
  const orderStatus = common === state.paid ? ended() : common
  const orderType = getGMOrderType(first.odtype, first.way, 0, isTable(first.table_num) ? first.table_num : '')

  return {
    payNo: first.payNo,
    NumPayNo: getGroupNum(first.payNo.replace(/\D/g, '')),
    companyId: first.companyId,
    companyName: first.companyName,
    userId: orderList.some(({ userId }) => userId === viewerId) ? viewerId : first.userId,
    contact: orderList.at(-1)!.contact,
    mobile: orderList.at(-1)!.mobile,

    mark: Number(orderList.some(({ mark }) => mark === 1)),
    wxtype: orderList.some(({ wxtype }) => wxtype === WriteOffType.atShop) ? WriteOffType.atShop : WriteOffType.sent,
    wrQRCodeTag: first.wrQRCodeTag,
    way: first.way,
    odtype: first.odtype,
    orderType,
    deliveryflag: first.deliveryflag,
    deliveryId: first.deliveryId,
    linkman: first.linkman,
    tele: first.tele,
    addr: first.addr,
    delivery_status: AppCommon.getTAWStatDefault(first.way, orderStatus, first.deliveryStatus),
    ...timesOf(first, orderType),
    table_num: tableOf(orderList.find(({ table_num }) => isTable(table_num)) ?? first),
    few: first.few,
    bgfee: first.bgfee,
    exfee: first.exfee,
    fgfee: first.fgfee,
    create_dateStr: first.create_dateStr,
    createDate: getDBColDate(first.create_date),
    update_date: getDBColDate(orderList.at(-1)!.update_date),

    ...amounts,
    freeOrderAmount: first.freeOrderAmount,
    freeOrderCnt: first.freeOrderCnt,
    usedCoupon: Number(Boolean(first.couponids)),
    isRefundFail: rows.some(({ ostatus }) => ostatus === state.refundFailed),

    orderStatus,
    /** All of it. One cancelled order gives a payment its state, and the others can still be fetched. */
    isCancelled,
    /** Neither the buyer nor the shop has anything left to do. */
    isOver:
      isCancelled ||
      [state.done, state.expired, state.refunded].includes(orderStatus) ||
      ([state.partlyRefunded, state.cancelled].includes(orderStatus) && isNothingLeft),
    orderAllBuyCnt: sumOf(orderList, ({ anum }) => anum),
    orderNoWOCnt,
    orderHaveWOCnt,
    remainAwardCount,
    usedAwardCount,
    woQRCodeImgUrl: getSysImgUrl(findLast(orderList, ({ synimage }) => synimage)?.synimage),
    dtWOEndStr: lastDayOf(orderList),
    isCanWriteOff: orderList.some(order => order.isCanWriteOff) || prizes.prizeData.prizePacketList.length > 0,
    giftList: loaded.lines.find(({ gifts }) => gifts.length)?.gifts ?? ([] as FreeGift[]),
    invalidList: expired(orderList),

    isOpenPrize: orderList.some(({ isOpenPrize }) => isOpenPrize),
    isDrawAwaited: orderList.some(order => order.isDrawAwaited),
    /** The draw waits for more buyers, so inviting friends speeds it up. */
    waitsForFriends: orderList.some(order => order.isDrawAwaited && !isDrawnAtOnce(order.spellType)),
    /** A part of the order is drawn once its period is full. */
    isFullGWPrize: ofDraws.some(order => takesPart(order) && !isDrawnAtOnce(order.spellType)),
    ...prizes,
    refreshCnt: prizes.refreshCnt + Number(Boolean(loaded.draws.isUnknown) && ofDraws.length > 0),
    orderList,
  }
}
