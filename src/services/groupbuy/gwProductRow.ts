/*
 * Turns the raw rows of a server answer into product rows that screens can use without parsing.
 * For each row, `productOf` first reads plain columns into facts by the lists of names below, then
 * derives prices, pictures, gifts, the state of the period, chances and slogans from those facts
 * or from the raw row. The group price and the main prize are worked out once and handed on, so
 * the slogan agrees with the fields. Nothing is carried from one row to the next. The clock is
 * read during conversion, so the tags of a period that depend on time don't change in a row that
 * is kept.
 */
import { getDateTimeStr3, getDBColDate } from '@/core/dates'
import { numToChinese } from '@/core/numerals'
import { getSysImgUrl } from '@/core/pictures'
import { getDBColInt, getDBColIntDecimal, getDBColStr, getNumListByStr, idOf } from '@/core/values'
import { filled, giftKinds, goodsOrMoney, groupPrice, percent } from './gwTerms'
import {
  dateOrNull,
  defaultPicture,
  fields,
  isPicture,
  type ListBody,
  money,
  pathsOf,
  type RawRow,
  remarks,
  rowsOf,
  switched,
} from '../rows'
import { GWPeriodStatus, GWPrizeKind, GWType, hasBigPrize, isAmount, unitOfPrizes, WriteOffType } from '../terms'

/** A product of a group buy with one of its periods. */
export type GWProductRow = ReturnType<typeof productOf>
/**
 * Merges an entry into the store's interface, for types alone; nothing of it runs.
 */
declare module '@/core/store/types' {
  interface KeptRecords {
    gwProduct: GWProductRow
  }
}

/**
 * `as const` keeps the names as literal types, from which `GWProductRow` gets its fields. Adding a
 * name to one of these lists adds a field to each row.
 */
const texts = [
  'productName',
  'introductory',
  'remark',
  'couponId',
  'bigProductId',
  'bigPrizeName',
  'bigPrizeImage',
  'smallProductId',
  'smallPrizeName',
  'smallPrizeImage',
  'gradeProductName',
] as const

/**
 * A missing column reads as 0, so 0 can't be told from "not sent".
 */
const wholes = [
  'gid',
  'companyId',
  'fid', // The user's mark as a favourite, 0 for none.
  'type',
  'sort',
  'recommend',
  'business',
  'model',
  'mold',
  'takeOut',
  'combo_num',
  'productAttribute',
  'productStatus',
  'sstatus',
  'gstatus',
  'promotionSwitch',
  'down_app_switch',
  'pay_max_num',
  'max_num',
  'write_off_type',
  'write_off_day',
  // The period
  'sid',
  'psid',
  'periods',
  'pstatus',
  'totalNum',
  'cnt',
  'wincnt',
  'mbfg', // 1: a commander has opened it, `mbId`.
  'mbId',
  // The prizes
  'mark', // 3: they are paid in shopping coins.
  'red_set',
  'virtualType', // 0: shopping coins, `actualAmount`, otherwise a coupon.
  'bigType', // A `Prize`. `smallType` too.
  'smallType',
  'lotteryNum',
  'successNum',
  'smallRedNum',
  'lottery_couponid_switch',
  'gradeNum',
  'gradeType',
  'gradeValue',
  'earnestMark', // 1: sold with a deposit.
] as const

/**
 * These are rounded to cents: 30.456 becomes 30.46. `spellprice`, `earnestMoney` and
 * `gradeRedPacket` aren't listed because each needs a rule of its own.
 */
const amounts = [
  'price',
  'profit',
  'regimental_profit',
  'actualAmount',
  'totalRedMoney',
  'totalShoppingCoin',
  'big_red_money',
  'big_red_money_b',
  'bigShoppingCoin',
  'small_red_money',
  'smallShoppingCoin',
  'couponMoney',
  'secend_couponMoney',
  'couponMoney_b',
  'secend_couponMoney_b',
  'modelMoney',
  'secend_modelMoney',
] as const

/**
 * Become 1 or 0, whether the server sends numbers or booleans.
 */
const switches = ['receiveUser', 'success_money_switch', 'success_couponid_switch', 'tiktok_index'] as const

/**
 * An id beyond the exact range of a number, such as 1790123456789012345, stays a text; as a number
 * its last digits would change. `gradeRedPacket` comes in hundredths: '500' becomes 5.
 */
const factsOf = (row: RawRow) => ({
  id: idOf(row.productId),
  pid: idOf(row.pid),
  ...fields(row, texts, getDBColStr),
  ...fields(row, wholes, getDBColInt),
  ...fields(row, amounts, money),
  ...fields(row, switches, switched),
  gradeRedPacket: getDBColIntDecimal(row.gradeRedPacket, 2),
})
type Facts = ReturnType<typeof factsOf>

