import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type App, createApp } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { waitFor } from '@/testing/waitFor'
import { closeTopPop } from '@/components/pops/pop'
import { askThrough } from '@/core/question'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { settings } from '@/settings'
import { type GWProductInfo, useProductPage } from './page'
import { useSharing } from './sharing'

// Vitest lifts this above the imports, so the sharing code gets the same spy that said() reads.
vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
/** Only the inner deployment asks for a share before a purchase. */
Object.assign(settings, { normalDomain: 'public.example', dyAuthorizeUrl: 'https://douyin.example/connect' })

/**
 * Type 3 makes isAuthorised ask for a share, and tiktok_index 1 makes isShareDue true and lets the
 * shop's video be looked up. Tests that need other goods spread this object and override single
 * fields.
 */
const product = {
  gid: 12,
  sid: 35,
  companyId: 7,
  type: 3,
  spellGroupPrice: 9.9,
  tiktok_index: 1,
  photos: ['https://a.b/1.jpg'],
} as GWProductInfo

type Outcome = 'done' | 'cancelled' | 'failed' | 'absent'
const share = vi.fn()
/** WeChat's SDK of the phone app, told how a share ends. */
function tellWechat(outcome: Outcome) {
  // Calls back at once. Clearing the mocks empties only the recorded calls, so a test that depends
  // on the outcome has to call tellWechat itself.
  share.mockImplementation((_message: object, done: () => void, failed: (reason: string) => void) =>
    outcome === 'done' ? done() : failed(outcome === 'cancelled' ? '用户点击取消并返回' : '未安装微信'),
  )
  Object.assign(window, { Wechat: outcome === 'absent' ? undefined : { share } })
}
const browserShare = vi.fn()
const copied = vi.fn(async () => undefined)
/**
 * Stands for a user who agrees to every question. A test that needs a refusal queues one `false`
 * before it.
 */
const notice = vi.fn(async () => true)

/** What the server says to each operation. The others get an empty success. */
let replies: Record<string, unknown>
let view: App
let page: ReturnType<typeof useProductPage>
let sharing: ReturnType<typeof useSharing>
beforeEach(() => {
  vi.clearAllMocks()
  askThrough(notice)
  kept.authorisedShare.remove()
  Object.assign(store.sidebar, { popDataList: null, isOpenPullNew: true })
  replies = {}
  fakeServer.requests = []
  // `replies` is looked up at each request, so a test can change an answer while the code is still
  // asking. The first name that occurs in the address wins.
  fakeServer.reply = address => ({
    body: Object.entries(replies).find(([name]) => address.includes(name))?.[1] ?? { rspCode: 0, data: [] },
  })
  Object.defineProperty(navigator, 'share', { configurable: true, value: undefined })
  Object.defineProperty(navigator, 'clipboard', { configurable: true, value: { writeText: copied } })
  page = Object.assign(inSetup(useProductPage), { proDataInfo: product, curUserId: 45 })
  // Pops serves as the render function, which puts the pops into the document where press() finds
  // their buttons.
  const setup = () => {
    sharing = useSharing(page)
    return sharing.Pops
  }
  view = createApp({ setup })
  view.mount(document.body.appendChild(document.createElement('div')))
})
// The Douyin tests may end on fake timers, on which the waiting in the next test would not advance
// by itself.
afterEach(() => {
  view.unmount()
  document.body.replaceChildren()
  vi.useRealTimers()
})

/**
 * The expectation throws until the button is there, so a pop may take its time to load and the
 * click still happens once.
 */
const press = (label: string) =>
  waitFor(() => {
    const button = [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === label)
    expect(button, label).toBeTruthy()
    button!.click()
  })
const said = () => vi.mocked(toast).mock.calls.flat()

test.each<[string, Outcome, string[]]>([
  ['is done', 'done', []],
  ['is cancelled', 'cancelled', []],
  ['fails', 'failed', ['APP分享失败: 未安装微信']],
  ['can only be copied', 'absent', ['复制成功']],
])('an invitation that %s', async (_, outcome, toasts) => {
  tellWechat(outcome)
  await sharing.sharePageUrl()
  expect(said()).toEqual(toasts)
  // The copied link carries the gid of the product and the curUserId of the page. In the other
  // cases the SDK got the message, even if the share then failed.
  if (outcome === 'absent') expect(copied).toHaveBeenCalledWith(expect.stringContaining('gid=12&suid=45'))
  else expect(share.mock.lastCall?.[0]).toMatchObject({ scene: 0, message: { thumb: 'https://a.b/1.jpg' } })
})

// Browsers reject with AbortError when the user dismisses the sheet. That is his decision, so the
// clipboard must not step in as it does where sharing is absent.
test('who closes the sheet of his browser has nothing copied', async () => {
  tellWechat('absent')
  Object.defineProperty(navigator, 'share', { configurable: true, value: browserShare })
  browserShare.mockRejectedValue(new DOMException('', 'AbortError'))
  await sharing.sharePageUrl()
  expect(browserShare.mock.lastCall?.[0].url).toContain('gid=12')
  expect(copied).not.toHaveBeenCalled()
})

