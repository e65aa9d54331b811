/*
 * Covers two paths of the component against a fake server: the button that leads a user to the
 * result of his draw, and the prize grades that follow the product shown. Navigation and toasts
 * are replaced by mocks, so a click ends in a recorded call. The product is a reactive object that
 * stays in the test's hands, which lets a test change it after mounting.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { router } from '@/core/router'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import CustomPlatformDraw from './CustomPlatformDraw.vue'
import type { GWProductInfo } from './page'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
const push = vi.spyOn(router, 'push').mockResolvedValue(undefined)

beforeEach(() => {
  // Empties the recorded calls but keeps the stubbed `push`, so no test navigates for real.
  vi.clearAllMocks()
  fakeServer.requests = []
  store.tooggleCurUserId(5)
})

function mount(fields: Partial<GWProductInfo>) {
  const data = reactive({ id: 7, gid: 3, sid: 9, periods: 2, companyId: 1, type: 18, percentage: 0, ...fields }) as GWProductInfo
  const place = document.createElement('div')
  createApp(() => h(CustomPlatformDraw, { data })).mount(place)
  const openResult = () => [...place.querySelectorAll('button')].find(({ textContent }) => textContent === '抽的奖品')!.click()
  return { data, place, openResult }
}

// C is unpaid although its 0 comes as a string, and B has no `ostatus` but still counts as paid. B
// is therefore the last paid order, ahead of A.
test.each([
  [
    'of several orders the last one that was paid',
    {
      rspCode: 0,
      data: [
        { payNo: 'A', ostatus: 1 },
        { payNo: 'B', pstatus: 2 },
        { payNo: 'C', ostatus: '0' },
      ],
    },
    '',
  ],
  ['nothing bought', { rspCode: 0, data: null }, '您还未购买商品，请购买后查看抽奖详情！'],
  ['nothing paid', { rspCode: 0, data: [{ payNo: 'A', ostatus: 0 }] }, '您还未购买商品，请购买后查看抽奖详情！'],
  ['a refusal is not taken for that', { rspCode: 1, rspMsg: '系统繁忙' }, '系统繁忙'],
])('the result of the user: %s', async (_, body, said) => {
  fakeServer.reply = () => ({ body })
  mount({ type: 0 }).openResult()
  // Exactly one of the two may happen, so a toast on top of a navigation fails as well.
  await waitFor(() => expect(push.mock.calls.length + vi.mocked(toast).mock.calls.length).toBe(1))
  expect(fakeServer.requests[0].address).toMatch(
    /^spell\/mall\?cls=product_goodtype&action=QuerySpellOrder&.*&userId=5&pid=7&periods=2&sid=9&/,
  )
  if (said) expect(toast).toHaveBeenCalledWith(said)
  else expect(push.mock.lastCall![0]).toMatchObject({ path: '/pintuan', query: { pno: 'B', psta: 2, pid: 7 } })
})

test('the grades are those of the product that is shown', async () => {
  const answers: ((body: object) => void)[] = []
  // Keeps each reply open until the test resolves it, so the answers can come in any order.
  fakeServer.reply = () => new Promise(resolve => answers.push(data => resolve({ body: { code: 0, data: [data] } })))
  const { data, place } = mount({})
  await waitFor(() => expect(answers).toHaveLength(1))
  data.gid = 4
  await waitFor(() => expect(answers).toHaveLength(2))

  const draw = (totalNum: number) => ({ totalNum, spellGradeList: [{ gradeValue: 1, gradeType: 1, gradeNum: 1, gradeRedPacket: 500 }] })
  // The newer request is answered first and the older one after it; the text must come from the 20
  // of the newer. A red packet of 500 reads as 5元.
  answers[1](draw(20))
  answers[0](draw(10))
  await waitFor(() => expect(place.textContent).toContain('每20人必有1人抽中一等奖红包5元'))

  // The `gid` stays the same, so the type alone must make the grades disappear.
  data.type = 12
  await nextTick()
  expect(place.textContent).not.toContain('一等奖')
})
