import { afterEach, expect, test, vi } from 'vitest'
import { amountText } from './amountText'
import { askThrough } from '@/core/question'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { transferIn } from '@/services/wallet/providers'
import { isTaken, note, type Payout } from './payouts'
import { ownPurse, type Withdrawn } from './purse'
import { finishHere, isWithdrawing, withdraw } from './withdrawing'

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
const asked = vi.hoisted(() => [] as string[])
vi.mock('@/core/ask', () => ({
  async ask({ name }: { name: string }) {
    asked.push(name)
    const answer = answers[name]
    return (Array.isArray(answer) ? answer.shift() : answer) ?? { failure: { message: `没有 ${name}`, refused: true } }
  },
}))
vi.mock('@/services/wallet/wallet', () => ({ getSmallChangePageList: { name: 'withdrawn' } }))
vi.mock('@/services/account/wechatUser', () => ({ getWXToken: { name: 'token' } }))
vi.mock('@/services/wallet/wechatWithdrawals', () => ({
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
  Object.assign(answers, { token: { data: { openid: 'o' } }, order: { data: { partner_trade_no: 'T1' } }, withdrawn: { data: [] } })
}
afterEach(() => {
  askThrough(async () => false)
  vi.restoreAllMocks()
  asked.length = 0
  // After so many others the phone knows nothing of the last ones.
  for (let number = 0; number < 50; number++) note({ number: `other${number}` } as Payout)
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
  ['may be done when it is not refused', { data: { state: '', words: '系统繁忙' } }, 'ok', '系统繁忙（请到提现明细查看是否到账）'],
])('a withdrawal to WeChat %s', async (_, transfer, taken, words) => {
  phone(taken)
  answers.transfer = transfer
  expect((await withdraw('wx', 5)).fault).toBe(words)
})

/** A record of five yuan that go to WeChat (1) or Alipay (2). */
const record = (id: number, status: number, pay_type = 1) => ({ id, status, pay_type, money: -5, partner_trade_no: `T${id}` })

test('who withdraws again what WeChat still keeps for him takes that', async () => {
  phone('ok')
  Object.assign(answers, { transfer: waits, withdrawn: { data: [record(2, 1), record(1, 0)] } })
  expect((await withdraw('wx', 5)).course).toBe('done')
  expect(asked).toEqual(['withdrawn', 'transfer'])
})

// What became of an earlier withdrawal of the same amount, and what the server says to the new one.
const refused = { failure: { message: '余额不足', refused: true, code: -1 } }
const failed = { data: { ...waits.data, state: 'FAIL' } }
const earlier = {
  'is none': undefined,
  'waits for its user': waits,
  'was taken a while ago': done,
  'is refused': refused,
  'has failed': failed,
}
const answered = {
  'what it has done': [done, 'done'],
  'yes alone': [{ data: transferIn({ rspCode: 0 }) }, 'done'],
  'another code': [{ data: transferIn({ rspCode: 601, rspMsg: '' }) }, 'unknown'],
  no: [refused, 'failed'],
  nothing: [lost, 'unknown'],
} as const
const open: Withdrawn = { id: 1, way: 'wx', money: 5, state: 'waiting', partner_trade_no: 'old' }
/** Withdraws, and says how that has ended and by which numbers money could move. */
async function withdrawBeside(records: Withdrawn[], says: Record<string, object | undefined>, next = 'new') {
  const tried = new Set<string>()
  const payOut = async (number: string) => (tried.add(number), says[number])
  const order = async () => ({ data: { partner_trade_no: next } })
  const bound = { wx: (answers.token as { data: { openid: string } }).data.openid, zfb: '' }
  const purse = { ...ownPurse, bound, look: async () => ({ data: records }), order, payOut } as typeof ownPurse
  const { course, fault } = await withdraw('wx', 5, purse)
  return { course, fault, tried: [...tried].join() }
}

test.each(Object.keys(earlier).flatMap(old => Object.keys(answered).map(now => [old, now] as const)))(
  'an earlier withdrawal %s, and the server answers the new one: %s',
  async (old, now) => {
    phone('ok')
    // He is asked where the earlier one can have arrived.
    askThrough(async () => true)
    const before = earlier[old as keyof typeof earlier]
    const [answer, course] = answered[now as keyof typeof answered]
    const ended = await withdrawBeside(before ? [open] : [], { old: before, new: answer })
    const isTaken = before === waits
    expect(ended).toMatchObject({ course: isTaken ? 'done' : course, tried: isTaken ? 'old' : before ? 'old,new' : 'new' })
    expect(ended.fault.includes('网络')).toBe(!isTaken && answer === lost)
  },
)

test.each<[string, object, boolean | 'failed', string, string]>([
  ['and WeChat keeps it for him: he takes it', waits, true, 'done', 'new'],
  ['and it was taken: it was this one', done, true, 'done', 'new'],
  ['and it never arrived: it is paid now', done, false, 'done', 'new'],
  ['and is still not heard of', lost, true, 'unknown', 'new'],
  ['and is refused, though it is recorded: it can have been paid', refused, true, 'unknown', 'new'],
  ['and is refused: its record can still come', refused, false, 'unknown', 'new'],
  ['and has failed: another one is made', failed, true, 'done', 'new,newer'],
  ['and is recorded as failed: another one is made', lost, 'failed', 'done', 'newer'],
])('nobody has heard of the last withdrawal, %s', async (_, answer, isRecorded, course, tried) => {
  phone('ok')
  expect((await withdrawBeside([], { new: lost })).course).toBe('unknown')
  const records = isRecorded ? [{ ...open, partner_trade_no: 'new', ...(isRecorded === 'failed' && { state: isRecorded }) }] : []
  expect(await withdrawBeside(records, { new: answer, newer: done }, 'newer')).toMatchObject({ course, tried })
})

test.each([
  [true, 'newer'],
  [false, ''],
])('who reads that the last one has arrived, and wants another one (%s), gets it under a new number', async (isWanted, tried) => {
  phone('ok')
  askThrough(async () => isWanted)
  await withdrawBeside([], { new: lost })
  const records: Withdrawn[] = [{ ...open, state: 'arrived', partner_trade_no: 'new' }]
  expect(await withdrawBeside(records, { new: done, newer: done }, 'newer')).toMatchObject({ course: 'done', tried })
})

test('a withdrawal is known by its number, also where the server writes that as a text only in its records', async () => {
  phone('ok')
  await withdrawBeside([], { 7: lost }, 7 as never)
  const records: Withdrawn[] = [{ ...open, state: 'arrived', partner_trade_no: '7' }]
  expect(await withdrawBeside(records, { 7: done, newer: done }, 'newer')).toMatchObject({ course: 'done', tried: '' })
})

test('what an older release has noted of a lost answer still counts', async () => {
  phone('ok')
  const since = Date.now() - 60_000
  const last = { userId: store.sidebar.curUserId, sentAt: since, before: [], transfer: { number: 'old', amount: 5, since } }
  kept.unansweredDeed('withdrawal-wx').write(last)
  expect(await withdrawBeside([], { old: done, new: done })).toMatchObject({ course: 'done', tried: 'old' })
})

test.each([
  ['the session has ended', { failure: { ...lost.failure, code: 401 } }],
  ['the server refuses', refused],
])('what another phone has begun can have arrived by a lost request, though %s then', async (_, next) => {
  phone('ok')
  const says = [lost, next]
  await withdrawBeside([open], {
    get old() {
      return says.shift()
    },
  })
  expect(await withdrawBeside([{ ...open, state: 'arrived' }], { new: done })).toMatchObject({ course: 'done', tried: '' })
})

test('what the server has called paid can be asked for again an hour later, if its record still waits', async () => {
  phone('ok')
  answers.transfer = done
  await finishHere('old')
  expect(isTaken('old')).toBe(true)
  later(61)
  expect(isTaken('old')).toBe(false)
})

test('while WeChat can not be asked about an earlier withdrawal nothing new is made', async () => {
  phone('ok')
  expect(await withdrawBeside([open], { old: lost, new: done })).toMatchObject({ course: 'untried', tried: 'old' })
})

test('where no answer comes the same number is paid, not another one', async () => {
  phone('ok')
  answers.transfer = [lost, lost, waits]
  expect((await withdraw('wx', 5)).course).toBe('done')
  expect(asked).toEqual(['withdrawn', 'token', 'order', 'transfer', 'transfer', 'transfer'])
})

test('a no that follows a lost answer does not mean that nothing was paid', async () => {
  phone('ok')
  answers.transfer = [lost, refused]
  expect((await withdraw('wx', 5)).course).toBe('unknown')
})

test('nothing is withdrawn while nobody can tell what was', async () => {
  phone('ok')
  answers.withdrawn = lost
  expect([await withdraw('wx', 5), asked]).toEqual([{ course: 'untried', fault: '网络异常，请稍后再试' }, ['withdrawn']])
})

test('who has never withdrawn anything can do so where the server refuses to list nothing', async () => {
  phone('ok')
  Object.assign(answers, { withdrawn: { failure: { message: '暂无数据', refused: true, code: -1 } }, transfer: done })
  expect((await withdraw('wx', 5)).course).toBe('done')
})

test('what Alipay has not answered is not sent again while the server refuses the list that would tell', async () => {
  phone()
  const auth = vi.fn((_: string, agreed: (answer: { result: string }) => void) => agreed({ result: 'success=true&user_id=2088' }))
  Object.assign(window, { Alipay: { auth } })
  Object.assign(answers, { info: { data: { auth: 'x' } }, alipay: lost, withdrawn: [{ data: [] }, refused, { data: [] }, refused] })
  const courses = [(await withdraw('zfb', 5)).course]
  // A try in between that its user gives up changes nothing.
  auth.mockImplementationOnce((_, agreed) => agreed({ result: '' }))
  courses.push((await withdraw('zfb', 3)).course, (await withdraw('zfb', 5)).course)
  expect(courses).toEqual(['unknown', 'untried', 'unknown'])
  expect(asked.filter(name => name === 'alipay')).toHaveLength(1)
  // Nobody can ever tell him, so he decides.
  later(1)
  askThrough(async () => true)
  answers.alipay = { data: '' }
  expect((await withdraw('zfb', 5)).course).toBe('done')
})

test('what WeChat has not answered is not paid by another number while the server refuses everything', async () => {
  phone('ok')
  Object.assign(answers, { transfer: [lost, lost, lost, refused], withdrawn: refused })
  expect([(await withdraw('wx', 5)).course, (await withdraw('wx', 5)).course]).toEqual(['unknown', 'unknown'])
  expect(asked.filter(name => name === 'order')).toHaveLength(1)
})

const later = (minutes: number) => vi.spyOn(Date, 'now').mockReturnValue(Date.now() + minutes * 60_000)

test('a lost withdrawal whose number is refused for good does not block its amount: its owner decides', async () => {
  phone('ok')
  await withdrawBeside([], { new: lost })
  later(1)
  const again = () => withdrawBeside([{ ...open, partner_trade_no: 'new' }], { new: refused, newer: done }, 'newer')
  expect((await again()).course).toBe('untried')
  askThrough(async () => true)
  expect(await again()).toMatchObject({ course: 'done', tried: 'new,newer' })
})

test.each([
  ['the same', 'o', ['T1', 'T1']],
  ['another', 'p', ['T1', 'T2']],
])('after a refusal %s account at WeChat gets the money that it was ordered for', async (_, openid, paid) => {
  phone('ok')
  answers.order = [{ data: { partner_trade_no: 'T1' } }, { data: { partner_trade_no: 'T2' } }]
  answers.transfer = [refused, done]
  const payOut = vi.spyOn(ownPurse, 'payOut')
  await withdraw('wx', 5)
  answers.token = { data: { openid } }
  expect((await withdraw('wx', 5)).course).toBe('done')
  expect(payOut.mock.calls.flat()).toEqual(paid)
})

test.each([
  ['was refused, and is paid by the next try', [refused, done], ['failed', 'done'], 0],
  ['was taken, though WeChat calls it cancelled and the check is lost', [waits, lost, done], ['unknown', 'done'], 1],
])('what %s is not paid by another number', async (_, transfer, courses, questions) => {
  phone('cancel')
  const ask = vi.fn(async () => false)
  askThrough(ask)
  answers.transfer = transfer
  expect([(await withdraw('wx', 5)).course, (await withdraw('wx', 5)).course]).toEqual(courses)
  expect([asked.filter(name => name === 'order').length, ask.mock.calls.length]).toEqual([1, questions])
})

const logOut = () => (store.sidebar.curUserId = 0)
test.each<[string, object, () => unknown, string]>([
  ['by the same number, also when storage is full', refused, () => undefined, 'new'],
  ['by the same number after a login', { failure: { ...lost.failure, code: 401 } }, logOut, 'new'],
  ['by another number for another user', refused, () => (store.sidebar.curUserId = 8), 'newer'],
  ['by another number for an account that was bound since', refused, () => (answers.token = { data: { openid: 'p' } }), 'newer'],
])('what the server has not paid is paid %s', async (_, answer, meanwhile, tried) => {
  phone('ok')
  // A question would bring a new number.
  askThrough(async () => true)
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('full')
  })
  store.sidebar.curUserId = 7
  await withdrawBeside([], {
    get new() {
      meanwhile()
      return answer
    },
  })
  store.sidebar.curUserId ||= 7
  expect(await withdrawBeside([], { new: done, newer: done }, 'newer')).toMatchObject({ course: 'done', tried })
})

