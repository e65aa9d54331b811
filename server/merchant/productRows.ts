import { valid } from '../lists'
import { known } from '../rows/known'
import { plainDetail, plainLabel, plainPrice, plainProduct, plainSetup, type Product, type ProductDetail } from '../rows/products'

// What merchants read of their products. What belongs to one doesn't repeat whose it is.

const { companyId: _shop, ...ownOfDetail } = plainDetail
const { companyId: _owner, ...ownOfPrice } = plainPrice

/** What tells how many specifications a product has, and what they cost. Those that were deleted come along. */
const listedDetails = ({ detailList }: Product) =>
  detailList.map(({ specType, status, invalid, priceVo }) => ({
    specType,
    status,
    invalid,
    priceVo: priceVo && known(ownOfPrice, priceVo),
  }))

/** A product among others. */
export const goodsRow = (product: Product) => {
  const { id, productName, photos, companyId } = product
  return { id, productName, photos, companyId, detailList: listedDetails(product) }
}
export const listedProduct = (product: Product, productTypeName: string) => {
  const { takeOut, sort, status, productTypeId } = product
  return { ...goodsRow(product), takeOut, sort, status, productTypeId, productTypeName }
}

const detailRow = ({ id, priceVo, labelVoList, ...detail }: ProductDetail) => ({
  id,
  ...known(ownOfDetail, detail),
  priceVo: priceVo && known(ownOfPrice, priceVo),
  labelVoList: valid(labelVoList).map(({ id, ...label }) => ({ id, ...known(plainLabel, label) })),
})
/** The grades that were taken out of a draw come along. */
export const editedProduct = ({ id, invalid, detailList, spellList, ...product }: Product) => ({
  id,
  invalid,
  ...known(plainProduct, product),
  detailList: valid(detailList).map(detailRow),
  spellList: valid(spellList).map(({ id, spellGradeList, ...setup }) => ({ id, ...known(plainSetup, setup), spellGradeList })),
})
