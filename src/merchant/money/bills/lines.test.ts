import { expect, test } from 'vitest'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { feeLine } from './lines'

const fee = { id: 1, companyId: 101, businessType: 5, businessTypeName: '提现', reason: '银行卡提现', consumeIllustrate: '提现' }
const withdrawal = { ...fee, createDate: '2026-12-02 06:00:00', transactionNo: 'TX1', feeType: 6, amount: -20 }

test.each([
  ['is on its way', 'SUCCESS', '提现成功', '银行受理成功'],
  ['has come back', 'FAIL', '提现失败', '提现失败'],
])('a withdrawal that %s says so', (_, status, statusDesc, told) =>
  expect(feeLine({ ...withdrawal, withdrawal: MerchantApi.withdrawRecordOf({ status, statusDesc }) }).state).toBe(told),
)
