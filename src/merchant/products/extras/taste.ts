import { filterEmoj } from '@/core/text'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { LabelVo, ProductDetail } from '@/services/merchant/productSpecs'
import { SpecType } from '@/services/terms'
import type { ExtrasDraft } from './groups'

/** A taste as it is typed. */
export interface TasteForm {
  id: string
  /** Its place among the others, -1 for a new one. */
  place: number
  name: string
  labels: { id?: number; text: string }[]
}

export const tasteForm = (place = -1, taste?: ProductDetail): TasteForm => ({
  id: taste?.id ?? '',
  place,
  name: taste?.attributeOne ?? '',
  labels: taste?.labelVoList.length ? taste.labelVoList.map(({ id, lblName }) => ({ id, text: lblName })) : [{ text: '' }],
})

/** A taste costs nothing, and of its labels a guest chooses one. */
export function tasteOf(
  { companyId, id: productId }: ExtrasDraft['info'],
  name: string,
  labels: TasteForm['labels'],
  id = '',
): ProductDetail {
  const labelOf = ({ id: own = 0, text }: TasteForm['labels'][0], at: number): LabelVo => ({
    ...MerchantApi.createPMSpecLabelRow(id, 1, []),
    id: own,
    lblName: filterEmoj(text),
    lblSort: at + 1,
  })
  return {
    ...MerchantApi.createPMSpecRow(companyId, productId, id, SpecType.taste, filterEmoj(name), []),
    labelVoList: labels.map(labelOf),
  }
}
