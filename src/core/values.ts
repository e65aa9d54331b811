/** The text of a value as it stands, empty for a missing one. */
export const textOf = (value: unknown) => (value == null ? '' : String(value))
export const myTrim = (value: unknown) => textOf(value).trim()

const isRecord = (value: unknown) => Object.prototype.toString.call(value) === '[object Object]'

/** Missing, blank, the text of a missing value, an empty list or an empty record. 0 and false are values. */
export function isNull(value: unknown): value is null | undefined {
  if (typeof value === 'string') return ['', 'null', 'undefined'].includes(value.trim())
  if (Array.isArray(value)) return !value.length
  return value == null || (isRecord(value) && !Object.keys(value).length)
}
export const isNotNull = <T>(value: T): value is NonNullable<T> => !isNull(value)
export const isDBNotNull = isNotNull

export const isArray = (value: unknown): value is unknown[] => Array.isArray(value)
/** 1 a record, 2 a list, 0 a text or anything else. */
export const checkObjType = (value: unknown) => (isArray(value) ? 2 : isRecord(value) ? 1 : 0)

export const cloneObject = <T>(value: T): T => (value === undefined ? value : JSON.parse(JSON.stringify(value)))

/** Changes the value itself, all the way down. */
export function replaceEmptyStrByNull<T>(value: T): T {
  if (typeof value !== 'object' || !value) return value
  const fields = value as Record<string, unknown>
  for (const name of Object.keys(fields)) fields[name] = fields[name] === '' ? null : replaceEmptyStrByNull(fields[name])
  return value
}

export const sortGrade = (a: { grade: number }, b: { grade: number }) => a.grade - b.grade

/** Orders number two kinds of group buy differently from products. */
export const getSourceType = (type: number) => ({ 10: 8, 11: 9 })[type] ?? type

export const getDBColStr = (value: unknown) => (isNull(value) ? '' : myTrim(value))

/** What the server tells records apart by: a number, or a text that can be longer than any number. It goes back as it came. */
export type Id = number | string
/** The same id is the same value, whether the server has written it as a number or as a text. 0 when it is missing. */
export function idOf(value: unknown): Id {
  const text = getDBColStr(value)
  const number = Number(text)
  return Number.isSafeInteger(number) && String(number) === text ? number : text || 0
}

const finite = (number: number) => (Number.isFinite(number) ? number : 0)

export const getDBColInt = (value: unknown) => Math.trunc(getDBColDecimal(value, 0))
export const getDBColInt2 = (value: unknown, radix: number) => finite(parseInt(getDBColStr(value), radix))

/** With 0 decimals the number stays as it is. */
export function getDBColDecimal(value: unknown, decimals: number): number {
  const number = finite(parseFloat(getDBColStr(value)))
  return decimals ? getLimitZeroDecimal(number, decimals) : number
}
export const getDBColIntDecimal = (cents: unknown, decimals: number) => getDBColDecimal(getDBColInt(cents) / 100, decimals)

/** Rounds as fixed-point text does, by the binary value: 9.045 gives 9.04. `roundToDecimals` gives 9.05. */
export const getLimitZeroDecimal = (number: number, decimals: number) => finite(Number(Number(number).toFixed(decimals)))

export const getNumListByStr = (text: string | null | undefined, separator: string) => (text ? text.split(separator).map(Number) : [])

const radians = (degrees = 0) => (degrees * Math.PI) / 180

/** Metres over the earth's surface. */
export function getLocationDistance(lat1?: number, lng1?: number, lat2?: number, lng2?: number): number {
  const [from, to] = [radians(lat1), radians(lat2)]
  const across = Math.sin((to - from) / 2) ** 2
  const along = Math.sin((radians(lng2) - radians(lng1)) / 2) ** 2
  return 12756274 * Math.asin(Math.sqrt(across + Math.cos(from) * Math.cos(to) * along))
}

/** Reads the named fields of a row, all of one kind. */
export const fields = <Name extends string, Value>(
  row: Readonly<Record<string, unknown>>,
  names: readonly Name[],
  read: (value: unknown) => Value,
) => Object.fromEntries(names.map(name => [name, read(row[name])])) as Record<Name, Value>
