import { sumOf } from '@/core/money'
import { type Id, idOf } from '@/core/values'
import { GWType, isForAll, SaleMode, SoldAt, SpecType, writeOffTypeOf } from '@/services/terms'
import { openPeriod } from '../groupbuy/periods'
import { longId, matching, nextId, valid } from '../lists'
import { type Asked, onlyAtCounter, refuse } from '../operation'
import { changesIn, known } from '../rows/known'
import {
  type Grade,
  type Label,
  type MarkedProduct,
  plainDetail,
  plainGrade,
  plainLabel,
  plainPrice,
  plainSetup,
  platformOffer,
  type Product,
  type ProductDetail,
  type SpellSetup,
} from '../rows/products'
import type { State } from '../state'
import { checkNumbers, checkTerms } from './productChecks'

// What merchants send of their products, and where it is kept. Only the shop itself reaches its records.

/** A record as it was sent. Any field can be missing. */
export type Given = Record<string, unknown>
export const listIn = (given: unknown): Given[] => (Array.isArray(given) ? given : [])

/** What every client names when it asks. */
export function checkNamed({ params }: Asked, ...names: string[]) {
  const missing = names.filter(name => !params[name]?.trim())
  if (missing.length) refuse(`缺少参数${missing.join('、')}`)
}

/**
 * A row belongs where it says itself that it does, and is kept as it was sent. So one that names another owner than it had, or none, is not found
 * with its own any more.
 */
export const isStray = <Row extends object>(row: Row, owner: Partial<Row>) =>
  Object.entries(owner).some(([name, own]) => row[name as keyof Row] !== own)
/** The owner that a row names, if it does. */
export const ownerIn = <Name extends string>(given: Given, ...names: Name[]) =>
  Object.fromEntries(names.filter(name => given[name] !== undefined).map(name => [name, idOf(given[name])])) as Partial<Record<Name, Id>>

/** A shop's products in their order. */
export const ownProducts = (asked: Asked, { products }: State) =>
  matching(valid(products), asked, {
    companyId: 'companyId',
    takeOut: 'takeOut',
    status: 'status',
    productTypeId: 'productTypeId',
    mark: 'mark',
  }).toSorted((a, b) => a.sort - b.sort)

/** The first of the shop's products that fits. */
function productWith(fits: (product: Product) => boolean, what: string, asked: Asked, { products }: State): Product {
  const product = products.find(product => !product.invalid && fits(product)) ?? refuse(`${what}不存在`)
  onlyAtCounter(product.companyId, asked)
  return product
}
export const productAt = (id: unknown, asked: Asked, state: State) => productWith(product => product.id === idOf(id), '商品', asked, state)

/** Of a product, or of what belongs to it. */
export const newId = ({ products }: State) => longId(sumOf(products.map(({ detailList }) => 1 + detailList.length)))

/** All that a request changes, or nothing. */
export function wholly<Result>(state: State, change: () => Result): Result {
  const before = structuredClone({ products: state.products, periods: state.periods })
  try {
    return change()
  } catch (fault) {
    Object.assign(state, before)
    throw fault
  }
}

export function detailAt(id: unknown, asked: Asked, state: State): ProductDetail {
  const isMeant = (detail: ProductDetail) => detail.id === idOf(id) && !detail.invalid
  return productWith(({ detailList }) => detailList.some(isMeant), '规格', asked, state).detailList.find(isMeant)!
}
export function labelAt(id: unknown, asked: Asked, state: State): Label {
  const isMeant = (label: Label) => label.id === Number(id) && !label.invalid
  const isIn = ({ labelVoList }: ProductDetail) => labelVoList.some(isMeant)
  return productWith(({ detailList }) => detailList.some(isIn), '标签', asked, state)
    .detailList.flatMap(({ labelVoList }) => labelVoList)
    .find(isMeant)!
}
export function setupAt(id: unknown, asked: Asked, state: State) {
  const isMeant = (setup: SpellSetup) => setup.id === Number(id) && !setup.invalid
  const product = productWith(({ spellList }) => spellList.some(isMeant), '抽奖设置', asked, state)
  return { product, setup: product.spellList.find(isMeant)! }
}

// ---- Specifications, tastes and extras ----

const details = ({ products }: State) => products.flatMap(({ detailList }) => detailList)

function checkDetail({ attributeOne, specType }: ProductDetail, aprice: number) {
  if (!attributeOne.trim()) refuse('名称不能为空')
  if (specType === SpecType.specification && !(aprice > 0)) refuse('售价要求大于0，请重新设置！')
}

export function addDetail(given: Given, { id: productId, companyId, detailList }: Product, state: State): ProductDetail {
  for (const numbers of [given, given.priceVo]) checkNumbers(numbers)
  const detail: ProductDetail = { ...known(plainDetail, given), id: newId(state), productId, priceVo: null, labelVoList: [] }
  if (isStray(detail, { companyId })) detail.invalid = 1
  checkDetail(detail, Number((given.priceVo as Given | null)?.aprice))
  const prices = details(state).flatMap(({ priceVo }) => priceVo ?? [])
  if (given.priceVo) detail.priceVo = { ...known(plainPrice, given.priceVo), id: nextId(prices), detailId: detail.id }
  detailList.push(detail)
  for (const label of listIn(given.labelVoList)) addLabel(label, detail, state)
  return detail
}
/** Its labels are saved by themselves. */
export function changeDetail(given: Given, detail: ProductDetail) {
  for (const numbers of [given, given.priceVo]) checkNumbers(numbers)
  const { id: detailId, companyId, productId } = detail
  const changed = { ...detail, ...changesIn(plainDetail, given), ...ownerIn(given, 'productId') }
  const price = given.priceVo as Given | null | undefined
  // A price has an id of its own. What is said of another one changes nothing here.
  if (price && Number(price.id) === (changed.priceVo?.id ?? 0))
    changed.priceVo = { ...plainPrice, detailId, ...changed.priceVo, ...changesIn(plainPrice, price), ...ownerIn(price, 'detailId') }
  checkDetail(changed, changed.priceVo?.aprice ?? 0)
  if (isStray(changed, { companyId, productId })) changed.invalid = 1
  if (changed.priceVo && isStray(changed.priceVo, { companyId, detailId })) changed.priceVo = null
  Object.assign(detail, changed)
}

