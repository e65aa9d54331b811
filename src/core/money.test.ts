/*
 * Pins the results of amount arithmetic, of the texts shown for amounts and of Chinese number
 * words, mostly as tables that give an input beside the expected text. The arithmetic cases pick
 * decimals that binary floating point misses; the text cases pick signs, zeros, carries and input
 * that is no number.
 */
import { expect, test } from 'vitest'
import {
  accAdd,
  accDiv,
  accMul,
  accSub,
  calculateLimitRatio,
  formatAmount,
  getMoneyDecByStr,
  restrictAmountValue,
  roundToDecimals,
} from './money'
import { formatNumberWithLengthLimit, numToMoneyChinese } from './moneyWords'
import { numToChinese, numToChinese2 } from './numerals'
import { getDBColDecimal } from './values'

test('decimals are exact', () => {
  expect(accAdd(0.1, 0.2)).toBe(0.3)
  expect(accAdd('1e-7', 1)).toBe(1.0000001)
  expect(accMul(19.9, 100)).toBe(1990)
  expect(accMul(accDiv(1, 3), 100)).toBeCloseTo(33.3333, 4)
  expect(accDiv(0.3, 0.1)).toBe(3)
  expect(accDiv(1e21, '-0.5')).toBe(-2e21)
})

test.each([
  [1, 0.9, '0.1'],
  [5, 1.25, '3.75'],
  ['1.50', 1, '0.50'],
  [0.1, '0.1', '0.0'],
  [0, '.5', '-0.5'],
  ['', 2, '-2'],
])('%j - %j', (a, b, difference) => expect(accSub(a, b)).toBe(difference))

test('readers round the binary value, amounts the decimal one', () => {
  // `roundToDecimals` multiplies in whole units, so 9.045 gives exactly 904.5 and rounds up to
  // 905. In floating point 1.005 * 100 is 100.49999999999999, which would end as 1.
  expect([getDBColDecimal(9.045, 2), roundToDecimals(9.045, 2), roundToDecimals(1.005, 2)]).toEqual([9.04, 9.05, 1.01])
  expect(calculateLimitRatio(2, 3)).toBe(0.67)
  // Without the throw the quotient would be Infinity, which `roundToDecimals` takes for no number
  // and turns into 0.
  expect(() => calculateLimitRatio(1, 0)).toThrow('除数不能为零')
})

test.each([
  [88.5, '88.50'],
  ['1234567.891', '1234567.89'],
  [-0.001, '0.00'],
  [undefined, '0.00'],
  ['letters', '0.00'],
])('amount %j', (amount, text) => expect(formatAmount(amount)).toBe(text))

test.each([
  ['￥007.5', '7.5'],
  ['1.2.345', '1.23'],
  ['00', '0'],
  ['.', '0.'],
  ['12.', '12.'],
  ['-', ''],
])('typed amount %j', (typed, text) => expect(getMoneyDecByStr(typed)).toBe(text))

test.each([
  ['1.999', false, '1.99'],
  ['1.999', true, '2'],
  ['1.5', true, '1.5'],
  ['x.999', true, '0'],
])('%j limited to cents, rounded: %j', (text, round, limited) => expect(restrictAmountValue(text, round)).toBe(limited))

// The limit is a goal, not a guarantee: 12345.678 ends as 1.23万, five characters for a limit of
// four. 123456 stays as it is because 12.35万 is no shorter.
test.each([
  [999, 2, '999'],
  [12345.678, 4, '1.23万'],
  [123456, 4, '123456'],
  [-1234567.89, 6, '-123.46万'],
  [1.2e9, 6, '12.00亿'],
  [0.123456, 4, '0.12'],
])('%j in a tile for %j', (number, limit, text) => expect(formatNumberWithLengthLimit(number, limit)).toBe(text))

test.each([
  ['', '零'],
  [0, '零'],
  ['abc', 'NaN'],
  ['007', '七'],
  [10, '一十'],
  [1010, '一千零一十'],
  [100000, '一十万'],
  [100000001, '一亿零一'],
  [100010000, '一亿零一万'],
  [1000001000, '一十亿零一千'],
  [3.14, '三点一四'],
  [-15, '负一十五'],
  [0.5, '零点五'],
])('%j in Chinese', (number, text) => expect(numToChinese(number)).toBe(text))

test.each([
  [2, '两'],
  [12, '一十二'],
  [20, '两十'],
  [102, '一百零二'],
  [2222, '两千二百二十二'],
])('every %j days', (number, text) => expect(numToChinese2(number)).toBe(text))

// Rounding works on whole cents and so carries over: 99.999 becomes 9999 + 1 = 10000 cents, which
// is 壹佰元整.
test.each([
  [null, '零元整'],
  ['abc', '无效金额'],
  ['0.00', '零元整'],
  [0.5, '零元伍角'],
  [0.05, '零元零伍分'],
  [1001.01, '壹仟零壹元零壹分'],
  [1000010, '壹佰万零壹拾元整'],
  [100000000, '壹亿元整'],
  [123.456, '壹佰贰拾叁元肆角陆分'],
  [99.999, '壹佰元整'],
  [-5.2, '负伍元贰角'],
])('%j on a receipt', (amount, text) => expect(numToMoneyChinese(amount)).toBe(text))
