import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import type { Failure, Outcome, WantedPage } from '@/core/outcome'
import { followChanges, type Listed } from './changes'

/** What an answer tells about its page. Without `isLast` and `total`, a page without rows is the last one. */
export interface AnsweredPage<Row> {
  rows: readonly Row[]
  /** How many rows the server gave, where the screen leaves some of them out. */
  given?: number
  isLast?: boolean
  /** How many rows there are on all pages. */
  total?: number
}

export interface PagedList<Row> {
  readonly rows: readonly Row[]
  /** `idle` until the next page is asked for; `end` when there is none. */
  readonly state: 'loading' | 'idle' | 'end' | 'failed'
  /** Why it has failed, or the refusal by which an empty list has ended. */
  readonly failure?: Failure
  /** The rows have changed on the server, and the component that shows them has to refresh them. */
  readonly isStale: boolean
  /** What tells a row from all others: the value under `key`, or the row itself if it has none. */
  keyOf(row: Row): unknown
  /** Asks for the next page, or again for what has failed. */
  more(): void
  /** Starts anew and empty: another tab, another search. */
  reload(): void
  /** Starts anew, but keeps the rows in view until the new ones are there: the first page, or `count` rows. */
  refresh(count?: number): Promise<void>
  /** Reads the rows from one place to another again and leaves the others alone: a long list needn't be read page by page. */
  reread(from: number, to: number): Promise<void>
  update(key: unknown, change: Partial<Row>): void
  remove(key: unknown): void
}

interface Options<Row, Asked> {
  /**
   * What the rows are asked by, such as a period or a keyword. It is handed to `load`. When it changes the list starts anew. All pages
   * are asked by the same value as the first one.
   */
  asks?: () => Asked
  /**
   * The field, or function, that identifies a row. With it a row that the server moves from one page to the next shows only once. Rows with
   * the same key in one answer are rows of their own.
   */
  key?: keyof Row | ((row: Row) => unknown)
  /** A key names one row also within an answer: what the server lists twice shows once. */
  areUnique?: boolean
  /** How many rows are asked for at once. `Infinity`: the server gives all of them in one answer. */
  size?: number
  /** The server fills each page but the last: a short one ends the list, and saves a question. Others may give fewer rows than were asked for. */
  areFull?: boolean
  /** Any refusal ends the list: that is how the server says that there is nothing more, or nothing at all. */
  refusalEnds?: boolean
  /** The list waits for the first `reload` or `refresh`. */
  idle?: boolean
  /** The name in `changes.ts` by which other pages tell this list of changes. */
  listed?: Listed
}
/** How many pages in a row may hold only rows that the screen leaves out. */
const mostLeftOut = 50
type Load<Data, Asked> = (page: WantedPage, asked: Asked) => Promise<Outcome<Data>>

/**
 * The rows of a list that comes page by page: `usePagedList(page => ask(AppCommon.getOrderList, { status: 0 }, page), { key: 'payNo' })`.
 * An answer that holds more than rows needs `read`, which picks them out.
 */