export function addLabel(given: Given, { id: detailId, labelVoList }: ProductDetail, state: State): Label {
  checkNumbers(given)
  const id = nextId(details(state).flatMap(detail => detail.labelVoList))
  const label = { ...known(plainLabel, given), id, detailId }
  if (!label.lblName.trim()) refuse('名称不能为空')
  labelVoList.push(label)
  return label
}
export function changeLabel(given: Given, label: Label) {
  checkNumbers(given)
  const { detailId } = label
  Object.assign(label, changesIn(plainLabel, given), ownerIn(given, 'detailId'))
  if (isStray(label, { detailId })) label.invalid = 1
}

// ---- How it is sold ----

const setups = ({ products }: State) => products.flatMap(({ spellList }) => spellList)

/** Known grades are changed, those without an id are new. */
function mergeGrades({ id: spellId, spellGradeList }: SpellSetup, given: unknown, state: State): Grade[] {
  const all = setups(state).flatMap(setup => setup.spellGradeList)
  const added: Grade[] = []
  const changed = new Map<number, Grade>()
  for (const row of listIn(given)) {
    const old = spellGradeList.find(({ id }) => id === Number(row.id))
    const id = old?.id ?? nextId([...all, ...added])
    const grade = { ...plainGrade, ...old, ...changesIn(plainGrade, row), id, spellId: Number(row.spellId) }
    if (isStray(grade, { spellId })) grade.invalid = 1
    if (old) changed.set(id, grade)
    else added.push(grade)
  }
  return [...spellGradeList.map(grade => changed.get(grade.id) ?? grade), ...added].toSorted((a, b) => a.gradeValue - b.gradeValue)
}

/** Takes over what the merchant has changed in a setup, if a draw can be held by it. */
function setUp(setup: SpellSetup, given: Given, state: State) {
  const { companyId, productId } = setup
  for (const terms of [given, ...listIn(given.spellGradeList)]) checkTerms(terms)
  const changed: SpellSetup = { ...setup, ...changesIn({ companyId, ...plainSetup }, given), ...ownerIn(given, 'productId') }
  if (isStray(changed, { companyId, productId })) changed.invalid = 1
  changed.spellGradeList = mergeGrades(setup, given.spellGradeList, state)
  const grades = valid(changed.spellGradeList)
  if (changed.type === GWType.grades) {
    if (grades.length < 2) refuse('至少设置两个抽奖等级！')
    if (changed.totalNum !== sumOf(grades.map(({ gradeNum }) => gradeNum))) refuse('抽奖人数错误！')
  }
  if (!(changed.totalNum > 0)) refuse('请输入正确抽奖人数！')
  const hasPrizes = isForAll(changed.type) || changed.type === GWType.coins
  if (hasPrizes && changed.totalNum !== changed.lotteryNum + changed.successNum) refuse('抽奖人数错误！')
  Object.assign(setup, changed)
}

/** Customers can buy it from now on, if the product is on the shelf. What is new along with its owner can't name it yet. */
export function addSetup(given: Given, product: Product, state: State): SpellSetup {
  const { id: productId, companyId } = product
  const id = nextId(setups(state))
  const setup: SpellSetup = { ...plainSetup, ...platformOffer, id, productId, companyId, invalid: 0, spellGradeList: [], markList: [] }
  const spellGradeList = listIn(given.spellGradeList).map(grade => ({ ...grade, spellId: id }))
  setUp(setup, { ...given, productId, spellGradeList }, state)
  for (const mark of listIn(given.markList)) addMark({ ...mark, spellId: id, markProductId: productId }, setup)
  product.spellList.push(setup)
  openPeriod(setup, state, new Date())
  return setup
}
export const changeSetup = setUp

/** What is sold without a draw needs no setup of its merchant's. */
export function sellDirectly(product: Product, state: State) {
  const isDirect = ({ type, invalid }: SpellSetup) => type === GWType.direct && !invalid
  if (product.mark !== SaleMode.direct || product.takeOut === SoldAt.till || product.spellList.some(isDirect)) return
  const { shopType } = state.shops.find(({ id }) => id === product.companyId)!
  addSetup({ type: GWType.direct, totalNum: 1, writeOffType: writeOffTypeOf(shopType) }, product, state)
}

/** Something that a package is good for. */
export function addMark(given: Given, { id: spellId, productId: markProductId, markList }: SpellSetup) {
  const mark: MarkedProduct = {
    id: nextId(markList),
    productId: idOf(given.productId),
    companyId: Number(given.companyId),
    spellId: Number(given.spellId),
    markProductId: idOf(given.markProductId),
    invalid: Number(given.invalid ?? 0),
  }
  if (isStray(mark, { spellId, markProductId })) mark.invalid = 1
  markList.push(mark)
}
