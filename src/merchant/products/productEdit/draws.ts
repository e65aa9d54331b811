import type { Fault } from '@/components/forms/form'
import { numToChinese } from '@/core/numerals'
import { notice } from '@/core/question'
import { allGWTypeList, GWTypeOfflineAddList, GWTypeOnlineAddList } from '@/services/choices'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { SpellGrade, SpellSetup } from '@/services/merchant/productSetups'
import { GWPrizeKind, GWType, Prize, ShopType, writeOffTypeOf } from '@/services/terms'
import type { ProductEditInfo } from './product'

type Kind = Pick<ProductEditInfo, 'productAttribute'>
/** Coins and coupons have a kind of draw of their own. */
export const isDrawFor = ({ productAttribute }: Kind, type: number) => (type === GWType.coins) === (productAttribute !== 0)
/** The draws that a product can have. */
export const drawTypes = (shopType: number, product: Kind) =>
  (shopType === ShopType.local ? GWTypeOfflineAddList : GWTypeOnlineAddList).filter(({ value }) => isDrawFor(product, value))
export const drawName = (type: number) => allGWTypeList.find(({ value }) => value === type)?.text ?? ''

/** How many take part: each of them wins something. */
export const drawSize = ({ type, spellGradeList, lotteryNum, successNum }: SpellSetup) =>
  type === GWType.grades ? MerchantApi.winnersOf(spellGradeList) : lotteryNum + successNum

export const newDraw = ({ companyId, id }: ProductEditInfo, shopType: number) =>
  drawForm(MerchantApi.setupOf({ companyId, productId: id, writeOffType: writeOffTypeOf(shopType), scope: 0 }))
/** A draw to be changed apart from the product, with the terms that every draw has. */
export const drawForm = (draw: SpellSetup): SpellSetup => ({
  ...draw,
  writeOffDay: draw.writeOffDay || 180,
  postponeDay: draw.postponeDay || 30,
  maxPeriods: draw.maxPeriods || 10000,
  spellGradeList: draw.spellGradeList.map(grade => ({ ...grade })),
})

// ---- What another phone has changed ----

/** What a draw or package says, however it was typed, and whatever ids the server has given. The goods of a package are saved by themselves. */
function termsOf(setup: SpellSetup) {
  const { id: _, scope: _scope, spellGradeList, ...terms } = MerchantApi.setupOf(MerchantApi.setupBody(setup))
  return JSON.stringify([terms, spellGradeList.map(({ id: _id, spellId: _owner, ...grade }) => grade)])
}
/**
 * Whether a stored draw says what one of these does. The terms of a draw belong together, so it is saved whole, and only over one that the
 * merchant has seen or has sent himself.
 */
export const isAmongTerms = (stored: SpellSetup, known: readonly SpellSetup[]) => known.some(setup => termsOf(setup) === termsOf(stored))
export const toldOfChange = (name: string) => notice(`该${name}已在其他设备上修改，您的修改没有保存。请核对最新设置后再提交。`)

// ---- Grades ----

export const gradeName = ({ gradeValue }: SpellGrade) => `${numToChinese(gradeValue)}等奖`

const inOrder = (grades: SpellGrade[]) => {
  let gradeValue = 0
  return grades.map(grade => (grade.invalid ? grade : { ...grade, gradeValue: ++gradeValue }))
}
export const withNextGrade = (grades: SpellGrade[]) => inOrder([...grades, MerchantApi.gradeOf({ gradeType: GWPrizeKind.money })])
export const withoutGrade = (grades: SpellGrade[], gone: SpellGrade) => inOrder(grades.filter(grade => grade !== gone))
/** The server deletes a grade only when it comes as `invalid`, not when it is missing. */
export const withGradeRemoved = (draw: SpellSetup, id: number): SpellSetup => ({
  ...draw,
  spellGradeList: inOrder(draw.spellGradeList.map(grade => (grade.id === id ? { ...grade, invalid: 1 } : grade))),
})
/** Grades whose answer was lost stand there already, by their places: sent without their ids they would stand there twice. */
export function withKnownGrades(draw: SpellSetup, stored: SpellSetup | undefined): SpellSetup {
  const taken = new Set(draw.spellGradeList.map(({ id }) => id))
  const known = stored?.spellGradeList.filter(({ id }) => !taken.has(id)) ?? []
  const idOf = ({ id, gradeValue }: SpellGrade) => id || (known.find(grade => grade.gradeValue === gradeValue)?.id ?? 0)
  return { ...draw, spellGradeList: draw.spellGradeList.map(grade => ({ ...grade, id: idOf(grade) })) }
}

