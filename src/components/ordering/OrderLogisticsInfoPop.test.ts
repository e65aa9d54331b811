/*
 * Mounts the pop with a replaced request function and checks what the user gets for different
 * answers: the steps of the parcel, or a toast that says why there are none.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { requestClient } from '@/core/requestClient'
import { toast } from '@/core/toast'
import { waitFor } from '@/testing/waitFor'
import OrderLogisticsInfoPop from './OrderLogisticsInfoPop.vue'

vi.mock('@/core/toast', () => ({ toast: vi.fn() }))
// The real module stays except for requestClient, so whatever else is imported from it keeps
// working.
vi.mock('@/core/requestClient', async importOriginal => ({ ...(await importOriginal<object>()), requestClient: vi.fn() }))
// mockClear returns the mock, itself a function, and Vitest would run a returned function as
// cleanup; void prevents that.
beforeEach(() => void vi.mocked(toast).mockClear())

const steps = [{ time: '2024-05-01 08:30:00', context: '已揽收' }]

test.each([
  ['the carrier sends a record without a verdict', { com: '顺丰速运', nu: 'SF1', data: steps }, undefined],
  ['or with one of his own', { rspCode: 200, rspMsg: 'ok', com: '顺丰速运', nu: 'SF1', data: steps }, undefined],
  ['a parcel that has not moved has no steps', { com: '顺丰速运', nu: 'SF1', data: [] }, '物流信息暂未更新'],
  ['or no list at all', {}, '物流信息暂未更新'],
  ['a refusal is in the words of the server', { rspCode: 5, rspMsg: '无权查询' }, '无权查询'],
  ['no answer', undefined, '获取物流信息失败！'],
])('%s', async (_, data, said) => {
  vi.mocked(requestClient).mockReturnValue(data ? Promise.resolve({ data }) : Promise.reject(new Error('timeout')))
  const pop = createApp(OrderLogisticsInfoPop).mount(document.createElement('div')) as InstanceType<typeof OrderLogisticsInfoPop>
  pop.showComponent('P1', 1, 0)
  // Either the pop opens or a toast comes; waiting for just one of them would time out in the
  // other cases.
  await waitFor(() => expect(pop.isShowAll || vi.mocked(toast).mock.lastCall).toBeTruthy())
  await nextTick()
  expect(vi.mocked(toast).mock.lastCall?.[0]).toBe(said)
  if (!said) expect(document.body.textContent).toContain('2024-05-01 08:30:00')
})
