import { computed, onScopeDispose, watch } from 'vue'
import { useDeed } from '@/components/frame/deed'
import { useLeaving } from '@/components/frame/leaving'
import { useRecord } from '@/components/frame/record'
import { changed, type Listed } from '@/components/lists/changes'
import { toastFailure } from '@/core/ask'
import { goback } from '@/core/navigation'
import type { Outcome } from '@/core/outcome'
import { pages } from '@/core/pageHistory'
import { parsed } from '@/core/storage'
import { store } from '@/core/store'
import { toast, unsay } from '@/core/toast'
import { type Drafts, isRecord, laidOnBlank, useDraft } from './draft'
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

/** Lays the user's changes over the record as it is by now. A list counts as one value. */
export function laidOver<Info>(now: Info, mine: unknown, before: unknown): Info {
  if (!isRecord(mine) || !isRecord(now)) return JSON.stringify(mine) === JSON.stringify(before) ? now : (mine as Info)
  const was = isRecord(before) ? before : {}
  const fields = Object.keys({ ...now, ...mine }).map(name => [name, name in mine ? laidOver(now[name], mine[name], was[name]) : now[name]])
  return Object.fromEntries(fields) as Info
}

interface Kept<Name extends Editable> {
  id: string | number
  /** A new record with nothing filled in. A draft that an older release has kept is laid over it. */
  blank: () => InfoOf<Name>
  /** Reads the record, or makes a new one. `left` is the draft that the user had left behind. */
  load: (left?: Drafts[Name]) => Promise<Outcome<Drafts[Name] | undefined>>
  /** The part that gets saved, as a text to compare. */
  wordsOf: (info: InfoOf<Name>) => string
  isAlone?: boolean
  isPersonal?: boolean
  /** The record is read anew, and `load` lays the draft over it: for records of which some parts are saved at once. */
  isReadAnew?: boolean
}

/** The record of a page, with its draft, and the question before the user leaves unsaved changes. `useEditing` also saves the record. */
export function useEditedRecord<Name extends Editable>(name: Name, { blank, load, wordsOf, isReadAnew, ...kept }: Kept<Name>) {
  const draft = useDraft(name, { ...kept, blank: () => ({ info: blank() }) as Partial<Drafts[Name]> })
  const stored = parsed<object>(draft.record.value?.stored)
  // Otherwise nobody could say what the user has changed.
  if (!stored) draft.record.value = undefined
  const left = draft.record.value
  // What the older release did not know was not changed either.
  if (left) left.stored = wordsOf(laidOnBlank(blank(), stored))
  // An untouched draft is older than what the server has.
  const isUntouched = left && wordsOf(left.info) === left.stored
  if (isReadAnew || isUntouched) draft.record.value = undefined
  const record = useRecord(() => load(left), draft.record)
  const info = computed(() => record.data.value?.info as InfoOf<Name>)

  /** Who comes back from a page on which he has filled in a part finds the form where he left it. */
  const place = left && (pages.state.scroll as { top: number } | null)
  let isGone = false
  onScopeDispose(() => (isGone = true))
  /** Its parts load one after the other: before, the page can be too short for that. */
  function goThere(frames = 180) {
    if (!place) return
    requestAnimationFrame(() => {
      if (isGone) return
      const isLongEnough = document.documentElement.scrollHeight - innerHeight >= place.top
      if (isLongEnough || !frames) scrollTo(0, place.top)
      else goThere(frames - 1)
    })
  }
  if (record.data.value) goThere()
  else watch(record.data, () => goThere(), { once: true })

  const isUnsaved = () => Boolean(record.data.value) && wordsOf(info.value) !== record.data.value!.stored
  return { record, info, drop: draft.drop, ...useLeaving(isUnsaved, draft.drop) }
}

interface Saving<Info, Field extends string> {
  /** Reads the record as the server has it now, or makes a new one. `mine` is the record on the page, when that is being saved. */
  read: (mine?: Info) => Promise<Outcome<Info | null | undefined>>
  /** Picks the part that gets saved, where other parts are saved in ways of their own. */
  own?: (info: Info) => object
  /** Lays the user's changes over the current record, where lists in it have to be merged row by row. */
  over?: (now: Info, mine: Info, before: Info) => Info
  fault: (info: Info, before: Info) => Fault<Field>
  /** Asks the user about what he may not have meant. False if he thinks better of it. */
  isMeant?: (info: Info) => Promise<boolean>
  /** Saves the record whole. */
  save: (info: Info) => Promise<Outcome<unknown>>
  /** For a new record: its name, and all records of its kind. After a lost answer a new one with this name shows that it was saved. */
  added?: { name: (info: Info) => string; all: () => Promise<Outcome<{ id: number; name: string }[]>> }
  /** The lists that show the record. */
  listed?: Listed
  failed: string
}
/** The record as it is edited, how it was before, and under which name an unanswered request for a new one is remembered. */
interface Typed<Info> {
  info: () => Info
  before: () => Info
  noted: string
}

