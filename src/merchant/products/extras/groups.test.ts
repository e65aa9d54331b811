/*
 * Checks that saving an item keeps what changed on the server meanwhile, and that an older draft
 * gets the fields it lacks.
 */
import { expect, test, vi } from 'vitest'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { complete, type ExtrasDraft, type GroupShelf, saveItems } from './groups'

test('an extra that gets another name keeps the price that another phone has given it meanwhile', async () => {
  const item = (lblName: string, lblPrice: number) => ({ ...MerchantApi.createPMSpecLabelRow('5', 0, []), id: 9, lblName, lblPrice })
  const save = vi.fn(async () => ({ data: null }))
  // `labels` is enough here: a group that has an id is not saved itself, and a single known item
  // goes through `save`.
  const shelf = { labels: () => ({ stored: async () => ({ data: [item('椰果', 5)] }), save }) } as unknown as GroupShelf
  const group = { ...MerchantApi.createPMSpecRow(101, '3', '5', 2, '小料', []), labelVoList: [item('椰果', 3)] }
  await saveItems(group, [item('大份椰果', 3)], shelf)
  // The price was 3 both when read and when sent, so it counts as unchanged and the stored 5
  // stays; only the name is laid over it.
  expect(save).toHaveBeenCalledWith(item('大份椰果', 5))
})

test('what was typed on the form of an extra can be saved after an update of the client that knows more of it', () => {
  const [group, item] = [
    { id: '5', attributeOne: '小料', labelVoList: [{ id: 9, lblName: '椰果' }] },
    { lblName: '红豆', place: 1 },
  ]
  const draft = { edited: { group, item } } as unknown as ExtrasDraft
  // Works in place on the draft and returns nothing.
  complete(draft)
  expect(draft.edited).toMatchObject({
    group: { ...group, sort: 0, labelVoList: [{ id: 9, lblName: '椰果', lblPrice: 0 }] },
    item: { ...item, id: 0, lblPrice: '' },
  })
})
