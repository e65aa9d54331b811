/*
 * Runs `useProductLoad` in a small mounted component, with canned server answers and a fake clock,
 * and checks three things: which questions went out, what the page state holds afterwards, and
 * whether `shown` or `leave` was called. A test fills the shared `answers` first, then calls
 * `open`, which carries the first load to its end. Tests that go on from there fill `answers`
 * again before the next step. Notices are collected in `notices` instead of being displayed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type App, createApp } from 'vue'
import type { GWCommanderCard } from '@/components/commanders/commander'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { askThrough } from '@/core/question'
import { wireExtra } from '@/core/query'
import { router } from '@/core/router'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { readEntry } from './entry'
import { useProductLoad } from './load'
import { useProductPage } from './page'
import { wanted } from './periods'

router.addRoute({ path: '/spxiangq', component: { template: '<i />' } })

type Row = Record<string, unknown>

/** What the server answers to one question after another; the last answer stays. */
let answers: Row[][]
/**
 * Reduces the requests to the names of their endpoints, in the order of asking; requests of other
 * kinds drop out. `QuerySpellPeriods` stands for a question that names a period, `QuerySpellfast`
 * for one that doesn't.
 */
const questions = () =>
  fakeServer.requests.flatMap(({ address }) => /QuerySpell(?:fast|Periods)|spell(?:onopen|cancelorred)/.exec(address)?.[0] ?? [])

/**
 * By default 2 of 10 places are taken, so the period is open; `full` has 10 of 10.
 */
const row = (fields: Row = {}): Row => ({ productId: 5, gid: 3, sid: 30, type: 12, totalNum: 10, cnt: 2, companyId: 7, ...fields })
const full = row({ cnt: 10 })
const buyer = { id: 1, userId: 5, headerImg: '' }
const commander = { userId: 9 } as GWCommanderCard

let view: App | undefined
const notices: string[] = []
// `push` gives the new length, which is at least 1, so every question put to the user is answered
// with yes.
beforeEach(async () => {
  vi.useFakeTimers()
  fakeServer.requests = []
  notices.length = 0
  askThrough(async message => Boolean(notices.push(message)))
  store.sidebar.curUserId = 0
  // An answer is used up only while another one follows it. Requests for anything but products,
  // the draw included, get an empty list.
  fakeServer.reply = address => ({
    body: { rspCode: 0, data: /QuerySpell(fast|Periods)/.test(address) ? (answers.length > 1 ? answers.shift() : answers[0]) : [] },
  })
})
afterEach(() => {
  view?.unmount()
  vi.useRealTimers()
})

/**
 * Ten seconds of fake time cover the longest search: three tries with two pauses of 2000 ms
 * between them. `userInfo` is set along with the user, so that the load needn't fetch it first.
 */
async function open(query: Record<string, string>, user = 0) {
  store.sidebar.curUserId = user
  store.sidebar.userInfo = user ? ({ id: user } as typeof store.sidebar.userInfo) : null
  await router.push({ path: '/spxiangq', query })
  const shown = vi.fn()
  const leave = vi.fn()
  const page = inSetup(useProductPage)
  let load!: ReturnType<typeof useProductLoad>
  const setup = () => {
    load = useProductLoad(page, { submitCacheOrder: async () => false, shown, leave })
    return () => null
  }
  view = createApp({ setup })
  view.mount(document.createElement('div'))
  load.onload()
  await vi.advanceTimersByTimeAsync(10_000)
  return { page, load, shown, leave }
}

