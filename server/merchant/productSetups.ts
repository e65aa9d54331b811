/*
 * Handles the setups by which a product is sold and the goods that a package is good for. Insert
 * and update hand the sent fields to `addSetup` and `changeSetup`, where the terms are checked,
 * while a delete only marks the setup. The two operations on marks read and change the `markList`
 * and `scope` of one setup.
 */
import { type Id, idOf } from '@/core/values'
import { paged, valid } from '../lists'
import { type Operations, refuse } from '../operation'
import type { Product } from '../rows/products'
import { GWPeriodStatus, GWType, SoldAt } from '@/services/terms'
import { addMark, addSetup, changeSetup, type Given, listIn, productAt, setupAt, wholly } from './productRecords'
import { goodsRow } from './productRows'

/** What can be in a package: what the shop sells, but for the package itself. */
const canBeMarked = (product: Product, companyId: number, owner: Id) =>
  product.companyId === companyId && !product.invalid && !product.status && product.takeOut !== SoldAt.till && product.id !== owner

export const productSetupOperations: Operations = {
  'POST app/spell/insert': {
    shop: 'companyId',
    answer(asked, state) {
      const row = asked.body as Given
      // `addSetup` pushes the setup before it opens a period. If opening fails, `wholly` takes the
      // setup out again.
      return wholly(state, () => addSetup(row, productAt(row.productId, asked, state), state).id)
    },
  },
  'POST app/spell/update': {
    shop: 'companyId',
    answer(asked, state) {
      const row = asked.body as Given
      const { setup } = setupAt(row.id, asked, state)
      // An open period that nobody has joined leaves the type free to change.
      const isPlayed = state.periods.some(({ gid, pstatus, cnt }) => gid === setup.id && pstatus === GWPeriodStatus.open && cnt > 0)
      // While people take part the type has to be sent along: a missing one becomes NaN, which
      // equals no type, and is refused.
      if (isPlayed && Number(row.type) !== setup.type) refuse('已有用户参与，抽奖类型不能修改')
      // All checks in there come before the single write to the setup, so nothing has to be rolled
      // back.
      changeSetup(setup, row, state)
    },
  },
  // The open period goes on to its draw, for those who take part in it. There is no next one.
  'POST app/spell/delBatch': {
    role: 'personal',
    answer(asked, state) {
      // One id that isn't found stops the whole list before anything is marked.
      const found = (asked.body as unknown[]).map(id => setupAt(id, asked, state).setup)
      for (const setup of found) setup.invalid = 1
    },
  },

  'POST app/markproduct/selectMarkProduct': {
    shop: 'companyId',
    answer(asked, state) {
      const { companyId, spellId, markProductId } = asked.body as Given
      // Without a positive `spellId` there are no marks to read yet, so all goods come as
      // unchecked and the scope is 0.
      const setup = Number(spellId) > 0 ? setupAt(spellId, asked, state).setup : undefined
      const marks = valid(setup?.markList ?? [])
      const goods = state.products.filter(product => canBeMarked(product, Number(companyId), idOf(markProductId)))
      // Marked goods come in the order of their marks, and one that can't be in a package any more
      // is left out. Only the unchecked goods are paged.
      return {
        scope: setup?.scope ?? 0,
        checkedList: marks.flatMap(({ id: markId, productId }) =>
          goods.filter(({ id }) => id === productId).map(row => ({ ...goodsRow(row), markId })),
        ),
        uncheckedList: paged(
          goods.filter(({ id }) => !marks.some(({ productId }) => productId === id)),
          asked,
        ).map(goodsRow),
      }
    },
  },
  // Which goods a package was limited to is kept also while it is good for all.
  'POST app/markproduct/changeMark': {
    shop: 'companyId',
    answer(asked, state) {
      const { spellId, scope, saveList, updateList } = asked.body as Given
      const { setup } = setupAt(spellId, asked, state)
      if (setup.type !== GWType.package) refuse('该商品不是优惠套餐')
      // Only marks of this setup are compared, so any other id passes without effect.
      for (const { id, invalid } of listIn(updateList))
        for (const mark of setup.markList) if (mark.id === Number(id)) mark.invalid = Number(invalid)
      // New marks come after the updates, so no id in `updateList` can hit one of them.
      for (const row of listIn(saveList)) addMark(row, setup)
      setup.scope = Number(scope)
    },
  },
}
