import { ownCall, restCall, sent } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Value } from '@/core/query'
import { getDBColStr } from '@/core/values'

/** The ids that the server has given to new records, in their order, as far as it tells them. */
const idsOf = ({ data }: { data?: unknown }) => [data].flat().map(getDBColStr).filter(Boolean)

interface Saving<Row> {
  label: string
  /** Where new records go, and known ones. */
  paths: [insert: string, change: string]
  isNew: (row: Row) => boolean
  /** How the server has it. */
  body: (row: Row) => unknown
}
/** Declares how records are saved, new and known ones alike. It takes the record, or rows of one kind, and answers the ids of new ones. */
/* @__NO_SIDE_EFFECTS__ */
export function savingCall<Name extends string, Row>(name: Name, { label, paths, isNew, body }: Saving<Row>) {
  const [insert, change] = paths.map(path => restCall(name, { path, label, record: sent<unknown>(), answer: idsOf }))
  return ownCall(name, (row: Row, parameters: Readonly<Record<string, Value | undefined>> = {}) =>
    ask(isNew(row) ? insert : change, body(row), parameters),
  )
}
