import { fakeServer } from '@/testing/fakeServer'
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { router } from '@/core/router'
import { store } from '@/core/store'
import CommonSysPop from './CommonSysPop.vue'
import { noticesFor } from './commonSysPop'

const pop = (id: number, type: number, sort = 0, more = {}) => ({ id, type, sort, title: `notice ${id}`, photos: `${id}.png`, ...more })
let answers: Record<string, unknown>

beforeEach(() => {
  store.sidebar.popDataList = null
  fakeServer.requests = []
  fakeServer.reply = address => ({ body: { rspCode: 0, data: answers[/action=(\w+)/.exec(address)![1]] ?? [] } })
})
const sent = (action: string) => fakeServer.requests.map(({ address }) => address).filter(address => address.includes(action))
const kindsFor = async (kinds: number[]) => (await noticesFor(7, 0, kinds, [])).map(({ type }) => type)

test.each([
  ['goods', [2, 3, 4], { spellType: 10, win: 1, redmoney: 0 }, [2]],
  ['goods and money', [2, 3, 4], { spellType: 10, win: 1, redmoney: 1.5 }, [4]],
  ['money from a draw that gives no goods', [2, 3, 4], { spellType: 12, win: 1, redmoneysm: '3' }, [3]],
  ['a draw of several grades, which has a notice of its own', [2, 3, 4], { spellType: 18, win: 1, redmoney: 3 }, []],
  ['goods and money, on a page that does not tell of both', [2, 3], { spellType: 8, win: 1, redmoney: 3 }, []],
])('a draw brought %s', async (_, asked, order, told) => {
  answers = { QuerySpellOrder: [order], QuerySpellPopup: [2, 3, 4].map(type => pop(type, type)) }
  expect(await kindsFor(asked)).toEqual(told)
})

test('only the coupons that a notice tells of count as seen', async () => {
  const coupons = [12, 12, 2].map((mbty, at) => ({ id: at + 1, mbty }))
  answers = { QueryUserSpellCoupons: coupons, QuerySpellPopup: [pop(1, 18), pop(2, 19)] }
  expect(await kindsFor([18, 19])).toEqual([19, 18])
  expect(await kindsFor([18])).toEqual([18])
  expect(sent('UpdateUseSpellCouponsVW').map(address => /&id=([\d,]+)/.exec(address)![1])).toEqual(['1,2,3', '3'])
})

test('a guest has no news, and the guide comes first', async () => {
  answers = { QuerySpellPopup: [pop(1, 1), pop(15, 15, 9), pop(16, 16), pop(2, 2)] }
  expect((await noticesFor(0, 0, [1, 2, 16, 15], [])).map(({ type }) => type)).toEqual([15, 1, 16])
  expect(sent('QuerySpellOrder')).toEqual([])
})

// ---- On the page ----

const shown = () => [...document.querySelectorAll<HTMLElement>('.van-popup')].find(({ style }) => style.display !== 'none')
const title = () => shown()?.querySelector('h2')?.textContent
const press = (label: string) =>
  [...shown()!.querySelectorAll('button')].find(button => [button.textContent, button.getAttribute('aria-label')].includes(label))!.click()

test('notices come one after the other, until the user wants one no more or follows it', async () => {
  HTMLImageElement.prototype.decode = function () {
    return this.src.includes('broken') ? Promise.reject(new Error('no picture')) : Promise.resolve()
  }
  answers = {
    QuerySpellPopup: [
      pop(1, 5),
      pop(2, 5, 1, { photos: 'broken.png' }),
      pop(3, 5, 2),
      pop(4, 5, 3, { page: '/lifeList?id=1' }),
      pop(5, 5, 4),
    ],
  }
  router.addRoute({ path: '/lifeList', component: {} })
  const close = vi.fn()
  const app = createApp(CommonSysPop, { onClose: close })
  const manager = app.mount(document.createElement('div')) as InstanceType<typeof CommonSysPop>
  const start = () => manager.showComponentPop(null, 0, false, 0, [5], '')

  void start()
  await expect.poll(title).toBe('notice 1')
  press('不再显示')
  await expect.poll(title).toBe('notice 3')
  press('关闭')
  await expect.poll(title).toBe('notice 4')
  press('去看看')
  await expect.poll(shown).toBeUndefined()
  await expect.poll(() => location.hash).toBe('#/lifeList?id=1')
  expect(close).toHaveBeenCalledTimes(2)

  void start()
  await expect.poll(title).toBe('notice 3')
  app.unmount()
})