/**
 * The form that saves a record. It saves only what the user has changed: what others have changed since the record was read stays as it
 * is. A new one answers its id where the server tells it, or where it was found after a lost answer.
 */
export function useSaving<Info, Field extends string = never>(
  { info, before, noted }: Typed<Info>,
  { read, own = info => info as object, over = laidOver, fault, isMeant, save, added, listed, failed }: Saving<Info, Field>,
) {
  const tellLists = () => listed && changed(listed)
  async function send(info: Info) {
    const outcome = await save(info)
    // Without an answer the record may have been saved all the same.
    if (!outcome.failure?.refused) tellLists()
    return outcome
  }
  async function change(): Promise<Outcome<unknown> | undefined> {
    const { data: now, failure } = await read(info())
    if (failure) return void toastFailure(failure, failed)
    if (!now) {
      tellLists()
      return void toast('该记录已被删除')
    }
    const wanted = over(now, own(info()) as Info, before())
    const saved = await send(wanted)
    if (!saved.failure || saved.failure.refused) return saved
    const { data: after } = await read(info())
    if (!after || JSON.stringify(own(after)) !== JSON.stringify(own(wanted))) return saved
    // The toast that the network is gone would be wrong now.
    unsay()
    return { data: null }
  }
  const deeds = useDeed()
  async function add({ name: nameOf, all }: NonNullable<typeof added>): Promise<Outcome<unknown> | undefined> {
    const ownName = nameOf(info()).trim()
    /** The record of a request whose answer was lost. */
    let found: number | undefined
    const isAdded = await deeds.carryOut({
      look: all,
      isDone(now, isUnanswered, earlier = now) {
        const fresh = now.find(other => other.name.trim() === ownName && !earlier.some(known => known.id === other.id))
        found = isUnanswered ? fresh?.id : undefined
        return found !== undefined
      },
      send() {
        found = undefined
        return send(info())
      },
      noted,
      failed,
    })
    return isAdded && { data: isAdded.data ?? found }
  }
  return useForm<unknown, Field>(
    () => fault(info(), before()),
    async () => {
      if (isMeant && !(await isMeant(info()))) return undefined
      return added ? add(added) : change()
    },
    failed,
  )
}

interface Editing<Name extends Editable, Field extends string> extends Saving<InfoOf<Name>, Field>, Pick<Kept<Name>, 'blank'> {
  /** The id of the record, 0 for a new one. */
  id: string | number
  /** It belongs to a user, and to no shop. */
  isPersonal?: boolean
  /** What other pages, which fill in parts of the record, find beside it. */
  parts?: Omit<Drafts[Name], keyof Edited<unknown>>
  /** Said when the record is saved. */
  done?: string
}

/**
 * The record that a page edits: `const level = useEditing('memberLevel', { id, blank, read, fault, save, … })`. `RecordFace` shows it, and the
 * title bar asks by `mayLeave` before unsaved changes are lost. The changes outlive a reload and a login in between. They are saved by
 * `useSaving`: an old page undoes nothing.
 */
export function useEditing<Name extends Editable, Field extends string = never>(
  name: Name,
  { id, blank, isPersonal, parts, done, ...saving }: Editing<Name, Field>,
) {
  const { read, own = info => info as object } = saving
  const wordsOf = (info: InfoOf<Name>) => JSON.stringify(own(info))
  async function load(): Promise<Outcome<Drafts[Name] | undefined>> {
    const { data: info, failure } = await read()
    if (failure) return { failure }
    return { data: info ? ({ ...parts, info, stored: wordsOf(info) } as unknown as Drafts[Name]) : undefined }
  }
  const { record, info, drop, mayLeave } = useEditedRecord(name, { id, blank, load, wordsOf, isAlone: !parts, isPersonal })
  const before = computed((): InfoOf<Name> => JSON.parse(record.data.value!.stored))
  const { curUserId, adminAccountInfo } = store.sidebar
  const noted = `${name}-${isPersonal ? curUserId : adminAccountInfo?.companyId}`
  const form = useSaving<InfoOf<Name>, Field>({ info: () => info.value, before: () => before.value, noted }, saving)
  const noteSaved = () => void (record.data.value!.stored = wordsOf(info.value))

  return {
    record,
    info,
    /** What gets saved of the record, as it was when it was read. */
    before,
    form,
    mayLeave,
    /** For a page that stays a while after something else has made an end of the changes. */
    noteSaved,
    /** Saves the record and leads back. A page that stays says what comes `then`; it is told the id of a new record. */
    save: (then?: (answer: unknown) => unknown) =>
      form.send(answer => {
        if (done) toast(done)
        if (then) {
          noteSaved()
          return then(answer)
        }
        drop()
        return goback()
      }),
  }
}
