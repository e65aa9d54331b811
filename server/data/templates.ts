/*
 * Turns three tables of menu choices into template rows: specifications carry three prices of
 * their own, tastes and extras carry priced labels. One inner helper builds all rows and numbers
 * their labels.
 */
import { SpecType } from '@/services/terms'
import { plainTemplate, plainTemplateLabel, type SpecTemplate } from '../rows/templates'

/**
 * The order in which the names are written becomes lblSort, from 1.
 */
type Labels = Record<string, number>
/** What the hot pot restaurant builds its dishes from, with the prices of specifications and extras in yuan. */
const specifications: [name: string, price: number, aprice: number, cprice: number][] = [
  ['小份', 28, 22, 12],
  ['大份', 48, 38, 21],
]
const tastes: Record<string, Labels> = {
  辣度: { 不辣: 0, 微辣: 0, 中辣: 0, 特辣: 0 },
  忌口: { 不要香菜: 0, 不要葱: 0, 不要蒜: 0 },
}
const extras: Record<string, Labels> = {
  蘸料: { 麻酱碟: 0, 沙茶酱: 2, 香油蒜泥: 1.5 },
  加菜: { 鲜切牛肉: 18, 时令蔬菜: 6, 手工面: 5 },
}

export function sampleTemplates(): SpecTemplate[] {
  // Counts on across templates, so that label ids stay unique: 辣度 takes 1 to 4, 忌口 5 to 7, 蘸料 8 to
  // 10.
  let lastLabel = 0
  const template = (
    id: number,
    specType: number,
    tempName: string,
    sort: number,
    more: Partial<SpecTemplate> = {},
    labels: Labels = {},
  ) => ({
    ...plainTemplate,
    id,
    companyId: 101,
    specType,
    tempName,
    specName: tempName,
    sort,
    invalid: 0,
    ...more,
    labelTempVos: Object.entries(labels).map(([lblName, lblPrice], at) => ({
      ...plainTemplateLabel,
      id: ++lastLabel,
      tempId: id,
      lblName,
      lblPrice,
      lblSingle: Number(specType === SpecType.taste),
      lblSort: at + 1,
    })),
  })
  // Ids start at 1, 11 and 21 by kind, so an eleventh specification or taste would collide with
  // the next kind.
  return [
    ...specifications.map(([name, price, aprice, cprice], at) =>
      template(1 + at, SpecType.specification, name, at + 1, { price, aprice, cprice }),
    ),
    ...Object.entries(tastes).map(([name, labels], at) => template(11 + at, SpecType.taste, name, at + 1, {}, labels)),
    ...Object.entries(extras).map(([name, labels], at) => template(21 + at, SpecType.extras, name, at + 1, {}, labels)),
  ]
}
