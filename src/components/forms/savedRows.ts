import type { Outcome } from '@/core/outcome'

/** Where the rows of a form are kept. The server gives a new row its id. */
export interface RowStore<Row> {
  /** The rows that the server has. */
  stored(): Promise<Outcome<readonly Row[]>>
  insert(rows: Row[]): Promise<Outcome<unknown>>
  update(rows: Row[]): Promise<Outcome<unknown>>
  /** What tells a row without an id that was stored already, although no answer came: its name, mostly. */
  nameOf(row: Row): string
}

/**
 * Saves the rows of a form, the new ones first, then those that the server knows, and gives each its id as soon as there is one. It can be
 * repeated after any failure, and no row stands there twice. Answers the rows as they are stored now. `others` were there before and are not
 * meant, whatever their names.
 */
export async function saveRows<Row extends { id: number | string }>(
  rows: Row[],
  store: RowStore<Row>,
  others: readonly Row[] = [],
): Promise<Outcome<readonly Row[]>> {
  const isNew = ({ id }: Row) => !id || id === '0'

  /** Reads what the server has. Of two rows with one name each gets an id of its own. */
  async function read() {
    const answer = await store.stored()
    const taken = new Set([...rows, ...others].map(({ id }) => String(id)))
    for (const row of rows.filter(isNew)) {
      const own = answer.data?.find(other => !taken.has(String(other.id)) && store.nameOf(other) === store.nameOf(row))
      if (!own) continue
      row.id = own.id
      taken.add(String(own.id))
    }
    return answer
  }

  if (rows.some(isNew)) {
    // An insertion whose answer was lost has left its rows there.
    const before = await read()
    if (before.failure) return before
  }
  const [added, known] = [rows.filter(isNew), rows.filter(row => !isNew(row))]
  if (added.length) {
    const { failure } = await store.insert(added)
    const after = failure ? { failure } : await read()
    if (after.failure || !known.length) return after
  }
  const { failure } = known.length ? await store.update(known) : {}
  return failure ? { failure } : read()
}
