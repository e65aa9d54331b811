import { computed, ref, watch } from 'vue'
import { router } from '@/core/router'

export interface SortOption {
  text: string
  value: string | number
  sField?: string
  sOrder?: string
}
interface Sort {
  sField: string
  sOrder: string
}
interface Search {
  name: string
  changeIndex: number | ''
}
/** A sort, a search, or nothing when the choice of a sort was taken back. */
export type Selected = Partial<Sort & Search>

const bySort = { sField: 'gsort', sOrder: 'asc' }
const sorts: Record<string, Sort> = {
  b: { sField: 'successNum', sOrder: 'desc' },
  c: { sField: 'unNum', sOrder: 'desc' },
  d: { sField: 'periods', sOrder: 'desc' },
  e: { sField: 'secend_couponMoney', sOrder: 'desc' },
  f: { sField: '', sOrder: '' },
  g: { sField: 'winccnt', sOrder: 'desc' },
  h: { sField: 'noccnt', sOrder: 'desc' },
}

function sortOf(value: string | number, options: readonly SortOption[]): Selected {
  if (!value) return {}
  const { sField, sOrder } = options.find(option => String(option.value) === String(value)) ?? {}
  return sField && sOrder ? { sField, sOrder } : (sorts[value] ?? bySort)
}

/** A keyword and a sort. What the user chooses is reported; what the page sets is only shown. */
export function useSortAndSearch(options: () => readonly SortOption[], report: (selected: Selected) => void) {
  const kw2 = ref('')
  const value2 = ref<string | number>('a')
  const changei = ref<number | ''>('')
  let isTyped = false
  /** The keyword that the list was searched by last. */
  let searched = ''

  function setKeyword(text: string) {
    isTyped = false
    kw2.value = searched = text
  }
  function search() {
    setKeyword(kw2.value)
    report({ name: searched, changeIndex: changei.value })
  }
  // What was typed but not searched is dropped when the user leaves the page. When he comes back, the box shows what the list is searched
  // by.
  watch(
    () => router.currentRoute.value.path,
    () => setKeyword(searched),
  )

  return {
    kw2,
    value2,
    changei,
    setKeyword,
    setDefaultOption: (value: string | number) => void (value2.value = value),
    changeIdex: () => void (changei.value = 1),
    sort: (value: string | number) => report(sortOf(value, options())),
    search,
    typing: () => void (isTyped = true),
    /** Called when typing has paused. The search may have been sent by Enter before. */
    paused: () => void (isTyped && search()),
  }
}

/** What `m-select` and `m-select2` are given: the sorts, and 0 for a box with corners. Any other number makes it round. */
export interface SelectProps {
  msg: SortOption[]
  cssType?: number
}
export interface SelectEvents {
  selected: [selected: Selected]
}
/** Both stand on this. `shown` is for their `SortSearchBar`. */
export function useSelect(props: Readonly<SelectProps>, emit: (event: 'selected', selected: Selected) => void) {
  const bar = useSortAndSearch(
    () => props.msg,
    selected => emit('selected', selected),
  )
  return { bar, shown: computed(() => ({ bar, options: props.msg, pill: Boolean(props.cssType) })) }
}
