import { expect, test } from 'vitest'
import { conditionsOf, feesFor, noSearch, searchFault } from './search'

test.each([
  ['one limit is enough', { lowest: '10' }, undefined],
  ['both may be the same', { lowest: '5', highest: '5' }, undefined],
  ['amounts are compared as numbers', { lowest: '9', highest: '10' }, undefined],
  ['the lowest is above the highest', { lowest: '10', highest: '5' }, '最低金额不能超过最高金额！'],
  ['a third decimal', { highest: '1.234' }, '金额格式不正确！'],
  ['a sign', { lowest: '-3' }, '金额格式不正确！'],
  ['the number of a payment', { payNo: 'T20261222123000001' }, undefined],
  ['something else', { payNo: '12345' }, '订单号格式不正确！'],
  ['too long for one', { payNo: 'T20261222123000001000' }, '内容超长！'],
])('%s', (_, typed, fault) => expect(searchFault({ ...noSearch(), ...typed })).toBe(fault))

test('fees are offered for the ways of the money that are wanted', () => {
  const names = (...chosen: number[]) => feesFor(chosen).map(({ text }) => text)
  expect(names(1)).toEqual(['打包费', '提现', '充值', '其他'])
  expect(names(2)).toEqual(['平台服务费', '配送费', '红包发放', '退款', '其他'])
  expect(names(1, 2)).toEqual(names())
})

test('only what was chosen is looked for', () => {
  expect(conditionsOf(noSearch())).toBeUndefined()
  expect(conditionsOf({ ...noSearch(), flows: [2, 1], lowest: '0' })).toEqual({ direction: [1, 2], minTotalAmount: 0 })
})
