/*
 * Mounts each pop as an app of its own and drives it as a user would: through its opening
 * function, its buttons, the keyboard and the back key. The apps are mounted on detached elements,
 * so what `found` and `press` meet in the document was put there by the pops themselves. The pops
 * share one set of open pops in the `pop` module, and a pop left open would be the uppermost one
 * in the next test. Changes of state reach the document only after a tick, hence the waiting
 * between opening and looking.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h, nextTick, ref } from 'vue'
import BottomCommonPop from './BottomCommonPop.vue'
import CenterCommonPop from './CenterCommonPop.vue'
import MSildeVerifyPop from '@/components/login/MSildeVerifyPop.vue'
import { closeTopPop, usePop } from './pop'
import PopFrame from './PopFrame.vue'

const apps: { unmount(): void }[] = []
// `splice(0)` empties the list as it hands out the apps, so none is unmounted twice. Unmounting
// ends the scopes of the components, and that is when `closeOnBack` takes an open pop off the
// shared set.
afterEach(() => {
  apps.splice(0).forEach(app => app.unmount())
  document.body.replaceChildren()
  vi.restoreAllMocks()
})

function mount<Instance>(component: new () => Instance, listeners = {}) {
  const app = createApp(component, listeners)
  apps.push(app)
  return app.mount(document.createElement('div')) as Instance
}
const found = (selector: string) => document.querySelector<HTMLElement>(selector)!
const labels = () => [...document.querySelectorAll('footer button')].map(button => button.textContent)
/**
 * The whole text of the button must match. A label that isn't there makes the test fail here with
 * a TypeError.
 */
const press = (label: string) => [...document.querySelectorAll('button')].find(({ textContent }) => textContent === label)!.click()

test('the first tap opens a pop although its code is still coming, and a failed load can be tried again', async () => {
  const Sheet = defineComponent({
    setup(_, { expose }) {
      const isShowAll = ref(false)
      const told = ref('')
      expose({ isShowAll, showComponentPop: (text: string) => ((told.value = text), (isShowAll.value = true)) })
      return () => isShowAll.value && h('output', told.value)
    },
  }) as unknown as new () => { isShowAll: boolean; showComponentPop(text: string): void }
  const load = vi.fn<() => Promise<{ default: typeof Sheet }>>()
  // The first call fails and later calls deliver the component. The failure is logged by `ready`,
  // so the spy below swallows just that one message.
  load.mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ default: Sheet })
  vi.spyOn(console, 'error').mockReturnValueOnce()

  const { Pop, open, isOpen } = usePop(load)
  const app = createApp(Pop)
  apps.push(app)
  // This component draws in place, so its host has to be in the document for `found` to see it.
  app.mount(document.body.appendChild(document.createElement('div')))

  await open('first')
  expect(isOpen.value).toBe(false)
  // The failed load left `code` empty, so `ready` calls `load` again. The output must be "second":
  // the text of the failed opening isn't replayed.
  await open('second')
  await nextTick()
  expect(found('output').textContent).toBe('second')
})

test('who waits for a pop is let go when the page is gone before its code has come', async () => {
  // Replaced by the real resolver as soon as `ready` runs, because it calls `load` synchronously.
  let arrive = (_: { default: typeof BottomCommonPop }) => {}
  let asked!: Promise<unknown>
  const setup = () => {
    const { Pop, ready } = usePop(() => new Promise<{ default: typeof BottomCommonPop }>(done => (arrive = done)))
    asked = ready()
    return () => h(Pop)
  }
  const page = createApp({ setup })
  page.mount(document.createElement('div'))
  // Unmounting isn't deactivating, so the page still counts as shown and `ready` goes on to wait
  // for an instance that never comes. Only `gone`, resolved as the scope ends, settles that wait.
  page.unmount()
  arrive({ default: BottomCommonPop })
  expect(await asked).toBeUndefined()
})

