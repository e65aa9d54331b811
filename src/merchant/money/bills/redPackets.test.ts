/*
 * Checks the text at the right of a red packet, whether it can be explained, and how packets are
 * grouped in the two views. Each case changes a few fields of one packet that was paid out.
 */
import { expect, test } from 'vitest'
import type { MerchantRedPacketRecord } from '@/services/merchant/redPackets'
import { amountOf, groupsOf, type View } from './redPackets'

const packet = { status: 2, statusName: '已发放', productName: '火锅', typeName: '小红包', amount: 1.2, feeType: 5, deduction: undefined }
/**
 * Empty is enough, since `amountOf` only asks whether there is a deduction.
 */
const deduction = {} as MerchantRedPacketRecord['deduction']

// In the fifth case the amount of 0 keeps a pending packet from being explained, so its status
// stands alone. In the last one there is no `deduction`, and view 1 shows the bare amount whatever
// the status.
test.each<[string, View, Partial<MerchantRedPacketRecord>, string, boolean]>([
  ['was paid out', 0, {}, '￥1.20', false],
  ['stands otherwise', 0, { status: 5 }, '已发放 ￥1.20', false],
  ['was deducted later', 0, { feeType: 10, deduction }, '已发放 ￥1.20', true],
  ['is still to be drawn', 0, { status: 1, statusName: '待开奖' }, '待开奖', false],
  ['will be deducted, nobody knows how much', 0, { status: 1, statusName: '待开奖', feeType: 10, amount: 0 }, '待开奖', false],
  ['was deducted, nobody says why', 1, { status: 5, feeType: 10 }, '￥1.20', false],
])('a red packet that %s', (_, view, change, text, isExplained) =>
  expect(amountOf(view, { ...packet, ...change })).toEqual({ text, isExplained }),
)

// Status 7 is neither pending (1) nor drawn (2 to 6), so view 0 drops it, while view 1 keeps all
// three in one group.
test('of a payment those count that are drawn or will be; of a deduction all', () => {
  const packets = [1, 7, 3].map(status => ({ ...packet, status }))
  const statuses = (view: View) => groupsOf(view, packets).map(group => group.packets.map(({ status }) => status))
  expect(statuses(0)).toEqual([[3], [1]])
  expect(statuses(1)).toEqual([[1, 7, 3]])
})
