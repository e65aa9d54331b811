/*
 * Serves a shop's requests about its products: finding, reading, adding, changing, removing,
 * ordering and copying them to another main type. A new product and a copy both pass through
 * addProduct, so they meet the same checks. Adding and updating change the state before their last
 * checks have run, and these callers do so inside wholly. Removal only marks a product as invalid.
 */
import { idOf } from '@/core/values'
import { paged, valid } from '../lists'
import { type Asked, type Operations, refuse } from '../operation'
import { changesIn, known } from '../rows/known'
import { plainProduct, platformTerms, type Product } from '../rows/products'
import type { State } from '../state'
import { classLike } from './productClasses'
import { checkNumbers, checkSale } from './productChecks'
import { addDetail, addSetup, checkNamed, type Given, listIn, newId, ownProducts, productAt, sellDirectly, wholly } from './productRecords'
import { editedProduct, listedProduct } from './productRows'
import { SoldAt, SpecType } from '@/services/terms'

/**
 * The classes stand in one text, parted by commas. Empty parts go before the conversion, as
 * Number('') would give a class 0: '3,,5' becomes [3, 5], and '' becomes [].
 */
const classesOf = ({ productTypeId }: Pick<Product, 'productTypeId'>) => productTypeId.split(',').filter(Boolean).map(Number)

const classNames = (product: Product, { productTypes }: State) =>
  classesOf(product)
    .map(id => productTypes.find(type => type.id === id)?.productTypeName)
    .join()

// ---- Saving ----

function checkProduct(product: typeof plainProduct, { productTypes }: State) {
  if (!product.productName.trim()) refuse('“商品名称”不能为空！')
  // A class counts only if it belongs to the product's own company and its status isn't 0, so the
  // id of another shop's class is refused like an unknown one.
  const isOwn = (id: number) => productTypes.some(type => type.id === id && type.companyId === product.companyId && type.status !== 0)
  if (!classesOf(product).every(isOwn)) refuse('商品分类不存在')
}

/** Adds a product, which customers find and can buy at once. */
function addProduct(given: Given, state: State): Product {
  checkNumbers(given)
  const facts = known(plainProduct, given)
  checkProduct(facts, state)
  // The order of the spreads matters: facts win over platformTerms, and what follows them can't be
  // set by the request. Both lists start empty, because details and setups are added one by one
  // below.
  const product: Product = { ...platformTerms, ...facts, id: newId(state), invalid: 0, detailList: [], spellList: [] }
  state.products.push(product)
  for (const detail of listIn(given.detailList)) addDetail(detail, product, state)
  // This looks at the details that the product now has, so it must follow the loop. Details of
  // other kinds don't count.
  if (!product.detailList.some(({ specType }) => specType === SpecType.specification)) refuse('“商品规格”不能为空！')
  checkSale(product)
  for (const setup of listIn(given.spellList)) addSetup(setup, product, state)
  sellDirectly(product, state)
  return product
}

// ---- Order ----

/** Moves a product to the place of another. The numbers stay the shop's, and no two are alike afterwards. */
function move(asked: Asked, state: State) {
  const { startId, endId, list } = asked.body as { startId: string; endId: string; list: Given[] }
  const [moved, target] = [startId, endId].map(id => productAt(id, asked, state))
  // The client sends the numbers it last saw. If one of them differs by now, the move would rest
  // on an outdated list, so nothing is changed.
  if (listIn(list).some(({ id, sort }) => productAt(id, asked, state).sort !== Number(sort))) refuse('商品顺序已变动，请刷新后重试')
  const isBeside = ({ companyId, takeOut, sort, invalid }: Product) =>
    companyId === moved.companyId && takeOut === moved.takeOut && sort > 0 && !invalid
  const rows = state.products.filter(isBeside).toSorted((a, b) => a.sort - b.sort)
  // The place is counted with the moved product still in the list, but used in the list without
  // it. So it lands where the target stood, in both directions: of A, B, C, D, moving A to C gives
  // B, C, A, D, and moving D to B gives A, D, B, C.
  const place = rows.indexOf(target)
  const inOrder = rows.filter(row => row !== moved).toSpliced(place, 0, moved)
  let last = 0
  // Each number is kept unless it isn't above the one before it: 3, 3, 5 becomes 3, 4, 5, and 2,
  // 2, 2 becomes 2, 3, 4. All are worked out before the next line overwrites a sort.
  const numbers = rows.map(({ sort }) => (last = Math.max(sort, last + 1)))
  inOrder.forEach((row, at) => (row.sort = numbers[at]))
}

