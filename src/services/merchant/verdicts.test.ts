import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { loginByAccount } from '../account/AuthApi'
import * as MerchantApi from './MerchantApi'

const product = MerchantApi.merchantProductOf({ id: 'P-17' })

test.each<[string, () => Promise<Outcome<unknown>>, (number | string)[]]>([
  ['a refund', () => ask(MerchantApi.refundOrder, { payNo: 'T1', verifyCode: '123456', detailReqVoList: [] }), [0, '0', 1, 200, 601]],
  ['a member of the staff', () => ask(MerchantApi.getStaffById, { id: 5 }), [0, '0', 200]],
  ['a product that is changed', () => ask(MerchantApi.updatePMProduct, product), [0, '0', 200]],
  ['a product that is taken off the shelf', () => ask(MerchantApi.udShelfPMProductInfo, { id: 'P-17', status: 1 }), [0, '0', 200]],
  ['a class that is saved', () => ask(MerchantApi.savePMClassList, { id: 3 } as never), [0, '0', 200]],
])('%s comes with some codes, and with others it is refused', async (_, question, good) => {
  for (const code of [-1, 0, '0', 1, 200, 500, 601]) {
    // What is done needs no data.
    fakeServer.reply = () => ({ body: { code, msg: '名称重复' } })
    const { failure } = await question()
    expect([code, failure?.message]).toEqual([code, good.includes(code) ? undefined : '名称重复'])
  }
})

test.each<[string, () => Promise<Outcome<unknown>>]>([
  ['a bill', () => ask(MerchantApi.getFundBillDetail, { transactionNo: 'T1' })],
  ['the balance of the platform', () => ask(MerchantApi.getYSAccountAmount, { companyId: -7 })],
  ['the list of products', () => ask(MerchantApi.getPMProductList, {}, { size: 20, index: 1 })],
  ['a login', () => ask(loginByAccount, { username: 'xiangkou', password: '1' })],
])('%s comes with many a code, but a refusal without data is not taken for an empty one', async (_, question) => {
  const failureAt = async (code: number, data: unknown) => {
    fakeServer.reply = () => ({ body: { code, msg: '账号已停用', data } })
    return (await question()).failure?.message
  }
  expect([await failureAt(1, {}), await failureAt(0, null), await failureAt(601, null)]).toEqual([undefined, undefined, '账号已停用'])
})
