/*
 * Checks the profit of a commander on plain numbers, and then the messages of `addCase` on a small
 * page inside `KeepAlive`. The server's refusals are held back, so that the user can leave while
 * the requests are still under way.
 */
import { expect, test, vi } from 'vitest'
import { createApp, h, KeepAlive, nextTick, ref } from 'vue'
import { askThrough } from '@/core/question'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import { fakeServer } from '@/testing/fakeServer'
import { shareOf, useCases, withProfit } from './cases'

// With a profit of 8, a share of 12.5 percent gives 1 and one of 30 percent gives 2.4. A negative
// share or a negative profit counts as 0.
test.each([
  ['his own share counts for more than that of his level', { headp: 12.5, headPercentage: 30 }, 8, 1],
  ['without one he has that of his level', { headp: 0, headPercentage: 30 }, 8, 2.4],
  ['nobody pays for a case', { headp: 0, headPercentage: -5 }, 8, 0],
  ['nor for a product that is sold at a loss', { headp: 20, headPercentage: 0 }, -8, 0],
])('%s', (_, standing, regimental_profit, profit) => {
  expect(withProfit([{ regimental_profit } as GWProductRow], shareOf(standing))).toEqual([{ regimental_profit, profit }])
})

test.each([
  ['hears why no case was opened', true, 1],
  ['hears nothing of it once he has left', false, 0],
])('a commander %s', async (_, stays, times) => {
  const say = vi.fn(async () => true)
  askThrough(say)
  fakeServer.requests = []
  const refusals: (() => void)[] = []
  // Each request hangs until its entry in `refusals` is called.
  fakeServer.reply = () => new Promise(done => refusals.push(() => done({ body: { rspCode: 1, msg: '稍后再试' } })))
  let cases!: ReturnType<typeof useCases>
  const Page = {
    setup() {
      cases = useCases(() => undefined)
      return () => null
    },
  }
  const isOpen = ref(true)
  // When `isOpen` turns false the page is only deactivated, not destroyed, and its `addCase` runs
  // on.
  createApp({ render: () => h(KeepAlive, () => isOpen.value && h(Page)) }).mount(document.createElement('div'))

  const adding = cases.addCase({} as GWProductRow)
  await nextTick()
  isOpen.value = stays
  // The open cases and the limit are asked for together, so two requests must be waiting. Both are
  // refused, yet who stays hears a single message.
  await vi.waitUntil(() => refusals.length === 2)
  refusals.forEach(refuse => refuse())
  await adding
  expect(say).toHaveBeenCalledTimes(times)
})
