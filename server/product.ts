import { matching, paged, sorted } from './lists'
import type { Asked, Operations } from './operation'
import { kilometres, placeOf } from './shop'
import type { State } from './state'

/** What shops serve with a draw, near ones first, else those that sell best. The client shows them as they come. */
function hotProducts(asked: Asked, state: State) {
  const place = placeOf(asked)
  const near = state.products
    .filter(product => product.totalNum > 0 && product.write_off_type === 1)
    .map(product => {
      const shop = state.shops.find(({ id }) => id === product.companyId)!
      const [photo] = product.photos.split(',')
      return { ...product, photos: photo, label: shop.lable, number: place ? kilometres(place, shop) : 0 }
    })
    .toSorted((a, b) => a.number - b.number || b.ccnt - a.ccnt)
  return paged(near.slice(0, 20), asked)
}

/** The home page greets only who has just registered: everybody else knows it. */
function pagePops(asked: Asked, state: State) {
  const isNew = state.purse.some(({ type, userId }) => type === 31 && userId === asked.userId)
  return paged(isNew ? state.pagePops : state.pagePops.filter(({ type }) => type !== 22), asked)
}

export const productOperations: Operations = {
  'product_goodtype/QueryTypes': {
    answer: (asked, state) => {
      const fitting = matching(state.productTypes, asked, { companyId: 'companyId', show: 'show' })
      return paged(sorted(fitting, asked, 'sort'), asked)
    },
  },
  'product_goodtype/QuerySpellPopup': { answer: pagePops },
  'GET product/offline/product': { answer: hotProducts },
}
