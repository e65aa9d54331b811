import type { Asked } from './operation'

const parts = (text: unknown) => String(text).split(',')

/** The rows that fit what was asked. `fields` says which parameter looks at which field; both may hold several values, joined by commas. */
export function matching<Row extends object>(rows: Row[], { params }: Asked, fields: Record<string, keyof Row>): Row[] {
  const wanted = Object.entries(fields).filter(([name]) => params[name]?.trim())
  return rows.filter(row => wanted.every(([name, field]) => parts(row[field]).some(value => parts(params[name]).includes(value))))
}

/** What was not deleted. */
export const valid = <Row extends { invalid: number }>(rows: Row[]) => rows.filter(({ invalid }) => !invalid)

/** Sorts by the fields asked for, as "havePic desc,id desc", as far as they are known. */
export function sorted<Row extends object>(rows: Row[], { params }: Asked, ...known: (keyof Row & string)[]): Row[] {
  const orders = parts(params.orderby ?? params.sField ?? '').flatMap(part => {
    const [name, order = params.sOrder] = part.trim().split(/\s+/)
    const field = known.find(field => field === name)
    return field ? { field, direction: order === 'desc' ? -1 : 1 } : []
  })
  const compared = (a: Row, b: Row) =>
    orders.map(({ field, direction }) => direction * (Number(a[field] > b[field]) - Number(a[field] < b[field]))).find(Boolean) ?? 0
  return rows.toSorted(compared)
}

/** The page asked for, or all rows. */
export function paged<Row extends object>(rows: Row[], { params, rows: pretended }: Asked): Row[] {
  const size = Number(params.pSize ?? params.pageSize)
  const start = (Number(params.pIndex ?? params.pageIndex ?? params.pageNo ?? params.pageNum ?? 1) - 1) * size
  const all = pretended && rows.length ? Array.from({ length: pretended }, (_, i) => repeated(rows, i)) : rows
  return size > 0 ? all.slice(start, start + size) : all
}

/** Some lists have fewer rows on a page than were asked for: there only an empty page says that the one before was the last. */
export function pagedShort<Row extends object>(rows: Row[], asked: Asked): Row[] {
  const size = Number(asked.params.pSize ?? asked.params.pageSize)
  return paged(rows, size ? { ...asked, params: { ...asked.params, pSize: String(Math.max(1, Math.floor(size * 0.9))) } } : asked)
}

/** Of a row what is answered of it. */
export const picked = <Row extends object>(row: Row, names: readonly string[]) =>
  Object.fromEntries(Object.entries(row).filter(([name]) => names.includes(name))) as Partial<Row>

/** Repeated rows are told apart by their ids, as the client does. */
function repeated<Row extends object>(rows: Row[], index: number): Row {
  const row = rows[index % rows.length]
  const round = Math.floor(index / rows.length)
  if (!round || !('id' in row)) return row
  return { ...row, id: typeof row.id === 'string' ? String(BigInt(row.id) + BigInt(round * 1e6)) : Number(row.id) + round * 1e6 }
}

/**
 * The id of what a merchant adds, and of what is booked. Real servers number it beyond what a number can hold: so it is a text, and who
 * reads it as a number takes it for its neighbours.
 */
export const longId = (before: number) => String(1790123456789000000n + BigInt(before))

/** Other ids are numbered through. */
export const nextId = (rows: { id: number }[]) => rows.reduce((highest, { id }) => Math.max(highest, id), 0) + 1
