import { beforeEach, expect, test, vi } from 'vitest'
import { router } from '@/core/router'
import { store } from '@/core/store'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { bySales, mostSoldFirst } from './sorts'
import { GWType } from '@/services/terms'
import { useZone, type ZoneRules } from './zone'

router.addRoute({ path: '/zone', component: { template: '<i />' } })

const rules: ZoneRules = {
  title: '买就送',
  searchTitle: '搜索结果',
  filter: () => ({ type: 5 }),
  sorts: [bySales],
  usualSort: mostSoldFirst,
  types: async () => ({ data: [] }),
  tag: 23,
}
const asked = () => {
  const { searchParams } = new URL(fakeServer.requests.at(-1)!.address, 'http://local')
  return Object.fromEntries(
    ['type', 'typeId', 'name', 'sField'].flatMap(name => (searchParams.has(name) ? [[name, searchParams.get(name)]] : [])),
  )
}
const row = (sid: number) => ({ sid, gid: sid, productId: sid })

beforeEach(async () => {
  store.sidebar.gwListPageData = null
  fakeServer.requests = []
  fakeServer.reply = address => ({ body: { rspCode: 0, data: [row(address.includes('&name=') ? 2 : 1)] } })
  await router.push('/zone')
})
const open = async (change: Partial<ZoneRules> = {}) => {
  const zone = inSetup(() => useZone({ ...rules, ...change }, { said: {} }))
  await vi.waitUntil(() => zone.products.state === 'idle')
  return zone
}

test.each<[string, Partial<ZoneRules>, object]>([
  ['drops the keyword', {}, { type: '5', sField: 'snum' }],
  ['keeps it where the zone says so', { keyword: { sort: true } }, { type: '5', name: '牛', sField: 'snum' }],
])('a sort %s', async (_, change, expected) => {
  const zone = await open(change)
  zone.bar.kw2.value = '牛'
  zone.bar.search()
  zone.bar.sort('d')
  await vi.waitUntil(() => zone.products.state === 'idle')
  expect(asked()).toEqual(expected)
})

test('a search finds each draw of a product, also of what is brought to the door, but no dish from a menu', async () => {
  const zone = await open()
  const rows = [row(2), { ...row(3), productId: 2 }, { ...row(4), takeOut: 1 }, { ...row(5), takeOut: 1, type: GWType.direct }]
  fakeServer.reply = () => ({ body: { rspCode: 0, data: rows } })
  zone.bar.kw2.value = '牛'
  zone.bar.search()
  await vi.waitUntil(() => zone.products.state === 'idle')
  expect(zone.products.rows).toMatchObject([{ sid: 2 }, { sid: 3 }, { sid: 4 }])
})

test('the first page that is kept is never that of a search, and is there at once the next time', async () => {
  const zone = await open()
  zone.bar.kw2.value = '牛'
  zone.bar.search()
  await vi.waitUntil(() => zone.products.state === 'idle')
  expect(zone.products.rows).toMatchObject([{ sid: 2 }])

  // New products must not push away what the user looks at: he finds them on his next visit.
  fakeServer.reply = () => ({ body: { rspCode: 0, data: [row(3)] } })
  const next = inSetup(() => useZone(rules, { said: {} }))
  await vi.waitUntil(() => JSON.stringify(store.sidebar.gwListPageData).includes('"sid":3'))
  expect(next.products.rows).toMatchObject([{ sid: 1 }])
})
