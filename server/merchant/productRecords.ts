import { sumOf } from '@/core/money'
import { idOf } from '@/core/values'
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

/** Of what a merchant counts no more are sold than there are. */
const counted = <Detail extends Pick<ProductDetail, 'ckStock' | 'stock'>>(detail: Detail): Detail => ({
  ...detail,
  ckStock: Number(detail.ckStock === 1 || detail.stock > 0),
})

export function addDetail(given: Given, { id: productId, companyId, detailList }: Product, state: State): ProductDetail {
  for (const numbers of [given, given.priceVo]) checkNumbers(numbers)
  const detail: ProductDetail = {
    ...counted(known(plainDetail, given)),
    id: newId(state),
    productId,
    companyId,
    invalid: 0,
    priceVo: null,
    labelVoList: [],
  }
  checkDetail(detail, Number((given.priceVo as Given | null)?.aprice))
  const prices = details(state).flatMap(({ priceVo }) => priceVo ?? [])
  if (detail.specType === SpecType.specification) detail.priceVo = { ...known(plainPrice, given.priceVo as Given), id: nextId(prices) }
  detailList.push(detail)
  for (const label of listIn(given.labelVoList)) addLabel(label, detail, state)
  return detail
}
/** Its labels are saved by themselves. */
export function changeDetail(given: Given, detail: ProductDetail) {
  for (const numbers of [given, given.priceVo]) checkNumbers(numbers)
  const { companyId, specType, priceVo: price } = detail
  const changed = counted({ ...detail, ...changesIn(plainDetail, given), companyId, specType })
  const priceVo = price && { ...price, ...changesIn(plainPrice, given.priceVo), id: price.id }
  checkDetail(changed, priceVo?.aprice ?? 0)
  Object.assign(detail, changed, { priceVo })
}

export function addLabel(given: Given, { id: detailId, labelVoList }: ProductDetail, state: State): Label {
  checkNumbers(given)
  const id = nextId(details(state).flatMap(detail => detail.labelVoList))
  const label = { ...known(plainLabel, given), id, detailId, invalid: 0 }
  if (!label.lblName.trim()) refuse('名称不能为空')
  labelVoList.push(label)
  return label
}
export function changeLabel(given: Given, label: Label) {
  checkNumbers(given)
  Object.assign(label, changesIn(plainLabel, given))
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
    if (old) changed.set(old.id, { ...old, ...changesIn(plainGrade, row) })
    else added.push({ ...known(plainGrade, row), id: nextId([...all, ...added]), spellId })
  }
  return [...spellGradeList.map(grade => changed.get(grade.id) ?? grade), ...added].toSorted((a, b) => a.gradeValue - b.gradeValue)
}

/** Takes over what the merchant has changed in a setup, if a draw can be held by it. */
function setUp(setup: SpellSetup, given: Given, state: State) {
  const { id, companyId, productId } = setup
  for (const terms of [given, ...listIn(given.spellGradeList)]) checkTerms(terms)
  const changed: SpellSetup = { ...setup, ...changesIn(plainSetup, given), id, companyId, productId }
  changed.spellGradeList = mergeGrades(setup, given.spellGradeList, state)
  const grades = valid(changed.spellGradeList)
  if (changed.type === GWType.grades) {
    if (grades.length < 2) refuse('至少设置两个抽奖等级！')
    changed.totalNum = sumOf(grades.map(({ gradeNum }) => gradeNum))
  }
  if (!(changed.totalNum > 0)) refuse('请输入正确抽奖人数！')
  const hasPrizes = isForAll(changed.type) || changed.type === GWType.coins
  if (hasPrizes && changed.totalNum !== changed.lotteryNum + changed.successNum) refuse('抽奖人数错误！')
  Object.assign(setup, changed)
}

/** Customers can buy it from now on, if the product is on the shelf. */
export function addSetup(given: Given, product: Product, state: State): SpellSetup {
  const id = nextId(setups(state))
  const owner = { id, productId: product.id, companyId: product.companyId, invalid: 0 }
  const setup: SpellSetup = { ...plainSetup, ...platformOffer, ...owner, spellGradeList: [], markList: [] }
  setUp(setup, given, state)
  for (const mark of listIn(given.markList)) setup.markList.push(markOf(mark, setup))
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

export const markOf = ({ productId }: Given, { markList }: SpellSetup): MarkedProduct => ({
  id: nextId(markList),
  productId: idOf(productId),
  invalid: 0,
})
