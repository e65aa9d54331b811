/*
 * Pins how a period is put together and taken apart again, with both of the server's dates for no
 * end turned into 长期.
 */
import { expect, test } from 'vitest'
import { endless, periodIn, periodText } from './validity'

test('a period is shown as it is typed, whatever the server calls for ever', () => {
  expect([periodText('2020.01.01', '2999.12.31'), periodText('2020.01.01', '29991231'), periodText('', '')]).toEqual([
    '2020.01.01-长期',
    '2020.01.01-长期',
    '',
  ])
  expect([periodIn('2020.01.01'), periodIn('2020.01.01-长期-x'), periodIn('2020.01.01-2999.12.31')]).toEqual([
    undefined,
    ['2020.01.01', '长期'],
    ['2020.01.01', '长期'],
  ])
  // An end that is already there gives way to 长期.
  expect([endless('2020.01.01'), endless('2020.01.01-2030.01.01')]).toEqual(['2020.01.01-长期', '2020.01.01-长期'])
})
