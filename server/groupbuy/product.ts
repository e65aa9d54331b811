/*
 * Answers the shop's read-only questions about products: their specifications with label groups,
 * one group-buy setup, the product list and the menu's types. Stored rows are filtered and sorted,
 * then mostly reshaped to the field names that clients expect. Nothing here changes the state, so
 * sorting and overriding work on copies.
 */
import { idOf } from '@/core/values'
import type { ProductSpecRow } from '@/services/groupbuy/productDetails'
import { SpecType } from '@/services/terms'
import { matching, paged, sorted, valid } from '../lists'
import type { Operations } from '../operation'
import type { State } from '../state'
import type { Label } from '../rows/products'
import { isOnMenu, offers } from './offers'

/** The specifications of products, and the groups of labels that go with each. */
export function specsOf(productIds: unknown[], { products }: State): ProductSpecRow[] {
  // Rows follow the order of the stored products, not of the ids asked for; an id asked for twice
  // still yields its rows once.
  const wanted = products.filter(({ id }) => productIds.map(idOf).includes(id))
  return wanted.flatMap(({ id: productId, detailList }) =>
    detailList
      .filter(({ status, invalid }) => !status && !invalid)
      .toSorted((a, b) => a.specType - b.specType || a.sort - b.sort)
      .map(({ id, specType, attributeOne, photos, priceVo, ckStock, stock, labelVoList }) => ({
        id,
        productId,
        spec_type: specType,
        attributeOne,
        attributeTwo: '',
        photos,
        spellprice: priceVo?.aprice ?? 0,
        ckstock: ckStock,
        stock,
        labels: specType === SpecType.specification ? null : labelsOf(labelVoList),
      })),
  )
}
/**
 * Reached only for kinds other than a plain specification, which carry null instead of a list.
 */
const labelsOf = (labels: Label[]) =>
  valid(labels)
    .toSorted((a, b) => a.lblSort - b.lblSort)
    .map(({ id, lblName, lblPrice, lblStock, lblSingle }) => ({
      id,
      lblname: lblName,
      lblprice: lblPrice,
      lblstock: lblStock,
      lblsingle: lblSingle,
    }))

export const productOperations: Operations = {
  // Whoever asks for one product knows which.
  'product_goodtype/QuerySpellDetail': {
    answer: ({ params }, state) => specsOf((params.pid ?? '').split(','), state).map(({ productId: _known, ...spec }) => spec),
  },
  'POST app/productDetail/query-batch': { answer: ({ body }, state) => specsOf(body as unknown[], state) },
  'POST app/spell/select': {
    answer({ body }, state) {
      const { id } = body as { id: number }
      // The answer is a list even for one id, and is empty when the setup is unknown or invalid.
      return state.products.flatMap(({ spellList }) => spellList).filter(setup => setup.id === id && !setup.invalid)
    },
  },
  'product_goodtype/QueryProducts': {
    // What the shop pays for it is nobody else's business.
    answer: (asked, { products }) =>
      paged(matching(products, asked, { id: 'id', companyId: 'companyId' }), asked).map(
        ({ id, companyId, productName, photos, detailPhotos }) => ({ id, companyId, productName, photos, detailPhotos }),
      ),
  },
  'product_goodtype/QueryTypes': {
    answer: (asked, state) => {
      const { takeOut, userId, scpid } = asked.params
      // The parameter is text, so '0' is truthy and does filter; only a missing or empty one lets
      // all goods through.
      const goods = offers(state).filter(row => isOnMenu(row) && (!takeOut || row.takeOut === Number(takeOut)))
      // A product can belong to several types: '3,7' puts both 3 and 7 into the set.
      const inUse = new Set(goods.flatMap(({ productTypeId }) => productTypeId.split(',').map(Number)))
      // On the menu of who has scanned its code a hidden type is like any other.
      const isScanned = (id: number) => scpid === String(id) || (userId && state.scannedTypes.has(`${asked.userId}-${id}`))
      // This must precede the matching below, which filters by `show`: a scanned type with 1
      // passes there as 0.
      const seen = state.productTypes.map(type => (type.show === 1 && isScanned(type.id) ? { ...type, show: 0 } : type))
      // Without `takeOut`, types that have no goods are listed too.
      const fitting = matching(seen, asked, { companyId: 'companyId', show: 'show' }).filter(
        ({ id, status }) => status !== 0 && (!takeOut || inUse.has(id)),
      )
      return paged(sorted(fitting, asked, 'sort'), asked)
    },
  },
}
