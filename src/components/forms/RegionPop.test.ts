/*
 * Clicks through the choice of regions as a user would, and checks the path that is handed over,
 * from the province down. The first test goes through RegionPop, the second gives RegionLevels a
 * small table of its own. `press` and `names` search the whole document, so what one test has put
 * there must be gone before the next.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import type { Region } from '@/services/location/regions'
import RegionLevels from './RegionLevels.vue'
import RegionPop from './RegionPop.vue'

afterEach(() => document.body.replaceChildren())

const names = () => [...document.querySelectorAll('.chip')].map(({ textContent }) => textContent!.trim())
async function press(...wanted: string[]) {
  for (const name of wanted) {
    // A click can bring other buttons, so they are looked up only after the page was drawn again.
    // Where a name stands there twice, the later button is meant.
    await nextTick()
    ;[...document.querySelectorAll('button')].findLast(({ textContent }) => textContent!.trim() === name)!.click()
  }
  await nextTick()
}

test('the choice begins where the last one ended, and brings all three levels', async () => {
  const choose = vi.fn()
  // The element is not in the document, so the pop is only found if it draws itself there.
  const pop = createApp(RegionPop, { onChoose: choose }).mount(document.createElement('div')) as InstanceType<typeof RegionPop>
  const chosen = () => choose.mock.lastCall![0].map(({ code, name }: Region) => code + name)

  pop.showComponentPop(['广东省', '深圳市', '南山区'])
  await nextTick()
  expect(names()).toContain('福田区')
  // The districts are on show at first. Pressing the chosen city leads back to the cities, where
  // another one can be taken.
  await press('深圳市', '东莞市', '虎门镇')
  expect(chosen()).toEqual(['440000广东省', '441900东莞市', '441912虎门镇'])

  pop.showComponentPop(['440000', '440300'])
  // A city that is a province of its own has no list of cities.
  await press('广东省', '北京市', '朝阳区')
  expect(chosen()).toEqual(['110000北京市', '110100北京市', '110105朝阳区'])
  expect(pop.isShowAll).toBe(false)
})

test('another table can be ordered by letters, and be asked for fewer levels', async () => {
  // The city has a district, so that `depth: 2` is what ends the choice, and not a lack of
  // children.
  const city = (name: string, letter: string): Region => ({ code: name, name, letter, children: [{ code: '1', name: '城区' }] })
  const table = [{ code: '44', name: '广东省', letter: 'G', children: [city('佛山市', 'F'), city('广州市', 'G'), city('惠州市', 'H')] }]
  const way = shallowRef<readonly Region[]>([])
  const done = vi.fn()
  // `way` is read while rendering, so each update comes back in as `modelValue`, as `v-model`
  // would do it.
  const props = { table, depth: 2, onDone: done, 'onUpdate:modelValue': (now: readonly Region[]) => (way.value = now) }
  createApp({ render: () => h(RegionLevels, { ...props, modelValue: way.value }) }).mount(
    document.body.appendChild(document.createElement('div')),
  )

  await press('广东省')
  expect([...document.querySelectorAll('section')].map(({ textContent }) => textContent!.replace(/\s/g, ''))).toEqual([
    'F佛山市',
    'G广州市',
    'H惠州市',
  ])
  expect(done).not.toHaveBeenCalled()
  await press('佛山市')
  expect(done).toHaveBeenCalledWith(way.value)
  expect(way.value.map(({ name }) => name)).toEqual(['广东省', '佛山市'])
})
