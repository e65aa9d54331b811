import type { Id } from '@/core/values'

/** What a shop keeps to build its products from: a specification, a taste or a group of extras (`SpecType`). */
export const plainTemplate = {
  companyId: 0,
  tempName: '',
  specName: '',
  specType: 0,
  sort: 0,
  status: 0,
  price: 0,
  aprice: 0,
  cprice: 0,
  photos: '',
}
export type SpecTemplate = typeof plainTemplate & { id: Id; invalid: number; labelTempVos: TemplateLabel[] }
export const plainTemplateLabel = { lblName: '', lblPrice: 0, lblSingle: 0, lblSort: 0, type: 0, invalid: 0 }
export type TemplateLabel = typeof plainTemplateLabel & { id: number; tempId: Id }
