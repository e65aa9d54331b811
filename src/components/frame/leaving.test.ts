import { expect, test, vi } from 'vitest'
import { createApp, ref } from 'vue'
import { layOnTop } from '@/components/pops/pop'
import { askThrough } from '@/core/question'
import { inSetup } from '@/testing/inSetup'
import { useEdited } from './leaving'

const read = { name: '陈阿杰' }

test.each([
  ['who has only read is not asked', undefined, () => {}, 0],
  ['who has typed is', undefined, (row: typeof read) => void (row.name = '陈杰'), 1],
  ['who has taken it back is not', undefined, (row: typeof read) => ((row.name = '陈杰'), (row.name = '陈阿杰')), 0],
  ['what a draft has brought back was never saved', { name: '陈杰' }, () => {}, 1],
])('%s', async (_, kept, edit, questions) => {
  const ask = vi.fn(async () => false)
  askThrough(ask)
  const record = ref(kept)
  const { mayLeave } = inSetup(() => useEdited(record))
  record.value ??= { ...read }
  edit(record.value)
  expect(await mayLeave()).toBe(questions === 0)
  expect(ask).toHaveBeenCalledTimes(questions)
})

test('a question that is still open goes with its page', () => {
  const close = vi.fn()
  askThrough(() => {
    layOnTop(close)
    return new Promise(() => {})
  })
  const page = createApp({
    setup() {
      void useEdited(ref({ name: '陈杰' })).mayLeave()
      return () => null
    },
  })
  page.mount(document.createElement('div'))
  page.unmount()
  expect(close).toHaveBeenCalledOnce()
})
