/*
 * Asks `QuerySpellPopup` as three kinds of user and compares which of six notice types each is
 * told.
 */
import { expect, test } from 'vitest'
import { createState } from '../history'
import type { SysPagePop } from '@/services/home/notices'
import { noticeOperations } from './notices'

const state = createState()
/**
 * Type 10 has no audience, so everybody gets it. Expected lists must follow the order given here.
 */
const greetings = [1, 5, 6, 7, 10, 22]

test.each([
  ['a guest', 0, [7, 10]],
  ['a buyer', 1028846, [10]],
  ['a commander', 1020017, [5, 6, 10]],
])('%s is held up by no notice that is for others', (_, userId, kinds) => {
  const asked = { params: {}, body: {}, userId, channel: 'personal', rows: 0 } as const
  const told = noticeOperations['product_goodtype/QuerySpellPopup'].answer(asked, state) as SysPagePop[]
  expect(greetings.filter(kind => told.some(({ type }) => type === kind))).toEqual(kinds)
})
