import { type Ref, ref, shallowRef } from 'vue'
import type { Failure, Outcome } from '@/core/outcome'
import { useVisit } from './visit'

export interface PageRecord<Data> {
  /** What the page shows, or edits. */
  data: Ref<Data | undefined>
  failure: Ref<Failure | undefined>
  /** Asks for it (again). What is there stays until the answer comes, and if none does. */
  load: () => Promise<void>
  /** Starts anew and empty: another tab, another shop. */
  reload: () => Promise<void>
}

interface Options<Data> {
  /** A page that edits the record takes it from there, and asks the server only where there is none. */
  draft?: Ref<Data | undefined>
  /** Waits for the first `load` or `reload`, as a pop does until it is opened. */
  idle?: boolean
}

/** The one record that a page is about: `const shop = useRecord(() => ask(getShop, { id }))`, shown by `RecordFace` with all its faces. */
export function useRecord<Data>(
  ask: () => Promise<Outcome<Data | undefined>>,
  { draft, idle = false }: Options<Data> = {},
): PageRecord<Data> {
  const data = draft ?? (ref() as Ref<Data | undefined>)
  const failure = shallowRef<Failure>()
  const { whileShown } = useVisit()
  let question = 0

  async function load() {
    const asked = ++question
    failure.value = undefined
    const answer = await whileShown(ask())
    if (asked !== question) return
    if (answer.failure) failure.value = answer.failure
    // Where a list has no such row, there is no such record.
    else data.value = answer.data ?? (null as Data)
  }
  function reload() {
    data.value = undefined
    return load()
  }
  if (!idle && data.value === undefined) void load()
  return { data, failure, load, reload }
}
