import { getDBColDate } from '@/core/dates'
import { accAdd, accSub, sumOf } from '@/core/money'
import { numToChinese } from '@/core/numerals'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr, getLimitZeroDecimal, getNumListByStr, getSourceType } from '@/core/values'
import { merged } from '../groupbuy/wonPrizes'
import { getGMOrderType } from '../order/orderType'
import { defaultPicture, fields, headPicture, listOf, money, pathsOf, type RawRow } from '../rows'
import { GWPrizeKind, isWithoutDraw, OrderStatus, OrderType, WinType } from '../terms'

/** What becomes of goods and prizes. */
const redeem = { pending: 1, done: 2, late: 3 } as const

const recordOf = (value: unknown) => (value && typeof value === 'object' ? (value as RawRow) : {})
const listsOf = (info: unknown) => ['tobeWrittenOff', 'redeemed', 'expired'].flatMap(name => listOf(recordOf(info)[name]))
const pictureOf = (path: string | undefined) => getSysImgUrl(path) || defaultPicture()

const datesOf = (row: RawRow) => ({
  lastHxDateStr: getDBColStr(row.hxDate),
  lastHxDate: getDBColDate(row.hxDate),
  expiryDateStr: getDBColStr(row.expiryDate),
  expiryDate: getDBColDate(row.expiryDate),
})
/** In a list of what the shop has handed over or not: chosen for it, and headed by its date. */
const marks = { isSel: true, isShowRowDate: false }

/** How much of a row is in which state, by the state that the row is in. */
const countsOf = (state: number, count: number) => ({
  noHXCnt: state === redeem.pending ? count : 0,
  hxCnt: state === redeem.done ? count : 0,
  inValidCnt: state === redeem.late ? count : 0,
})

// ---- Goods ----

/** One thing that was bought, or the part of it that is in one state. */
export type SellerGoods = ReturnType<typeof goodsOf>
function goodsOf(row: RawRow) {
  const spellType = getSourceType(getDBColInt(row.spellType))
  // Only packages are handed over piece by piece.
  const synid = isWithoutDraw(spellType) ? Math.max(1, getDBColInt(row.synid)) : 1
  const goodsNum = getDBColInt(row.goodsNum)
  const prizes = fields(row, ['redmoney', 'redmoneysm', 'shoppingCoinMoney', 'shoppingCoinMoneySm'], money)
  const redeemStatus = getDBColInt(row.redeemStatus)
  const counts = countsOf(redeemStatus, getDBColInt(row.num))
  return {
    ...fields(row, ['orderId', 'periods', 'productId', 'name', 'goodsCode', 'attributeOne', 'prizeRecordStr'], getDBColStr),
    ...fields(row, ['way', 'status'], getDBColInt),
    ...datesOf(row),
    createDateStr: getDBColStr(row.createDate),
    createDate: getDBColDate(row.createDate),
    goodsImg: pictureOf(pathsOf(row.goodsImg)[0]),
    spellType,
    // For the tag of its group buy.
    ...fields(row, ['wxtype', 'receiveUser', 'totalNum'], getDBColInt),
    synid,
    goodsNum,
    price: money(row.price),
    ...prizes,
    redPacketAmount: money(accAdd(prizes.redmoney, prizes.redmoneysm)),
    gwCoinAmount: money(accAdd(prizes.shoppingCoinMoney, prizes.shoppingCoinMoneySm)),
    periodsCnt: getDBColInt(row.periodsNum),
    ...marks,
    isShowPayLateTitle: false,
    redeemStatus,
    allCnt: goodsNum * synid,
    ...counts,
    /** How much of it the merchant hands over now. */
    woRealCnt: counts.noHXCnt,
    refundCnt: 0,
  }
}

const lineOf = ({ orderId, productId, attributeOne }: SellerGoods) => [orderId, productId, attributeOne]

type Count = 'allCnt' | 'noHXCnt' | 'hxCnt' | 'inValidCnt' | 'cnt' | 'refundCnt'
const added = <Name extends Count>(names: readonly Name[], one: Record<Name, number>, other: Record<Name, number>) =>
  Object.fromEntries(names.map(name => [name, one[name] + other[name]])) as Record<Name, number>
/** What is still to be handed over is proposed as a whole. */
const proposed = <Row extends { noHXCnt: number }>(row: Row) => ({ ...row, woRealCnt: row.noHXCnt })

