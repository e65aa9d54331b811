/*
 * Mounts the list in a bare page whose `onFetch` only writes each request down, and answers the
 * latest one by hand through its `done`, so that the test decides what comes back and when, under
 * faked time.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { createApp, h, nextTick, reactive, ref } from 'vue'
import PullRefreshList, { type WantedRows } from './PullRefreshList.vue'

interface Row {
  id: number
}
const rows = (count: number): Row[] => Array.from({ length: count }, (_, id) => ({ id }))

test('its page is told what it wants, and answers', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const wanted: WantedRows<Row>[] = []
  const filterParams = reactive({ state: 0 })
  const list = ref()
  const app = createApp(() =>
    h(PullRefreshList<Row>, { ref: list, filterParams, onFetch: (page: WantedRows<Row>) => void wanted.push(page) }, { default: () => '' }),
  )
  const root = document.createElement('div')
  app.mount(root)
  onTestFinished(() => app.unmount())
  const answer = async (...given: Parameters<WantedRows<Row>['done']>) => {
    wanted.at(-1)!.done(...given)
    await vi.advanceTimersByTimeAsync(0)
    await nextTick()
  }
  const state = () => {
    const { page, finished, errorMsg, viewList } = list.value.getState()
    return [page, finished, errorMsg, viewList.length]
  }

  await answer(null, rows(3), { hasMore: true })
  expect(state()).toEqual([2, false, '', 3])
  list.value.triggerLoad()
  await answer(new Error('网络错误'))
  expect(state()).toEqual([2, false, '网络错误', 3])
  expect(root.textContent).toContain('网络错误点击重试')
  list.value.retryLoad()
  expect(wanted.map(({ page }) => page)).toEqual([1, 2, 2])

  // The filter becomes 1, 2 and, as the loop ends, 3, with 200 ms from one to the next. Only the
  // last value is asked for, from page 1 on, though the retried page 2 is still without an answer.
  for (filterParams.state = 1; filterParams.state < 3; filterParams.state++) await vi.advanceTimersByTimeAsync(200)
  await vi.advanceTimersByTimeAsync(300)
  expect(wanted.slice(3)).toMatchObject([{ page: 1, pageSize: 10, params: { state: 3 } }])
  await answer(null, rows(3))
  expect(state()).toEqual([2, true, '', 3])
})
