/*
 * Checks the sentence for a single draw: each case lays its changes over the common row and states
 * only what follows the contact, because the beginning is the same for all.
 */
import { expect, test } from 'vitest'
import { tickerText } from './ticker'

const row = {
  gid: '20261222013',
  type: 12,
  contact: '林小鹿',
  productName: '双人套餐',
  anum: 1,
  owcnt: 1,
  bigred: 0,
  smallred: 0,
  retmoney: 0,
}

// For type 4, three pieces less the one won leave two that were bought.
test.each([
  ['a big prize', { bigred: 88.005 }, '抽中大奖“双人套餐”1份+大奖88元'],
  ['won and bought besides', { type: 4, anum: 3, smallred: 0.5 }, '获得商品“双人套餐”1份，正常购物“双人套餐”2份+小奖0.5元'],
  ['bought without winning', { type: 6, owcnt: 0 }, '正常购物“双人套餐”1份'],
  ['a special offer', { type: 8 }, '抽中特价商品“双人套餐”1份'],
  ['not drawn, the money is back', { type: 9, owcnt: 0, retmoney: 58 }, '未抽中大奖已退款'],
  ['any other group buy', { type: 0 }, '抽中大奖“双人套餐”1份'],
])('%s', (_, change, outcome) => expect(tickerText([{ ...row, ...change }])).toBe(`20261222013开奖，林小鹿${outcome}`))