type StateCount = 'noHXCnt' | 'hxCnt' | 'inValidCnt'
const mergedGoods = (rows: SellerGoods[], keyOf: (row: SellerGoods) => unknown[], ...names: StateCount[]) =>
  merged(rows, keyOf, (one, other) => added(names, one, other)).map(proposed)

function foldGoods(info: unknown, refunds: SellerGoods[], orderStatus: number) {
  const isSameLine = (row: SellerGoods) => (other: SellerGoods) => lineOf(other).join('\n') === lineOf(row).join('\n')
  const backOf = (row: SellerGoods) =>
    orderStatus === OrderStatus.refundFailed ? 0 : sumOf(refunds.filter(isSameLine(row)), ({ goodsNum }) => goodsNum)
  const rows = listsOf(info).map(goodsOf)
  const listed = [redeem.pending, redeem.done, redeem.late]
    .flatMap(state => rows.filter(row => row.redeemStatus === state && row.noHXCnt + row.hxCnt + row.inValidCnt > 0))
    // A line can be in several states: what was paid back of it is told by the first.
    .map((row, at, all) => ({ ...row, refundCnt: all.findIndex(isSameLine(row)) === at ? backOf(row) : 0 }))
  const [pending, done, late] = [redeem.pending, redeem.done, redeem.late].map(state => listed.filter(row => row.redeemStatus === state))
  return {
    rows,
    goods: mergedGoods(listed, lineOf, 'noHXCnt', 'hxCnt', 'inValidCnt'),
    goodsNoHX: mergedGoods(pending, lineOf, 'noHXCnt'),
    goodsHX: mergedGoods(done, row => [...lineOf(row), row.lastHxDateStr], 'hxCnt'),
    goodsInvalid: mergedGoods(late, lineOf, 'inValidCnt'),
  }
}

// ---- Prizes that are fetched in the shop: the grades of a draw, and others ----

export type SellerPrize = ReturnType<typeof prizeOf>
function prizeOf(row: RawRow) {
  const [redeemStatus, prizeCount, redeemCount] = [row.redeemStatus, row.prizeCount, row.redeemCount].map(getDBColInt)
  const whole = fields(row, ['winType', 'spellGradeId', 'spellPrizeRecordId', 'bigType', 'type', 'gradeType', 'gradeValue'], getDBColInt)
  // Those that were handed over are counted as such; of the others the whole prize is meant when no count stands there.
  const counts = countsOf(redeemStatus, redeemStatus === redeem.done ? redeemCount : redeemCount || prizeCount)
  return {
    ...whole,
    ...fields(row, ['orderId', 'productName', 'goodsCode', 'spellGradeRecordId'], getDBColStr),
    ...datesOf(row),
    gradeStrValue: numToChinese(whole.gradeValue),
    productPhotos: pictureOf(getDBColStr(row.productPhotos)),
    /** The records that stand for it, each for one piece. */
    noHXPrizeRIDList:
      whole.winType === WinType.grade
        ? getNumListByStr(getDBColStr(row.spellGradeRecordId), ',').filter(Number.isFinite)
        : [whole.spellPrizeRecordId],
    ...marks,
    redeemStatus,
    allCnt: prizeCount,
    redeemCount,
    ...counts,
    woRealCnt: counts.noHXCnt,
  }
}

const likenessOf = ({ winType, type, bigType, productName, productPhotos }: SellerPrize) => [
  winType,
  type,
  bigType,
  productName,
  productPhotos,
]
const prizeKey = (row: SellerPrize) => [
  row.orderId,
  ...(row.winType === WinType.grade ? [WinType.grade, row.spellGradeId] : likenessOf(row)),
]
const mergedPrizes = (rows: SellerPrize[], keyOf: (row: SellerPrize) => unknown[], ...names: StateCount[]) =>
  merged(rows, keyOf, (one, other) => ({
    ...added(['allCnt', ...names], one, other),
    noHXPrizeRIDList: [...new Set([...one.noHXPrizeRIDList, ...other.noHXPrizeRIDList])],
  })).map(proposed)

