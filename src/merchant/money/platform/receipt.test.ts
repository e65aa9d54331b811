import { expect, test } from 'vitest'
import { receiptRows } from './receipt'

const receipt = {
  companyName: '巷口老火锅',
  bankAccount: '6222024000012345',
  bankName: '工商银行',
  amount: 19,
  serviceCharge: 1,
  withdrawNo: 'TX1',
  outTradeNo: 'YS1',
  createDate: '2026-12-22 12:30:05',
  remark: '',
  steps: [
    { status: 'CREATE', updateTime: '2026-12-22 12:30:05' },
    { status: 'SUCCESS', updateTime: '' },
  ],
}

test.each([
  ['what arrives is written out', {}, '出金金额：', '壹拾捌元整(￥18)'],
  ['with its cents', { amount: 19.5 }, '出金金额：', '壹拾捌元伍角整(￥18.5)'],
  ['of the account only its ends are shown', {}, '对公账号：', '6222********2345'],
  ['also of a short one', { bankAccount: '123456789' }, '对公账号：', '1234*6789'],
  ['its steps in their order', {}, '处理进度：', '申请提交(12-22 12:30)->提现成功'],
])('%s', (_, change, name, value) => {
  const { account, way } = receiptRows({ ...receipt, ...change })
  expect(Object.fromEntries([...account, ...way])[name]).toBe(value)
})
