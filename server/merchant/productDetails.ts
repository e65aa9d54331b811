/*
 * Adds, changes and deletes the details of a product and the labels on them. Details go through
 * `add` or `change`, which work inside `wholly`: if any row is refused, products and periods are
 * put back as they were. When a specification is among the rows, `checkSale` judges its product
 * after the last change. Labels skip that check, and only their batches need `wholly`.
 */
import type { Id } from '@/core/values'
import { SpecType } from '@/services/terms'
import { valid } from '../lists'
import type { Asked, Operations } from '../operation'
import type { ProductDetail } from '../rows/products'
import type { State } from '../state'
import { checkSale } from './productChecks'
import { addDetail, addLabel, changeDetail, changeLabel, detailAt, type Given, labelAt, listIn, productAt, wholly } from './productRecords'

const isSpec = ({ specType }: ProductDetail) => specType === SpecType.specification

function add(rows: Given[], productId: unknown, asked: Asked, state: State): Id[] {
  return wholly(state, () => {
    const product = productAt(productId, asked, state)
    const added = rows.map(row => addDetail(row, product, state))
    // Runs once all rows are in, so the order of the rows in a batch makes no difference.
    if (added.some(isSpec)) checkSale(product)
    return added.map(({ id }) => id)
  })
}
function change(ids: unknown[], act: (detail: ProductDetail, at: number) => void, asked: Asked, state: State) {
  wholly(state, () => {
    // Looks up all details before the first one changes, so the same id may stand in the list
    // twice, even for a delete.
    const details = ids.map(id => detailAt(id, asked, state))
    details.forEach(act)
    for (const { productId } of details.filter(isSpec)) checkSale(productAt(productId, asked, state))
  })
}

/** Specifications, tastes and extras of a product, and the labels of each. Only who adds a single one is told its id. */
export const productDetailOperations: Operations = {
  'POST app/productDetail/saveBatch': {
    role: 'personal',
    answer: (asked, state) => void add(listIn(asked.body), asked.params.productId, asked, state),
  },
  'POST app/productDetail/updateBatch': {
    role: 'personal',
    answer(asked, state) {
      const rows = listIn(asked.body)
      const ids = rows.map(({ id }) => id)
      // `change` keeps the order of the ids, so the position of a detail is also that of its row.
      change(ids, (detail, at) => changeDetail(rows[at], detail), asked, state)
    },
  },
  'POST app/productDetail/save': {
    role: 'personal',
    answer(asked, state) {
      const row = asked.body as Given
      // The answer is a list, here with a single id.
      return add([row], row.productId, asked, state)
    },
  },
  'POST app/productDetail/update': {
    role: 'personal',
    answer(asked, state) {
      const row = asked.body as Given
      change([row.id], detail => changeDetail(row, detail), asked, state)
    },
  },
  'POST app/productDetail/delete': {
    role: 'personal',
    // The detail is only marked and stays in its list, because `newId` counts the entries: taking
    // one out would bring back a number that was used before.
    answer: (asked, state) => change([asked.params.id], detail => void (detail.invalid = 1), asked, state),
  },

  'GET app/label/queryList': {
    role: 'personal',
    answer: (asked, state) =>
      valid(detailAt(asked.params.detailId, asked, state).labelVoList).map(
        ({ id, lblName, detailId, lblPrice, lblSingle, invalid, lblSort }) => ({
          id,
          lblName,
          detailId,
          lblPrice,
          lblSingle,
          invalid,
          lblSort,
        }),
      ),
  },
  'POST app/label/saveBatch': {
    role: 'personal',
    answer: (asked, state) =>
      wholly(state, () => {
        // Looked up once for the whole batch, so an unknown detail is refused even when no labels
        // are sent.
        const detail = detailAt(asked.params.detailId, asked, state)
        listIn(asked.body).forEach(row => addLabel(row, detail, state))
      }),
  },
  'POST app/label/updateBatch': {
    role: 'personal',
    // Each label is looked up just before it changes, so earlier rows are already written when a
    // later one is refused. `wholly` takes them back.
    answer: (asked, state) => wholly(state, () => listIn(asked.body).forEach(row => changeLabel(row, labelAt(row.id, asked, state)))),
  },
  'POST app/label/save': {
    role: 'personal',
    answer(asked, state) {
      const row = asked.body as Given
      // Needs no `wholly`, since `addLabel` refuses before it pushes anything.
      addLabel(row, detailAt(row.detailId, asked, state), state)
    },
  },
  'POST app/label/update': {
    role: 'personal',
    answer(asked, state) {
      const row = asked.body as Given
      changeLabel(row, labelAt(row.id, asked, state))
    },
  },
  'POST app/label/delete': {
    role: 'personal',
    answer: (asked, state) => void (labelAt(asked.params.id, asked, state).invalid = 1),
  },
}
