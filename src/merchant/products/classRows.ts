import { computed, reactive, ref, shallowRef } from 'vue'
import type { PageRecord } from '@/components/frame/record'
import { changed } from '@/components/lists/changes'
import type { Outcome } from '@/core/outcome'
import { toast } from '@/core/toast'
import { type RowKind, type RowShelf, useRows } from './extras/rows'

export interface NamedClass {
  /** 0 until it is stored. */
  id: number
  sort: number
  productTypeName: string
}
interface ClassKind<Row extends NamedClass> extends Pick<RowKind<Row>, 'lossOf' | 'unnumbered'> {
  /** Where they are stored now. */
  shelf: () => RowShelf<Row> & { save(row: Row): Promise<Outcome<unknown>> }
  /** A new one, without its place. */
  blank: () => Row
  faultOf: (name: string) => string | undefined
}

export const nameOfClass = ({ productTypeName }: NamedClass) => productTypeName

/** Classes that are added, renamed, removed and put in order. The name is typed in the row; a new one stands above the others. */
export function useClassRows<Row extends NamedClass>(classes: PageRecord<readonly Row[]>, kind: ClassKind<Row>) {
  const opened = shallowRef<Row>()
  const rows = computed({
    get: () => [...(opened.value?.id === 0 ? [opened.value] : []), ...(classes.data.value ?? [])],
    set(now: Row[]) {
      classes.data.value = now.filter(({ id }) => id)
      changed('productClasses')
    },
  })
  const words = {
    number: 'sort',
    removed: { done: '删除分类成功！', failed: '删除分类失败！请重试' },
    moved: { failed: '设置分类失败！请重试' },
    unnumbered: kind.unnumbered,
    lossOf: kind.lossOf,
  } as const
  const { deeds, remove, move } = useRows(rows, words, nameOfClass, kind.shelf)

  const name = ref('')
  const isSorting = ref(false)
  const close = () => (opened.value = undefined)
  function edit(row: Row = { ...kind.blank(), sort: Math.max(0, ...rows.value.map(({ sort }) => sort)) + 1 }) {
    isSorting.value = false
    opened.value = row
    name.value = row.productTypeName
  }
  /** Answers whether it is done. */
  async function save(): Promise<boolean> {
    const fault = kind.faultOf(name.value)
    if (fault) toast(fault)
    if (fault || !opened.value) return false
    const row = { ...opened.value, productTypeName: name.value }
    const word = row.id ? '修改' : '新增'
    const { stored, save } = kind.shelf()
    const saved = await deeds.carryOut({
      look: stored,
      // A new class whose answer was lost is stored already: sent again it would stand there twice.
      isDone: (now, isUnanswered, before) =>
        isUnanswered &&
        now.some(
          other => nameOfClass(other) === nameOfClass(row) && (row.id ? other.id === row.id : !before?.some(({ id }) => id === other.id)),
        ),
      // The classes can have been put in order since they were read.
      send: now => save({ ...(now.find(({ id }) => id === row.id) ?? row), productTypeName: row.productTypeName }),
      done: `${word}分类成功！`,
      failed: `${word}分类失败！请重试`,
    })
    if (!saved) return false
    // First, for the merchant may have left: then this list is read no more.
    changed('productClasses')
    await classes.load()
    close()
    return true
  }

  /** What was typed for a new one is saved first: its merchant takes the button that has opened the row for the one that adds it. */
  async function add() {
    if (opened.value?.id === 0 && name.value.trim() && !(await save())) return
    edit()
  }

  const edited = computed(() => rows.value.find(({ id }) => id === opened.value?.id))
  return reactive({ rows, edited, name, isSorting, deeds, add, edit, close, save, remove, move })
}
export type ClassList<Row extends NamedClass> = ReturnType<typeof useClassRows<Row>>
