import { afterEach, expect, test, vi } from 'vitest'
import { amountText } from './amountText'
import { withdraw } from './withdrawing'

test.each([
  ['0012.345', '12.34'],
  ['1.2.3', '1.23'],
  ['12元', '12'],
  ['.5', '0.5'],
  ['00', '0'],
  ['1234567890.5', '123456789.5'],
  ['', ''],
])('typed %j reads %j', (typed, text) => expect(amountText(typed)).toBe(text))

// ---- Withdrawals ----

const answers = vi.hoisted(() => ({}) as Record<string, object>)
vi.mock('@/core/ask', () => ({
  ask: async ({ name }: { name: string }) => answers[name] ?? { failure: { message: `没有 ${name}`, refused: true } },
}))
vi.mock('@/services/system/WXAPI', () => ({
  getWXToken: { name: 'token' },
  getWXPersonWithdrawOrderID: { name: 'order' },
  getWXPersonWithdraw: { name: 'transfer' },
}))
vi.mock('@/services/wallet/alipayWithdrawals', () => ({ alipayAuthInfo: { name: 'info' }, getalipaywithdraw: { name: 'alipay' } }))

const done = { data: { state: 'SUCCESS' } }
const waits = { data: { state: 'WAIT_USER_CONFIRM', mchId: 'm', appId: 'a', package: 'p' } }
const lost = { failure: { message: '', refused: false } }
function phone(taken?: string) {
  const auth = (_scope: string, _state: string, agreed: (answer: { code: string }) => void) => agreed({ code: 'c' })
  function requestMerchantTransfer(_: object, answer: (answer: { err_msg?: string }) => void) {
    if (taken === 'broken') throw new Error(taken)
    answer({ err_msg: `requestMerchantTransfer:${taken}` })
  }
  Object.assign(window, { Wechat: { auth }, ...(taken && { WechatTransfer: { requestMerchantTransfer } }) })
  Object.assign(answers, { token: { data: { openid: 'o' } }, order: { data: { partner_trade_no: 'T1' } } })
}
afterEach(() => {
  for (const name of ['Wechat', 'WechatTransfer', 'Alipay']) delete (window as unknown as Record<string, unknown>)[name]
})

test.each<[string, object, string | undefined, string]>([
  ['is done when the server says so', done, undefined, ''],
  ['is done when the user has taken the money', waits, 'ok', ''],
  ['is not done when he leaves it', waits, 'cancel', '用户取消收款'],
  ['is not done when he can not be asked', waits, undefined, '微信确认收款插件未加载'],
  ['is not done when WeChat breaks down', waits, 'broken', '调起转账失败'],
  ['is not done when WeChat has nothing for him', { data: { ...waits.data, package: '' } }, 'ok', '提现失败，请联系客服'],
  ['is not done when WeChat has failed', { data: { state: 'FAIL' } }, 'ok', '提现失败'],
  ['may be done when no answer has come', lost, undefined, '网络异常，请到提现明细查看是否到账'],
])('a withdrawal to WeChat %s', async (_, transfer, taken, words) => {
  phone(taken)
  answers.transfer = transfer
  expect((await withdraw('wx', 5)).fault).toBe(words)
})

test('without the apps nothing is withdrawn', async () => {
  answers.info = { data: { auth: 'x' } }
  const inApp = { course: 'untried', fault: '请在禾木集APP中提现' }
  expect([await withdraw('wx', 5), await withdraw('zfb', 5)]).toEqual([inApp, inApp])
})

test('Alipay pays whom its own app names', async () => {
  answers.info = { data: { auth: 'x' } }
  answers.alipay = { data: '余额不足' }
  const auth = (_: string, agreed: (answer: { result: string }) => void) => agreed({ result: 'success=true&user_id=2088' })
  Object.assign(window, { Alipay: { auth } })
  expect((await withdraw('zfb', 5)).fault).toBe('余额不足')
  answers.alipay = { data: '' }
  expect((await withdraw('zfb', 5)).fault).toBe('')
})

test('only the end of a withdrawal frees the next one', async () => {
  phone()
  answers.transfer = done
  const [first, second] = [withdraw('wx', 5), withdraw('wx', 5)]
  expect([(await first).fault, (await second).fault]).toEqual(['', '提现操作中......'])
  expect((await withdraw('wx', 5)).fault).toBe('')
})