function foldPrizes(info: unknown) {
  const rows = listsOf(info).map(prizeOf)
  const [pending, done, late] = [redeem.pending, redeem.done, redeem.late].map(state => rows.filter(row => row.redeemStatus === state))
  return {
    rows,
    prizes: mergedPrizes(rows, prizeKey, 'noHXCnt', 'hxCnt', 'inValidCnt'),
    prizesNoHX: mergedPrizes(pending, prizeKey, 'noHXCnt'),
    prizesHX: mergedPrizes(done, row => [...prizeKey(row), row.lastHxDateStr], 'hxCnt'),
    prizesInvalid: mergedPrizes(late, prizeKey, 'inValidCnt'),
  }
}

/** What was won in words: each kind with its number, whoever's order it is in and however far it was handed over. */
function wonOf(rows: SellerPrize[]) {
  const counted = (winType: number, keyOf: (row: SellerPrize) => unknown[]) =>
    merged(
      rows
        .filter(row => row.winType === winType)
        .map(row => ({ ...row, cnt: row.allCnt, gradeHXstat: Number(row.redeemCount >= row.allCnt) })),
      keyOf,
      (one, other) => ({ cnt: one.cnt + other.cnt }),
    )
  const spellGradeList = counted(WinType.grade, row => [row.spellGradeId]).map(
    ({ spellGradeId, orderId, gradeValue, gradeStrValue, gradeType, cnt, productName, productPhotos, gradeHXstat }) => ({
      spellGradeId,
      orderId,
      gradeValue,
      gradeStrValue,
      gradeType,
      gradeRedPacket: 0,
      cnt,
      productName,
      productPhotos,
      gradeHXstat,
    }),
  )
  const prizeRealList = counted(WinType.prize, likenessOf).map(
    ({ spellPrizeRecordId, orderId, winType, type, bigType, gradeValue, cnt, productName, productPhotos, gradeHXstat }) => ({
      spellPrizeRecordId,
      orderId,
      winType,
      type,
      bigType,
      gradeValue,
      gradeStrValue: '',
      cnt,
      productName,
      productPhotos,
      gradeHXstat,
    }),
  )
  return { spellGradeList, prizeRealList }
}

// ---- What comes free with the goods ----

export type SellerGift = ReturnType<typeof giftOf>
function giftOf(row: RawRow) {
  const [allCnt, hxCnt, refundCnt] = [row.giftNum, row.verNum, row.refundNum].map(getDBColInt)
  const noHXCnt = Math.max(0, allCnt - hxCnt - refundCnt)
  return {
    ...fields(row, ['id', 'activityId'], getDBColInt),
    ...fields(row, ['giftProductId', 'orderId'], getDBColStr),
    giftName: getDBColStr(row.giftDisplayName) || getDBColStr(row.giftName),
    giftImg: pictureOf(pathsOf(row.giftImage)[0]),
    price: money(row.giftPrice),
    allCnt,
    noHXCnt,
    woRealCnt: noHXCnt,
    hxCnt,
    refundCnt,
    /** How many its list is about. */
    cnt: allCnt,
    isSel: true,
  }
}

/** Anything in an order. In a list of what waits `isSel` and `woRealCnt` are the merchant's choice. */
export type SellerLine = SellerGoods | SellerPrize | SellerGift

function foldGifts(info: unknown) {
  const rows = listOf(recordOf(info).pendingWriteOffList).map(giftOf)
  const counting = (name: 'noHXCnt' | 'hxCnt' | 'refundCnt') => rows.filter(row => row[name] > 0).map(row => ({ ...row, cnt: row[name] }))
  return {
    rows,
    goodsFreeGift: {
      list: rows.filter(({ allCnt, refundCnt }) => refundCnt < allCnt),
      noHXList: counting('noHXCnt'),
      hxList: counting('hxCnt'),
      refundList: counting('refundCnt'),
    },
  }
}

/** For a list that only shows them: gifts of the same kind count together. */
export const mergeOrderGiftList = (gifts: readonly SellerGift[]) =>
  merged(
    gifts,
    ({ activityId, giftName, giftProductId }) => [activityId, giftName, giftProductId],
    (one, other) => ({
      orderId: [one.orderId, other.orderId].filter(Boolean).join(),
      ...added(['allCnt', 'noHXCnt', 'hxCnt', 'cnt', 'refundCnt'], one, other),
    }),
  ).map(proposed)

// ---- The payment as a whole ----

const later = (...dates: Date[]) => new Date(Math.max(...dates.map(Number)))
const timesOf = (dates: Date[]) => new Set(dates.map(Number)).size

