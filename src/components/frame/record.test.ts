import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { type PageRecord, useRecord } from './record'
import RecordFace from './RecordFace.vue'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
const refusal = { failure: { refused: true, message: '', code: 1 } }

/** A page about one text. `answer` answers an open question: the oldest one, unless another is named. */
function open() {
  const frame = document.createElement('div')
  const open: ((answer: Outcome<string | undefined>) => void)[] = []
  let record!: PageRecord<string>
  const setup = () => {
    record = useRecord(() => new Promise<Outcome<string | undefined>>(answer => open.push(answer)))
    return () =>
      h(RecordFace<string>, { record, failed: '没有读到', empty: '没有这一篇' }, { default: ({ data }: { data: string }) => data })
  }
  createApp({ setup }).mount(frame)
  async function answer(outcome: Outcome<string | undefined>, at = 0) {
    open.splice(at, 1)[0](outcome)
    await new Promise(done => setTimeout(done))
    await nextTick()
  }
  return { record, frame, answer }
}

test('what can’t be had has a face, and a second try; without a network that is the reason', async () => {
  const { frame, answer } = open()
  await answer(refusal)
  expect(frame.textContent).toContain('没有读到')
  store.sidebar.isOnLine = false
  await nextTick()
  expect(frame.textContent).toContain('请检查您的网络')
  store.sidebar.isOnLine = true
  frame.querySelector('button')!.click()
  await answer({ data: undefined })
  expect(frame.textContent).toContain('没有这一篇')
})

test('of two questions the newer one counts; what is there stays where there is nothing newer, and its user hears of it', async () => {
  const { record, frame, answer } = open()
  void record.load()
  await answer({ data: '新' }, 1)
  await answer({ data: '旧' })
  expect(frame.textContent).toBe('新')
  void record.load()
  await answer(refusal)
  expect(frame.textContent).toBe('新')
  expect(toast).toHaveBeenCalledWith('没有读到')
})
