import { expect, test, vi } from 'vitest'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { type GroupShelf, saveItems } from './groups'

test('an extra that gets another name keeps the price that another phone has given it meanwhile', async () => {
  const item = (lblName: string, lblPrice: number) => ({ ...MerchantApi.createPMSpecLabelRow('5', 0, []), id: 9, lblName, lblPrice })
  const save = vi.fn(async () => ({ data: null }))
  const shelf = { labels: () => ({ stored: async () => ({ data: [item('椰果', 5)] }), save }) } as unknown as GroupShelf
  const group = { ...MerchantApi.createPMSpecRow(101, '3', '5', 2, '小料', []), labelVoList: [item('椰果', 3)] }
  await saveItems(group, [item('大份椰果', 3)], shelf)
  expect(save).toHaveBeenCalledWith(item('大份椰果', 5))
})
