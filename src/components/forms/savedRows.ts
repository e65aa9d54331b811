import type { Outcome } from '@/core/outcome'

/** Where the rows of a form are kept. The server gives a new row its id. */
export interface RowStore<Row> {
  stored(): Promise<Outcome<readonly Row[]>>
  insert(rows: Row[]): Promise<Outcome<unknown>>
  update(rows: Row[]): Promise<Outcome<unknown>>
  /** Recognises a row that was stored although its answer was lost: mostly by its name. */
  nameOf(row: Row): string
}

/**
 * Saves the rows of a form: the new ones first, then those that the server knows. Each row gets its id as soon as there is one, so this
 * can be repeated after any failure without storing a row twice. Answers the rows as they are stored now. `others` are rows of the server
 * that don't belong to the form, even if they have the same names.
 */
export async function saveRows<Row extends { id: number | string }>(
  rows: Row[],
  store: RowStore<Row>,
  others: readonly Row[] = [],
): Promise<Outcome<readonly Row[]>> {
  const isNew = ({ id }: Row) => !id || id === '0'

  /** Reads the server's rows and gives each new row its id. Two rows with the same name get different ones. */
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
    // The rows of an insertion whose answer was lost are found here, and not inserted again.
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
