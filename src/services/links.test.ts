/*
 * Checks how a parameter is cut from a link: exact name, last occurrence, value left encoded.
 */
import { expect, test } from 'vitest'
import { getUrlParamValue } from './links'

test.each([
  ['https://a.b/?a=1&uuid=x9&b=2', 'x9'],
  ['?uuid=1&uuid=2', '2'],
  ['?a=1&uuid=&b=2', ''],
  ['?myuuid=1', ''],
  ['#/p?uuid=a%20b#c', 'a%20b#c'],
  ['?uuid=a=b', 'a=b'],
])('the uuid of %s', (link, value) => expect(getUrlParamValue(link, 'uuid')).toBe(value))
