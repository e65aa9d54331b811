/*
 * Drives JPushClient through its whole life with a fake plugin on window and notices dispatched as
 * document events. What the listeners hear is gathered in one list, whose order and length show
 * whether a notice was lost or doubled. Timers are faked because the client reports the phone's id
 * only after a delay.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { JPushClient, type PushEvent } from './pushClient'

const heard: string[] = []
const note = ({ alert = '' }: PushEvent) => void heard.push(alert)
const arrive = (alert: string) => document.dispatchEvent(new CustomEvent('jpush.receiveNotification', { detail: { alert } }))

const plugin = {
  init: (ready: () => void) => ready(),
  requestPermission: (answer: (given: string) => void) => answer('DENIED'),
  getRegistrationID: (answer: (id: string) => void) => answer('A'),
  getLaunchNotification: (answer: (notice: object) => void) => answer({ alert: '打开' }),
  setTagsWithAlias: vi.fn(),
}
beforeEach(() => {
  // Emptied in place, since the listeners hold on to this same array.
  heard.length = 0
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  Object.assign(window, { JPush: plugin })
  // Vitest runs the returned function after each test.
  return () => {
    vi.useRealTimers()
    Object.assign(window, { JPush: undefined })
  }
})

test('each listener hears of every notice once, also when he has refused them and another listener fails', async () => {
  const client = new JPushClient()
  const fail = () => {
    throw new Error('broken')
  }
  // The failing listener comes first; if its error were not caught, the next one would miss '一'.
  client.onNotification(fail).onNotification(note).onOpenNotification(note)
  client.init()
  await vi.runAllTimersAsync()
  // A second init must not listen to the document again, or '一' would be heard twice.
  client.init()
  await vi.runAllTimersAsync()
  arrive('一')
  expect(heard).toEqual(['打开', '一'])

  client.destroy()
  arrive('二')
  // Destroying dropped all listeners, so only this one is back. Nobody listens for the opening
  // notice now, and '打开' is not heard a second time.
  client.onNotification(note).init()
  await vi.runAllTimersAsync()
  arrive('三')
  expect(heard).toEqual(['打开', '一', '三'])
})

test('it begins once the shell is ready, and never for who has gone by then', async () => {
  Object.assign(window, { JPush: undefined })
  const [client, left] = [new JPushClient(), new JPushClient()]
  for (const one of [client, left]) one.onRegistrationId(({ registrationID = '' }) => void heard.push(registrationID)).init()
  // This aborts the signal with which the client waits for deviceready, so the event below starts
  // only the other one.
  left.destroy()
  await vi.runAllTimersAsync()
  expect(client.initialized).toBe(false)
  Object.assign(window, { JPush: plugin })
  document.dispatchEvent(new Event('deviceready'))
  await vi.runAllTimersAsync()
  expect([client.initialized, left.initialized, ...heard]).toEqual([true, false, 'A'])
})

test('without tags and alias the old ones are taken away', () => {
  new JPushClient().setTagsWithAlias()
  expect(plugin.setTagsWithAlias).toHaveBeenCalledWith([], '', expect.any(Function))
})
