/*
 * Checks the faults of an extra and of a taste, which come as an object keyed by the one field at
 * fault, or as undefined.
 */
import { expect, test } from 'vitest'
import type { Fault } from '@/components/forms/form'
import { itemFault, tasteFault } from './faults'

// Where needsPrice is left out it is false, so an empty price passes. The picture is stripped
// before the name is tested, which leaves nothing.
test.each<[string, [lblName: string, lblPrice: string, needsPrice?: boolean], Fault]>([
  ['an extra that costs nothing', ['麻酱碟', ''], undefined],
  ['in a template its price has to be said', ['麻酱碟', ' ', true], { lblPrice: '“价格”不能为空！' }],
  ['also that it is free', ['麻酱碟', '0', true], undefined],
  ['two points', ['煎蛋', '1.5.2'], { lblPrice: '“价格”为数值类型！' }],
  ['a picture is no name', ['🍳', '2'], { lblName: '“加料名称”不能为空！' }],
  ['twenty-one Chinese characters', ['蛋'.repeat(21), '2'], { lblName: '“加料名称”长度超过限制(40个半角字符)！' }],
])('%s', (_, [lblName, lblPrice, needsPrice = false], fault) => expect(itemFault({ lblName, lblPrice }, needsPrice)).toEqual(fault))

// The loop returns at the first fault: the blank at index 1 gives label1, and the comma at index 2
// isn't reported.
test.each<[string, string[], Fault<string>]>([
  ['a taste can wait for its labels', [], undefined],
  ['the first wrong one is named', ['微辣', ' ', '特,辣'], { label1: '“口味标签”不能为空！' }],
])('%s', (_, texts, fault) => expect(tasteFault({ name: '辣度', labels: texts.map(text => ({ text })) })).toEqual(fault))