// In the second case the named period 30 has 10 of 10 buyers, so `curSid` becomes 0 and the next
// try asks without a period and gets 31. The case of a commander goes the same way and loses `lp`
// and `mbid` too, unless `gwhs` is set. A `totalNum` of 0 never counts as full, not even with
// `cnt` 0.
test.each<[string, Record<string, string>, Row[][], string[], Partial<ReturnType<typeof useProductPage>>]>([
  ['an open period', { gid: '3', sid: '30' }, [[row()]], ['QuerySpellPeriods'], { curSid: 30 }],
  [
    'the period that follows a full one',
    { gid: '3', sid: '30' },
    [[full], [row({ sid: 31 })]],
    ['QuerySpellPeriods', 'QuerySpellfast'],
    { curSid: 31 },
  ],
  [
    'the open period in place of a full case of a commander',
    { gid: '3', sid: '30', lp: '2', mbid: '9' },
    [[full], [row({ sid: 31 })]],
    ['QuerySpellPeriods', 'QuerySpellfast'],
    { loginType: 0, curSid: 31, curMbId: 0 },
  ],
  ['at once what has no draw', { gid: '3', sid: '30' }, [[row({ totalNum: 0, cnt: 0 })]], ['QuerySpellPeriods'], { curSid: 30 }],
  ['his own full case to a commander', { gid: '3', sid: '30', lp: '2', gwhs: '1' }, [[full]], ['QuerySpellPeriods'], { curSid: 30 }],
  ['what comes at the third try', { gid: '3' }, [[], [], [row()]], Array(3).fill('QuerySpellfast'), { curSid: 30 }],
])('shows %s', async (_, query, given, asked, expected) => {
  answers = given
  const { page, shown } = await open(query)
  expect(questions()).toEqual(asked)
  expect(shown).toHaveBeenCalledOnce()
  expect(page).toMatchObject(expected)
})

// The single empty answer stays, so all three tries get it before the page gives up. A withdrawn
// product ends the search at the first answer, and a link without a usable `gid` or `pid` ends it
// before any question.
test.each<[string, Record<string, string>, Row[][], number, string]>([
  ['nothing was found', { gid: '3' }, [[]], 3, '获取信息为空！'],
  ['it was withdrawn', { gid: '3' }, [[row({ gstatus: 1 })]], 1, '对不起，该抽奖已下架！'],
  ['the link names no product', { gid: 'x', pid: '' }, [[row()]], 0, '对不起，没有找到该商品！'],
])('leaves when %s', async (_, query, given, tries, notice) => {
  answers = given
  const { shown, leave } = await open(query)
  expect(questions()).toHaveLength(tries)
  expect([notices, shown.mock.calls.length, leave.mock.calls.length]).toEqual([[notice], 0, 1])
})

// The links name no period, so the full one is shown rather than skipped, and the notice can come.
// In the second case `lsuid` 9 wins over `suid` 0. In the third the sharer and the user are both
// 8, which makes him no friend.
test.each([
  ['a guest', { suid: '9' }, 0, 1],
  ['a guest who came by the home page', { lsuid: '9', suid: '0' }, 0, 1],
  ['who opens his own link', { suid: '8' }, 8, 0],
])('%s hears that the period of his friend is full: %s', async (_, from, user, count) => {
  answers = [[full]]
  // Without this the draw would count as open for the user who is logged in. The store outlives
  // the test, and the draw test further down needs the value true again.
  store.sidebar.isOpenGWPrize = false
  kept.locationDialog.write('answered')
  await open({ gid: '3', ...from }, user)
  store.sidebar.isOpenGWPrize = true
  expect(notices).toEqual(Array(count).fill('本期已拼满，您是否需要跳转首页？'))
})

// The first new answer goes to the question whether the case is still open, the second to the
// search for the next period. With 9 of 10 buyers the second is never asked for. With 10, or with
// no row at all, period 31 takes over.
test.each<[string, Row[], Partial<ReturnType<typeof useProductPage>>]>([
  ['as long as it is open', [{ cnt: 9 }], { curSid: 30, curMbId: 9, orderItemList: [buyer], gwCommanderInfo: commander }],
  ['until it is full', [{ cnt: 10 }], { curSid: 31, curMbId: 0, orderItemList: [], gwCommanderInfo: null }],
  ['until it was cancelled', [], { curSid: 31, curMbId: 0 }],
])('who was refused in the case of a commander stays in it %s', async (_, [now], expected) => {
  const ownCase = row({ mbfg: 1, mbId: 9 })
  answers = [[ownCase]]
  const { page, load } = await open({ gid: '3', sid: '30', lp: '2', mbid: '9' })
  // Filled by hand, so that the test can tell whether the buyers and the commander of the old
  // period are kept or cleared.
  Object.assign(page, { orderItemList: [buyer], gwCommanderInfo: commander })
  answers = [now ? [{ ...ownCase, ...now }] : [], [row({ sid: 31 })]]
  await load.goToNextPeriod()
  expect(page).toMatchObject(expected)
})

