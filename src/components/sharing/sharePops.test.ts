/*
 * Mounts the share pops with the toast, the app link and the WeChat menu mocked and a fake server
 * behind them. A test opens a pop through showComponentPop, presses buttons by their words, then
 * checks what the caller heard, what was toasted and whether the pop is still open. The caller
 * listens in one of two ways: as an event prop given to mount, or as a method on the object that
 * is passed to showComponentPop. Both are the same mock, heard, so it has to be cleared before
 * each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { followAppLink } from '@/platform/appLink'
import AuthorizReturnPop from '@/components/login/AuthorizReturnPop.vue'
import CommonVFlowPop from './CommonVFlowPop.vue'
import ShareModal from './ShareModal.vue'
import SharePicturePop from './SharePicturePop.vue'
import ShareWXH5Pop from './ShareWXH5Pop.vue'
import { offerToWechat } from './wechatMenu'

// Vitest lifts these mocks above the imports, so the pops already get the mocked modules when they
// load.
vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
vi.mock('@/platform/appLink', () => ({ followAppLink: vi.fn(), isAppMissing: async () => false }))
vi.mock('./wechatMenu', () => ({ offerToWechat: vi.fn() }))
const heard = vi.fn()
/**
 * Does nothing until mount replaces it, so the cleanup also works when a test fails before it has
 * mounted something.
 */
let unmount = () => {}
beforeEach(() => {
  vi.clearAllMocks()
  // Emptied so that requests[0] is the first request of the running test.
  fakeServer.requests = []
})
afterEach(() => {
  // The app goes first, while its nodes are still in place. Then the body is emptied, or buttonOf
  // could find a button of an earlier test.
  unmount()
  document.body.replaceChildren()
  vi.unstubAllGlobals()
})

function mount<Instance>(component: new () => Instance, props: Record<string, unknown> = {}) {
  const app = createApp(component, props)
  unmount = () => app.unmount()
  // This div is never attached to the document, so the tests only see what a pop renders outside
  // its own root, into the page.
  return app.mount(document.createElement('div')) as Instance
}
/**
 * The whole label must match, apart from spaces around it. The first such button is taken, and
 * undefined is the result if there is none.
 */
const buttonOf = (label: string) => [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === label)
async function press(label: string) {
  // A pop may render its buttons later, so this retries until the button is there and fails if it
  // never comes.
  await vi.waitFor(() => expect(buttonOf(label)).toBeTruthy())
  buttonOf(label)!.click()
  // A timer runs after the promises that are already settled, so handlers that await mocked
  // answers have gone on before the test looks at the result.
  await new Promise(done => setTimeout(done))
}

test('the hint keeps its words when it is given none', async () => {
  const pop = mount(ShareWXH5Pop)
  pop.showComponentPop(null, true, false, '点击右上角(...)分享到朋友圈')
  // The text here is blank, so the words of the call before must stay.
  pop.showComponentPop({ closeShareWXH5Pop: heard }, true, true, ' ')
  await nextTick()
  expect(document.body.textContent).toContain('点击右上角(...)分享到朋友圈')
  await press('复制链接')
  expect(heard.mock.calls).toEqual([[1]])
})

test('the way that a product is shared comes back with its sell mode', async () => {
  const pop = mount(CommonVFlowPop, { onToClosePop: heard })
  pop.showComponentPop(null, 2)
  await press('转发至快手')
  // Opened a second time with another sell mode and closed without a choice: the answer must be -1
  // with mode 3, not the 2 of the first time.
  pop.showComponentPop(null, 3)
  pop.closeComponentPop()
  expect(heard.mock.calls.flat()).toMatchObject([
    { tag: 1, sellMode: 2, selData: { id: 2 } },
    { tag: -1, sellMode: 3 },
  ])
})

test.each([
  { link: ' ', photos: '' },
  { link: null, photos: null },
])('Moments get what the shop has set, else the platform: %o', async unset => {
  const { DataUrl, defaultImg, officialWebSite } = store.sidebar
  // The spaces around the title must be gone in the result, while the blank or null link and
  // photos must give way to the platform's own.
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { title: ' 老火锅 ', subtitle: '来吃', ...unset } } })
  mount(AuthorizReturnPop).showComponentPop({ dowithFinishAuthorizReturn: heard }, 45, 7, false, 3)
  await press('转发朋友圈')
  const moments = { title: '老火锅', desc: '来吃', linkurl: officialWebSite, img: DataUrl + defaultImg }
  // The 7 is the third argument of showComponentPop handed back. The 3 at its end is not heard
  // here but goes to the server as way.
  expect(heard.mock.calls).toEqual([[1, -1, 7, moments]])
  expect(fakeServer.requests[0].address).toContain('&way=3')
})

