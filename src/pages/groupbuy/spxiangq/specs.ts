import { getSysImgUrl } from '@/core/pictures'
import { getDBColInt, getDBColStr, type Id, idOf } from '@/core/values'
import { isPicture, money, pathsOf, type RawRow } from '@/services/rows'

/** A specification that can be bought, or a group of labels that go with it. */
export interface ProductSpec {
  /** 0 for a product that has no specifications: what is sold is the product itself. */
  productDetailId: Id
  specs: string
  spellGroupPrice: number
  photo: string
  /** 1: `stock` says how many are left. */
  ckstock: number
  stock: number
  labels: ProductLabel[]
  /** Of its labels only one can be chosen. */
  isSingleSel: boolean
}
export interface ProductLabel {
  lblid: number
  lblname: string
  lblprice: number
  /** 1: one of these has to be chosen. */
  lblsingle: number
  checked: boolean
}
/** What is chosen in a group of labels, as an order names it. */
export interface LabelChoice {
  selLblSpecId: Id
  selLblSpec: string
  selLblNames: string
  selLblIds: string
}

// ---- What the server sends ----

interface Product {
  type: number
  spellGroupPrice: number
  photo: string
}
const forNewUsers = 3

const labelOf = (row: RawRow): ProductLabel => ({
  lblid: getDBColInt(row.id),
  lblname: getDBColStr(row.lblname),
  lblprice: Math.max(0, money(row.lblprice)),
  lblsingle: getDBColInt(row.lblsingle),
  checked: false,
})

function specOf(row: RawRow, product: Product): ProductSpec {
  const ownPrice = product.type === forNewUsers ? 0 : money(row.spellprice)
  const ownPhoto = pathsOf(row.photos).find(isPicture)
  const labels = Array.isArray(row.labels) ? (row.labels as RawRow[]).filter(Boolean).map(labelOf) : []
  return {
    productDetailId: idOf(row.id),
    specs: [row.attributeOne, row.attributeTwo].map(getDBColStr).filter(Boolean).join(' '),
    spellGroupPrice: ownPrice > 0 ? ownPrice : product.spellGroupPrice,
    // Some rows name the picture that stands for a missing one.
    photo: ownPhoto && !ownPhoto.includes('dnewsimg.png') ? getSysImgUrl(ownPhoto) : product.photo,
    ckstock: getDBColInt(row.ckstock),
    stock: getDBColInt(row.stock),
    labels,
    isSingleSel: labels.some(({ lblsingle }) => lblsingle === 1),
  }
}

/** What can be bought, at least the product itself, and the labels that go with it. */
export function readSpecs(rows: RawRow[], product: Product): { specs: ProductSpec[]; groups: ProductSpec[] } {
  const isSpec = (row: RawRow) => getDBColInt(row.spec_type) === 0
  const read = (row: RawRow) => specOf(row, product)
  const specs = rows.filter(isSpec).map(read)
  const groups = rows.filter(row => !isSpec(row)).map(read)
  return { specs: specs.length ? specs : [read({})], groups: groups.filter(({ labels }) => labels.length) }
}

// ---- What is chosen ----

/** How many can be had. Where the shop doesn't count its stock there is no limit. */
export const leftOf = ({ ckstock, stock }: Pick<ProductSpec, 'ckstock' | 'stock'>) => (ckstock === 1 ? stock : Infinity)
export const isAvailable = (spec: ProductSpec) => leftOf(spec) > 0

/** The cheapest item; of equal ones the first. */
const cheapest = <Item>(items: Item[], priceOf: (item: Item) => number): Item | undefined =>
  [...items].sort((a, b) => priceOf(a) - priceOf(b))[0]

/** Where the wanted specification stands, else the cheapest that is left. */
export function firstChoice(specs: ProductSpec[], wantedId: Id): number {
  const wanted = wantedId && specs.find(({ productDetailId }) => productDetailId === wantedId)
  const left = specs.filter(isAvailable)
  return specs.indexOf(wanted || cheapest(left.length ? left : specs, ({ spellGroupPrice }) => spellGroupPrice)!)
}

/** Checks the wanted labels. When none are wanted, the cheapest of those of which one has to be chosen. */
export const withLabelsChecked = (groups: ProductSpec[], wantedIds: number[]): ProductSpec[] =>
  groups.map(group => {
    const needed = cheapest(
      group.labels.filter(({ lblsingle }) => lblsingle === 1),
      ({ lblprice }) => lblprice,
    )
    const isChecked = (label: ProductLabel) => (wantedIds.length ? wantedIds.includes(label.lblid) : label === needed)
    return { ...group, labels: group.labels.map(label => ({ ...label, checked: isChecked(label) })) }
  })

export const checkedLabels = ({ labels }: ProductSpec) => labels.filter(({ checked }) => checked)

export const labelChoice = ({ productDetailId, specs }: ProductSpec, labels: ProductLabel[]): LabelChoice => ({
  selLblSpecId: productDetailId,
  selLblSpec: specs,
  selLblNames: labels.map(({ lblname }) => lblname).join('/'),
  selLblIds: labels.map(({ lblid }) => lblid).join(),
})