// ---- What has to be mended ----

function gradesFault(grades: readonly SpellGrade[]): string | undefined {
  const isGoods = ({ gradeType }: SpellGrade) => gradeType === GWPrizeKind.goods
  const amounts = grades.filter(grade => !isGoods(grade)).map(({ gradeRedPacket }) => gradeRedPacket)
  if (!grades.length) return '请添加抽奖等级！'
  if (grades.length < 2) return '至少设置两个抽奖等级！'
  if (grades.some(({ gradeNum }) => gradeNum <= 0)) return '等级人数必须大于0！'
  if (amounts.some(amount => amount <= 0)) return '金额必须大于0！'
  if (grades.some(grade => isGoods(grade) && !grade.productName.trim())) return '实物商品名称不能为空！'
  if (grades.some(grade => isGoods(grade) && !grade.productPhotos)) return '实物商品必须上传图片！'
  if (amounts.some((amount, at) => at > 0 && amount >= amounts[at - 1])) return '金额必须依次递减！'
}

function prizeFault(draw: SpellSetup, side: 'big' | 'small'): string | undefined {
  const name = side === 'big' ? '大奖' : '小奖'
  const [money, coins] = [draw[`${side}RedMoney`], draw[`${side}ShoppingCoin`]]
  const kind = draw[`${side}Type`]
  if (kind === Prize.money && money <= 0) return `请输入正确${name}红包金额！`
  if (kind === Prize.coins && coins <= 0) return `请输入正确${name}购物币金额！`
  const hasGoods = Boolean(draw[`${side}PrizeName`] || draw[`${side}PrizeImage`])
  if (kind === Prize.all && money <= 0 && coins <= 0 && !hasGoods) return `请输入${name}红包或购物币或实物奖！`
  if (kind === Prize.dish && !draw[`${side}ProductId`]) return `请选择${name}菜品！`
}

export function drawFault(draw: SpellSetup): Fault<'writeOffDay'> {
  if (draw.type <= 0) return '请选择抽奖类型！'
  if (draw.type === GWType.grades) return gradesFault(draw.spellGradeList)
  if (drawSize(draw) <= 0) return '请输入正确抽奖人数！'
  if (draw.writeOffDay < 180 || draw.writeOffDay > 800) return { writeOffDay: '核销码失效天数请输入180~800之间的值！' }
  if (draw.lotteryNum <= 0) return '请输入正确大奖人数！'
  if (draw.successNum <= 0) return '请输入正确小奖人数！'
  const fault = prizeFault(draw, 'big') ?? prizeFault(draw, 'small')
  if (fault) return fault
  const { bigType, smallType, redSet } = draw
  const areBoth = (kind: number) => bigType === kind && smallType === kind
  if (areBoth(Prize.money) && draw.smallRedMoney > draw.bigRedMoney) return '小奖红包金额不能超过大奖！'
  if (areBoth(Prize.coins) && draw.smallShoppingCoin > draw.bigShoppingCoin) return '小奖购物币金额不能超过大奖！'
  if (redSet === 1 && draw.totalRedMoney <= 0 && draw.totalShoppingCoin <= 0) {
    return `请输入${bigType === Prize.coins ? '仅抽购物币' : '仅抽红包'}总额！`
  }
}
