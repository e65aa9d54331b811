import { type Ref, ref, shallowRef } from 'vue'
import type { Failure, Outcome } from '@/core/outcome'
import { useVisit } from './visit'

export interface PageRecord<Data> {
  /** The record that the page shows or edits. */
  data: Ref<Data | undefined>
  failure: Ref<Failure | undefined>
  /** Reads the record (again). The old one stays until the answer comes, and if none comes. */
  load: () => Promise<void>
  /** Starts anew and empty, for another tab or another shop. */
  reload: () => Promise<void>
}

/**
 * The one record that a page is about: `const shop = useRecord(() => ask(getShop, { id }))`, shown by `RecordFace` with all its faces. A page
 * that edits it takes it from its draft (`known`), and asks the server only where there is none. A pop asks `later`: when it is opened.
 */
export function useRecord<Data>(ask: () => Promise<Outcome<Data | undefined>>, known?: Ref<Data | undefined> | 'later'): PageRecord<Data> {
  const data = known && known !== 'later' ? known : (ref() as Ref<Data | undefined>)
  const failure = shallowRef<Failure>()
  const { whileShown } = useVisit()
  let question = 0

  async function load() {
    const asked = ++question
    failure.value = undefined
    const answer = await whileShown(ask())
    if (asked !== question) return
    if (answer.failure) failure.value = answer.failure
    // A list without the wanted row means that there is no such record.
    else data.value = answer.data ?? (null as Data)
  }
  function reload() {
    data.value = undefined
    return load()
  }
  if (known !== 'later' && data.value === undefined) void load()
  return { data, failure, load, reload }
}