test.each(['withdrawn', 'token', 'order', 'transfer'])('whose session has ended (%s) is not told of a network fault', async name => {
  phone('ok')
  answers[name] = { failure: { message: '', refused: false, code: 401 } }
  expect((await withdraw('wx', 5)).course).toBe('loggedOut')
})

test.each([
  ['the ledger has it', [{ data: [] }, { data: [record(1, 1, 2)] }], 'done'],
  ['the ledger has it on its way', [{ data: [] }, { data: [record(1, 0, 2)] }], 'done'],
  ['the ledger shows it in the place of an older one', [{ data: [record(1, 1, 2)] }, { data: [record(2, 1, 2)] }], 'done'],
  ['the ledger has only an older one', [{ data: [record(1, 1, 2)] }, { data: [record(1, 1, 2)] }], 'unknown'],
  ['the ledger that was refused before can have only an older one', [refused, { data: [record(1, 1, 2)] }], 'unknown'],
])('Alipay is not heard of any more, and %s', async (_, withdrawn, course) => {
  phone()
  const auth = (_: string, agreed: (answer: { result: string }) => void) => agreed({ result: 'success=true&user_id=2088' })
  Object.assign(window, { Alipay: { auth } })
  Object.assign(answers, { info: { data: { auth: 'x' } }, alipay: lost, withdrawn })
  expect((await withdraw('zfb', 5)).course).toBe(course)
})

