/*
 * Runs `saveRows` against a small server in memory that can fail at one chosen step. Whichever
 * step fails, the first call has to report it, and a second call with the same rows has to end in
 * the same stored labels as an undisturbed run.
 */
import { expect, test } from 'vitest'
import type { Outcome } from '@/core/outcome'
import { saveRows } from './savedRows'

interface Label {
  id: number
  name: string
}
const no = { failure: { refused: false, message: '', code: 0 } }

/** A server that keeps labels. Of its steps one fails once, before or after it was done. */
function server(labels: Label[], broken?: 'stored' | 'insert' | 'lost insert' | 'update' | 'lost update') {
  // A plain name fails before the work is done, a `lost` one after it, and the caller gets the
  // same failure for both. `broken` is cleared at once, so the repetition meets no further
  // failure.
  const step = <Data>(name: string, work: () => Data): Outcome<Data> => {
    const isBroken = broken === name
    const isLost = broken === `lost ${name}`
    if (isBroken || isLost) broken = undefined
    const data = isBroken ? undefined : work()
    return isBroken || isLost ? no : { data: data as Data }
  }
  return {
    nameOf: ({ name }: Label) => name,
    // Hands out copies, so the stored labels change only through `insert` and `update`.
    stored: async () => step('stored', () => labels.map(label => ({ ...label }))),
    insert: async (rows: Label[]) => step('insert', () => rows.forEach(({ name }) => labels.push({ id: labels.length + 1, name }))),
    update: async (rows: Label[]) =>
      step('update', () =>
        rows.forEach(row =>
          Object.assign(
            labels.find(({ id }) => id === row.id)!,
            row,
          ),
        ),
      ),
  }
}

test.each(['stored', 'insert', 'lost insert', 'update', 'lost update', undefined] as const)(
  'new and changed rows are stored once each, whatever step is repeated: %s',
  async broken => {
    const stored = [{ id: 1, name: '不辣' }]
    // The two new rows share a name on purpose: each must get an id of its own.
    const rows = [
      { id: 1, name: '不放辣' },
      { id: 0, name: '微辣' },
      { id: 0, name: '微辣' },
    ]
    const store = server(stored, broken)
    const first = await saveRows(rows, store)
    expect(Boolean(first.failure)).toBe(Boolean(broken))
    // After a lost insert the labels 2 and 3 exist, but the rows still have id 0. The repetition
    // finds them by name, gives the rows these ids and goes straight to the update.
    if (broken) await saveRows(rows, store)
    expect(stored).toEqual([
      { id: 1, name: '不放辣' },
      { id: 2, name: '微辣' },
      { id: 3, name: '微辣' },
    ])
    expect(rows.map(({ id }) => id)).toEqual([1, 2, 3])
  },
)
