import type { Fault } from '@/components/forms/form'
import { nameFault } from '@/core/inputChecks'
import { findLast } from '@/core/lists'
import { filterEmoj, getStrlengthB } from '@/core/text'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { MerchantProduct } from '@/services/merchant/merchantProducts'
import type { ProductClass } from '@/services/merchant/productClasses'
import type { SpellSetup } from '@/services/merchant/productSetups'
import { GWType, isWithoutDraw, SaleMode, SoldAt, SpecType } from '@/services/terms'

/** What is saved as soon as it is changed, where the server knows the product. */
export function partsOf({ detailList, spellList }: Pick<MerchantProduct, 'detailList' | 'spellList'>) {
  const ofKind = (kind: number) => detailList.filter(({ specType }) => specType === kind)
  return {
    specList: ofKind(SpecType.specification),
    TasteList: ofKind(SpecType.taste),
    IngrsList: ofKind(SpecType.extras),
    spellList: spellList.filter(({ type }) => !isWithoutDraw(type)),
    setMealList: spellList.filter(({ type }) => type === GWType.package),
  }
}

type Facts = Omit<MerchantProduct, 'productTypeIdList' | 'detailList' | 'spellList'>
/** A product as it is edited. What belongs to it lies apart by its kind: draws in `spellList`, its package in `setMealList`. */
export interface ProductEditInfo extends Facts, ReturnType<typeof partsOf> {
  classList: ReturnType<typeof named>[]
}

/** Of its classes a product only knows the names. */
export const named = ({ id, productTypeName }: ProductClass) => ({ id, productTypeName })

/** Of older products only their setups tell how they are sold. */
function saleMode({ mark, spellList }: MerchantProduct): number {
  const modeOf = ({ type }: SpellSetup) =>
    type === GWType.package ? SaleMode.package : type === GWType.direct ? SaleMode.direct : undefined
  const own = mark === SaleMode.package || mark === SaleMode.direct ? mark : undefined
  const modes = spellList.map(modeOf)
  return modes.includes(own) ? mark : (findLast(modes, mode => mode !== undefined) ?? mark)
}

export function editInfoOf(product: MerchantProduct, classes: readonly ProductClass[]): ProductEditInfo {
  const { productTypeIdList, detailList, spellList, ...facts } = product
  return {
    ...facts,
    ...partsOf({ detailList, spellList }),
    mark: saleMode(product),
    classList: classes.filter(({ id }) => productTypeIdList.includes(id)).map(named),
  }
}

/** A new one, with a row in each list that shows what such rows are like. */
export function blankProduct(companyId: number): ProductEditInfo {
  const rows = { detailList: [{ priceVo: {}, labelVoList: [{}] }], spellList: [{ type: GWType.grades, spellGradeList: [{}] }] }
  const product = MerchantApi.merchantProductOf({ companyId, ...rows })
  const { detailList, spellList } = product
  const lists = { specList: detailList, TasteList: detailList, IngrsList: detailList, spellList, setMealList: spellList }
  return { ...editInfoOf(product, []), ...lists }
}

/** As it is saved. What was set up for another way of selling stays behind, but for the draws of a package. */
export function productOf(info: ProductEditInfo): MerchantProduct {
  const { classList, specList, TasteList, IngrsList, setMealList, spellList, ...facts } = info
  return {
    ...facts,
    productName: filterEmoj(info.productName).trim(),
    productTypeIdList: classList.map(({ id }) => id),
    detailList: [...specList, ...TasteList, ...IngrsList],
    spellList: info.mark === SaleMode.direct ? [] : [...spellList, ...(info.mark === SaleMode.package ? setMealList : [])],
  }
}

/** What would be lost if it were left now, to compare. */
export const unsavedIn = (info: ProductEditInfo) =>
  JSON.stringify(info.id ? { ...info, ...partsOf({ detailList: [], spellList: [] }) } : info)

/** What was changed since it was read. */
export function changesOf({ info, stored }: { info: ProductEditInfo; stored: string }): Partial<MerchantProduct> {
  const { detailList: _, spellList: _draws, ...facts } = productOf(info)
  const before: object = productOf(JSON.parse(stored))
  const isChanged = ([name, fact]: [string, unknown]) => JSON.stringify(fact) !== JSON.stringify(before[name as never])
  return Object.fromEntries(Object.entries(facts).filter(isChanged))
}

/** A stored product with these changes. What only the setups of an older one told is written down with it. */
export const withChanges = (now: MerchantProduct, changes: Partial<MerchantProduct>) => ({ ...now, mark: saleMode(now), ...changes })

export const hasSetups = ({ takeOut, mark }: Pick<ProductEditInfo, 'takeOut' | 'mark'>) =>
  takeOut !== SoldAt.till && mark !== SaleMode.direct

/** What has to be mended before it can be saved. */
export function productFault(
  info: ProductEditInfo,
): Fault<'productName' | 'classList' | 'specList' | 'setups' | 'actualAmount' | 'couponId'> {
  const name = filterEmoj(info.productName).trim()
  if (!name) return { productName: '“商品名称”不能为空！' }
  if (getStrlengthB(name) > 120) return { productName: '“商品名称”不能超过120个字符长度！' }
  const wrong = nameFault('商品名称', name, 80)
  if (wrong) return { productName: wrong }
  if (!info.classList.length) return { classList: '“商品分类”不能为空！' }
  if (!info.specList.length) return { specList: '“商品规格”不能为空！' }
  if (info.specList.every(({ status }) => status !== 0)) return { specList: '“商品规格”不能全部下架！' }
  const isPackage = info.mark === SaleMode.package
  if (hasSetups(info) && !(isPackage ? info.setMealList : info.spellList).length) {
    return { setups: isPackage ? '“套餐设置”不能为空！' : '“抽奖设置”不能为空！' }
  }
  if (info.productAttribute !== 1) return
  if (info.virtualType === 0 && !(info.actualAmount > 0)) return { actualAmount: '“购物币数额”不能为空！' }
  const prices = info.specList.filter(({ status }) => status === 0).map(({ priceVo }) => priceVo?.aprice ?? 0)
  if (info.virtualType === 0 && info.actualAmount > Math.min(...prices)) return { actualAmount: '“购物币数额”不能超过售价！' }
  if (info.virtualType === 1 && !info.couponId) return { couponId: '“关联优惠券”不能为空！' }
}
