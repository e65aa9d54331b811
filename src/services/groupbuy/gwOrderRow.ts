import { day, getDateTimeStr3, getDBColDate } from '@/core/dates'
import { getDBColInt, getDBColStr, getSourceType, idOf } from '@/core/values'
import { filled, goodsOrMoney, groupPrice } from './gwTerms'
import { dateOrNull, fields, firstPicture, headPicture, type ListBody, money, type RawRow, remarks, rowsOf } from '../rows'
import { kindOfPrize } from './drawState'
import { GWPrizeKind, hasBigPrize, isDrawStarted, isForAll, isInstant, OrderStatus, Way, WriteOffType } from '../terms'

/** A buyer's order in a period of a group buy. */
export type GWOrderRow = ReturnType<typeof orderOf>

const texts = [
  'orderId',
  'payNo',
  'contact',
  'mobile',
  'couponid',
  'sn',
  'win_no',
  'product_id',
  'productName',
  'table_num',
  'pay',
  'oug_trade_no',
  'sellerRemarks',
] as const

const wholes = [
  'gid',
  'userId',
  'companyId',
  'linkNo',
  'wxtype',
  'way',
  'anum',
  'owcnt',
  'isrd',
  'isbc', // 1: the big prize.
  'write_off_day',
  'flag',
  'hxstatus',
  'printed',
  'checked', // 1: the buyer has seen what the draw brought.
  'win',
  'receiveUser', // 1: a new user's price.
  'red_set',
  'earnestMark', // 1: a deposit was paid.
  'mbfg',
  'mbId',
  'zpall', // The gifts, and how many of them were handed out.
  'zpcnt',
  'periods',
  'periods_switch',
  'pstatus',
  'cnt',
  'wincnt',
] as const

const amounts = [
  'amount',
  'payamount',
  'otamount',
  'coinsAmount',
  'price',
  'oprice',
  'retmoney',
  'redmoney',
  'redmoneysm',
  'fmoney',
  'couponMoney',
  'secend_couponMoney',
  'big_red_money',
  'small_red_money',
  'shoppingCoinMoney', // Coins that it has won, where the server tells them apart.
] as const

const factsOf = (row: RawRow) => ({
  ...fields(row, texts, getDBColStr),
  ...fields(row, wholes, getDBColInt),
  ...fields(row, amounts, money),
  type: getDBColInt(row.type) || getDBColInt(row.spellType),
  bigRedNum: getDBColInt(row.lotteryNum),
})
type Facts = ReturnType<typeof factsOf>

function orderOf(row: RawRow) {
  const facts = factsOf(row)
  const { type, cnt, pstatus, wxtype, redmoney, redmoneysm, earnestMark } = facts
  // A period can be drawn before it is full: then it was as large as it got.
  const totalNum = isDrawStarted(pstatus) ? cnt : getDBColInt(row.totalNum)
  const write_off_type = getDBColInt(row.write_off_type) || wxtype
  const spellGroupPrice = groupPrice(row, type)
  const oSpellprice = money(row.oSpellprice)
  const bigMoney = money(row.cmoney)
  const endDate = getDBColDate(row.endDate)
  const win_date = dateOrNull(row.win_date)
  const create_date = dateOrNull(row.create_date)
  const allCouponMoney = hasBigPrize(type)
    ? money(facts.big_red_money + money(row.big_red_money_b))
    : money(facts.couponMoney + facts.secend_couponMoney)

  return {
    ...facts,
    oid: idOf(row.id),
    spOid: idOf(row.oid),
    sid: getDBColInt(row.periodsid),
    pid: 0,
    spellType: getSourceType(getDBColInt(row.spellType)),
    combo_num: Math.max(0, getDBColInt(row.combo_num)) || getDBColInt(row.synid),
    attributeOne: [row.attributeOne, row.lblname].map(getDBColStr).filter(Boolean).join('/'),
    headerImg: headPicture(row.headerImg),
    photo: firstPicture(row.photos),
    write_off_type,
    ...windowsOf(row, facts, type, create_date, win_date),

    totalNum,
    isFull: cnt >= totalNum,
    leavecnt: totalNum - cnt,
    percentage: filled(cnt, totalNum),
    endDate,
    endDateStr: getDateTimeStr3(endDate, '-', 102),
    win_date,
    win_dateStr: getDateTimeStr3(win_date, '-', 102),
    create_date,
    create_dateStr: getDateTimeStr3(create_date, '-', 102),

    spellGroupPrice,
    oSpellprice: oSpellprice > 0 && earnestMark !== 1 ? oSpellprice : spellGroupPrice,
    cmoney: money(bigMoney + money(row.cmoneysm)),
    orderRedAmount: money(redmoneysm + bigMoney),
    allRedCouponMoney: money(redmoney + redmoneysm),
    /** What it has won is no money: the amounts above are shopping coins. */
    isInCoins: kindOfPrize({ spellType: type, ...fields(row, ['mark', 'prizeType', 'winMark'], getDBColInt) }) === GWPrizeKind.coins,
    allCouponMoney,
    listAlertStr: remarks(
      ...(slogans[type] ?? goods)({ ...facts, totalNum, write_off_type, allCouponMoney, successNum: getDBColInt(row.successNum) }),
    ),
  }
}

