/*
 * Puts the rules of a draw into sentences, as pieces of text in which the prizes are marked
 * strong. drawLead tells when it is drawn, drawLines what can be won. For the type with grades
 * drawLines needs what gradedDrawOf has made of the server's row; for the other types it builds
 * one promise from the product itself, and a second line if there are extra favours. Nothing is
 * kept between calls.
 */
import { accAdd } from '@/core/money'
import { numToChinese } from '@/core/numerals'
import { getDBColInt, getDBColIntDecimal, getDBColStr } from '@/core/values'
import { getGWDescribe, plainText, type TextPart } from '@/services/groupbuy/gwDescribe'
import type { SpellGradeRow } from '@/services/groupbuy/productDetails'
import { drawsGoods, GWPrizeKind, GWType, isDrawnAtOnce, isForAll, isInstant, isSpecialPrice, Prize, SaleMode } from '@/services/terms'
import type { GWProductInfo } from './page'

/** A draw that has several prizes: out of `totalNum` buyers, so many win each of them. */
interface GradedDraw {
  totalNum: number
  grades: { name: string; winners: number; prize: string; isGoods: boolean }[]
}

/**
 * A kind that is missing here is taken for goods, which are told by their name instead of an
 * amount.
 */
const prizeKinds: Record<number, string> = { [GWPrizeKind.money]: '红包', [GWPrizeKind.coins]: '购物币' }

export function gradedDrawOf(row?: { totalNum: unknown; spellGradeList: Partial<SpellGradeRow>[] | null }): GradedDraw {
  // Grades that are marked invalid drop out, and a missing row or list gives a draw without
  // grades. The filter also makes a new array, so the sorting below leaves the server's list in
  // its order.
  const inUse = (row?.spellGradeList ?? []).filter(grade => getDBColInt(grade.invalid) === 0)
  const grades = inUse
    .sort((a, b) => getDBColInt(a.gradeValue) - getDBColInt(b.gradeValue))
    .map(grade => {
      // Amounts come in cents: 1250 of the coins kind becomes "购物币12.5元".
      const kind = prizeKinds[getDBColInt(grade.gradeType)]
      return {
        name: `${numToChinese(getDBColInt(grade.gradeValue))}等奖`,
        winners: getDBColInt(grade.gradeNum),
        prize: kind ? `${kind}${getDBColIntDecimal(grade.gradeRedPacket, 2)}元` : getDBColStr(grade.productName),
        isGoods: !kind,
      }
    })
  return { totalNum: getDBColInt(row?.totalNum), grades }
}

/** Pieces of a line. What can be won is set off. */
const line = (...parts: (string | TextPart)[]): TextPart[] => parts.map(part => (typeof part === 'string' ? { text: part } : part))
const strong = (text: string | number): TextPart => ({ text: String(text), isStrong: true })

const shareFirst = '(领取大奖需转发视频)'

/**
 * Only the first grade is told with its odds, so the grades must arrive sorted. The request to
 * share a video follows it only where it is goods.
 */
const gradeLines = ({ totalNum, grades }: GradedDraw) =>
  grades.map(({ name, winners, prize, isGoods }, at) =>
    at === 0
      ? line(`每${totalNum}人必有${winners}人抽中${name}`, strong(prize), isGoods ? shareFirst : '')
      : line(name, strong(prize), `（${winners}人）`),
  )

/** Whether the draw waits for buyers. */
export const hasProgress = ({ type }: GWProductInfo) => !isDrawnAtOnce(type)

/** What stands above the rest: when it is drawn. */
export function drawLead(product: GWProductInfo): TextPart[] {
  if (hasProgress(product)) return line('满', strong(product.totalNum), '人即自动开奖')
  // The promise for coins already says everything in its one line, so nothing stands above it.
  return product.type === GWType.coins ? [] : line('消费送抽奖，即时开奖，人人有奖')
}

/**
 * The two counts are not interchangeable: with lotteryNum 1 and successNum 3, type 4 promises one
 * winner and type 0 promises three.
 */
const winnersOf = ({ type, lotteryNum, successNum }: GWProductInfo) => (isForAll(type) || type === GWType.coins ? lotteryNum : successNum)

/** What can be won, line by line. */
export function drawLines(product: GWProductInfo, gradedDraw: GradedDraw): TextPart[][] {
  const { type, totalNum, spellGroupPrice } = product
  // This type leaves before anything is read from the product's own prize fields; its prizes stand
  // in the grades alone.
  if (type === GWType.grades) return gradeLines(gradedDraw)
  const told = (kind: Parameters<typeof getGWDescribe>[0]) => plainText(getGWDescribe(kind, product))
  const favour = extraFavour(product)
  const small = smallPrize(product)
  const promise =
    type === GWType.coins
      ? line(`${spellGroupPrice}元兑`, strong(told(20) + told(21)), `，转发视频赠送参与${told(22)}抽奖，人人有奖`)
      : line(
          `${isInstant(type) ? `每${totalNum}人` : '人人有奖，'}必有${winnersOf(product)}人抽得大奖`,
          strong(bigPrize(product)),
          shareFirst,
          ...(small ? ['，其余为小奖', strong(small)] : []),
        )
  return favour ? [promise, line(favour)] : [promise]
}

/** Where the goods are the prize there is no amount, and "0元" would promise nothing. */
const withoutNothing = (prize: TextPart[]) => plainText(prize).replace(/^(?:最少)?0(?![\d.]).*/, '')
/**
 * withoutNothing empties "0元" and "最少0元" but keeps "0.5元", because a zero followed by a digit or a
 * point doesn't match. The sentence then just says 大奖, without an amount.
 */
const bigPrize = (product: GWProductInfo) =>
  product.bigType === Prize.dish ? product.bigPrizeName : withoutNothing(getGWDescribe(0, product))

/** What all others get. In a draw for goods they have their money back, mostly with a consolation. */
function smallPrize(product: GWProductInfo): string {
  const { type, mark, smallType, smallPrizeName, couponMoney, secend_couponMoney } = product
  if (isForAll(type)) return smallType === Prize.dish ? smallPrizeName : withoutNothing(getGWDescribe(10, product))
  // Both parts of the packet count: 2 and 0.5 give "2.5元红包", in a draw for goods after "退购物费+". If
  // neither half applies the result is empty, and drawLines leaves out the clause about small
  // prizes.
  const packet = accAdd(couponMoney, secend_couponMoney)
  const consolation = packet > 0 && `${packet}${mark === SaleMode.drawOfCoins ? '购物币' : '元红包'}`
  return [drawsGoods(type) && '退购物费', consolation].filter(Boolean).join('+')
}

function extraFavour({ type, success_money_switch, success_couponid_switch, lottery_couponid_switch }: GWProductInfo): string {
  // The packet is told for types 0 and 4 and for special prices, whatever the switch says
  // elsewhere. The two coupon switches lead to one word, so a product with both doesn't name
  // coupons twice.
  const favours = [
    ([0, 4].includes(type) || isSpecialPrice(type)) && success_money_switch === 1 && '小红包',
    (success_couponid_switch === 1 || lottery_couponid_switch === 1) && '优惠券',
  ].filter(Boolean)
  return favours.length ? `另有机会获得赠送的${favours.join('和')}` : ''
}
