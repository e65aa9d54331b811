import type { Fault } from '@/components/forms/form'
import { nameFault } from '@/core/inputChecks'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { PriceVo, ProductDetail } from '@/services/merchant/productSpecs'
import { SoldAt, SpecType } from '@/services/terms'
import type { ProductEditInfo } from './product'

/** A specification in the form, where it always has prices. */
export type SpecRow = ProductDetail & { priceVo: PriceVo }

export const isOnShelf = ({ status }: ProductDetail) => status === 0
/** How many are left. Nothing where nobody counts them. */
export const stockOf = ({ ckStock, stock }: ProductDetail) => (ckStock === 1 || stock > 0 ? stock : undefined)

const rowOf = (spec: ProductDetail): SpecRow => ({
  ...spec,
  priceVo: { ...(spec.priceVo ?? MerchantApi.createPMSpecPriceRow(spec.companyId, spec.id)) },
})
export const newSpec = ({ companyId, id }: ProductEditInfo, others: readonly ProductDetail[]) =>
  rowOf(MerchantApi.createPMSpecRow(companyId, id, '', SpecType.specification, '', others))
/** Those that are sold, to be changed apart from the product. Where it has none at all there is one to be filled in. */
export function specRows(info: ProductEditInfo): SpecRow[] {
  return info.specList.length ? info.specList.filter(isOnShelf).map(rowOf) : [newSpec(info, [])]
}

/** Names the field with the place of its row: `attributeOne0`. */
export function specFault(rows: readonly SpecRow[], takeOut: number): Fault<string> {
  const sellingPrice = takeOut === SoldAt.till ? '售卖价' : '团购价'
  for (const [at, { attributeOne, merchantCode, priceVo }] of rows.entries()) {
    const name = attributeOne.trim() ? nameFault('规格名称', attributeOne, 40) : '“规格名称”不能为空！'
    if (name) return { [`attributeOne${at}`]: name }
    const code = nameFault('商品编码', merchantCode, 60)
    if (code) return { [`merchantCode${at}`]: code }
    if (!(priceVo.aprice > 0)) return { [`aprice${at}`]: `“${sellingPrice}”要求大于0，请重新设置！` }
    if (takeOut !== SoldAt.till && !(priceVo.price > 0)) return { [`price${at}`]: '“零售价”要求大于0，请重新设置！' }
  }
}
