import { GWPeriodStatus, GWType, isForAll, isWithoutDraw, SaleMode, ShopType, SoldAt, SpecType, WriteOffType } from '@/services/terms'
import { picked, valid } from '../lists'
import { refuse } from '../operation'
import { type Period, plainGrade, type Product, type ProductDetail, type SpellSetup, type Terms } from '../rows/products'
import { platformId } from '../data/shops'
import type { State } from '../state'

// What customers are offered is worked out from what merchants have set up.

/** All buyers get the goods, and some of them more. */
export const winsGoods = (type: number) => isForAll(type) || type === GWType.grades || type === GWType.coins

export const isForSale = ({ specType, status, invalid }: ProductDetail) => specType === SpecType.specification && !status && !invalid

/** How many shopping coins a buyer gets with each piece. */
export const coinsIn = ({ productAttribute, virtualType, actualAmount }: Product) =>
  productAttribute === 1 && virtualType === 0 ? actualAmount : 0

/** The prices of those that can be bought. */
export const pricesIn = (details: ProductDetail[]) =>
  details.filter(isForSale).flatMap(({ priceVo }) => (priceVo && priceVo.aprice > 0 ? [priceVo] : []))

/** The price that is shown: that of the cheapest specification. */
export function priceOf({ detailList, price, aprice }: Product) {
  return pricesIn(detailList).toSorted((a, b) => a.aprice - b.aprice)[0] ?? { price, aprice }
}

/** The setups of the way in which it is sold now. Products from the time before there were such ways have others. */
function setupsInUse({ mark, spellList }: Product): SpellSetup[] {
  const all = valid(spellList)
  const meant = all.filter(setup =>
    mark === SaleMode.package
      ? setup.type === GWType.package
      : mark === SaleMode.direct
        ? setup.type === GWType.direct
        : !isWithoutDraw(setup.type),
  )
  return meant.length ? meant : all
}
/** Some products of the platform's own have no specifications. Any other is sold as long as one of them is. */
const isPriced = ({ detailList, aprice }: Product) =>
  pricesIn(detailList).length > 0 || (aprice > 0 && !detailList.some(({ specType }) => specType === SpecType.specification))
const isOffered = ({ product, setup }: Terms) =>
  product.takeOut !== SoldAt.till &&
  !product.invalid &&
  !product.status &&
  !setup.status &&
  isPriced(product) &&
  setupsInUse(product).some(({ id }) => id === setup.id)

export const periodAt = (sid: unknown, { periods }: State) => periods.find(period => period.sid === Number(sid)) ?? refuse('没有这一期抽奖')

/** What the merchant says now. */
export function termsNow(gid: number, { products }: State): Terms {
  for (const product of products) {
    const setup = product.spellList.find(({ id }) => id === gid)
    if (setup) return { product, setup }
  }
  return refuse('商品不存在')
}

/** What a period is about: whoever has bought a place in it is promised what was said then. */
export function termsOf({ gid, soldWith, drawnFor }: Period, state: State): Terms {
  if (drawnFor) return drawnFor
  const { product, setup } = termsNow(gid, state)
  if (!soldWith) return { product, setup }
  const { status, invalid, sort, homeSort, displaySwitch, downAppSwitch, maxNum, maxPeriods, sold } = setup
  const today = { status, invalid, sort, homeSort, displaySwitch, downAppSwitch, maxNum, maxPeriods, sold }
  return { product: { ...product, mark: soldWith.mark }, setup: { ...soldWith.setup, ...today } }
}

/** The classes of a product, the platform's own, and that of a shop for all that has a draw. */
function typesOf({ product, setup }: Terms, { shops, productTypes }: State): string {
  const { typeId } = shops.find(({ id }) => id === product.companyId)!
  const promoted = productTypes.find(({ companyId, show }) => companyId === product.companyId && show === 2)
  return [product.productTypeId, typeId, !isWithoutDraw(setup.type) && setup.totalNum > 0 && promoted?.id].filter(Boolean).join()
}

/** So long its buyers can return what they have fetched, or what was sent to them. */
export const daysToReturn = ({ writeOffType }: SpellSetup) => (writeOffType === WriteOffType.atShop ? 7 : 14)

/** So many buyers a draw is for; 0 where there is none. */
export const sizeOf = ({ type, totalNum }: SpellSetup) => (isWithoutDraw(type) ? 0 : totalNum)

