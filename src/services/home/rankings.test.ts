/*
 * Feeds the ranking call a faked server reply and checks how its answer turns raw rows and the
 * user's own record into display values.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import { fakeServer } from '@/testing/fakeServer'
import { getGWSpellPersonSortList } from './rankings'

const askFor = async (answer: object) => {
  fakeServer.reply = () => ({ body: { rspCode: 0, ...answer } })
  return (await ask(getGWSpellPersonSortList, { flag: 1, userId: 7 }, { size: 20, index: 1 })).data!
}

// A blank contact falls back to the masked mobile: eleven digits keep three in front and four
// behind, five keep one at each end, two only the last.
test.each([
  [{ contact: ' 小满 ', mobile: '13800135128' }, '小满'],
  [{ contact: ' ', mobile: '13800135128' }, '138****5128'],
  [{ mobile: '12345' }, '1***5'],
  [{ mobile: '12' }, '*2'],
  [{ mobile: '1' }, '*'],
  [{}, '*'],
])('%j is shown as %s', async (row, name) => expect((await askFor({ list: [row] })).rows[0].contact).toBe(name))

// An empty record counts as none, so no summary of zeros appears.
test.each([
  ['one', { cnt: '3', nototal: '12.80' }, 12.8],
  ['the first of a list', [{ nototal: 5 }, { nototal: 6 }], 5],
  ['none in an empty record', {}, undefined],
  ['none in an empty list', [], undefined],
  ['none at all', null, undefined],
])("the user's own figures: %s", async (_, user, total) => expect((await askFor({ user })).user?.nototal).toBe(total))
