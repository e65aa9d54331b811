/*
 * Serves the requests that read and change the product classes in `state.productTypes`. Operations
 * that name an existing class by its id find it through `classAt`, which looks only among classes
 * in use and then has the counter check the shop that owns it. Where a request names several
 * classes, all of them are looked up before the first is written, so a refusal leaves the list as
 * it was. New classes are pushed with the next id, either from what was sent or, for an import, as
 * a copy made by `classLike`.
 */
import { matching, nextId } from '../lists'
import { type Asked, onlyAtCounter, type Operations, refuse } from '../operation'
import { changesIn, known } from '../rows/known'
import { plainClass, type ProductClass } from '../rows/products'
import type { State } from '../state'
import { checkNamed, type Given, listIn, ownProducts } from './productRecords'

/**
 * Status 0 hides a class but leaves its row in the list. `classAt` no longer finds it then, so
 * `updateStatus` can't bring it back.
 */
const inUse = ({ productTypes }: State) => productTypes.filter(({ status }) => status !== 0)
/** All that has a draw is a class by itself, which only the older list of classes knows. */
const ownClasses = (state: State) => inUse(state).filter(({ show }) => show !== 2)

function classAt(id: unknown, asked: Asked, state: State, classes = ownClasses(state)): ProductClass {
  // The id may come as text: '12' finds class 12.
  const found = classes.find(row => row.id === Number(id)) ?? refuse('商品分类不存在')
  onlyAtCounter(found.companyId, asked)
  return found
}
const checkName = ({ productTypeName }: Pick<ProductClass, 'productTypeName'>) => productTypeName.trim() || refuse('“分类名称”不能为空！')

/** Writes numbers onto classes, as far as they are the shop's own. */
function sortClasses(rows: Given[], asked: Asked, state: State) {
  // Finds every class first and writes after that, so one bad id keeps all the others from being
  // sorted.
  const found = rows.map(({ id, sort }) => ({ row: classAt(id, asked, state), sort: Number(sort) }))
  for (const { row, sort } of found) row.sort = sort
}

/** The class of the same name in another main type. It is made where it is missing. */
export function classLike(id: number, takeOut: number, { productTypes }: State): number {
  // The id has to exist. The import below takes it from a row that `classAt` has just found.
  const source = productTypes.find(type => type.id === id)!
  // The row's own `takeOut` stays inside `type`, so that it doesn't hide the argument of the same
  // name.
  const isLike = ({ companyId, productTypeName, status, ...type }: typeof source) =>
    type.takeOut === takeOut && status !== 0 && companyId === source.companyId && productTypeName === source.productTypeName
  // Importing the same class twice therefore adds nothing the second time.
  const known = productTypes.find(isLike)
  if (known) return known.id
  const copy = { ...source, id: nextId(productTypes), takeOut }
  productTypes.push(copy)
  return copy.id
}

export const productClassOperations: Operations = {
  'GET app/productType/queryList': {
    shop: 'companyId',
    answer: (asked, state) =>
      matching(ownClasses(state), asked, { companyId: 'companyId', takeOut: 'takeOut' })
        .toSorted((a, b) => a.sort - b.sort)
        .map(({ id, productTypeName, companyId, takeOut, status, sort, parentId }) => {
          return { id, productTypeName, companyId, takeOut, status, sort, parentId }
        }),
  },
  'GET app/productType/selectNum': {
    shop: 'companyId',
    answer(asked, state) {
      checkNamed(asked, 'takeOut', 'status')
      return { totalNum: asked.rows || ownProducts(asked, state).length }
    },
  },
  'POST app/productType/save': {
    shop: 'companyId',
    answer({ body }, { productTypes }) {
      // The id is set last, so one that was sent along doesn't count.
      const row = { ...known(plainClass, body), id: nextId(productTypes) }
      checkName(row)
      productTypes.push(row)
      return row.id
    },
  },
  'POST app/productType/update': {
    shop: 'companyId',
    answer(asked, state) {
      const given = asked.body as Given
      const row = classAt(given.id, asked, state)
      // The changes go onto a copy, so an empty name is refused before the stored row is touched.
      const changed = { ...row, ...changesIn(plainClass, given) }
      checkName(changed)
      Object.assign(row, changed)
    },
  },
  'POST app/productType/updateStatus': {
    role: 'personal',
    answer: (asked, state) => void (classAt(asked.params.id, asked, state).status = Number(asked.params.status)),
  },
  'POST app/productType/updateSort': {
    role: 'personal',
    answer: (asked, state) => sortClasses(listIn(asked.body), asked, state),
  },
  'POST app/productType/import': {
    role: 'personal',
    answer(asked, state) {
      // Without `ids` the split still gives one empty text, which is looked up as id 0.
      const rows = (asked.params.ids ?? '').split(',').map(id => classAt(id, asked, state))
      for (const { id } of rows) classLike(id, Number(asked.params.takeOut), state)
    },
  },
  // The older way, with all changes in one list. `flag` 1 adds a class.
  'product_goodtype/SaveProductTypes': {
    role: 'personal',
    answer(asked, state) {
      const rows = listIn(asked.body)
      // A new class has no stored row whose owner could be checked, so the shop that it names is
      // checked instead.
      for (const row of rows) if (row.flag === 1) onlyAtCounter(row.companyId, asked)
      const found = rows.map(row => ({ row, known: row.flag === 1 ? undefined : classAt(row.id, asked, state, inUse(state)) }))
      // A known class keeps its shop, whatever the row says. For new ones the next id is taken at
      // each push, so two in one list get different ids.
      for (const { row, known: old } of found)
        if (old) Object.assign(old, changesIn(plainClass, row), { companyId: old.companyId })
        else state.productTypes.push({ ...known(plainClass, row), id: nextId(state.productTypes), status: 1 })
    },
  },
}