test('a user can choose again when the settings of Moments fail, and closes the pop without an answer', async () => {
  // The server's message is blank, so the pop has to toast its own words.
  fakeServer.reply = () => ({ body: { rspCode: -1, rspMsg: ' ' } })
  const pop = mount(AuthorizReturnPop)
  pop.showComponentPop({ dowithFinishAuthorizReturn: heard }, 45, 7, true, 3)
  await press('转发朋友圈')
  expect(toast).toHaveBeenCalledWith('获取朋友圈设置信息失败！')
  expect(pop.isShowAll).toBe(true)

  fakeServer.reply = () => ({ body: { rspCode: 0, data: {} } })
  // Clicked directly, since press would wait until the answer was handled. Here the pop closes
  // while the request is still under way, and the late answer must not reach the caller.
  buttonOf('转发朋友圈')!.click()
  pop.closeComponentPop()
  await new Promise(done => setTimeout(done))
  expect(heard).not.toHaveBeenCalled()
})

/**
 * Without a scheme the service still answers with code 0, but its redirect_url is null.
 */
const leadsTo = (scheme?: string) => ({ code: 0, data: { redirect_url: scheme ? { scheme } : null } })
// Each row gives the video's id, the service's answer, what became of the app link, the toast and
// whether the share counts. The const assertion keeps 'done' and 'absent' as literal types, which
// the mocked followAppLink needs.
test.each([
  ['whose app opens', 'v1', leadsTo('snssdk1128://share'), 'done', '', true],
  ['whose app is not there', 'v1', leadsTo('snssdk1128://share'), 'absent', '请先安装抖音', false],
  ['that the service does not know', 'v1', leadsTo(), 'done', '打开失败，请稍后再试', false],
  ['of no video', '', leadsTo('snssdk1128://share'), 'done', '分享链接信息缺失! 请联系客服', false],
] as const)('publishing on a platform %s', async (_, uuid, body, outcome, said, isShared) => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(followAppLink).mockResolvedValue(outcome)
  fakeServer.reply = () => ({ body })
  const pop = mount(ShareModal, { onOnSelItem: heard })
  pop.showComponentPop(uuid)
  await press('抖音')
  // With no toast at all the joined text is empty, which is what the first row expects.
  expect(vi.mocked(toast).mock.calls.flat().join()).toBe(said)
  // Only a share that succeeded is heard, once, and closes the pop. After a failure it stays open
  // for another try.
  expect(heard).toHaveBeenCalledTimes(Number(isShared))
  expect(pop.isShowAll).toBe(!isShared)
  // The service belongs to somebody else: it must get no token of ours.
  for (const { headers } of fakeServer.requests) expect(Object.keys(headers)).toEqual(['Content-Type'])
})

test("in WeChat's browser the user says himself that he has shared", async () => {
  // WeChat's browser is known by this word in its user agent. The property is read-only, so its
  // getter is spied on.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('MicroMessenger')
  mount(ShareModal, { onOnSelItem: heard }).showComponentPop('v1')
  await press('快手')
  // Choosing the platform is not enough here: the caller hears of it only after the user confirms.
  expect(heard).not.toHaveBeenCalled()
  await press('已经分享马上支付')
  expect(heard.mock.lastCall?.[0]).toMatchObject({ platform: 'kuaishou' })
})

test("in WeChat's browser a picture is passed on by its menu, and its link leads to what it shows", async () => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('MicroMessenger')
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  const win = 'https://shop.example/win.png'
  // The picture is its own link here, so the same address must turn up in the menu's card and on
  // the clipboard.
  mount(SharePicturePop).showComponentPop(win, '我的抽奖晒一晒', win)
  await press('微信')
  await press('复制链接')
  expect(vi.mocked(offerToWechat).mock.lastCall?.[0]).toMatchObject({ linkurl: win, img: win })
  expect(writeText.mock.calls).toEqual([[win]])
})

test('where there is no picture the link goes alone', async () => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('MicroMessenger')
  // The first argument, the picture, is empty. Downloading must fail with a toast, yet sharing
  // still works with the link and takes goods.png as the image of the card.
  mount(SharePicturePop).showComponentPop('', '我的抽奖晒一晒', 'https://shop.example/draw', 'goods.png')
  await press('下载')
  expect(vi.mocked(toast).mock.lastCall).toEqual(['无效图片！'])
  await press('朋友圈')
  expect(vi.mocked(offerToWechat).mock.lastCall?.[0]).toMatchObject({ linkurl: 'https://shop.example/draw', img: 'goods.png' })
})
