import { laidOnBlank } from '@/components/forms/draft'
import { laidOver } from '@/components/forms/editing'
import { type RowStore, saveRows } from '@/components/forms/savedRows'
import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { LabelVo, ProductDetail } from '@/services/merchant/productSpecs'
import type { LabelTempVo, SpecTemplate } from '@/services/merchant/specTemplates'
import { SpecType } from '@/services/terms'
import { blankProduct } from '../productEdit/product'
import { readParts } from '../productEdit/stored'

// What a guest can choose with a dish: groups of labels, which are tastes or extras. A shop keeps groups of extras as templates, too, and they
// are edited on the same forms.

/** Where rows are stored that can also be taken out one by one. */
export interface Shelf<Row extends { id: unknown }> extends RowStore<Row> {
  remove(row: Pick<Row, 'id'>): Promise<Outcome<unknown>>
}
/** Where they also come one by one, from a form of their own. */
interface FormShelf<Row extends { id: unknown }> extends Shelf<Row> {
  save(row: Row): Promise<Outcome<unknown>>
}
/** Where groups are stored, and the labels of each. */
export interface GroupShelf extends FormShelf<ProductDetail> {
  labels(groupId: string): FormShelf<LabelVo>
}

/** What lies on the forms of a group and of one of its items. The pages hand it on to one another, and it outlives a reload. */
interface Edited {
  group: ProductDetail
  /** A product with one group has no form for it: the group is stored with its first item. */
  isAlone?: boolean
  item?: ItemForm
}
/** The price as it is typed: an empty one is none, and not 0. `place` is -1 for a new item. */
export type ItemForm = Omit<LabelVo, 'lblPrice'> & { lblPrice: string; place: number }
export interface ExtrasDraft {
  info: { id: string; companyId: number; IngrsList: ProductDetail[] }
  edited?: Edited
}

export const newGroup = ({ companyId, id, IngrsList }: ExtrasDraft['info'], name = '') =>
  MerchantApi.createPMSpecRow(companyId, id, '', SpecType.extras, name, IngrsList)
export function itemForm({ id, labelVoList }: ProductDetail, place: number): ItemForm {
  const item = labelVoList[place] ?? MerchantApi.createPMSpecLabelRow(id, 0, labelVoList)
  return { ...item, lblPrice: String(item.lblPrice), place }
}
/** What was typed before an update of the client gets the fields that have come since. */
export function complete({ edited }: ExtrasDraft) {
  if (!edited) return
  const [blank] = blankProduct(0).IngrsList
  edited.group = laidOnBlank(blank, edited.group)
  if (edited.item) edited.item = laidOnBlank(itemForm(blank, -1), edited.item)
}
/** What a group gets from a template, behind what it has. */
export const itemsFrom = ({ labelTempVos }: SpecTemplate, group: ProductDetail) =>
  labelTempVos.reduce<LabelVo[]>(
    (items, { lblName, lblPrice }) => [
      ...items,
      { ...MerchantApi.createPMSpecLabelRow(group.id, 0, [...group.labelVoList, ...items]), lblName, lblPrice },
    ],
    [],
  )

// ---- With a product ----

export const productGroups = (productId: string, part: 'TasteList' | 'IngrsList'): GroupShelf => ({
  async stored() {
    const { data, failure } = await readParts(productId)
    return failure ? { failure } : { data: data[part] }
  },
  save: group => ask(MerchantApi.savePMSpecInfo, group),
  insert: groups => ask(MerchantApi.savePMSpecList, groups, { productId }),
  update: groups => ask(MerchantApi.savePMSpecList, groups),
  remove: ({ id }) => ask(MerchantApi.delPMSpecInfo, { id }),
  nameOf: ({ attributeOne }) => attributeOne,
  labels(detailId) {
    /** Those of a new group were made before it had an id. */
    const own = (label: LabelVo) => ({ ...label, detailId })
    return {
      stored: () => ask(MerchantApi.getPMSpecLabelList, { detailId, invalid: 0 }),
      save: label => ask(MerchantApi.savePMSpecLabelInfo, own(label)),
      insert: labels => ask(MerchantApi.savePMSpecLabelList, labels.map(own), { detailId }),
      update: labels => ask(MerchantApi.savePMSpecLabelList, labels.map(own)),
      remove: ({ id }) => ask(MerchantApi.delPMSpecLabelInfo, { id }),
      nameOf: ({ lblName }) => lblName,
    }
  },
})
/** What belongs to a new product is saved with it. */
export const extrasOf = ({ id }: ExtrasDraft['info']) => (id ? productGroups(id, 'IngrsList') : undefined)

// ---- As templates ----

