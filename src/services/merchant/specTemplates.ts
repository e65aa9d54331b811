import { restCall } from '@/core/answer'
import { getDBColInt, getDBColStr, idOf } from '@/core/values'
import { fields, type ListBody, listOf, money, type RawRow } from '../rows'
import { savingCall } from './savingCall'

// What a shop keeps to build its products from: specifications, tastes and groups of extras (`SpecType`).

/** One of the things in a template. `id` is 0 until it is saved. */
export type LabelTempVo = ReturnType<typeof labelOf>
const labelOf = (row: RawRow) => ({
  ...fields(row, ['id', 'lblSingle', 'lblSort', 'type', 'invalid'], getDBColInt),
  ...fields(row, ['lblName', 'tempId'], getDBColStr),
  lblPrice: money(row.lblPrice),
})

/** `id` is empty until it is saved. */
export type SpecTemplate = ReturnType<typeof templateOf>
const templateOf = (row: RawRow) => ({
  ...fields(row, ['id', 'tempName', 'specName', 'photos'], getDBColStr),
  ...fields(row, ['companyId', 'specType', 'sort', 'status', 'invalid'], getDBColInt),
  ...fields(row, ['price', 'aprice', 'cprice'], money),
  labelTempVos: listOf(row.labelTempVos).map(label => ({ ...labelOf(label), tempId: getDBColStr(row.id) })),
})

const isNew = ({ id }: SpecTemplate) => !idOf(id)

/** Those of the shop `companyId` of one kind, with `invalid` 0. */
export const getPMSpecTemplateList = restCall('getPMSpecTemplateList', {
  path: 'app/Temp/selectDetail',
  method: 'POST',
  label: '查询规格模版',
  answer: ({ data }: ListBody) => listOf(data).map(templateOf),
})
export const savePMSpecTemplate = savingCall('savePMSpecTemplate', {
  label: '保存商品规格模版',
  paths: ['app/Temp/saveDetail', 'app/Temp/updateDetail'],
  isNew,
  body: row => row,
})
/** As many as are all new, or all known. */
export const savePMSpecTemplateList = savingCall('savePMSpecTemplateList', {
  label: '保存商品规格模版列表',
  paths: ['app/Temp/saveBatchDetail', 'app/Temp/updateDetailBatch'],
  isNew: (rows: SpecTemplate[]) => rows.some(isNew),
  body: rows => rows,
})
/** `invalid` 1 removes a template. */
export const udShelfPMSpecTemplate = restCall('udShelfPMSpecTemplate', {
  path: 'app/Temp/updateDetailInvalid',
  method: 'POST',
  label: '上下架商品规格模版',
  answer: () => null,
})

/** Those of a template, `tempId`, with `invalid` 0. */
export const getPMSpecTemplateLabel = restCall('getPMSpecTemplateLabel', {
  path: 'app/Temp/selectLabel',
  method: 'POST',
  label: '查询规格模版标签',
  answer: ({ data }: ListBody) => listOf(data).map(labelOf),
})
export const savePMSpecTemplateLabel = savingCall('savePMSpecTemplateLabel', {
  label: '保存商品规格模版标签',
  // The server spells it so.
  paths: ['app/Temp/savLabel', 'app/Temp/updateLabel'],
  isNew: ({ id }: LabelTempVo) => id === 0,
  body: row => row,
})
/** `invalid` 1 removes it. */
export const udShelfPMSpecTemplateLabel = restCall('udShelfPMSpecTemplateLabel', {
  path: 'app/Temp/updateLabelInvalid',
  method: 'POST',
  label: '上下架商品规格模版标签',
  answer: () => null,
})
