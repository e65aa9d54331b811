/*
 * Checks the three outcomes of loading a member's card: its points, null for no card, and
 * undefined while nobody knows. The profile id 0 makes `load` look for the profile before the
 * card.
 */
import { expect, test } from 'vitest'
import { useVisit } from '@/components/frame/visit'
import { fakeServer } from '@/testing/fakeServer'
import { inSetup } from '@/testing/inSetup'
import { useMember } from './member'

const [refused, nothing, profile] = [
  { code: 601, msg: '会员不存在', data: null },
  { code: 0, data: null },
  { code: 0, data: { id: 501 } },
]
const card = { code: 0, data: { memberId: 501, points: 120 } }

test.each<[string, (object | Error)[], number | null | undefined]>([
  ['a member has his points', [profile, card], 120],
  ['some servers refuse to tell of who is none', [refused], null],
  ['others tell nothing', [nothing], null],
  ['the same goes for his card at a shop', [profile, refused], null],
  ['or', [profile, nothing], null],
  ['without an answer nobody knows', [new Error()], undefined],
  ['nor', [profile, new Error()], undefined],
])('%s', async (_, answers, points) => {
  fakeServer.reply = address => {
    // False and true become 0 and 1, so the first answer is for the profile and the second for the
    // card.
    const answer = answers[Number(address.includes('memberCompany'))]
    return answer instanceof Error ? answer : { body: answer }
  }
  const member = inSetup(() => useMember(useVisit(), 0))
  await member.load(101)
  // The `&&` lets null and undefined through unchanged, which keeps "none" apart from "unknown".
  expect(member.card.value && member.card.value.points).toBe(points)
})
