import { restCall } from '@/core/answer'
import { getSysImgUrl } from '@/core/pictures'
import { getDBColInt, getDBColStr } from '@/core/values'
import { defaultPicture, fields, type ListBody, listOf, money, pathsOf, type RawRow } from '../rows'
import { savingCall } from './savingCall'

/** What a specification costs: before, now (`aprice`), and what the shop itself pays. */
export type PriceVo = ReturnType<typeof priceOf>
const priceOf = (row: RawRow, detail: RawRow) => ({
  id: getDBColInt(row.id),
  companyId: getDBColInt(detail.companyId),
  ...fields(row, ['price', 'aprice', 'cprice'], money),
  detailId: getDBColStr(detail.id),
})

/** A taste or an extra. Of those with `lblSingle` 1 one of the group is chosen. `id` is 0 until it is saved. */
export type LabelVo = Omit<ReturnType<typeof labelOf>, 'lblPrice'> & { lblPrice: number | '' }
const labelOf = (row: RawRow) => ({
  ...fields(row, ['id', 'lblSingle', 'lblSort', 'lblStock', 'ckStock', 'invalid'], getDBColInt),
  ...fields(row, ['detailId', 'lblName'], getDBColStr),
  lblPrice: money(row.lblPrice),
})

/** A specification of a product, a taste or a group of extras (`SpecType`). `id` is empty until it is saved. */
export type ProductDetail = Omit<ReturnType<typeof detailOf>, 'labelVoList'> & { labelVoList: LabelVo[] }
export const detailOf = (row: RawRow) => ({
  ...fields(row, ['id', 'productId', 'attributeOne', 'merchantCode', 'photos'], getDBColStr),
  // With `ckStock` 1 no more are sold than `stock` says; with `status` 1 it is off the shelf.
  ...fields(row, ['companyId', 'specType', 'stock', 'ckStock', 'sort', 'status', 'invalid'], getDBColInt),
  priceVo: row.priceVo ? priceOf(row.priceVo as RawRow, row) : null,
  labelVoList: listOf(row.labelVoList).map(label => ({ ...labelOf(label), detailId: getDBColStr(row.id) })),
})

/** Those that can be bought. */
const validSpecs = (details: unknown) =>
  listOf(details).filter(spec => ['specType', 'status', 'invalid'].every(name => getDBColInt(spec[name]) === 0))
export const specCount = (details: unknown) => validSpecs(details).length
/** What the cheapest costs, 0 where none has a price. */
export function lowestPrice(details: unknown): number {
  const prices = validSpecs(details).map(({ priceVo }) => money((priceVo as RawRow | null)?.aprice))
  const known = prices.filter(price => price > 0)
  return known.length ? Math.min(...known) : 0
}

/** What a product looks like. Merchants add pictures of any format, and nothing else. */
export const firstPhoto = (photos: unknown) => getSysImgUrl(pathsOf(photos)[0] ?? '') || defaultPicture()

// ---- New rows ----

const nextAfter = (numbers: number[]) => Math.max(0, ...numbers) + 1

export const createPMSpecRow = (
  companyId: number,
  productId: string,
  id: string,
  specType: number,
  attributeOne: string,
  specs: readonly ProductDetail[],
): ProductDetail => ({
  id,
  attributeOne,
  specType,
  companyId,
  merchantCode: '',
  photos: '',
  stock: 0,
  ckStock: 0,
  invalid: 0,
  status: 0,
  sort: nextAfter(specs.map(({ sort }) => sort)),
  productId,
  labelVoList: [],
  priceVo: null,
})
export const createPMSpecLabelRow = (detailId: string, lblSingle: number, labels: readonly LabelVo[]): LabelVo => ({
  id: 0,
  lblName: '',
  lblPrice: '',
  detailId,
  lblSingle,
  invalid: 0,
  lblSort: nextAfter(labels.map(({ lblSort }) => lblSort)),
  ckStock: 0,
  lblStock: 0,
})
export const createPMSpecPriceRow = (companyId: number, detailId: string): PriceVo => ({
  id: 0,
  companyId,
  detailId,
  price: 0,
  aprice: 0,
  cprice: 0,
})

// ---- What is saved: new rows with the `productId`, or the `detailId`, that they belong to ----

/** A price was made before its specification had an id. */
const detailBody = ({ priceVo, ...detail }: ProductDetail) => ({ ...detail, priceVo: priceVo && { ...priceVo, detailId: detail.id } })

/** As many rows as are all new, or all known. */
export const savePMSpecList = savingCall('savePMSpecList', {
  label: '保存商品规格',
  paths: ['app/productDetail/saveBatch', 'app/productDetail/updateBatch'],
  isNew: ([first]: ProductDetail[]) => !first?.id,
  body: rows => rows.map(detailBody),
})
export const savePMSpecInfo = savingCall('savePMSpecInfo', {
  label: '保存商品规格',
  paths: ['app/productDetail/save', 'app/productDetail/update'],
  isNew: ({ id }: ProductDetail) => !id.trim(),
  body: detailBody,
})
export const delPMSpecInfo = restCall('delPMSpecInfo', {
  path: 'app/productDetail/delete',
  method: 'POST',
  label: '删除商品规格',
  answer: () => null,
})

/** Those of a group, `detailId`, with `invalid` 0. */
export const getPMSpecLabelList = restCall('getPMSpecLabelList', {
  path: 'app/label/queryList',
  label: '查询商品规格标签',
  answer: ({ data }: ListBody) => listOf(data).map(labelOf),
})
export const savePMSpecLabelList = savingCall('savePMSpecLabelList', {
  label: '保存商品规格标签',
  paths: ['app/label/saveBatch', 'app/label/updateBatch'],
  isNew: ([first]: LabelVo[]) => !first?.id,
  body: rows => rows,
})
export const savePMSpecLabelInfo = savingCall('savePMSpecLabelInfo', {
  label: '保存商品规格标签',
  paths: ['app/label/save', 'app/label/update'],
  isNew: ({ id }: LabelVo) => id === 0,
  body: row => row,
})
export const delPMSpecLabelInfo = restCall('delPMSpecLabelInfo', {
  path: 'app/label/delete',
  method: 'POST',
  label: '删除商品规格标签',
  answer: () => null,
})
