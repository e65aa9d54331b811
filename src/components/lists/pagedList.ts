import { onScopeDispose, reactive, shallowRef } from 'vue'

type Answer<Row> = (rows: readonly Row[] | 'failed', message?: string) => void

/** Asks for one page, counted from 1, and answers through `done`. */
export type LoadPage<Row> = (index: number, done: Answer<Row>) => void

export interface PagedList<Row> {
  readonly rows: readonly Row[]
  /** `idle` until the next page is asked for; `end` when there is none. */
  readonly state: 'loading' | 'idle' | 'end' | 'failed'
  /** What the server said when it refused. */
  readonly failure: string
  /** Starts anew and empty: another tab, another search. */
  reload(): void
  /** Starts anew, with the rows in view until the new ones are there. */
  refresh(): void
  /** Asks for the next page, or again for the one that failed. */
  more(): void
  /** Changes a row that is shown, or takes it out. */
  replace(change: (rows: readonly Row[]) => readonly Row[]): void
}

interface Options {
  /** Rows of a full page. A shorter page is the last one; 0 = only an empty page is. */
  size?: number
  /** Waits for the first `reload`. */
  idle?: boolean
}

/**
 * The rows of a paged list. Each start has a number, and an answer that belongs to an earlier start is dropped:
 * what comes late never lands among the rows of another tab. A page that failed is asked for again, never skipped.
 */
export function usePagedList<Row>(load: LoadPage<Row>, { size = 20, idle = false }: Options = {}): PagedList<Row> {
  const rows = shallowRef<readonly Row[]>([])
  const status = reactive({ state: 'idle' as PagedList<Row>['state'], failure: '' })
  let start = 0
  let next = 1

  function ask() {
    const asked = start
    const index = next
    status.state = 'loading'
    let answered = false
    load(index, (page, message = '') => {
      if (answered || asked !== start) return
      answered = true
      if (page === 'failed') return void Object.assign(status, { state: 'failed', failure: message })
      rows.value = index === 1 ? page : [...rows.value, ...page]
      next = index + 1
      status.state = page.length < Math.max(size, 1) ? 'end' : 'idle'
    })
  }

  function refresh() {
    start++
    next = 1
    ask()
  }
  function reload() {
    rows.value = []
    refresh()
  }
  onScopeDispose(() => start++)
  if (!idle) ask()

  return reactive({
    get rows() {
      return rows.value
    },
    get state() {
      return status.state
    },
    get failure() {
      return status.failure
    },
    reload,
    refresh,
    more: () => void (['idle', 'failed'].includes(status.state) && ask()),
    replace: (change: (rows: readonly Row[]) => readonly Row[]) => void (rows.value = change(rows.value)),
  }) as PagedList<Row>
}