function productOf(row: RawRow) {
  const facts = factsOf(row)
  const { type, price, totalNum, gradeType, gradeValue, write_off_type } = facts
  const spellGroupPrice = groupPrice(row, type)
  // Without the mark the deposit is 0 even if the row names one, and the rest to pay is then 0
  // too, not the full price. With it, a price of 100 and a deposit of 30 leave 70.
  const earnestMoney = facts.earnestMark === 1 ? money(row.earnestMoney) : 0
  const allCouponMoney = mainPrize(facts)
  const productTypeIdList = getNumListByStr(getDBColStr(row.productTypeId), ',')
  const winDate = dateOrNull(row.maxdate)
  const thawDays = getDBColInt(row.freeze_money_day)

  // The facts are spread first so that derived fields of the same name win: `tiktok_index` is
  // forced to 1 for one type, which a later spread of the facts would undo. The days until money
  // thaws are taken from the row just for use at the shop and if above 0; otherwise they are 14.
  return {
    ...facts,
    ...picturesOf(row),
    ...giftsOf(row),
    ...periodOf(facts, row.endDate),
    productTypeId: productTypeIdList[0] ?? 0,
    productTypeIdList,
    isDrinkProduct: facts.mold === 9,
    tiktok_index: type === GWType.coins ? 1 : facts.tiktok_index,
    freeze_money_day: write_off_type === WriteOffType.atShop && thawDays > 0 ? thawDays : 14,
    win_date: winDate,
    win_dateStr: getDateTimeStr3(winDate, '/', 101),

    spellGroupPrice,
    disparityPrice: money(price - spellGroupPrice),
    spellSmallRMGroupPrice: money(spellGroupPrice - facts.small_red_money),
    earnestMoney,
    remainPayMoney: earnestMoney && money(spellGroupPrice - earnestMoney),

    allCouponMoney,
    allCouponMoney_b: money(facts.couponMoney_b + facts.secend_couponMoney_b),
    allModelMoney: money(facts.modelMoney + facts.secend_modelMoney),
    bigRedNum: facts.lotteryNum,
    lostNum: totalNum - facts.successNum,
    gradeCnValue: type === GWType.grades ? numToChinese(gradeValue) : '',
    gradeProductPhotos: gradeType === GWPrizeKind.goods ? getSysImgUrl(getDBColStr(row.gradeProductPhotos)) : '',
    ...chancesOf(facts),
    ...offerOf(facts, spellGroupPrice, allCouponMoney, getDBColInt(row.free)),
  }
}

/**
 * `map` also passes an index, so a second parameter on `productOf` would receive it. A failed
 * answer or one without data gives an empty list.
 */
export const dowithCommonGetGWProductList = (body: ListBody | null) => rowsOf(body).map(productOf)

/**
 * All three states have to be 0.
 */
export const isOnSale = ({ gstatus, sstatus, productStatus }: GWProductRow) => !gstatus && !sstatus && !productStatus
/** Whoever has joined the case of a commander stays in it as long as it is open. */
export const isOpenCase = (period: GWProductRow) =>
  period.mbfg === 1 && isOnSale(period) && period.pstatus === GWPeriodStatus.open && !period.openGWTag

/** The list mixes pictures and videos. The picture behind a video is shown until it plays. */
function picturesOf(row: RawRow) {
  const paths = pathsOf(row.photos)
  const pictures = paths.filter(isPicture).map(getSysImgUrl)
  // Never empty, so `photo` has a value even for a product with nothing but a video.
  const photos = pictures.length ? pictures : [defaultPicture()]
  // A video takes its poster from the path right after it: 'a.MP4, b.jpg' gives one video with
  // b.jpg behind it, and b.jpg stays among the photos as well. If another video or nothing
  // follows, the poster is empty.
  return {
    photo: photos[0],
    photos,
    isHavePhoto: paths.length > 0,
    videoList: paths.flatMap((path, at) =>
      isPicture(path) ? [] : { src: getSysImgUrl(path), poster: isPicture(paths[at + 1]) ? getSysImgUrl(paths[at + 1]) : '' },
    ),
    introductionImgs: pathsOf(row.detailPhotos).map(getSysImgUrl),
  }
}

/** One gift comes with the group buy, another with the product. */
function giftsOf(row: RawRow) {
  const group = { id: getDBColInt(row.spell_gift_id), name: getDBColStr(row.depict) }
  const own = { id: getDBColInt(row.spell_product_gift_id), name: getDBColStr(row.pdepict) }
  // The group buy's gift goes first. Without it the product's own fills the shown fields, which
  // leaves id 0 if there is neither.
  const shown = group.id > 0 ? group : own
  return {
    gift_id: shown.id,
    gift_name: shown.name,
    pgift_id: own.id,
    pgift_name: own.name,
    isGift: Number(shown.id > 0),
    linkNoGiftTag: giftKinds(group.id > 0, own.id > 0),
  }
}