// With isOpenPullNew off, noticeType passes on only 23 and turns any other type into 0. The notice
// of type 12 is therefore left out and the share goes ahead, while the one of type 23 stands
// before it and no share is counted.
test.each([
  ['goods that are sent are passed on without their notice', 0, 12, false],
  ['what is fetched in the shop keeps its own', 1, 23, true],
])('while the platform wins no new users, %s', async (_, write_off_type, type, isShown) => {
  tellWechat('done')
  store.sidebar.isOpenPullNew = false
  page.proDataInfo = { ...product, write_off_type }
  replies.QuerySpellPopup = { rspCode: 0, data: [{ id: 1, type, content: '每人只能中奖一次' }] }
  await sharing.sharePageUrl()
  expect(share).toHaveBeenCalledTimes(Number(!isShown))
})

test('what the platform has to say comes before the invitation', async () => {
  tellWechat('done')
  replies.QuerySpellPopup = { rspCode: 0, data: [{ id: 1, type: 12, content: '每人只能中奖一次' }] }
  await sharing.sharePageUrl()
  await waitFor(() => expect(document.body.textContent).toContain('每人只能中奖一次'))
  expect(share).not.toHaveBeenCalled()
  await press('继续分享')
  await waitFor(() => expect(share).toHaveBeenCalledOnce())
})

test.each<[string, Outcome, boolean, string[]]>([
  ['is done', 'done', true, []],
  ['is cancelled', 'cancelled', false, []],
  ['fails', 'failed', false, ['对不起，朋友圈转发失败！']],
])('a purchase whose share to Moments %s', async (_, outcome, goesOn, notices) => {
  tellWechat(outcome)
  replies.getPYQData = { rspCode: 0, data: { title: '店', link: 'https://shop.example/', photos: '' } }
  // Not awaited yet, since the answer comes only after a button in the question is pressed.
  const answer = sharing.isAuthorised()
  await press('转发朋友圈')
  expect(await answer).toBe(goesOn)
  expect(share.mock.lastCall?.[0]).toMatchObject({ scene: 1, message: { media: { webpageUrl: 'https://shop.example/' } } })
  expect(notice.mock.calls.map(([text]: string[]) => text)).toEqual(notices)
  // It is asked once on each phone.
  expect(Boolean(kept.authorisedShare.read())).toBe(goesOn)
  // Nobody presses a button this time: the kept mark has to answer before any question opens.
  if (goesOn) expect(await sharing.isAuthorised()).toBe(true)
})

test('a browser only shows the way to Moments', async () => {
  tellWechat('absent')
  replies.getPYQData = { rspCode: 0, data: null }
  const shown = sharing.isAuthorised()
  await press('转发朋友圈')
  // Showing the way proves no share, so the purchase doesn't go on.
  expect(await shown).toBe(false)
  await waitFor(() => expect(document.body.textContent).toContain('点击右上角(...)分享到朋友圈'))
})

test('who closes the question does not buy', async () => {
  const closed = sharing.isAuthorised()
  await waitFor(() => expect(document.body.textContent).toContain('授权提示'))
  document.querySelector<HTMLElement>('[aria-label="关闭"]')!.click()
  expect(await closed).toBe(false)
})

test.each<[string, unknown, number]>([
  ['the server knows', { rspCode: 0, data: { shareUserId: '8' } }, 8],
  ['the link named, when the server fails', { rspCode: 1 }, 3],
])('the buyer was sent by whom %s', async (_, reply, sharer) => {
  replies.getShareLog = reply
  page.curShareUserId = 3
  // Both calls get the same promise, hence the single request below.
  await Promise.all([sharing.knowSharer(), sharing.knowSharer()])
  expect(page.curShareUserId).toBe(sharer)
  expect(fakeServer.requests).toHaveLength(1)
})

test('who logs in while he buys was sent by whom the link named, whoever had sent him before', async () => {
  replies.getShareLog = { rspCode: 0, data: { shareUserId: '8' } }
  page.curShareUserId = 3
  // While a sharer is noted, askSharer returns before it asks, so the 8 is never fetched. The note
  // is removed before the expectation, so that a failing test doesn't leave it to the next.
  kept.shareSaveUserId.write('3')
  await sharing.knowSharer()
  kept.shareSaveUserId.remove()
  expect(page.curShareUserId).toBe(3)
})

const checks = () => fakeServer.requests.filter(({ address }) => address.includes('ckShareStatus')).length
const douyin = { close: vi.fn() }
/**
 * The question is awaited on real time, and the clock is faked just before the press, so that the
 * checks run on it. Stopping at 9.5 seconds falls between two checks: one at once and nine more, a
 * second apart, make 10.
 */