// ---- From one main type to another ----

function copyProduct(product: Product, takeOut: number, wantedClass: number, state: State) {
  // A wanted class above 0 replaces all classes of the product. Otherwise classLike is asked for a
  // counterpart of each one in the other main type.
  const types = wantedClass > 0 ? [wantedClass] : classesOf(product).map(id => classLike(id, takeOut, state))
  // The spread carries the source's id along too, but addProduct sets a new one after the given
  // facts.
  const given = {
    ...product,
    takeOut,
    productTypeId: types.join(),
    detailList: valid(product.detailList).map(detail => ({ ...detail, labelVoList: valid(detail.labelVoList) })),
    // Nobody draws at a till. A copy has grades of its own.
    spellList: takeOut === SoldAt.till ? [] : valid(product.spellList),
  }
  addProduct(given as unknown as Given, state)
}

export const merchantProductOperations: Operations = {
  'POST app/product/selectList': {
    shop: 'companyId',
    answer(asked, state) {
      checkNamed(asked, 'takeOut', 'status')
      const keyword = (asked.params.keyword ?? '').trim()
      // The keyword may stand in the product's name or in a class name. An empty one lets
      // everything through.
      const found = ownProducts(asked, state).filter(
        product => !keyword || `${product.productName},${classNames(product, state)}`.includes(keyword),
      )
      return paged(found, asked).map(product => listedProduct(product, classNames(product, state)))
    },
  },
  'GET app/product/selectInfo': {
    role: 'personal',
    answer: (asked, state) => editedProduct(productAt(asked.params.id, asked, state)),
  },
  'POST app/product/save': {
    shop: 'companyId',
    answer: ({ body }, state) => wholly(state, () => addProduct(body as Given, state).id),
  },
  'POST app/product/update': {
    shop: 'companyId',
    answer(asked, state) {
      const given = asked.body as Given
      checkNumbers(given)
      wholly(state, () => {
        const product = productAt(given.id, asked, state)
        // The changes go in first, so that the checks see the whole product, with the fields that
        // the request left out. A refusal below therefore comes when the product has already been
        // changed.
        Object.assign(product, changesIn(plainProduct, given))
        checkProduct(product, state)
        checkSale(product)
        sellDirectly(product, state)
      })
    },
  },
  'POST app/product/delete': {
    role: 'personal',
    answer: (asked, state) => void (productAt(asked.params.id, asked, state).invalid = 1),
  },
  'POST app/product/updateStatus': {
    role: 'personal',
    answer: (asked, state) => void (productAt(asked.params.id, asked, state).status = Number(asked.params.status)),
  },
  'POST app/product/updateSort': { role: 'personal', answer: move },
  'POST app/product/selectSort': {
    shop: 'companyId',
    answer(asked, state) {
      checkNamed(asked, 'productTypeId')
      // The 0 is the answer for a shop without products, where Math.max would otherwise give
      // -Infinity.
      return Math.max(0, ...ownProducts(asked, state).map(({ sort }) => sort))
    },
  },
  'POST app/product/importProductBatch': {
    shop: 'companyId',
    answer(asked, state) {
      const { endTakeOut, productTypeId } = asked.params
      // An id that is sent twice is copied once.
      const ids = new Set((asked.body as unknown[]).map(idOf))
      wholly(state, () => {
        for (const id of ids) copyProduct(productAt(id, asked, state), Number(endTakeOut), Number(productTypeId ?? 0), state)
      })
    },
  },
}