/** When parts of it were handed over and ran out: the last time, and how many times there were. */
function momentsOf(rows: (SellerGoods | SellerPrize)[], created: Date) {
  const handed = rows.filter(({ redeemStatus }) => redeemStatus === redeem.done).map(({ lastHxDate }) => lastHxDate)
  const late = rows.filter(({ redeemStatus }) => redeemStatus === redeem.late).map(({ expiryDate }) => expiryDate)
  return { hxDate: later(created, ...handed), hxTimes: timesOf(handed), expiry: later(created, ...late), expiryTimes: timesOf(late) }
}

/** Newest first. Where there were several times, each has its heading. */
function dated<Row extends SellerGoods | SellerPrize>(rows: Row[], name: 'lastHxDate' | 'expiryDate', times: number): Row[] {
  const newestFirst = [...rows].sort((one, other) => Number(other[name]) - Number(one[name]))
  return newestFirst.map((row, at) => ({ ...row, isShowRowDate: times > 1 && Number(row[name]) !== Number(newestFirst[at - 1]?.[name]) }))
}

/** The bill of a table grows by rounds, each with its heading. */
function inRounds(goods: SellerGoods[]): SellerGoods[] {
  const oldestFirst = [...goods].sort((one, other) => Number(one.createDate) - Number(other.createDate))
  return oldestFirst.map((row, at) => ({ ...row, isShowPayLateTitle: Number(row.createDate) !== Number(oldestFirst[at - 1]?.createDate) }))
}

interface Counts {
  allCnt: number
  noHXCnt: number
  hxCnt: number
  inValidCnt: number
}
function stateOf(sent: number, { allCnt, noHXCnt, hxCnt, inValidCnt }: Counts): number {
  const { unpaid, paid, done, cancelled, refunded, refundFailed, partlyRefunded, expired } = OrderStatus
  if ([refunded, partlyRefunded, refundFailed, unpaid, cancelled].some(state => state === sent)) return sent
  if (noHXCnt > 0) return paid
  if (hxCnt > 0) return done
  if (inValidCnt > 0 && inValidCnt >= allCnt) return expired
  return sent === paid && allCnt <= 0 ? done : sent
}

function amountsOf(order: RawRow) {
  const paid = {
    ...fields(order, ['amount', 'payamount', 'redMoney', 'redmoneysm', 'refundAmount', 'bgfee', 'exfee'], money),
    ...fields(order, ['freeOrderAmount', 'memberDiscountAmount'], money),
  }
  const [gwbMoney, gwbMoneysm, coupon] = [order.shoppingCoinMoney, order.shoppingCoinMoneySm, order.couponidMoney].map(money)
  const couponAmount = coupon > 0 ? coupon : money(order.preferential)
  const saved = money(accAdd(paid.memberDiscountAmount, couponAmount))
  return {
    ...paid,
    gwbMoney,
    gwbMoneysm,
    couponAmount,
    /** In tenths, as it is said: 9.5折. */
    memberDiscountRate: getLimitZeroDecimal(money(order.memberDiscountRate) / 10, 1),
    orderAllPCRedAmount: money(order.totalBigRedmoney),
    allRedPacketAmount: money(accAdd(paid.redMoney, paid.redmoneysm)),
    allGWBAmount: money(accAdd(gwbMoney, gwbMoneysm)),
    orderAllAmount: sumOf([paid.amount, paid.bgfee, paid.exfee]),
    allDiscountAmount: saved > 0 ? saved : money(accSub(paid.amount, paid.payamount)),
  }
}

function factsOf(order: RawRow) {
  const tableNum = getDBColStr(order.tableNum)
  return {
    ...fields(order, ['payNo', 'contact', 'mobile', 'pay', 'levelName', 'deliverytime', 'sellerRemarks'], getDBColStr),
    ...fields(order, ['companyId', 'userId', 'anum', 'freeOrderCnt'], getDBColInt),
    ...fields(order, ['deliveryflag', 'few', 'way', 'wxtype', 'odtype', 'payType', 'periodsSwitch'], getDBColInt),
    headerImg: headPicture(order.headerImg),
    tableNum: tableNum === store.sidebar.curSelTabNo ? '' : tableNum,
    createDateStr: getDBColStr(order.createDate),
    createDate: getDBColDate(order.createDate),
    refundTimeStr: getDBColStr(order.refundTime),
    refundTime: getDBColDate(order.refundTime),
    /** Who took it at the till. */
    posOperator: getDBColStr(order.createBy),
    posAccount: getDBColStr(order.mobile),
  }
}