// A guest gets the full period after one question. For user 8 the draw is requested, which takes
// two calls, and the product is read again. That answer is the same full row, so only the memory
// of having asked ends the loop.
test('a due draw is asked for once, by users only', async () => {
  answers = [[full]]
  await open({ gid: '3' })
  expect(questions()).toEqual(['QuerySpellfast'])
  // The next `open` overwrites `view`, and `afterEach` unmounts just the last one.
  view?.unmount()

  fakeServer.requests = []
  const { shown } = await open({ gid: '3' }, 8)
  expect(questions()).toEqual(['QuerySpellfast', 'spellonopen', 'spellcancelorred', 'QuerySpellfast'])
  expect(shown).toHaveBeenCalledOnce()
})

// Opening product 4 stores the entry of product 3 and starts from a blank one, hence `loginType`
// 0. Going back restores `lp` 2 and commander 9 from the stored entry. `shown` is called for 3,
// for 4 and for 3 again. Going back stores nothing, so a second attempt finds the list empty.
test('another product takes its place, and the way back leads to the first', async () => {
  const ownCase = row({ mbId: 9 })
  answers = [[ownCase]]
  const { page, load, shown } = await open({ gid: '3', lp: '2', mbid: '9', sid: '30' })
  answers = [[row({ gid: 4, sid: 40 })]]
  load.reGetGWProductInfo(4, 0)
  await vi.advanceTimersByTimeAsync(100)
  expect(page).toMatchObject({ curGId: 4, loginType: 0 })
  expect(router.currentRoute.value.query.gid).toBe('4')

  answers = [[ownCase]]
  expect(load.backToProduct()).toBe(true)
  await vi.advanceTimersByTimeAsync(100)
  expect(page).toMatchObject({ curGId: 3, loginType: 2, curMbId: 9 })
  expect(shown).toHaveBeenCalledTimes(3)
  expect(load.backToProduct()).toBe(false)
})

test('a late answer for a product that was left changes nothing', async () => {
  answers = [[row()]]
  const { page, load } = await open({ gid: '3' })
  const answerNow = fakeServer.reply
  let answerLate = () => {}
  // Holds the request for product 4 open. `answerNow` runs only when the promise is released, so
  // the late answer carries whatever `answers` holds at that moment.
  fakeServer.reply = address => new Promise(resolve => (answerLate = () => resolve(answerNow(address, {} as never) as never)))
  load.reGetGWProductInfo(4, 0)
  await vi.advanceTimersByTimeAsync(10)
  // Keeps the release of this very request, whatever happens to `answerLate` later.
  const first = answerLate
  fakeServer.reply = answerNow
  answers = [[row({ gid: 6 })]]
  load.reGetGWProductInfo(6, 0)
  await vi.advanceTimersByTimeAsync(10)
  // Product 6 is on the page by now. The late row has `gid` 4, so the page would show 4 if the
  // answer were still taken.
  answers = [[row({ gid: 4 })]]
  first()
  await vi.advanceTimersByTimeAsync(10)
  expect(page.proDataInfo?.gid).toBe(6)
})

// Pins the exact text of the query, with its order. A period alone sends no `mbfg`, `lp` 2 adds
// `mbfg=1` with the commander, and `lp` 3 sends `mbfg=0`. A `tp` of 0 is sent as a real type,
// because a missing one is read as -1.
test.each([
  ['a group buy', { gid: '3' }, '&gid=3&gstatus=0&mbfg=0'],
  ['a period', { gid: '3', sid: '30' }, '&gid=3&sid=30'],
  ['a case', { gid: '3', sid: '30', lp: '2', mbid: '9' }, '&gid=3&sid=30&mbfg=1&mbId=9'],
  ['a product of a shop', { pid: '5', tp: '0', num: '10', cmid: '7', isast: '1' }, '&pid=5&type=0&num=10&companyId=7&gstatus=0,1&mbfg=0'],
  ['a plain visit to a period', { gid: '3', sid: '30', lp: '3' }, '&gid=3&sid=30&mbfg=0'],
])('asks for %s', (_, query, text) =>
  expect(decodeURIComponent(wireExtra(wanted({ ...readEntry(query), curUserId: 0 })))).toBe(`${text}&lottery=0,1&business=0,1,2`),
)
