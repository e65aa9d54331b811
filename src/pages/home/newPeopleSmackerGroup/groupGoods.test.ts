/*
 * Checks the texts and the percentage for a group that is still open and for one that is more than
 * full.
 */
import { expect, test } from 'vitest'
import type { GroupGoods } from '@/services/shops/offlineProductApi'
import { shownGoods } from './groupGoods'

// 5 of 8 is 62.5 and rounds up to 63; 9 of 8 gives 113, as the percentage isn't capped at 100.
test.each([
  [{ cnt: 5, totalNum: 8, endDate: '2024-05-01 12:30:00' }, '还差3人', 63, '截至:2024-05-01 12:30'],
  [{ cnt: 9, totalNum: 8, endDate: '' }, '已拼满', 113, ''],
])('%j', (period, groupStatus, percentage, endDateText) =>
  expect(shownGoods(period as GroupGoods)).toMatchObject({ groupStatus, percentage, endDateText }),
)
