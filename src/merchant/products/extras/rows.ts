import type { Ref } from 'vue'
import { useDeed } from '@/components/frame/deed'
import { followChanges } from '@/components/lists/changes'
import { forTap } from '@/core/onTheWay'
import { agreed } from '@/core/question'
import { toast } from '@/core/toast'
import type { LabelVo, ProductDetail } from '@/services/merchant/productSpecs'
import type { Shelf } from './groups'

/** What is said of rows that are removed and put in order, and which of their fields numbers them. */
export interface RowKind<Row> {
  number: keyof Row
  removed: { done: string; failed: string }
  /** What else goes with a row. The merchant reads it before he removes that. */
  lossOf?: (row: Row) => Promise<string>
  moved: { done?: string; failed: string }
  /** Said of rows without a number, where these keep their places. */
  unnumbered?: string
}
export const groupRows: RowKind<ProductDetail> = {
  number: 'sort',
  removed: { done: '规格删除成功！', failed: '规格删除失败！请重试' },
  moved: { done: '规格修改成功！', failed: '规格修改失败！请重试' },
}
export const templateRows: RowKind<ProductDetail> = {
  number: 'sort',
  removed: { done: '删除成功！', failed: '删除失败！请重试' },
  moved: { failed: '排序提交失败！' },
  unnumbered: '序号为“0”无法参与排序操作！',
}
export const itemRows: RowKind<LabelVo> = {
  number: 'lblSort',
  removed: { done: '小料/配菜删除成功！', failed: '小料/配菜删除失败！请重试' },
  moved: { failed: '小料/配菜标签修改失败！请重试' },
}

/** A merchant who leaves a form before its answer has come finds on the page before what he has saved. */
export const followExtras = (refresh: () => unknown) => followChanges('extras', { markStale: refresh, update: () => {}, remove: refresh })

export const inOrder = <Row>(rows: readonly Row[], number: keyof Row) => [...rows].sort((a, b) => Number(a[number]) - Number(b[number]))

/**
 * All rows, one of them a place further. Each place keeps its number, unless one of the two has none or any two have the same: then all are
 * numbered anew.
 */
export function withMoved<Row>(rows: readonly Row[], number: keyof Row, index: number, by: 1 | -1): Row[] {
  const numbers = rows.map(row => Number(row[number]))
  const given = numbers.filter(Boolean)
  const areApart = Boolean(numbers[index] && numbers[index + by]) && new Set(given).size === given.length
  const moved = [...rows]
  moved.splice(index + by, 0, ...moved.splice(index, 1))
  return moved.map((row, at) => ({ ...row, [number]: areApart ? numbers[at] : at + 1 }))
}

export type RowShelf<Row extends { id: unknown }> = Pick<Shelf<Row>, 'stored' | 'update' | 'remove'>

/** Removes rows and puts them in order: at once on their `shelf`, if they are stored. */
export function useRows<Row extends { id: number | string }>(
  rows: Ref<Row[]>,
  kind: RowKind<Row>,
  nameOf: (row: Row) => string,
  shelf: () => RowShelf<Row> | undefined,
) {
  const deeds = useDeed()
  const isOne = (row: Row, { id }: Row) => row.id === id

  return {
    deeds,

    async remove(index: number) {
      const row = rows.value[index]
      const from = row.id ? shelf() : undefined
      const loss = from && kind.lossOf ? await forTap(kind.lossOf(row)) : ''
      const question = `${loss}您确定删除【${nameOf(row)}】项吗？`
      const removed = from && {
        question,
        ...kind.removed,
        look: from.stored,
        send: () => from.remove(row),
        isDone: (now: readonly Row[]) => !now.some(other => isOne(other, row)),
      }
      if (!(removed ? await deeds.carryOut(removed, row) : await agreed(question))) return
      // What is stored can have been read anew meanwhile.
      rows.value = rows.value.filter(other => (removed ? !isOne(other, row) : other !== row))
    },

    async move(index: number, by: 1 | -1) {
      const { number, unnumbered, moved } = kind
      const both = [rows.value[index], rows.value[index + by]]
      if (unnumbered && both.some(row => !row[number])) return toast(unnumbered)
      const next = withMoved(rows.value, number, index, by)
      const on = shelf()
      if (on) {
        const places = new Map(next.map(row => [row.id, row[number]]))
        // Names and prices are sent as the server has them: another phone can have changed them meanwhile.
        const misplaced = (now: readonly Row[]) =>
          now.filter(row => places.has(row.id) && places.get(row.id) !== row[number]).map(row => ({ ...row, [number]: places.get(row.id) }))
        const sorted = {
          ...moved,
          look: on.stored,
          isDone: (now: readonly Row[]) => !misplaced(now).length,
          send: (now: readonly Row[]) => on.update(misplaced(now)),
        }
        if (!(await deeds.carryOut(sorted, both[0]))) return
      }
      rows.value = next
    },
  }
}
