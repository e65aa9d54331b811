/*
 * Mounts the popup on two dishes from a fake server and drives it by its two exposed methods:
 * showComponentPop gives a promise, which a tap on a dish or closeComponentPop settles.
 */
import { expect, onTestFinished, test } from 'vitest'
import { createApp } from 'vue'
import { store } from '@/core/store'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import BottomProductSelectPop from './BottomProductSelectPop.vue'

const dishes = ['毛肚', '黄喉'].map((productName, at) => ({ id: `${at + 1}`, productName }))
/**
 * Searched in the whole document, since the div that the app is mounted on is never attached to
 * it.
 */
const choices = () => [...document.querySelectorAll('.van-button')] as HTMLElement[]

test('another dish than the one that is the prize can be chosen, or none', async () => {
  store.toggleAdminAccountInfo({ id: 1, companyId: 101, companyName: '', username: '', userId: 1 })
  fakeServer.reply = () => ({ body: { code: 0, data: dishes } })
  const app = createApp(BottomProductSelectPop)
  const pop = app.mount(document.createElement('div')) as InstanceType<typeof BottomProductSelectPop>
  onTestFinished(() => app.unmount())

  const chosen = pop.showComponentPop('1')
  // Two dishes give one button: the dish with the id that was passed is marked as chosen instead,
  // so choices()[0] belongs to the second.
  await waitFor(() => expect(choices()).toHaveLength(1))
  expect(document.body.textContent).toMatch(/毛肚.*已选择.*黄喉/)
  choices()[0].click()
  expect(await chosen).toMatchObject(dishes[1])

  const other = pop.showComponentPop('2')
  pop.closeComponentPop()
  expect(await other).toBeUndefined()
})
