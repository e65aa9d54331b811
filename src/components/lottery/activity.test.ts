/*
 * Checks the rules of a lottery from its countdown to the delivery of prizes. Rows mostly pass
 * through the real service calls with a faked reply, so the figures under test have been converted
 * as in the app, with strings turned into numbers and unreadable grades included. The helpers then
 * work on those converted rows.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import type { SpellUserSeqSummary } from '@/services/home/rankings'
import { fakeServer } from '@/testing/fakeServer'
import { canGiveAddress, standingIn, tiersOf, timeLeftText } from './activity'

const all = { size: 1000, index: 1 }
const answer = (dataList: object[]) => (fakeServer.reply = () => ({ body: { rspCode: 0, data: { dataList } } }))
async function prizesOf(...rows: object[]) {
  answer(rows)
  return (await ask(AppCommon.getProductLotteryActiveList, {}, all)).data!
}
async function recordsOf(...rows: object[]) {
  answer(rows)
  return (await ask(AppCommon.getPersonLotteryActiveList, {}, all)).data!
}

const minute = 60
/**
 * In seconds, like the input of timeLeftText. The first row is 90061 seconds, or 25 hours, 1
 * minute and 1 second, which reads as 1 day, 01 hour, 01 minute. Zero minutes are written as a
 * single 0.
 */
const day = 1440 * minute
test.each([
  [day + 61 * minute + 1, '1天01时01分'],
  [day, '1天00时0分'],
  [25 * minute, '0天00时25分'],
])('%i seconds before the draw', (seconds, text) => expect(timeLeftText(seconds)).toBe(text))

/**
 * Ranking by goods reads winseq and ranking by draws reads seq, so the two differ here to show
 * which one was taken.
 */
const own = { winseq: 25, seq: 10 } as SpellUserSeqSummary
test.each([
  ['by goods', 0, own, { rank: 25, gap: 15 }],
  ['by draws, just within', 1, own, { rank: 10, gap: 0 }],
  ['at random', 2, own, { rank: 0, gap: 0 }],
  ['without a place', 0, undefined, { rank: 0, gap: 0 }],
])('how far the user is from the first prize: %s', async (_, type, figures, expected) => {
  // The first rule of grade 0 counts, and its strings arrive as numbers. Its last rank is 10, so
  // rank 25 is 15 short; the later rule ending at 3 is ignored.
  const rules = await prizesOf(
    { type: 0, grade: 1, rankEnd: 50 },
    { type: 0, grade: '0', rankEnd: '10' },
    { type: 0, grade: 0, rankEnd: 3 },
  )
  expect(standingIn(type, rules, figures)).toEqual(expected)
})

test('winners stand under their prizes, best ranks first, and who has won nothing stands nowhere', async () => {
  const prizes = await prizesOf(
    { id: 1, type: 0, grade: 0, num: 2 },
    { id: 2, type: 0, grade: 1, num: 1 },
    { id: 3, type: 2, grade: 1, money: '88.00' },
    { id: 4, type: 1, grade: 0, productName: '空气炸锅' },
    { id: 5, type: 1, grade: 'x' },
  )
  // User 4 has no type and matches no prize. The unreadable grade of user 5 counts as 0, which
  // puts him under prize 4, between ranks 2 and 9. Prize 5, whose own grade is unreadable, matches
  // no rule and sorts first.
  const records = await recordsOf(
    { userId: 1, type: 1, grade: 0, rank: '9' },
    { userId: 2, type: 1, grade: 0, rank: 2 },
    { userId: 3, type: 2, grade: 1, rank: 4 },
    { userId: 4, rank: 1 },
    { userId: 5, type: 1, grade: 'first', rank: 3 },
  )
  const tiers = tiersOf(prizes, records).map(({ id, ruleItem, winners }) => [id, ruleItem?.id, winners.map(({ userId }) => userId)])
  expect(tiers).toEqual([
    [5, undefined, []],
    [4, 1, [2, 5, 1]],
    [3, 2, [3]],
  ])
})

test('nobody learns where the prizes of others go', async () => {
  store.tooggleCurUserId(7)
  const addr = JSON.stringify({ name: '林小鹿', mobile: '13800132046', address: '科技园' })
  // The owner is recognised whether his id comes as a string or a number, and an address may be
  // JSON or plain text.
  const records = await recordsOf({ userId: '7', addr }, { userId: 8, addr }, { userId: 7, addr: '科技园' })
  expect(records.map(record => record.addr?.address)).toEqual(['科技园', undefined, '科技园'])
  expect(JSON.stringify(records[1])).not.toContain('科技园')
})

test('an address can be given for seven days', () => {
  // Months count from 0, so this is 1 January at 10:00. The limit itself is already too late.
  const won = { crateDate: new Date(2024, 0, 1, 10) }
  expect(canGiveAddress(won, new Date(2024, 0, 8, 9, 59, 59))).toBe(true)
  expect(canGiveAddress(won, new Date(2024, 0, 8, 10))).toBe(false)
})

test('the running ranking counts goods where it has them, else draws', async () => {
  // Both counts are present, and wincnt goes before cnt. The row in countList has only cnt and
  // falls back to it.
  const spList = [{ userId: '4', contact: ' 阿杰 ', wincnt: '3', cnt: 9, rmoney: '12.345' }]
  fakeServer.reply = () => ({ body: { rspCode: 0, data: { spList, countList: [{ cnt: 9 }] } } })
  const { data } = await ask(AppCommon.getGWSortList, {}, all)
  expect(data!.spList[0]).toMatchObject({ userId: 4, contact: '阿杰', pcount: 3, rmoney: 12.35 })
  expect(data!.countList[0].pcount).toBe(9)
})
