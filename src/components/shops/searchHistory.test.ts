/*
 * Checks that withKeyword moves a repeated keyword to the end, and drops the oldest only when a
 * new one exceeds the limit of ten.
 */
import { expect, test } from 'vitest'
import { withKeyword } from './searchHistory'

const ten = [...'abcdefghij']
test.each([
  ['a known keyword moves to the end', ['a', 'b', 'c'], 'a', ['b', 'c', 'a']],
  ['the oldest of eleven goes', ten, 'k', [...'bcdefghijk']],
  ['a known one drives none out', ten, 'b', [...'acdefghijb']],
])('%s', (_, keywords, keyword, expected) => expect(withKeyword(keywords, keyword)).toEqual(expected))
