import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { askThrough } from '@/core/question'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { shareKuaiShou } from './kuaiShouShare'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
vi.mock('@/settings', async original => {
  const { settings } = await original<typeof import('@/settings')>()
  return { settings: { ...settings, ksAuthorizeUrl: 'https://open.kuaishou.example/oauth2/authorize' } }
})

type Listener = (event: { url: string }) => void
/** The phone app's own browser window, in which Kuaishou leads to the addresses that `answer` makes of the state. */
function phoneWith(answer: (state: string) => string[]) {
  const states: string[] = []
  const open = (address: string) => {
    const state = new URL(address).searchParams.get('state')!
    states.push(state)
    const heard: Record<string, Listener> = {}
    setTimeout(() => {
      for (const url of [address, ...answer(state)]) heard.loadstart({ url })
      heard.exit({ url: '' })
    })
    return { addEventListener: (event: string, listener: Listener) => (heard[event] = listener), close: () => {} }
  }
  Object.assign(window, { cordova: { InAppBrowser: { open } } })
  return states
}
const back = (query: string) => [`https://shop.example/#/authorizeReturn?${query}`]

beforeEach(() => {
  vi.clearAllMocks()
  askThrough(async () => true)
  store.sidebar.hand = 'app'
  store.sidebar.curUserId = 45
  fakeServer.requests = []
  fakeServer.reply = () => ({ body: { code: 0 } })
})

test.each([
  ['is published', (state: string) => back(`code=c1&state=${encodeURIComponent(state)}`), true, 1],
  ['is refused', (state: string) => back(`error_msg=no&state=${encodeURIComponent(state)}`), false, 0],
  ["comes back with somebody else's state", () => back('code=c1&state=1%7C46%7C7%7Capp%7Cx'), false, 0],
  ['is given up', () => [], false, 0],
])('a video for Kuaishou that %s', async (_, answer, isShared, published) => {
  phoneWith(answer)
  expect(await shareKuaiShou(7, {})).toBe(isShared)
  expect(fakeServer.requests).toHaveLength(published)
})

test('nobody can guess the state that has to come back', async () => {
  const states = phoneWith(() => [])
  await shareKuaiShou(7, {})
  await shareKuaiShou(7, {})
  expect(states[0]).toMatch(/^1\|45\|7\|app\|[\da-f]{32}$/)
  expect(states[1]).not.toBe(states[0])
})

test('a phone without such a window says so', async () => {
  Object.assign(window, { cordova: undefined })
  expect(await shareKuaiShou(7, {})).toBe(false)
  expect(toast).toHaveBeenCalledWith('打开快手授权窗失败！')
})
