/*
 * Checks the helpers that measure, shorten, mask, strip and draw text, mostly with mixed Chinese,
 * Latin and emoji, where characters, code units and display widths differ.
 */
import { expect, test } from 'vitest'
import {
  filterEmoj,
  filterTitle,
  generateRandomString,
  getGroupNum,
  getStrLen,
  getStrLen2,
  getStrlengthB,
  regScapeStr,
  replaceStr,
  replaceStrMiddleChar,
  stripscript,
  strLeft,
  toCDB,
} from './text'

test('Chinese characters take two half-width units', () => {
  expect(getStrlengthB('中文ab')).toBe(6)
  expect(strLeft('中文ab', 5)).toBe('中文a')
  expect(strLeft('中文', 3)).toBe('中')
  // The emoji is two code units and so takes four units; with the "a" that makes five, one too
  // many.
  expect(strLeft('a😀', 4)).toBe('a')
  // At 7 the text of width 8 doesn't fit: `getStrLen` cuts to 7 - 2 = 5 units, `getStrLen2` to 7 -
  // 4 = 3, before the dots are added.
  expect([getStrLen('中文中文', 8), getStrLen('中文中文', 7), getStrLen2('中文中文', 7)]).toEqual(['中文中文', '中文...', '中...'])
})

// Whole characters are counted, so the emoji is one. "王" is shorter than both ends together and
// stays unmasked.
test.each([
  ['13800138000', 3, 4, '138****8000'],
  ['王芳', 1, 0, '王*'],
  ['王', 1, 1, '王'],
  ['😀王芳', 1, 1, '😀*芳'],
])('%j masked', (text, start, end, masked) => expect(replaceStrMiddleChar(text, start, end, '*')).toBe(masked))

test('a card number is read in fours', () => expect(getGroupNum('6222-0210 01')).toBe('6222 0210 01'))

test('punctuation goes, the rest stays', () => {
  expect(stripscript('a—b\\c_d "e"（f）|`g`')).toBe('ab\\c_d "e"fg')
  expect(replaceStr('a#b#')).toBe('ab#')
  expect(filterTitle('周末\n特惠&')).toBe('周末特惠')
  expect(new RegExp(`^${regScapeStr('a-b/[c].*')}$`).test('a-b/[c].*')).toBe(true)
})

test('emoji go, with what joins them; digits, signs and rare characters stay', () => {
  expect(filterEmoj('王👩🏽‍🍳芳❤️ 1️⃣#*™★𠮷🇨🇳')).toBe('王芳 1#*™★𠮷')
})

test('full-width forms become those of a keyboard', () => expect(toCDB('Ａ１！　中')).toBe('A1! 中'))

test('texts drawn are long enough and differ', () => {
  expect(generateRandomString(40)).toMatch(/^[A-Za-z0-9]{40}$/)
  expect(generateRandomString(40)).not.toBe(generateRandomString(40))
})
