/*
 * Checks the rows made from bills and fees: the state that a withdrawal shows, and the keys by
 * which movements are told apart. A key has to differ between two dishes of equal price, yet stay
 * the same when the same movement is loaded again or its withdrawal moves on.
 */
import { expect, test } from 'vitest'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { billLine, feeLine, movementKey } from './lines'

const fee = { id: 1, companyId: 101, businessType: 5, businessTypeName: '提现', reason: '银行卡提现', consumeIllustrate: '提现' }
const withdrawal = { ...fee, createDate: '2026-12-02 06:00:00', transactionNo: 'TX1', feeType: 6, amount: -20 }

// Only a failed withdrawal shows the server's own `statusDesc`; otherwise the text is a fixed one,
// which is why 提现成功 does not appear. `feeLine` compares with a lower-case `fail`, so the
// upper-case status has to pass through `withdrawRecordOf` first.
test.each([
  ['is on its way', 'SUCCESS', '提现成功', '银行受理成功'],
  ['has come back', 'FAIL', '提现失败', '提现失败'],
])('a withdrawal that %s says so', (_, status, statusDesc, told) =>
  expect(feeLine({ ...withdrawal, withdrawal: MerchantApi.withdrawRecordOf({ status, statusDesc }) }).state).toBe(told),
)

const paid = { payNo: 'P1', createDate: '2026-12-02 12:00:00', type: 3, money: -0.3 }
const dish = { ...fee, createDate: '2026-12-02 12:00:00', transactionNo: 'P1', amount: 0.3, feeType: 2, withdrawal: null }
// All four ways end in `movementKey`. The dishes differ in nothing but their name, which arrives
// as `productName` in the shop's bill and as `reason` elsewhere.
test.each<[string, (name: string) => unknown]>([
  ['in the shop', productName => movementKey(MerchantApi.shopBillOf({ list: [{ ...paid, productName }] }).list[0])],
  ['on their way to it', reason => movementKey({ ...dish, reason })],
  ['among the bills of an account', reason => billLine({ ...dish, reason, direction: 1, totalAmount: 0.3 }).key],
  ['among what was searched for', reason => feeLine({ ...dish, reason }).key],
])('two dishes of one price in one payment are two movements %s, and each is itself when it comes again', (_, keyOf) => {
  expect(keyOf('牛肉')).toBe(keyOf('牛肉'))
  expect(keyOf('牛肉')).not.toBe(keyOf('毛肚'))
})

// `status` and `statusDesc` both change here, and `movementKey` leaves both out. If either were
// part of the key, the withdrawal would count as two movements.
test('a withdrawal that arrives between two pages is still one movement', () => {
  const keyOf = (status: string) =>
    movementKey(MerchantApi.shopBillOf({ list: [{ ...paid, type: 2, status, statusDesc: status }] }).list[0])
  expect(keyOf('success')).toBe(keyOf('wait'))
})
