/*
 * Sends raw rows through the fake server and the real service before `openedBy` sees them. That
 * way the conversion is covered too: ids and flags arrive as text, but `openedBy` compares them
 * with numbers by `===`.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import { fakeServer } from '@/testing/fakeServer'
import { openedBy } from './opened'

const nothing = { gwIDList: '', noAddrTag: 0, isShareWithCode: false }
// An empty row matters in two ways: its missing `is_addr` is passed over in favour of an earlier
// row, while `inputPassword` is taken from the very last row alone. A meeting that matches no `id`
// falls back on all rows.
test.each<[string, object[], number, object]>([
  ['nothing', [], 0, nothing],
  ['the group buys of all its lotteries', [{ spellids: ' 11,12 ' }, {}, { spellids: '13' }], 0, { ...nothing, gwIDList: '11,12,13' }],
  [
    'those of the meeting that was asked for',
    [
      { id: '5', spellids: '11' },
      { id: '7', spellids: '13' },
    ],
    7,
    { ...nothing, gwIDList: '13' },
  ],
  ['those of a meeting that nobody has named', [{ id: 5, spellids: '11' }], 7, { ...nothing, gwIDList: '11' }],
  ['what needs no address, as the last to say so has it', [{ is_addr: '0' }, {}], 0, { ...nothing, noAddrTag: 1 }],
  ['what can be sent, unless it clearly is not', [{ is_addr: 'no' }], 0, nothing],
  [
    'to whoever gets the link, if the last one says so',
    [{ inputPassword: 0 }, { inputPassword: '1' }],
    0,
    { ...nothing, isShareWithCode: true },
  ],
])('a code opens %s', async (_, spellids, meeting, opened) => {
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { spellids } } })
  const { data } = await ask(AppCommon.getMeetLotteryCodeActiveList, { lotteryCode_md5: '' }, { size: 1000, index: 1 })
  expect(openedBy(data!, meeting)).toEqual(opened)
})
