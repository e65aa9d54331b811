/*
 * Runs the client's saving of extras against the server state while answers get lost or another
 * phone changes a row. The first test repeats a save after a lost answer and counts what is
 * stored; the second moves rows that are out of date.
 */
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { http } from '@/core/http'
import { type GroupShelf, itemForm, newGroup, productGroups, saveGroup, saveItems, templateGroups } from '@/merchant/products/extras/groups'
import { inOrder, itemRows, useRows } from '@/merchant/products/extras/rows'
import { createState } from '../history'
import { usePhone } from '../testing/phone'

const [merchant, companyId, productId] = [1020017, 101, '20001']

/** The answer to one of the next requests never comes, although the work is done. Answers how the line is mended. */
function loseAnswer(number: number) {
  vi.spyOn(console, 'info').mockImplementation(() => undefined)
  const { send } = http
  // The request is carried out before its answer is dropped. With number 1 the first answer passes
  // and the second is lost; after that the counter is negative, which counts as true, so the rest
  // pass.
  http.send = async request => {
    const answer = await send(request)
    return number-- ? answer : { status: 0, data: null }
  }
  return () => void (http.send = send)
}

test.each<[string, GroupShelf]>([
  ['with a product', productGroups(productId, 'IngrsList')],
  ['as a template', templateGroups(companyId)],
])('a group of extras is stored %s once, and so is each of its items, whichever answer is lost', async (_, shelf) => {
  usePhone(createState(), merchant, companyId)
  for (let lost = 0; lost < 10; lost++) {
    const IngrsList = [...(await shelf.stored()).data!]
    const info = { id: productId, companyId, IngrsList }
    // Another one has the same name.
    const group = newGroup(info, IngrsList[0].attributeOne)
    const item = (lblName: string, lblPrice: number) => {
      const { place: _place, ...row } = itemForm(group, -1)
      return { ...row, lblName, lblPrice }
    }
    group.labelVoList.push(item('煎蛋', 2.5))
    group.labelVoList.push(item('豆腐', 3))
    const mend = loseAnswer(lost)
    const save = async () => (await saveGroup(group, shelf, IngrsList)).failure
    // The same group object is saved again, so the client has to find out what the first try has
    // stored. If nothing was lost here, the loss can still hit the items below.
    if (await save()) expect(await save()).toBeUndefined()

    const added = item('手工面', 5)
    const add = async () => (await saveItems(group, [added], shelf)).failure
    if (await add()) expect(await add()).toBeUndefined()
    mend()
    const { data } = await shelf.stored()
    // Exactly one group more than before: repeating the save has added no twin.
    expect(data!.length).toBe(IngrsList.length + 1)
    expect(data!.at(-1)!.labelVoList.map(({ lblName, lblPrice, lblSort }) => [lblName, lblPrice, lblSort])).toEqual([
      ['煎蛋', 2.5, 1],
      ['豆腐', 3, 2],
      ['手工面', 5, 3],
    ])
  }
})

test('extras that are put in order keep the price that another phone has given them meanwhile', async () => {
  usePhone(createState(), merchant, companyId)
  const shelf = templateGroups(companyId)
  const [{ id, labelVoList: items }] = (await shelf.stored()).data!
  const labels = shelf.labels(id)
  // The server now has 9, while items still holds the old price. move has to change the order
  // without writing that old price back.
  await labels.update([{ ...items[0], lblPrice: 9 }])
  await useRows(ref(items), itemRows, labels.nameOf, () => labels).move(0, 1)
  const now = inOrder((await labels.stored()).data!, 'lblSort').map(({ lblName, lblPrice }) => [lblName, lblPrice])
  expect(now.slice(0, 2)).toEqual([
    [items[1].lblName, items[1].lblPrice],
    [items[0].lblName, 9],
  ])
})