export const dowithCommonGetGWOrderList = (body: ListBody | null) => rowsOf(body).map(orderOf)

// ---- Until when the order and its gifts can be used ----

function windowsOf(row: RawRow, { way, zpall, zpcnt }: Facts, type: number, bought: Date | null, won: Date | null) {
  const days = getDBColInt(row.write_off_day)
  // Of instant draws the lists tell for themselves whether it is too late.
  const start = isInstant(type) ? null : isForAll(type) ? bought : won
  const isLimited = days > 0 && way !== Way.brought && start !== null
  const isPast = (length: number) => isLimited && Date.now() > start.getTime() + length * day

  const ostatus = getDBColInt(row.ostatus)
  const giftDays = getDBColInt(row.hx_day)
  return {
    /** -1: it was not used in time. */
    ostatus: isPast(days) && ![OrderStatus.done, OrderStatus.refunded].includes(ostatus) ? OrderStatus.expired : ostatus,
    /** 1 all gifts are handed out, 0 not yet, -1 too late. */
    zpStatus: zpcnt >= zpall ? 1 : giftDays > 0 && isPast(giftDays) ? -1 : 0,
  }
}

// ---- The offer in a few words ----

type Offer = Facts & { totalNum: number; successNum: number; write_off_type: number; allCouponMoney: number }
type Slogan = (order: Offer) => (string | false)[]

const bigPrize = (drawn: string, { bigRedNum, allCouponMoney }: Offer) => [
  allCouponMoney > 0 && bigRedNum > 0 && `${drawn},人人有奖,大奖${allCouponMoney}元`,
]
const fullGroup: Slogan = order => bigPrize(`满${order.totalNum}人开奖`, order)
const instant: Slogan = order => bigPrize('即时开奖', order)
const freeMeal: Slogan = ({ totalNum, bigRedNum, receiveUser, write_off_type }) => [
  receiveUser === 1 && '新人特价',
  bigRedNum > 0 &&
    (write_off_type === WriteOffType.atShop ? `满${totalNum}人送抽奖, 大奖霸王餐` : `满${totalNum}人抽${bigRedNum}中大奖,退购物费`),
]
const specialPrice: Slogan = ({ totalNum, successNum }) => [successNum > 0 && `满${totalNum}人抽${successNum}中商品,未中退费发红包`]
const goods: Slogan = ({ totalNum, successNum, allCouponMoney }) => goodsOrMoney(totalNum, successNum, allCouponMoney)

const slogans: Record<number, Slogan> = {
  4: freeMeal,
  6: freeMeal,
  8: specialPrice,
  9: specialPrice,
  12: fullGroup,
  13: fullGroup,
  14: instant,
  15: instant,
}
