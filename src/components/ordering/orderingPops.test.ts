/*
 * Mounts three pops of the ordering pages and works them as a guest would, by pressing buttons and
 * typing. Their events go to one shared listener, while toasts and questions go to mocks, so a
 * test can tell an accepted input from a refused one. The mocks are cleared before each test, and
 * the pop and its markup are removed afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { askThrough } from '@/core/question'
import { toast } from '@/core/toast'
import BottomSelPersonCntPop from './BottomSelPersonCntPop.vue'
import BottomSelTableNoPop from './BottomSelTableNoPop.vue'
import MidSpecialPriceAlertPop from './MidSpecialPriceAlertPop.vue'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
const heard = vi.fn()
const notice = vi.fn(async () => true)
let unmount = () => {}
// Clearing forgets the calls but keeps the implementation, so notice still answers true.
beforeEach(() => {
  vi.clearAllMocks()
  askThrough(notice)
})
// Buttons are searched in the whole document, so one left over from an earlier test could be
// pressed by mistake.
afterEach(() => {
  unmount()
  document.body.replaceChildren()
})

function mount<Instance>(component: new () => Instance, props: Record<string, unknown>) {
  const app = createApp(component, props)
  unmount = () => app.unmount()
  return app.mount(document.createElement('div')) as Instance
}
/**
 * A press can change which buttons exist, so Vue gets a tick to render before the next one is
 * looked up. A label without a button makes the test fail.
 */
async function press(...labels: string[]) {
  for (const label of labels) {
    await nextTick()
    const button = [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === label)
    button!.click()
  }
  await nextTick()
}

// With mainType 0 at least one guest is needed; with 1 zero is accepted. A refused count sends no
// event, leaves the pop open and raises the notice.
test.each([
  ['no zero stands in front', 0, ['0', '0', '5', '确定'], { cnt: 5, mainType: 0 }],
  ['the last digit can be taken back', 0, ['1', '2', '清除', '确定'], { cnt: 1, mainType: 0 }],
  ['nobody eats without a guest', 0, ['确定'], undefined],
  ['no seat needs to be paid', 1, ['确定'], { cnt: 0, mainType: 1 }],
] as const)('counting guests: %s', async (_, mainType, keys, counted) => {
  // Vue hears the event onSelPersonCnt through a prop with another "on" in front.
  const pop = mount(BottomSelPersonCntPop, { onOnSelPersonCnt: heard })
  pop.showComponentPop(null, 1, '8', mainType)
  await press(...keys)
  expect(heard.mock.lastCall?.[0]).toEqual(counted)
  expect(pop.isShowAll).toBe(!counted)
  expect(notice.mock.calls.flat()).toEqual(counted ? [] : expect.arrayContaining(['人数必须大于等于1！']))
})

test.each([
  ['A-3', 'A-3', ''],
  [' ', undefined, '请选择或输入桌号！'],
  ['十一个汉字的桌号太长了', undefined, '内容超长！'],
])('the typed table "%s"', async (typed, result, said) => {
  const pop = mount(BottomSelTableNoPop, { onSubmitSelTableNo: heard })
  pop.showComponentPop()
  await nextTick()
  const field = document.querySelector('input')!
  field.value = typed
  // Setting the value from code fires no event, so the pop would not notice the text without this
  // one.
  field.dispatchEvent(new Event('input'))
  await press('确定')
  expect(heard.mock.lastCall?.[0].result).toBe(result)
  expect(vi.mocked(toast).mock.lastCall?.[0] ?? '').toBe(said)
})

// The result is the id as a string, not the name on the button. The second opening starts without
// a choice, so confirming it sends nothing and the listener keeps its single call.
test('a table of the shop is called by its number, and forgotten with the next opening', async () => {
  const pop = mount(BottomSelTableNoPop, { tableList: [{ id: 12, name: '12 桌' }], onSubmitSelTableNo: heard })
  pop.showComponentPop()
  await press('12 桌', '确定')
  expect(heard.mock.calls).toEqual([[{ result: '12' }]])
  pop.showComponentPop()
  await press('确定')
  expect(heard).toHaveBeenCalledOnce()
})

/**
 * One piece is bought already and two are allowed: 1 + 1 passes, 1 + 2 does not. At a table 2 more
 * pass, which fits the limit only when buyNum is left out and otherBuyNum counts.
 */
const bought = { promotionNum: '2', buyNum: 1, otherBuyNum: '0' }
test.each([
  ['up to the limit', { code: 0, data: bought }, '', 1, 'passes'],
  ['above the limit', { code: 0, data: bought }, '', 2, '特价促销商品每人每天仅可购买2份'],
  ['at a table, where only tables count', { code: 0, data: bought }, '8', 2, 'passes'],
  ['without a limit', { code: 1, data: {} }, '', 50, 'passes'],
  ['when the server fails', { code: 500, msg: '系统繁忙', data: bought }, '', 1, '系统繁忙'],
  ['when it says nothing', { code: 0, data: null }, '', 1, '检测特价促销商品限购失败！'],
])('a special price %s', async (_, body, table, number, outcome) => {
  fakeServer.reply = () => ({ body })
  const pop = mount(MidSpecialPriceAlertPop, { onOnPassCheck: () => heard('passes') })
  await pop.showComponentPop(7, 1, table, [{ number }])
  await nextTick()
  // A refusal may show as a toast or inside the pop, so both are searched together with the calls
  // of the listener.
  const said = [...heard.mock.calls, ...vi.mocked(toast).mock.calls].flat().join() + document.body.textContent
  expect(said).toContain(outcome)
  expect(heard.mock.calls.length).toBe(outcome === 'passes' ? 1 : 0)
})
