import { createApp } from 'vue'
import { expect, test, vi } from 'vitest'
import { startAfresh } from '@/core/refresh'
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
