import { sumOf } from '@/core/money'
import type { ProductSpecRow } from '@/services/groupbuy/productDetails'
import { LedgerType, SpecType, WriteOffType } from '@/services/terms'
import { matching, paged, sorted, valid } from '../lists'
import { type Asked, onlyFor, type Operations, refuse } from '../operation'
import { kilometres, placeOf } from '../shops/shop'
import type { State } from '../state'
import type { Label } from '../rows/products'
import { timeText } from '../time'
import { offers } from './offers'

/** What shops serve with a draw, near ones first, else those that sell best. The client shows them as they come. */
function hotProducts(asked: Asked, state: State) {
  const place = placeOf(asked)
  const near = offers(state)
    .filter(product => product.totalNum > 0 && product.write_off_type === WriteOffType.atShop)
    .map(product => {
      const shop = state.shops.find(({ id }) => id === product.companyId)!
      const [photo] = product.photos.split(',')
      return { ...product, photos: photo, label: shop.lable, number: place ? kilometres(place, shop) : 0 }
    })
    .toSorted((a, b) => a.number - b.number || b.ccnt - a.ccnt)
  return paged(near.slice(0, 20), asked)
}

/** The welcome on the home page (type 22) is for users who have registered here: everybody else knows the platform. */
function pagePops(asked: Asked, state: State) {
  const isNew = state.purse.some(({ type, userId }) => type === LedgerType.welcome && userId === asked.userId)
  return paged(isNew ? state.pagePops : state.pagePops.filter(({ type }) => type !== 22), asked)
}

/** The specifications of products, and the groups of labels that go with each. */
export function specsOf(productIds: unknown[], { products }: State): ProductSpecRow[] {
  const wanted = products.filter(({ id }) => productIds.map(Number).includes(id))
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

/** How much of a shop's promoted goods a user has ordered today. */
function promotedToday(userId: number, companyId: number, { orders, products }: State): number {
  const today = timeText(new Date()).slice(0, 10)
  const promoted = products.filter(({ promotionSwitch }) => promotionSwitch === 1).map(({ id }) => String(id))
  const lines = orders
    .filter(order => order.userId === userId && order.companyId === companyId && order.create_date.startsWith(today))
    .flatMap(({ lines }) => lines)
    .filter(({ product_id }) => promoted.includes(product_id))
  return sumOf(lines, ({ number }) => number)
}

export const productOperations: Operations = {
  'product_goodtype/QuerySpellDetail': { answer: ({ params }, state) => specsOf((params.pid ?? '').split(','), state) },
  'POST app/productDetail/query-batch': { answer: ({ body }, state) => specsOf(body as number[], state) },
  'POST app/spell/select': {
    answer({ body }, state) {
      const { id } = body as { id: number }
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
      const { takeOut } = asked.params
      const goods = offers(state).filter(row => !takeOut || row.takeOut === Number(takeOut))
      const inUse = new Set(goods.flatMap(({ productTypeId }) => productTypeId.split(',').map(Number)))
      const fitting = matching(state.productTypes, asked, { companyId: 'companyId', show: 'show' }).filter(
        ({ id, status }) => status !== 0 && (!takeOut || inUse.has(id)),
      )
      return paged(sorted(fitting, asked, 'sort'), asked)
    },
  },
  'product_goodtype/QuerySpellPopup': { answer: pagePops },
  'GET product/offline/product': { answer: hotProducts },
  // At a table the same counts: the limit is one for the day.
  'POST app/product/queryPromotionProductBuyCount': {
    role: 'personal',
    answer(asked, state) {
      const { userId, companyId } = asked.body as { userId: number; companyId: number }
      onlyFor(userId, asked)
      const { promotionNum } = state.shops.find(({ id }) => id === companyId) ?? refuse('没有这家门店')
      const buyNum = promotedToday(userId, companyId, state)
      return { promotionNum, buyNum, otherBuyNum: buyNum }
    },
  },
}
