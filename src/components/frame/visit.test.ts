import { createApp, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { RouterView } from 'vue-router'
import { useForm } from '@/components/forms/form'
import { goback } from '@/core/navigation'
import { startAfresh } from '@/core/refresh'
import { push, router } from '@/core/router'
import { inSetup } from '@/testing/inSetup'
import { useVisit, type Visit } from './visit'

test('a page that is gone hears no answer, not even to what it goes on asking', async () => {
  let visit!: Visit
  const setup = () => {
    visit = useVisit()
    return () => null
  }
  const app = createApp({ setup })
  app.mount(document.createElement('div'))
  const arrive = vi.fn()
  void visit.whileShown(Promise.resolve()).then(arrive)
  app.unmount()
  void visit.whileShown(Promise.resolve()).then(arrive)
  await new Promise(done => setTimeout(done))
  expect(arrive).not.toHaveBeenCalled()
})

const page = { render: () => h('i') }
let leadBack: Record<string, () => unknown>
const leadingPage = {
  setup() {
    const { pause } = useVisit()
    const form = useForm(
      () => undefined,
      async () => ({ data: null }),
    )
    leadBack = { 'a pause': () => pause(0).then(goback), 'an answer': () => form.send(goback) }
    return page.render
  },
}
router.addRoute({ path: '/', component: page })
router.addRoute({ path: '/leading', component: leadingPage })

test.each([
  ['a pause', false, '/next'],
  ['a pause', true, '/'],
  ['an answer', false, '/next'],
  ['an answer', true, '/'],
])('after %s nobody is called back who is on his way to another page. Is that lost? %s: he ends at %s', async (cause, isLost, address) => {
  let arrive = () => {}
  const code = new Promise<typeof page>((resolve, reject) => (arrive = () => (isLost ? reject(new Error('lost')) : resolve(page))))
  router.addRoute({ path: '/next', name: 'next', component: () => code })
  const app = createApp(() => h(RouterView)).use(router)
  app.mount(document.createElement('div'))
  for (const path of ['/', '/leading']) await push(path)
  void push('/next')
  await new Promise(done => setTimeout(done))
  void leadBack[cause]()
  await new Promise(done => setTimeout(done, 50))
  arrive()
  await vi.waitFor(() => expect(router.currentRoute.value.path).toBe(address))
  app.unmount()
})

test('an answer reaches its page, but none that is about to be loaded anew', async () => {
  const { whileShown } = inSetup(useVisit)
  const arrive = vi.fn()
  await whileShown(Promise.resolve()).then(arrive)
  expect(arrive).toHaveBeenCalledOnce()

  vi.spyOn(location, 'reload').mockImplementation(() => undefined)
  startAfresh()
  void whileShown(Promise.resolve()).then(arrive)
  await new Promise(done => setTimeout(done))
  expect(arrive).toHaveBeenCalledOnce()
})