/** To whom it is brought, and how far it is. Only the delivery service knows. */
const nobody = { deliveryStatus: 0, receiver: '', receiverPhone: '', receiverAddr: '' }

/** A payment as its shop sees it: what is to be handed over, what was, and what nobody came for in time. */
export type SellerOrderDetail = ReturnType<typeof sellerOrderOf>
export type SellerOrder = SellerOrderDetail['payOrderData']
export function sellerOrderOf(order: RawRow) {
  const facts = factsOf(order)
  const sent = getDBColInt(order.orderStatus)
  const refundInfoList = listOf(order.refundInfoList).map(goodsOf)
  const { rows: goodsRows, ...goodsLists } = foldGoods(order.goodsInfo, refundInfoList, sent)
  const { rows: prizeRows, ...prizeLists } = foldPrizes(order.prizeInfo)
  const { rows: giftRows, goodsFreeGift } = foldGifts(order.giftInfo)

  const rows = [...goodsRows, ...prizeRows, ...giftRows.map(gift => ({ ...gift, inValidCnt: 0 }))]
  const counts = {
    allCnt: sumOf([...goodsLists.goods, ...prizeLists.prizes, ...giftRows], ({ allCnt }) => allCnt),
    noHXCnt: sumOf(rows, ({ noHXCnt }) => noHXCnt),
    hxCnt: sumOf(rows, ({ hxCnt }) => hxCnt),
    inValidCnt: sumOf(rows, ({ inValidCnt }) => inValidCnt),
  }
  const [ofGoods, ofPrizes] = [goodsRows, prizeRows].map(list => momentsOf(list, facts.createDate))
  const created = goodsRows.map(({ createDate }) => Number(createDate))
  const orderType = getGMOrderType(facts.odtype, facts.way, facts.payType, facts.tableNum)

  const lists = { ...goodsLists, ...prizeLists }
  if (orderType === OrderType.handOver) {
    if (lists.goods.length) lists.goodsNoHX = lists.goods.filter(({ noHXCnt }) => noHXCnt > 0)
    lists.goodsHX = dated(lists.goodsHX, 'lastHxDate', ofGoods.hxTimes)
    lists.prizesHX = dated(lists.prizesHX, 'lastHxDate', ofPrizes.hxTimes)
    lists.goodsInvalid = dated(lists.goodsInvalid, 'expiryDate', ofGoods.expiryTimes)
    lists.prizesInvalid = dated(lists.prizesInvalid, 'expiryDate', 0)
  }
  if (orderType === OrderType.tableBill) lists.goods = inRounds(lists.goods)

  const payOrderData = {
    ...facts,
    ...amountsOf(order),
    ...lists,
    prizesMulitiNoHX: lists.prizesNoHX.filter(({ winType }) => winType === WinType.grade),
    prizesRealNoHX: lists.prizesNoHX.filter(({ winType }) => winType === WinType.prize),
    refundInfoList,
    refundCnt: sumOf(refundInfoList, ({ goodsNum }) => goodsNum),
    ...counts,
    lastHxDate: later(ofGoods.hxDate, ofPrizes.hxDate),
    lastExpireDate: later(ofGoods.expiry, ofPrizes.expiry),
    lastGoodHXDate: ofGoods.hxDate,
    lastPrizeHXDate: ofPrizes.hxDate,
    goodHXTimes: ofGoods.hxTimes,
    goodEPTimes: ofGoods.expiryTimes,
    prizeHXTimes: ofPrizes.hxTimes,
    prizeEPTimes: ofPrizes.expiryTimes,
    startOrderDate: created.length ? new Date(Math.min(...created)) : undefined,
    endOrderDate: created.length ? new Date(Math.max(...created)) : undefined,
    /** Some of its prizes are things, which have to be named. */
    isMSGType: prizeRows.some(
      ({ winType, gradeType }) => winType === WinType.prize || (winType === WinType.grade && gradeType === GWPrizeKind.goods),
    ),
    orderStatus: stateOf(sent, counts),
    orderType,
    ...nobody,
  }
  return { payOrderData, ...wonOf(prizeRows), goodsVirtual: listOf(recordOf(order.goodsInfo).lotterys).map(goodsOf), goodsFreeGift }
}