export function usePagedList<Row extends object, Data, Asked = undefined>(
  load: Load<Data, Asked>,
  options: Options<Row, Asked> & { read(answer: Data): AnsweredPage<Row> },
): PagedList<Row>
export function usePagedList<Row extends object, Asked = undefined>(
  load: Load<readonly Row[], Asked>,
  options?: Options<Row, Asked>,
): PagedList<Row>
export function usePagedList<Row extends object>(
  load: Load<unknown, unknown>,
  {
    key,
    areUnique = false,
    size = 20,
    areFull = size === Infinity,
    refusalEnds = false,
    idle = false,
    listed,
    asks,
    read = rows => ({ rows }),
  }: Options<Row, unknown> & { read?(answer: never): AnsweredPage<Row> } = {},
): PagedList<Row> {
  const rows = shallowRef<readonly Row[]>([])
  const status = shallowRef<Pick<PagedList<Row>, 'state' | 'failure'>>({ state: 'idle' })
  const isStale = ref(false)
  const keyOf = (row: Row) => (typeof key === 'function' ? key(row) : key && row[key]) || row

  /** How many of the server's rows have been read. */
  let position = 0
  /** The server gave fewer rows than were asked for, and didn't say that more follow: it may refuse to go on. */
  let mayBeOver = false
  /** Rows that were removed here. The server may go on listing them. */
  const gone = new Set<unknown>()
  /** What was changed here while an answer was on its way. The answer may not know of it yet. */
  const changes = new Map<unknown, Partial<Row>>()
  const withChanges = (read: readonly Row[]) =>
    changes.size ? read.map(row => (changes.has(keyOf(row)) ? { ...row, ...changes.get(keyOf(row)) } : row)) : read
  /** Only the latest question counts: a late answer must not land among the rows of another tab. */
  let question = 0
  let askAgain: () => unknown = next
  /** What the first page was asked by: the next pages use it, too. */
  let by = asks?.()

  async function answerTo(page: WantedPage): Promise<{ page?: AnsweredPage<Row>; failure?: Failure }> {
    try {
      const { data, failure } = await load(page, by)
      return failure ? { failure } : { page: read(data as never) }
    } catch (fault) {
      console.error(fault)
      return {}
    }
  }

  /** Reads on from a position, page after page, until `count` rows are known. */
  async function take(known: readonly Row[], from: number, count: number) {
    const asked = ++question
    status.value = { state: 'loading' }
    changes.clear()
    const keys = new Set([...gone, ...known.map(keyOf)])
    let former: unknown
    let leftOut = 0
    let isEnd = false
    let failure: Failure | undefined
    while (!isEnd && known.length < count) {
      const index = Math.floor(from / size) + 1
      const answer = await answerTo({ size, index })
      if (asked !== question) return
      failure = answer.failure
      const isOver = failure?.refused && (refusalEnds || (from > 0 && mayBeOver))
      const page = answer.page ?? (isOver ? { rows: [], isLast: true } : undefined)
      if (!page) return void (status.value = { state: 'failed', failure })

      const isNew = (row: Row) => !keys.has(keyOf(row)) && (!areUnique || keys.add(keyOf(row)))
      known = [...known, ...page.rows.filter(isNew)]
      page.rows.forEach(row => keys.add(keyOf(row)))
      from = index * size
      const { given = page.rows.length, total } = page
      mayBeOver = given < size && (page.isLast ?? total) === undefined
      const isShort = areFull && total === undefined ? given < size : !given
      const isLast = page.isLast ?? (isShort || known.length >= (total ?? Infinity))
      const [first] = page.rows.map(keyOf)
      // A server that knows no pages answers the same one for ever, also where the screen leaves all of its rows out.
      isEnd = isLast || (page.rows.length ? first === former : ++leftOut > mostLeftOut)
      former = first
    }
    rows.value = withChanges(known)
    position = from
    status.value = { state: isEnd ? 'end' : 'idle', failure: known.length ? undefined : failure }
  }

  function next() {
    askAgain = next
    return take(rows.value, position, rows.value.length + 1)
  }
  function more() {
    if (status.value.state === 'idle') void next()
    if (status.value.state === 'failed') askAgain()
  }
  function refresh(count = 1): Promise<void> {
    askAgain = () => refresh(Math.max(count, rows.value.length))
    isStale.value = false
    by = asks?.()
    gone.clear()
    return take([], 0, count)
  }
  async function reread(from: number, to: number) {
    isStale.value = false
    const asked = ++question
    const { state } = status.value
    status.value = { state: 'loading' }
    changes.clear()
    // Finds the smallest page size by which one page holds all these rows.
    let pageSize = to - from + 1
    while (Math.floor(from / pageSize) !== Math.floor(to / pageSize)) pageSize++
    const start = Math.floor(from / pageSize) * pageSize
    const { page } = await answerTo({ size: pageSize, index: start / pageSize + 1 })
    if (asked !== question) return

    const before = rows.value.slice(start, start + pageSize)
    const keys = new Set(before.map(keyOf))
    const now = page?.rows.slice(0, before.length) ?? []
    // Rows have been added or removed meanwhile, so their places are no longer known and the list is read from its start.
    if (now.length < before.length || !now.every(row => keys.has(keyOf(row)))) return refresh(to + 1)
    rows.value = [...rows.value.slice(0, start), ...withChanges(now), ...rows.value.slice(start + now.length)]
    status.value = { state: state === 'end' ? 'end' : 'idle' }
  }
  function reload() {
    rows.value = []
    void refresh()
  }

  function update(key: unknown, change: Partial<Row>) {
    if (status.value.state === 'loading') changes.set(key, { ...changes.get(key), ...change })
    rows.value = rows.value.map(row => (keyOf(row) === key ? { ...row, ...change } : row))
  }
  function remove(key: unknown) {
    gone.add(key)
    const rest = rows.value.filter(row => keyOf(row) !== key)
    // The server's rows have moved up by one. So the page into which the next row has moved is read again.
    position -= rows.value.length - rest.length
    rows.value = rest
    if (status.value.state === 'loading') askAgain()
  }

  onScopeDispose(() => question++)
  if (listed) followChanges(listed, { markStale: () => void (isStale.value = true), update, remove })
  if (asks) watch(asks, reload, { deep: true })
  if (!idle) void refresh()

  return reactive({
    rows,
    state: computed(() => status.value.state),
    failure: computed(() => status.value.failure),
    isStale,
    keyOf,
    more,
    reload,
    refresh,
    reread,
    update,
    remove,
  }) as PagedList<Row>
}