async function shareToDouyin() {
  const opened = vi.spyOn(window, 'open').mockReturnValue(douyin as unknown as Window)
  const answer = sharing.isAuthorised()
  await waitFor(() => expect(document.body.textContent).toContain('转发抖音'))
  vi.useFakeTimers()
  await press('转发抖音')
  await vi.advanceTimersByTimeAsync(9_500)
  return { answer, address: new URL(opened.mock.lastCall![0] as string) }
}

test('the purchase goes on as soon as the server has seen the share to Douyin', async () => {
  const { answer, address } = await shareToDouyin()
  expect(address.searchParams.get('redirect_uri')).toMatch(/getCode&companyId=7&page=spxiangq&way=0&&domain=0&lp=4&uid=45&/)
  expect(checks()).toBe(10)
  // The empty list of the default reply counted as not shared. The eleventh check finds an entry,
  // which ends the wait and closes the window.
  replies.ckShareStatus = { rspCode: 0, data: { resultMap: [{}] } }
  await vi.advanceTimersByTimeAsync(1000)
  expect(await answer).toBe(true)
  expect([checks(), douyin.close.mock.calls.length]).toEqual([11, 1])
})

test('the wait for Douyin ends after a minute, or when the page is left', async () => {
  const { answer } = await shareToDouyin()
  await vi.advanceTimersByTimeAsync(90_000)
  expect(await answer).toBe(false)
  // 61 checks are the first one and 60 more, though 90 seconds have passed.
  expect([checks(), notice.mock.lastCall]).toEqual([61, ['对不起，抖音转发失败！', '提示', expect.anything()]])
  vi.useRealTimers()

  fakeServer.requests = []
  await shareToDouyin()
  // Ends the visit to this product. The checks stay at 10, and the one notice counted is still
  // that of the first half.
  page.visit.goOn()
  await vi.advanceTimersByTimeAsync(90_000)
  expect([checks(), notice.mock.calls.length]).toEqual([10, 1])
})

// The areas are split and trimmed before they are compared: "2, 1" contains the area 1, while "12"
// is another area although it contains the digit.
test.each([
  ['2, 1', true],
  ['12', false],
])('a shop that wants its video shared in the areas %s holds the purchase: %s', async (displayAreas, isHeld) => {
  replies.miniPush = { code: 0, data: { displayAreas, forwardUrl: 'https://video.example/#/page?a=1&uuid=v9' } }
  sharing.prepare(product)
  await waitFor(() => expect(fakeServer.requests.some(({ address }) => address.includes('miniPush'))).toBe(true))
  // Gives the reply a turn to be read. Before that nothing is wanted yet, and mayBuy would let
  // everybody through.
  await new Promise(done => setTimeout(done))
  expect(await sharing.mayBuy()).toBe(!isHeld)
  expect(notice).toHaveBeenCalledTimes(Number(isHeld))
  if (isHeld) await waitFor(() => expect(document.body.textContent).toContain('一键分享'))
})

test.each<[string, Partial<GWProductInfo>, object, boolean]>([
  ['at a special price', { type: 8, tiktok_index: 0 }, {}, true],
  ['marked for it', { type: 12 }, {}, true],
  ['like any other', { type: 12, tiktok_index: 0 }, {}, false],
  ['at a special price, while nobody has to share', { type: 9 }, { isOpenEspGWAuReturn: false }, false],
])('a product %s is shared before it is paid: %o', (_, sold, settings, isDue) => {
  page.proDataInfo = { ...product, ...sold }
  Object.assign(store.sidebar, settings)
  expect(sharing.isShareDue()).toBe(isDue)
  // Restores what the last row switched off, for the later tests too, so that there hasShared
  // alone makes the share not due.
  store.sidebar.isOpenEspGWAuReturn = true
  page.hasShared = true
  expect(sharing.isShareDue()).toBe(false)
})

test('the buyer of a special offer tries one way after the other, until he has shared it or closes the question', async () => {
  tellWechat('absent')
  replies.queryByCompanyId = { code: 0, data: { url: '' } }
  // The first time he is asked whether he has shared, he says no, so the channels stay open for a
  // second try. The second answer is the usual yes.
  notice.mockResolvedValueOnce(false)
  const shared = sharing.shareOrder({ payno: 'p1', ispc: 0 })
  await press('转发至抖音')
  await waitFor(() => expect(said()).toEqual(['门店还未上传相关视频，暂时不能分享!']))
  for (const times of [1, 2]) {
    await press('转发至朋友圈')
    // It is shown how, and asked once he has read it.
    await waitFor(() => expect(closeTopPop()).toBe(true))
    await waitFor(() => expect(notice).toHaveBeenCalledTimes(times))
    // Lets his answer be handled before the next button is pressed.
    await new Promise(done => setTimeout(done))
  }
  expect(await shared).toBe(true)

  const closed = sharing.shareOrder({ payno: 'p1', ispc: 0 })
  await waitFor(() => expect(closeTopPop()).toBe(true))
  expect(await closed).toBe(false)
})
