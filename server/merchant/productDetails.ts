import { valid } from '../lists'
import type { Operations } from '../operation'
import { addDetail, addLabel, changeDetail, changeLabel, detailAt, type Given, labelAt, listIn, productAt, wholly } from './productRecords'

/** Specifications, tastes and extras of a product, and the labels of each. New ones are answered by their ids, in their order. */
export const productDetailOperations: Operations = {
  'POST app/productDetail/saveBatch': {
    role: 'personal',
    answer: (asked, state) =>
      wholly(state, () => {
        const product = productAt(asked.params.productId, asked, state)
        return listIn(asked.body).map(row => addDetail(row, product, state).id)
      }),
  },
  'POST app/productDetail/updateBatch': {
    role: 'personal',
    answer: (asked, state) => wholly(state, () => listIn(asked.body).forEach(row => changeDetail(row, detailAt(row.id, asked, state)))),
  },
  'POST app/productDetail/save': {
    role: 'personal',
    answer(asked, state) {
      const row = asked.body as Given
      return wholly(state, () => [addDetail(row, productAt(row.productId, asked, state), state).id])
    },
  },
  'POST app/productDetail/update': {
    role: 'personal',
    answer(asked, state) {
      const row = asked.body as Given
      changeDetail(row, detailAt(row.id, asked, state))
    },
  },
  'POST app/productDetail/delete': {
    role: 'personal',
    answer: (asked, state) => void (detailAt(asked.params.id, asked, state).invalid = 1),
  },

  'GET app/label/queryList': {
    role: 'personal',
    answer: (asked, state) => valid(detailAt(asked.params.detailId, asked, state).labelVoList).toSorted((a, b) => a.lblSort - b.lblSort),
  },
  'POST app/label/saveBatch': {
    role: 'personal',
    answer: (asked, state) =>
      wholly(state, () => {
        const detail = detailAt(asked.params.detailId, asked, state)
        return listIn(asked.body).map(row => addLabel(row, detail, state).id)
      }),
  },
  'POST app/label/updateBatch': {
    role: 'personal',
    answer: (asked, state) => wholly(state, () => listIn(asked.body).forEach(row => changeLabel(row, labelAt(row.id, asked, state)))),
  },
  'POST app/label/save': {
    role: 'personal',
    answer(asked, state) {
      const row = asked.body as Given
      return [addLabel(row, detailAt(row.detailId, asked, state), state).id]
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
