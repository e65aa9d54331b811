import { type Component, createApp, h, nextTick, reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import PullRefreshList from './PullRefreshList.vue'

interface Request {
  page: number
  params: object
  /** Resolves once the list has taken the answer. */
  done(error: unknown, rows?: string[], meta?: object): Promise<unknown>
}
interface List {
  refresh(): Promise<void>
  retryLoad(): void
  triggerLoad(): void
  getViewList(): string[]
  getState(): { finished: boolean; loading: boolean; refreshing: boolean }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function open() {
  const page = document.body.appendChild(document.createElement('div'))
  const filter = reactive({ type: 0 })
  const asked: Request[] = []
  let list!: List
  const fetch = (request: Request) => {
    const done: Request['done'] = (...answer) => (void request.done(...answer), vi.advanceTimersByTimeAsync(0))
    asked.push({ ...request, done })
  }
  const own = (exposed: unknown) => void (list = exposed as List)
  const row = ({ item }: { item: string }) => item
  createApp({
    render: () => h(PullRefreshList as Component, { pageSize: 2, filterParams: filter, onFetch: fetch, ref: own }, { default: row }),
  }).mount(page)
  return { page, filter, asked, list }
}
const more = (list: List) => {
  list.triggerLoad()
  return vi.advanceTimersByTimeAsync(200)
}
const refresh = (list: List) => {
  void list.refresh()
  return vi.advanceTimersByTimeAsync(300)
}

test.each([
  ['a full page', ['a', 'b'], undefined, false],
  ['a short page', ['a'], undefined, true],
  ['a short page of a list that has more', ['a'], { hasMore: true }, true],
  ['a full page, and no more', ['a', 'b'], { hasMore: false }, true],
  ['all there are', ['a', 'b'], { total: 2 }, true],
  ['a short page, not yet all there are', ['a'], { total: 25 }, false],
])('is it finished after %s?', async (_, rows, meta, finished) => {
  const { asked, list } = open()
  await asked[0].done(null, rows, meta)
  expect(list.getState().finished).toBe(finished)
})

test('after a refresh the server alone says whether there is more', async () => {
  const { asked, list } = open()
  await asked[0].done(null, ['a', 'b'])
  await refresh(list)
  await asked[1].done(null, ['c'], { hasMore: true })
  expect(list.getState()).toMatchObject({ finished: false, refreshing: false })
  await more(list)
  expect(asked[2].page).toBe(2)
})

test('a failed page keeps the rows, says why and is asked for again', async () => {
  const { page, asked, list } = open()
  await asked[0].done(null, ['a', 'b'])
  await more(list)
  await asked[1].done(new Error('网络错误'))
  expect(page.textContent).toMatch(/ab网络错误点击重试/)
  page.querySelector<HTMLElement>('.foot button')!.click()
  await vi.advanceTimersByTimeAsync(200)
  await asked[2].done(null, ['c'])
  expect(list.getViewList()).toEqual(['a', 'b', 'c'])
})

test('a refresh that failed and is tried again shows no row twice', async () => {
  const { asked, list } = open()
  await asked[0].done(null, ['a', 'b'])
  await refresh(list)
  await asked[1].done(new Error())
  list.retryLoad()
  await asked[2].done(null, ['a', 'b'])
  expect(list.getViewList()).toEqual(['a', 'b'])
})

test('filters changed in a row load once, and an answer to the former filter is dropped', async () => {
  const { filter, asked, list } = open()
  for (filter.type = 1; filter.type < 3; filter.type++) await nextTick()
  await nextTick()
  await vi.advanceTimersByTimeAsync(300)
  expect(asked.map(({ params }) => params)).toEqual([{ type: 0 }, { type: 3 }])
  await asked[1].done(null, ['new'])
  await asked[0].done(null, ['late'])
  expect(list.getViewList()).toEqual(['new'])
})

test('pulled down while a page is loading, the indicator goes again', async () => {
  // The window of happy-dom doesn't know how far it is scrolled.
  Object.assign(window, { scrollTop: 0 })
  const { page, asked } = open()
  const track = page.querySelector('.van-pull-refresh__track')!
  const indicator = page.querySelector('.van-pull-refresh__head')!
  const touch = (type: string, clientY: number) =>
    track.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientX: 0, clientY }] }))
  touch('touchstart', 0)
  touch('touchmove', 200)
  await nextTick()
  expect(indicator.textContent).not.toBe('')
  touch('touchend', 200)
  await vi.advanceTimersByTimeAsync(300)
  expect(indicator.textContent).toBe('')
  expect(asked).toHaveLength(1)
})
