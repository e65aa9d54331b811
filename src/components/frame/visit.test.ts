import { expect, test, vi } from 'vitest'
import { startAfresh } from '@/core/refresh'
import { inSetup } from '@/testing/inSetup'
import { useVisit } from './visit'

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
