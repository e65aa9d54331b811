import { onScopeDispose, type Ref, ref, watch } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import { goback } from '@/core/navigation'
import { isReturn } from '@/core/router'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { debounceTail } from '@/core/timing'
import { idOf } from '@/core/values'

/** Forms that are filled in on more than one page, or take so long that they must not get lost. The back office declares its own. */
export interface Drafts {
  complaint: { title: string; description: string }
  /** The member's message to the shop with an order for his points. */
  pointsOrder: { remarks: string }
  /** The review of an order. */
  review: ReviewDraft
}
export interface ReviewDraft {
  content: string
  pictures: string[]
  isAnonymous: boolean
  stars: { productEvaluate: number; productCompliance: number; logisticsEvaluate: number; serviceAttitude: number }
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * What was kept, laid over a `blank` record. An older release of the client has known fewer fields, or others than now: where it has nothing that
 * fits there is the blank value. Of a list of rows the blank one shows what a row is like. What is kept beside all that stays.
 */
export function laidOnBlank<Value>(blank: Value, kept: unknown): Value
export function laidOnBlank(blank: unknown, kept: unknown): unknown {
  if (blank === undefined || blank === null) return kept ?? blank
  if (Array.isArray(blank)) {
    if (Array.isArray(kept)) return kept.map(row => laidOnBlank(blank[0], row))
    return isRecord(blank[0]) ? [] : blank
  }
  if (isRecord(blank)) {
    // Nothing was chosen.
    if (kept === null) return null
    const own = isRecord(kept) ? kept : {}
    return Object.fromEntries(Object.keys({ ...blank, ...own }).map(name => [name, laidOnBlank(blank[name], own[name])]))
  }
  if (typeof kept === typeof blank) return kept
  if (typeof blank === 'string' && typeof kept === 'number') return String(kept)
  // Where no number was typed yet there is an empty text, and an id can be either.
  if (typeof blank === 'number' && typeof kept === 'string') return kept && idOf(kept)
  return blank
}

interface Options<Draft> {
  /** Only the page that saves the record gives an id: a user who goes back from there without saving has given the draft up. */
  id?: string | number
  /** The draft is kept for days, whichever way the page was left. */
  isKept?: boolean
  /** The draft belongs to the user who has typed it, whichever shop he works for. */
  isPersonal?: boolean
  /** No other page fills in parts of the record: so only what was typed is kept, and an untouched record is read anew. */
  isAlone?: boolean
  /** A record in which nothing is filled in yet. A draft can be older than this release: it is laid over that. */
  blank?: () => Partial<Draft>
}

/**
 * What a user has typed and not saved yet: `const draft = useDraft('memberLevel', { id })`. The pages that fill in parts of one record
 * work on the same draft. It outlives a reload, the end of the app and a login in between. A draft belongs to one shop, or to one user,
 * and to one record, and is never found by another. A page that only fills in a part leads back where there is no draft.
 */
export function useDraft<Name extends keyof Drafts>(name: Name, { id, isKept, isPersonal, isAlone, blank }: Options<Drafts[Name]> = {}) {
  const { curUserId, adminAccountInfo } = store.sidebar
  const holder = isPersonal ? `user${curUserId}` : adminAccountInfo?.companyId
  const cell = kept.draft(`${name}_${holder}`)
  const found = cell.read()
  const isOurs = id === undefined ? found?.owner.startsWith(`${holder}/`) : found?.owner === `${holder}/${id}`
  const owner = isOurs ? found!.owner : `${holder}/${id}`
  const record = ref(isOurs ? laidOnBlank(blank?.(), found!.record) : undefined) as Ref<Drafts[Name] | undefined>

  /** The record as it was before anything was typed. */
  let untouched: string | undefined
  if (isAlone) watch(record, loaded => (untouched = JSON.stringify(loaded)), { flush: 'sync' })

  let isOver = false
  function keep() {
    if (isOver || !record.value) return
    if (JSON.stringify(record.value) === untouched) cell.remove()
    else cell.write({ owner, record: record.value })
  }
  function drop() {
    isOver = true
    cell.remove()
  }
  watch(record, debounceTail(keep, 300), { deep: true })
  window.addEventListener('pagehide', keep)

  /** The back key can also close a pop. So the user has given the draft up only once the page is gone. */
  let isGivingUp = false
  onBeforeRouteLeave(() => {
    isGivingUp = id !== undefined && !isKept && isReturn()
    keep()
  })
  onScopeDispose(() => {
    window.removeEventListener('pagehide', keep)
    if (isGivingUp) drop()
    // The next page has the record now, and this one must not overwrite what is typed there.
    isOver = true
  })
  // Where the page was come back to, that step has to end first: the page below can be about the same record, and lead further back.
  if (id === undefined && !record.value) setTimeout(goback)

  /** `drop` is for a record that was saved or given up. */
  return { record, keep, drop }
}
