import { expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import type { Outcome } from '@/core/outcome'
import { toast } from '@/core/toast'
import { inSetup } from '@/testing/inSetup'
import { useFigures } from './figures'

vi.mock('@/core/toast')

test('no figure of another shop is ever seen, and none that comes late', async () => {
  const shop = ref<number>()
  const answers: ((outcome: Outcome<string>) => void)[] = []
  const { figures, refresh } = inSetup(() =>
    useFigures(
      () => shop.value,
      () => new Promise<Outcome<string>>(done => answers.push(done)),
      '获取失败！',
    ),
  )
  const answer = async (question: number, outcome: Outcome<string>) => {
    answers[question](outcome)
    await new Promise(done => setTimeout(done))
  }
  // Before a shop is chosen there is nothing to ask.
  expect(answers).toHaveLength(0)

  shop.value = 1
  await nextTick()
  await answer(0, { data: 'first' })
  expect(figures.value).toBe('first')

  shop.value = 2
  await nextTick()
  expect(figures.value).toBeUndefined()
  shop.value = 3
  await nextTick()
  await answer(2, { data: 'third' })
  await answer(1, { data: 'second' })
  expect(figures.value).toBe('third')

  // The rows below are read at the same time, and say so.
  refresh()
  refresh()
  await answer(3, { failure: { refused: true, message: '', code: 0 } })
  expect([figures.value, vi.mocked(toast).mock.lastCall?.[0]]).toEqual(['third', '获取失败！'])
  refresh()
  expect(answers).toHaveLength(5)
})