const noGrade = { ...plainGrade, gradeType: 0 }
/** A product with one of its periods, as the group-buy queries answer it. */
export type PeriodRow = ReturnType<typeof periodRow>
export function periodRow(period: Period, state: State) {
  const terms = termsOf(period, state)
  const { product, setup } = terms
  const { id, companyId } = product
  const { companyName, business, shopType } = state.shops.find(shop => shop.id === companyId)!
  const { price, aprice: spellprice } = priceOf(product)
  const totalNum = sizeOf(setup)
  const first = setup.spellGradeList.find(({ invalid }) => !invalid) ?? noGrade
  return {
    ...setup,
    ...product,
    ...period,
    // Customers know these by other names, or may not see them. Overwriting them is quicker than leaving them out.
    detailList: undefined,
    spellList: undefined,
    spellGradeList: undefined,
    markList: undefined,
    soldWith: undefined,
    drawnFor: undefined,
    address: undefined,
    status: undefined,
    invalid: undefined,
    productId: id,
    pid: id,
    companyName,
    companyPId: platformId,
    business,
    shopType,
    productTypeId: typesOf(terms, state),
    productStatus: 0,
    sstatus: 0,
    recommend: 0,
    mold: 0,
    gstatus: period.gstatus || Number(!isOffered(period.drawnFor ?? termsNow(period.gid, state))),
    price,
    spellprice,
    spellGroupPrice: spellprice,
    ccnt: setup.sold,
    // How many win goods, and how many the small prize.
    totalNum,
    successNum: winsGoods(setup.type) ? totalNum : setup.successNum,
    smallRedNum: Math.max(0, totalNum - 1),
    red_set: setup.redSet,
    big_red_money: setup.bigRedMoney,
    small_red_money: setup.smallRedMoney,
    gradeValue: first.gradeValue,
    gradeType: first.gradeType,
    gradeNum: first.gradeNum,
    gradeRedPacket: first.gradeRedPacket,
    gradeProductName: first.productName,
    gradeProductPhotos: first.productPhotos,
    write_off_type: setup.writeOffType,
    write_off_day: setup.writeOffDay,
    freeze_money_day: daysToReturn(setup),
    pay_max_num: setup.payMaxNum,
    max_num: setup.maxNum,
    combo_num: setup.comboNum,
    periods_switch: setup.periodsSwitch,
    display_switch: setup.displaySwitch,
    down_app_switch: setup.downAppSwitch,
    /** 1: commanders can open cases of their own for it, and share its profit. */
    regimental: Number([0, 1, 3].includes(setup.type)),
    regimental_profit: setup.type === GWType.forNewUsers ? 0 : Math.round(spellprice * 15) / 100,
    /** 1: it is in the mall for members. */
    member_mall_switch: Number(shopType !== ShopType.local),
    // For those who read the rows as they come.
    bigRedNum: setup.lotteryNum,
    allCouponMoney: setup.bigRedMoney || first.gradeRedPacket / 100,
  }
}

/** What customers are told of it, by any query for products. */
const told = [
  ...['id', 'productId', 'pid', 'gid', 'sid', 'psid', 'fid', 'companyId', 'productTypeId', 'couponId', 'mbfg', 'mbId', 'type', 'sort'],
  ...['productName', 'introductory', 'remark', 'photos', 'detailPhotos', 'business', 'takeOut', 'model', 'mold', 'combo_num', 'recommend'],
  ...['productStatus', 'sstatus', 'gstatus', 'pstatus', 'periods', 'totalNum', 'cnt', 'wincnt', 'endDate', 'maxdate', 'receiveUser'],
  ...['price', 'spellprice', 'spellGroupPrice', 'earnestMark', 'earnestMoney', 'profit', 'regimental_profit', 'promotionSwitch', 'free'],
  ...['write_off_type', 'write_off_day', 'freeze_money_day', 'pay_max_num', 'max_num', 'down_app_switch', 'tiktok_index', 'mark'],
  ...['red_set', 'productAttribute', 'virtualType', 'actualAmount', 'totalRedMoney', 'totalShoppingCoin', 'lotteryNum', 'successNum'],
  ...['bigType', 'big_red_money', 'big_red_money_b', 'bigShoppingCoin', 'bigProductId', 'bigPrizeName', 'bigPrizeImage'],
  ...['smallType', 'small_red_money', 'smallRedNum', 'smallShoppingCoin', 'smallProductId', 'smallPrizeName', 'smallPrizeImage'],
  ...['gradeNum', 'gradeType', 'gradeValue', 'gradeRedPacket', 'gradeProductName', 'gradeProductPhotos'],
  ...['couponMoney', 'secend_couponMoney', 'couponMoney_b', 'secend_couponMoney_b', 'modelMoney', 'secend_modelMoney'],
  ...['success_money_switch', 'success_couponid_switch', 'lottery_couponid_switch'],
  ...['spell_gift_id', 'depict', 'spell_product_gift_id', 'pdepict'],
]
export const toldOf = (row: PeriodRow) => picked(row, told)

/**
 * Of each setup the open period, in the order of the menus: the one before, if a place in it has become free again. Those that commanders have
 * opened are not among them.
 */
export function offers(state: State): PeriodRow[] {
  const sizes = new Map(state.products.flatMap(({ spellList }) => spellList.map(({ id, totalNum }) => [id, totalNum])))
  const isFull = ({ gid, cnt, soldWith }: Period) => cnt >= ((soldWith?.setup.totalNum ?? sizes.get(gid)) || Infinity)
  const periods = state.periods.filter(({ mbfg, pstatus }) => !mbfg && pstatus === GWPeriodStatus.open)
  const wanted = [...periods.filter(isFull).toReversed(), ...periods.filter(period => !isFull(period))]
  const open = new Map(wanted.map(period => [period.gid, period]))
  return state.products
    .flatMap(({ sort, spellList }) => spellList.map(setup => ({ sort: setup.sort || sort, period: open.get(setup.id) })))
    .toSorted((a, b) => a.sort - b.sort)
    .flatMap(({ period }) => (period ? [periodRow(period, state)] : []))
}

/** On sale, and not a draw that is found by its link alone. */
export const isOnMenu = ({ gstatus, display_switch }: PeriodRow) => !gstatus && !display_switch
/** What lists of shops and goods show. What is on a menu only for those who have scanned a code isn't among it. */
export function listedOffers(state: State): PeriodRow[] {
  const hidden = state.productTypes.filter(({ show }) => show === 1).map(({ id }) => String(id))
  return offers(state).filter(row => isOnMenu(row) && !row.productTypeId.split(',').some(id => hidden.includes(id)))
}
