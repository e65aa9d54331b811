import { getDBColDecimal, myTrim, textOf } from './values'

type Amount = number | string | null | undefined

/** The number is units ÷ 10^places, without any rounding. Like every reader, this takes what is no number for 0. */
function decimalOf(value: Amount): { units: bigint; places: number } {
  const text = myTrim(value)
  const number = Number(text)
  const plain = !Number.isFinite(number) ? '0' : /e/i.test(text) ? String(number) : text
  const [digits, exponent = '0'] = plain.split('e')
  const [whole, part = ''] = digits.split('.')
  const places = part.length - Number(exponent)
  return { units: BigInt(whole + part) * 10n ** BigInt(Math.max(0, -places)), places: Math.max(0, places) }
}

function aligned(a: Amount, b: Amount) {
  const [left, right] = [decimalOf(a), decimalOf(b)]
  const places = Math.max(left.places, right.places)
  const unitsOf = (decimal: typeof left) => decimal.units * 10n ** BigInt(places - decimal.places)
  return { left: unitsOf(left), right: unitsOf(right), places }
}

const numberOf = (units: bigint, places: number) => Number(`${units}e-${places}`)

export function accAdd(a: Amount, b: Amount): number {
  const { left, right, places } = aligned(a, b)
  return numberOf(left + right, places)
}

/** A text, with as many decimals as the operand that has more. */
export function accSub(a: Amount, b: Amount): string {
  const { left, right, places } = aligned(a, b)
  return numberOf(left - right, places).toFixed(places)
}

export function accMul(a: Amount, b: Amount): number {
  const [left, right] = [decimalOf(a), decimalOf(b)]
  return numberOf(left.units * right.units, left.places + right.places)
}

export function accDiv(a: Amount, b: Amount): number {
  const { left, right } = aligned(a, b)
  return Number(left) / Number(right)
}

/** Adds up exactly: cents stay cents. */
export function sumOf(numbers: readonly number[]): number
export function sumOf<Row>(rows: readonly Row[], numberOf: (row: Row) => number): number
export function sumOf<Row>(rows: readonly Row[], numberOf = (row: Row) => row as number): number {
  return rows.reduce((total, row) => accAdd(total, numberOf(row)), 0)
}

/** The first pieces (or places, or cents) of something, the first that are not among them any more, and how many there are in all. */
export type Part = readonly [from: number, until: number, all: number]
/** What falls to a part of so many cents. Part after part they come to the whole. */
export function shareOf(amount: number, [from, until, all]: Part): number {
  const upTo = (count: number) => Math.round((amount * count) / all)
  return upTo(until) - upTo(from)
}
/** What was paid for several things, in cents, falls to each by what it costs. */
export function sharesOf(amount: number, costs: readonly number[]): number[] {
  const all = sumOf(costs)
  return costs.map((cost, at) => {
    const before = sumOf(costs.slice(0, at))
    return shareOf(amount, [before, before + cost, all || 1])
  })
}

/** Rounds the decimal number, halves up: 9.045 gives 9.05. `getDBColDecimal` gives 9.04. */
export const roundToDecimals = (number: Amount, decimals: number) => Math.round(accMul(number, 10 ** decimals)) / 10 ** decimals
export const roundFixed = roundToDecimals

export function calculateLimitRatio(a: number, b: number, decimals = 2): number {
  if (b === 0) throw new Error('除数不能为零')
  return roundToDecimals(accDiv(a, b), decimals)
}

/** 88.5 gives 88.50; what is no number gives 0.00. */
export const formatAmount = (amount: Amount) => roundToDecimals(getDBColDecimal(amount, 0), 2).toFixed(2)
export const yuan = (amount: Amount) => `￥${formatAmount(amount)}`

/** What is left of a typed text in an amount field: nothing, or a number with two decimals at most. */
export function getMoneyDecByStr(text: string | null | undefined): string {
  const [whole, ...parts] = textOf(text)
    .replace(/[^\d.]/g, '')
    .split('.')
  const yuans = whole.replace(/^0+(?=\d)/, '')
  return parts.length ? `${yuans || 0}.${parts.join('').slice(0, 2)}` : yuans
}

/** Leaves a text with up to two decimals alone. */
export function restrictAmountValue(text: string, round: boolean): string {
  const [whole, part = ''] = textOf(text).split('.')
  if (part.length <= 2) return textOf(text)
  return round ? String(roundToDecimals(text, 2)) : `${whole}.${part.slice(0, 2)}`
}
