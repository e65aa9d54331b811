import { getDBColDate } from '@/core/dates'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import { isPicture } from '@/core/urls'
import { getDBColDecimal, getDBColInt, getDBColStr, isNull } from '@/core/values'

export { isPicture }
export { fields } from '@/core/values'

/** A row as the server sends it: numbers can be texts, and any field can be missing. Only a reader looks into it. */
export type RawRow = Readonly<Record<string, unknown>>
export interface ListBody {
  rspCode?: number | string
  data?: RawRow[] | null
}

/** The rows of a list. One that is missing, or comes as something else, is empty. */
export const listOf = (list: unknown): RawRow[] => (Array.isArray(list) ? list.filter(row => typeof row === 'object' && row) : [])
export const rowsOf = (body: ListBody | null): RawRow[] => (Number(body?.rspCode) === 0 ? listOf(body?.data) : [])

/**
 * Reads each field when it is looked at. For answers of a hundred thousand rows, of which the screen shows twenty: to read them all at
 * once would hold a phone up for seconds.
 */
export function fieldsLater<Readers extends Record<string, (value: unknown) => unknown>>(readers: Readers) {
  class Row {
    constructor(readonly row: RawRow) {}
  }
  for (const [name, read] of Object.entries(readers))
    Object.defineProperty(Row.prototype, name, {
      get(this: Row) {
        return read(this.row[name])
      },
    })
  return (row: RawRow) => new Row(row) as unknown as { readonly [Name in keyof Readers]: ReturnType<Readers[Name]> }
}

/** Yuan. It also rounds what was reckoned with. */
export const money = (value: unknown): number => getDBColDecimal(value, store.sidebar.limitQPDecCnt)
/** 1 or 0, which some answers write as true and false. */
export const switched = (value: unknown) => (value === true ? 1 : getDBColInt(value))
export const dateOrNull = (value: unknown) => (isNull(value) ? null : getDBColDate(value))

export const pathsOf = (paths: unknown) =>
  getDBColStr(paths)
    .split(',')
    .map(path => path.trim())
    .filter(path => !isNull(path))

export const defaultPicture = (): string => store.sidebar.DataUrl + store.sidebar.defaultImg
export function firstPicture(paths: unknown): string {
  const path = pathsOf(paths).find(isPicture)
  return path ? getSysImgUrl(path) : defaultPicture()
}

/** The picture of a person. */
export function headPicture(path: unknown): string {
  const { DataUrl, defaultHeadImg } = store.sidebar
  return getSysImgUrl(getDBColStr(path)) || DataUrl + defaultHeadImg
}

/** What applies of several remarks, as one text. */
export const remarks = (...parts: (string | false)[]) => parts.filter(Boolean).join()