function periodOf({ pstatus, periods, totalNum, cnt, wincnt }: Facts, end: unknown) {
  const isUndrawn = [GWPeriodStatus.open, GWPeriodStatus.invalid].includes(pstatus)
  const endDate = getDBColDate(end)
  // A period without an end is not over just because the date reader gives the current time.
  const isOver = dateOrNull(end) !== null && Date.now() >= endDate.getTime()
  const isTaken = cnt >= totalNum
  // Being full is checked before being over, so an open period with 10 of 10 gets tag 1 even after
  // its end. With 3 of 10 it gets 2 once it is over, and a drawn one gets 0.
  return {
    endDate,
    endDateStr: getDateTimeStr3(endDate, '-', 102),
    lastPeriods: periods - 1,
    percentage: filled(cnt, totalNum),
    leavecnt: totalNum - cnt,
    failcnt: cnt > 0 ? cnt - wincnt : 0,
    isFull: isTaken || (isOver && cnt > 0),
    isOpenPrize: pstatus >= GWPeriodStatus.drawn || isOver,
    /** Its draw is due: 1 because it is full, 2 because it is over. */
    openGWTag: pstatus === GWPeriodStatus.open && isTaken ? 1 : isOver && isUndrawn ? 2 : 0,
  }
}

/** In percent. There are none without a draw. */
function chancesOf({ type, totalNum, lotteryNum, successNum, smallRedNum }: Facts) {
  // Types with a big prize, and type 10, count the big prizes as wins, others the winners of
  // goods: 1 of 8 gives 12.5.
  const succRatio = money(percent(type === 10 || hasBigPrize(type) ? lotteryNum : successNum, totalNum))
  // A period without places would otherwise show a 100 percent chance to lose.
  return {
    succRatio,
    lostRatio: totalNum > 0 ? money(100 - succRatio) : 0,
    lostSmallRatio: money(percent(smallRedNum, totalNum)),
    lostBigRatio: money(percent(lotteryNum, totalNum)),
  }
}

/** The money that the screens advertise. */
function mainPrize({ type, big_red_money, big_red_money_b, gradeRedPacket, couponMoney, secend_couponMoney }: Facts): number {
  // Goes before the type, so an amount here wins for any product. The next line is reached with
  // none, and then `big_red_money_b` supplies it: 0 + 8.8 gives 8.8.
  if (big_red_money > 0) return big_red_money
  if (hasBigPrize(type)) return money(big_red_money + big_red_money_b)
  return type === GWType.grades ? gradeRedPacket : money(couponMoney + secend_couponMoney)
}

// ---- The offer in a few words ----

type Slogan = (facts: Facts, prize: number) => (string | false)[]

/**
 * Parts that don't apply are false and don't appear in the joined text.
 */
const bigPrize: Slogan = ({ lotteryNum, mark }, prize) => [prize > 0 && lotteryNum > 0 && `大奖${prize}${unitOfPrizes(mark)}`]
const freeMeal: Slogan = ({ totalNum, lotteryNum, small_red_money, write_off_type }) => [
  lotteryNum > 0 &&
    (write_off_type === WriteOffType.atShop ? `满${totalNum}人送抽奖,大奖霸王餐` : `满${totalNum}人抽${lotteryNum}中大奖,退购物费`),
  small_red_money > 0 && `小奖${small_red_money}元`,
]
const specialPrice: Slogan = ({ totalNum, successNum }) => [successNum > 0 && `满${totalNum}人开奖，${successNum}人抽中特价商品`]
const grades: Slogan = ({ gradeType, gradeValue, gradeRedPacket, gradeProductName }) => [
  gradeValue > 0 && `${numToChinese(gradeValue)}等奖${isAmount(gradeType) ? `${gradeRedPacket}元，人人有奖` : `${gradeProductName}一个`}`,
]
/**
 * Types that aren't listed fall back to `goods`.
 */
const slogans: Record<number, Slogan> = {
  4: freeMeal,
  6: freeMeal,
  8: specialPrice,
  9: specialPrice,
  12: bigPrize,
  13: bigPrize,
  14: bigPrize,
  15: bigPrize,
  18: grades,
}
const goods: Slogan = ({ totalNum, successNum }, prize) => goodsOrMoney(totalNum, successNum, prize)

/** What a prize as high as the price is called, by `free`. */
const forNothing: Record<number, string> = { 2: '0元喝', 3: '0元拿' }

function offerOf(facts: Facts, price: number, prize: number, free: number) {
  const slogan = slogans[facts.type] ?? goods
  // The exact comparison relies on both amounts being rounded to cents beforehand. A prize of 8.8
  // at a price of 8.8 is "for nothing"; 100 at a price of 268 is merely a gain.
  const gain = price === prize ? (forNothing[free] ?? '0元吃') : prize > 0 ? '倒赚钱' : ''
  // The special price is itself the offer, so a prize equal to the price, 3 and 3, must not add
  // 0元吃.
  const addAlertStr = slogan === specialPrice ? '' : gain
  return { addAlertStr, listAlertStr: remarks(...slogan(facts, prize), addAlertStr) }
}