test('who comes back from WeChat without an answer can begin anew', async () => {
  phone()
  vi.useFakeTimers()
  Object.assign(window, { Wechat: { auth: () => undefined } })
  const silent = withdraw('wx', 5)
  await vi.advanceTimersByTimeAsync(1000)
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.advanceTimersByTimeAsync(6000)
  vi.useRealTimers()
  expect([(await silent).fault, isWithdrawing.value]).toEqual(['已取消微信授权', false])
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

test.each([
  ['wx', '当前登录微信openId跟商户绑定微信不一致'],
  ['zfb', '当前登录支付宝跟商户绑定支付宝不一致'],
] as const)('what is bound to one account (%s) goes to nobody else on the phone', async (way, words) => {
  phone('ok')
  Object.assign(answers, { info: { data: { auth: 'x' } }, alipay: { data: '' }, transfer: done })
  const auth = (_: string, agreed: (answer: { result: string }) => void) => agreed({ result: 'user_id=2088' })
  Object.assign(window, { Alipay: { auth } })
  expect((await withdraw(way, 5, { ...ownPurse, bound: { wx: 'boss', zfb: 'boss' } })).fault).toBe(words)
  expect((await withdraw(way, 5, { ...ownPurse, bound: { wx: 'o', zfb: '2088' } })).course).toBe('done')
})

test('only the end of a withdrawal frees the next one', async () => {
  phone()
  answers.transfer = done
  const [first, second] = [withdraw('wx', 5), withdraw('wx', 5)]
  expect([(await first).fault, (await second).fault]).toEqual(['', '提现操作中......'])
  expect((await withdraw('wx', 5)).fault).toBe('')
})
