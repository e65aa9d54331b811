import { computed, watch } from 'vue'
import { useDeed } from '@/components/frame/deed'
import { useLeaving } from '@/components/frame/leaving'
import { useRecord } from '@/components/frame/record'
import { changed, type Listed } from '@/components/lists/changes'
import { toastFailure } from '@/core/ask'
import { goback } from '@/core/navigation'
import type { Outcome } from '@/core/outcome'
import { pages } from '@/core/pageHistory'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { type Drafts, useDraft } from './draft'
import { type Fault, useForm } from './form'

/**
 * A record while it is edited. `stored` is the part that gets saved, as it was when the record was read: it tells what the user has
 * changed.
 */
export interface Edited<Info> {
  info: Info
  stored: string
}
type Editable = { [Name in keyof Drafts]: Drafts[Name] extends Edited<unknown> ? Name : never }[keyof Drafts]
type InfoOf<Name extends Editable> = Drafts[Name]['info']

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Lays the user's changes over the record as it is by now. A list counts as one value. */
export function laidOver<Info>(now: Info, mine: unknown, before: unknown): Info {
  if (!isRecord(mine) || !isRecord(now)) return JSON.stringify(mine) === JSON.stringify(before) ? now : (mine as Info)
  const was = isRecord(before) ? before : {}
  const fields = Object.keys({ ...now, ...mine }).map(name => [name, name in mine ? laidOver(now[name], mine[name], was[name]) : now[name]])
  return Object.fromEntries(fields) as Info
}

interface Kept<Name extends Editable> {
  id: string | number
  /** Reads the record, or makes a new one. `left` is the draft that the user had left behind. */
  load: (left?: Drafts[Name]) => Promise<Outcome<Drafts[Name] | undefined>>
  /** The part that gets saved, as a text to compare. */
  wordsOf: (info: InfoOf<Name>) => string
  isAlone?: boolean
  /** The record is read anew, and `load` lays the draft over it: for records of which some parts are saved at once. */
  isReadAnew?: boolean
}

/** The record of a page, with its draft, and the question before the user leaves unsaved changes. `useEditing` also saves the record. */
export function useEditedRecord<Name extends Editable>(name: Name, { id, load, wordsOf, isAlone, isReadAnew }: Kept<Name>) {
  const draft = useDraft(name, { id, isAlone })
  const left = draft.record.value
  // An untouched draft is older than what the server has.
  const isUntouched = left && wordsOf(left.info) === left.stored
  if (isReadAnew || isUntouched) draft.record.value = undefined
  const record = useRecord(() => load(left), draft.record)
  const info = computed(() => record.data.value?.info as InfoOf<Name>)

  /** Who comes back from a page on which he has filled in a part finds the form where he left it. */
  const place = left && (pages.state.scroll as { top: number } | null)
  const goThere = () => place && requestAnimationFrame(() => scrollTo(0, place.top))
  if (record.data.value) goThere()
  else watch(record.data, goThere, { once: true })

  const isUnsaved = () => Boolean(record.data.value) && wordsOf(info.value) !== record.data.value!.stored
  return { record, info, drop: draft.drop, ...useLeaving(isUnsaved, draft.drop) }
}

interface Editing<Name extends Editable, Field extends string> {
  /** The id of the record, 0 for a new one. */
  id: string | number
  /** Reads the record as the server has it now, or makes a new one. `mine` is the record on the page, when that is being saved. */
  read: (mine?: InfoOf<Name>) => Promise<Outcome<InfoOf<Name> | null | undefined>>
  /** Picks the part that gets saved, where other parts are saved in ways of their own. */
  own?: (info: InfoOf<Name>) => object
  /** Lays the user's changes over the current record, where lists in it have to be merged row by row. */
  over?: (now: InfoOf<Name>, mine: InfoOf<Name>, before: InfoOf<Name>) => InfoOf<Name>
  /** What other pages, which fill in parts of the record, find beside it. */
  parts?: Omit<Drafts[Name], keyof Edited<unknown>>
  fault: (info: InfoOf<Name>, before: InfoOf<Name>) => Fault<Field>
  /** Saves the record whole. */
  save: (info: InfoOf<Name>) => Promise<Outcome<unknown>>
  /** For a new record: its name, and all records of its kind. After a lost answer a new one with this name shows that it was saved. */
  added?: { name: (info: InfoOf<Name>) => string; all: () => Promise<Outcome<{ id: number; name: string }[]>> }
  /** The lists that show the record. */
  listed?: Listed
  /** Said when the record is saved. */
  done?: string
  failed: string
}

/**
 * The record that a page edits: `const level = useEditing('memberLevel', { id, read, fault, save, … })`. `RecordFace` shows it, and the
 * title bar asks by `mayLeave` before unsaved changes are lost. The changes outlive a reload and a login in between. Only what the user
 * has changed is saved: what others have changed since the page was opened stays as it is.
 */
export function useEditing<Name extends Editable, Field extends string = never>(
  name: Name,
  { id, read, own = info => info as object, over = laidOver, parts, fault, save, added, listed, done, failed }: Editing<Name, Field>,
) {
  const wordsOf = (info: InfoOf<Name>) => JSON.stringify(own(info))
  async function load(): Promise<Outcome<Drafts[Name] | undefined>> {
    const { data: info, failure } = await read()
    if (failure) return { failure }
    return { data: info ? ({ ...parts, info, stored: wordsOf(info) } as unknown as Drafts[Name]) : undefined }
  }
  const { record, info, drop, mayLeave } = useEditedRecord(name, { id, load, wordsOf, isAlone: !parts })
  const before = (): InfoOf<Name> => JSON.parse(record.data.value!.stored)

  async function change() {
    const { data: now, failure } = await read(info.value)
    if (failure) return void toastFailure(failure, failed)
    if (!now) return void toast('该记录已被删除')
    return save(over(now, own(info.value) as InfoOf<Name>, before()))
  }
  const deeds = useDeed()
  async function add({ name: nameOf, all }: NonNullable<typeof added>) {
    const ownName = nameOf(info.value).trim()
    const isAdded = await deeds.carryOut({
      look: all,
      isDone: (now, isUnanswered, earlier = now) =>
        isUnanswered && now.some(other => other.name.trim() === ownName && !earlier.some(known => known.id === other.id)),
      send: () => save(info.value),
      noted: `${name}-${store.sidebar.adminAccountInfo?.companyId}`,
      failed,
    })
    return isAdded && { data: null }
  }
  const form = useForm<unknown, Field>(
    () => fault(info.value, before()),
    async () => {
      const outcome: Outcome<unknown> | undefined = await (added ? add(added) : change())
      // Without an answer the record may have been saved all the same.
      if (listed && !outcome?.failure?.refused) changed(listed)
      return outcome
    },
    failed,
  )

  return {
    record,
    info,
    form,
    mayLeave,
    /** Saves the record and leads back. A page that stays says what comes `then`. */
    save: (then?: () => unknown) =>
      form.send(() => {
        if (done) toast(done)
        if (then) {
          record.data.value!.stored = wordsOf(info.value)
          return then()
        }
        drop()
        return goback()
      }),
  }
}