const labelOf = (label: LabelTempVo): LabelVo => ({ ...MerchantApi.createPMSpecLabelRow(label.tempId, 0, []), ...label })
const templateLabelOf = ({ detailId: tempId, ckStock: _, lblStock: _left, ...label }: LabelVo): LabelTempVo => ({
  type: 0,
  ...label,
  tempId,
  lblPrice: Number(label.lblPrice),
})
export const groupOf = ({ id, companyId, tempName, sort, status, labelTempVos }: SpecTemplate): ProductDetail => ({
  ...MerchantApi.createPMSpecRow(companyId, '', id, SpecType.extras, tempName, []),
  sort,
  status,
  labelVoList: labelTempVos.map(labelOf),
})
const templateOf = ({
  id,
  companyId,
  attributeOne: name,
  specType,
  sort,
  status,
  invalid,
  photos,
  labelVoList,
}: ProductDetail): SpecTemplate => ({
  id,
  companyId,
  tempName: name,
  specName: name,
  specType,
  sort,
  status,
  invalid,
  photos,
  price: 0,
  aprice: 0,
  cprice: 0,
  // New labels of a known template have a way of their own: so none comes twice.
  labelTempVos: labelVoList.filter(label => !id || label.id).map(label => templateLabelOf({ ...label, detailId: id })),
})

const saveTemplates = (groups: ProductDetail[]) => ask(MerchantApi.savePMSpecTemplateList, groups.map(templateOf))
export const templateGroups = (companyId: number): GroupShelf => ({
  async stored() {
    const { data, failure } = await ask(MerchantApi.getPMSpecTemplateList, { companyId, specType: SpecType.extras, invalid: 0 })
    return failure ? { failure } : { data: data.map(groupOf) }
  },
  save: group => ask(MerchantApi.savePMSpecTemplate, templateOf(group)),
  insert: saveTemplates,
  update: saveTemplates,
  remove: ({ id }) => ask(MerchantApi.udShelfPMSpecTemplate, { id, invalid: 1 }),
  nameOf: ({ attributeOne }) => attributeOne,
  labels(tempId) {
    const save = (label: LabelVo) => ask(MerchantApi.savePMSpecTemplateLabel, templateLabelOf({ ...label, detailId: tempId }))
    /** Templates take their labels one at a time. */
    async function inTurn(labels: LabelVo[]): Promise<Outcome<unknown>> {
      for (const label of labels) {
        const { failure } = await save(label)
        if (failure) return { failure }
      }
      return { data: null }
    }
    return {
      async stored() {
        const { data, failure } = await ask(MerchantApi.getPMSpecTemplateLabel, { tempId, invalid: 0 })
        return failure ? { failure } : { data: data.map(labelOf) }
      },
      save,
      insert: inTurn,
      update: inTurn,
      remove: ({ id }) => ask(MerchantApi.udShelfPMSpecTemplateLabel, { id, invalid: 1 }),
      nameOf: ({ lblName }) => lblName,
    }
  },
})

// ---- Saving ----

const oneByOne = <Row extends { id: unknown }>(shelf: FormShelf<Row>): Shelf<Row> => ({
  ...shelf,
  insert: ([row]) => shelf.save(row),
  update: ([row]) => shelf.save(row),
})

/** Of known rows only that is saved which was changed since they were `read`: another phone can have given them another price or place. */
const changesOnly = <Row extends { id: unknown }>(shelf: Shelf<Row>, read: readonly Row[]): Shelf<Row> => ({
  ...shelf,
  async update(rows) {
    const { data: now, failure } = await shelf.stored()
    if (failure) return { failure }
    const isOne = (row: Row) => (other: Row) => other.id === row.id
    return shelf.update(rows.map(row => laidOver(now.find(isOne(row)) ?? row, row, read.find(isOne(row)))))
  },
})

/** Saves a group, and those of its labels that are named. Answers the groups that are there now. */
export async function saveGroup(
  group: ProductDetail,
  shelf: GroupShelf,
  others: readonly ProductDetail[],
  labels: LabelVo[] = group.labelVoList.filter(({ id }) => !id),
): Promise<Outcome<readonly ProductDetail[]>> {
  const groups = await saveRows([group], oneByOne(shelf), others)
  if (groups.failure || !labels.length) return groups
  const saved = await saveRows(labels, shelf.labels(group.id), group.labelVoList)
  if (saved.failure) return saved
  return { data: groups.data.map(row => (row.id === group.id ? { ...row, labelVoList: [...saved.data] } : row)) }
}

/** Saves items of a group, which is stored with them if it is new. Answers the group as it is then. */
export async function saveItems(group: ProductDetail, items: LabelVo[], shelf: GroupShelf): Promise<Outcome<ProductDetail>> {
  if (group.id) {
    const labels = shelf.labels(group.id)
    const way = changesOnly(items.length > 1 ? labels : oneByOne(labels), group.labelVoList)
    const { data, failure } = await saveRows(items, way, group.labelVoList)
    return failure ? { failure } : { data: { ...group, labelVoList: [...data] } }
  }
  const added = { ...group, labelVoList: items }
  const { data, failure } = await saveGroup(added, shelf, [])
  return failure ? { failure } : { data: data.find(({ id }) => id === added.id)! }
}
