/*
 * Mounts the city popup and works it through its buttons, as a user would: a letter scrolls to its
 * cities, then a search leads to a city, a district and the confirming button. The districts come
 * from a mocked request. The choice has to reach both the submit listener and the store.
 */
import { expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import SwitchcityPop from './SwitchcityPop.vue'

/**
 * Waits for a button with exactly this text, since it may appear only after an answer has come.
 * The last one is pressed if several share the text.
 */
const press = async (name: string) => {
  await vi.waitUntil(() => [...document.querySelectorAll('button')].some(({ textContent }) => textContent!.trim() === name))
  ;[...document.querySelectorAll('button')].findLast(({ textContent }) => textContent!.trim() === name)!.click()
  await nextTick()
}

test('a letter leads to its cities, and one that was searched for brings its province and its districts', async () => {
  const answer = { status: 0, message: '', result: [[{ id: '440305', fullname: '南山区' }]] }
  vi.spyOn(AppCommon.getDistrictByCity, 'ask').mockResolvedValue({ data: answer as never })
  const chosen = vi.fn()
  const pop = createApp(SwitchcityPop, { onSubmitSelCityCounty: chosen }).mount(document.createElement('div')) as InstanceType<
    typeof SwitchcityPop
  >
  pop.showComponentPop(0)
  await nextTick()
  const shown = vi.fn()
  // Keeps the first five characters of the element that was scrolled to, enough to see which
  // letter it begins with.
  vi.spyOn(Element.prototype, 'scrollIntoView').mockImplementation(function (this: Element) {
    shown(this.textContent!.trim().slice(0, 5))
  })
  await press('S')
  expect(shown).toHaveBeenCalledWith(expect.stringMatching(/^S/))

  const field = document.querySelector('input')!
  field.value = 'shenz'
  field.dispatchEvent(new Event('input'))
  await press('深圳市')
  await press('南山区')
  await press('确定')
  const place = { province: '广东省', currentProvinceCode: '440000', city: '深圳市', cityCode: '440300' }
  expect(chosen).toHaveBeenCalledWith({ ...place, county: '南山区', countyCode: '440305' })
  expect(store.sidebar.selDistrictInfo).toEqual({ province: '广东省', city: '深圳市' })
})
