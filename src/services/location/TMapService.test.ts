/*
 * Runs two overlapping district questions without a network: script elements are caught instead of
 * loaded, then answered by hand through the global callback.
 */
import { expect, test, vi } from 'vitest'
import { ask } from '@/core/ask'
import { encryptByMD5 } from '@/core/signing'
import { store } from '@/core/store'
import { getDistrictByCity } from './TMapService'

test('each question to the district service gets its own answer, and is signed in plain, sorted text', async () => {
  Object.assign(store.sidebar, { TMapKey: 'KEY', TMapSecurityKey: 'SECRET' })
  const scripts: HTMLScriptElement[] = []
  vi.spyOn(document.head, 'append').mockImplementation(script => void scripts.push(script as HTMLScriptElement))
  const answerTo = (script: HTMLScriptElement, message: string) => {
    // Both questions name the same callback, so the current script tells whose answer this is.
    vi.spyOn(document, 'currentScript', 'get').mockReturnValue(script)
    ;(window as unknown as Record<string, (answer: object) => void>).getJsonpDistrictByCity({ status: 0, message })
  }

  const asked = [ask(getDistrictByCity, 'id=440300'), ask(getDistrictByCity, '&id=440100')]
  // Answered in reverse: matching by order of arrival would swap the cities.
  answerTo(scripts[1], '广州')
  answerTo(scripts[0], '深圳')
  expect((await Promise.all(asked)).map(({ data }) => data?.message)).toEqual(['深圳', '广州'])

  // The leading & leaves an empty part, which is dropped before sorting; the secret enters only
  // the hash.
  const query = 'callback=getJsonpDistrictByCity&id=440100&key=KEY&output=jsonp'
  expect(scripts[1].src).toContain(`/ws/district/v1/getchildren?${query}&sig=${encryptByMD5(`/ws/district/v1/getchildren?${query}SECRET`)}`)
})