test('only its right button confirms a message, and it closes even if the opener fails', async () => {
  const pop = mount(BottomCommonPop)
  const heard: unknown[] = []
  const opener = { closebottomCommonPop: () => heard.push('closed'), dowithBCPopSubmit: (choice: number) => heard.push(choice) }
  const ask = async (by: typeof opener) => {
    pop.showComponentPop2(by, '', '取消', '确定')
    await nextTick()
  }

  await ask(opener)
  found('.van-overlay').click()
  await ask(opener)
  closeTopPop()
  await ask(opener)
  press('取消')
  await ask(opener)
  press('确定')
  // The overlay and the back key only close, the left button answers 0 and the right one 1.
  expect(heard).toEqual(['closed', 'closed', 0, 1])

  const fault = vi.spyOn(console, 'error').mockReturnValueOnce()
  await ask({
    ...opener,
    dowithBCPopSubmit() {
      throw new Error('fault of the page')
    },
  })
  press('确定')
  expect(fault).toHaveBeenCalledOnce()
  expect(pop.isShowAll).toBe(false)
})

test('a message never keeps the buttons of the one before', async () => {
  const pop = mount(BottomCommonPop)
  pop.showComponentPop2(null, '', '取消', '确定')
  // Opened over the first message without a tick between, so leftover labels would show up in the
  // footer.
  pop.showComponentPop(null, '')
  await nextTick()
  expect(labels()).toEqual(['知道了'])
})

// A label of blanks counts as none. With no label left, the box still gets one button, or it could
// not be closed by a button.
test.each([
  ['取消分享', '继续分享', ['取消分享', '继续分享']],
  ['', '确定', ['确定']],
  ['确定', ' ', ['确定']],
  [' ', ' ', ['知道了']],
])('the box with the labels "%s" and "%s" has the buttons %j', async (left, right, shown) => {
  mount(CenterCommonPop).showComponentPop(null, '提示', '', 1, 1, 1, left, right)
  await nextTick()
  expect(labels()).toEqual(shown)
})

test('the back key closes the uppermost pop first, and then leaves the screen', async () => {
  const below = mount(BottomCommonPop)
  const above = mount(CenterCommonPop)
  below.showComponentPop(null, '')
  above.showComponentPop(null, '', '')
  await nextTick()
  // Each round notes the state before the back key is pressed. Two presses close the two pops, and
  // the third finds none and answers false, which ends the loop after three notes.
  const left = []
  do {
    left.push([below.isShowAll, above.isShowAll])
    await nextTick()
  } while (closeTopPop())
  expect(left).toEqual([
    [true, true],
    [true, false],
    [false, false],
  ])
})

test('Escape closes a pop that is there from the first', async () => {
  const onDismiss = vi.fn()
  const app = createApp(PopFrame, { show: true, onDismiss })
  apps.push(app)
  app.mount(document.body.appendChild(document.createElement('div')))
  await nextTick()
  // The key starts at whatever has the focus and bubbles up, as a real one does.
  document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  expect(onDismiss).toHaveBeenCalledOnce()
})

test('the slider passes once, and begins anew only after it has passed', async () => {
  const dowithSildeVerifySucceedPop = vi.fn()
  const check = mount(MSildeVerifyPop)
  const open = async () => {
    check.showComponentPop({ dowithSildeVerifySucceedPop }, '', 7)
    await nextTick()
  }
  const at = () => found('[role=slider]').getAttribute('aria-valuenow')
  async function drag(...places: number[]) {
    // No real pointer is down during a made-up event, so capture is faked as granted.
    const knob = Object.assign(found('[role=slider]'), { setPointerCapture() {}, hasPointerCapture: () => true })
    knob.dispatchEvent(new PointerEvent('pointerdown', { clientX: places[0] }))
    for (const clientX of places) knob.dispatchEvent(new PointerEvent('pointermove', { clientX }))
    await nextTick()
  }

  await open()
  await drag(50, 150)
  check.closeComponentPop()
  await open()
  expect(at()).toBe('100')
  // The knob stands at 100 and is gripped at 150, so 350 would carry it to 300, but it stops at
  // 260 and has passed. The moves to 360 and 100 must neither shift it nor report a second time.
  await drag(150, 350, 360, 100)
  expect(at()).toBe('260')
  expect(dowithSildeVerifySucceedPop.mock.calls).toEqual([[7]])
  expect(check.isShowAll).toBe(false)
  await open()
  expect(at()).toBe('0')
})
