/*
 * Checks rewardMember on a fresh state: points are rounded down, a rise adds the level's gift
 * points, and a level outlasts the total that earned it.
 */
import { expect, test } from 'vitest'
import { book } from '../wallet/ledger'
import { rewardMember } from './memberProgramme'
import { createState } from '../history'

/** At the hot pot restaurant 100 yuan that are recharged bring 10 points, 10 that are spent one; with 1000 yuan recharged gold is reached. */
const [userId, companyId, gold] = [1020017, 101, 12]

test('who recharges gets points and rises, and never falls back', () => {
  const state = createState()
  const card = state.members.cards.find(card => card.companyId === companyId && card.memberId === 502)!
  Object.assign(
    state.members.levels.find(({ memberLevelId }) => memberLevelId === gold)!,
    { giftPoints: 50 },
  )
  const [before, first] = [card.points, card.memberLevelId]

  // 99.99 yuan hold nine full tens, hence 9 points.
  rewardMember(card, 'spent', 9999, state)
  expect([card.points, card.memberLevelId]).toEqual([before + 9, first])
  // Booked first, because the level is judged by the booked totals and not by the amount passed
  // in.
  book('stored', { userId, companyId, type: 34, money: 600, remark: '' }, state)
  rewardMember(card, 'recharged', 60000, state)
  expect([card.points, card.memberLevelId]).toEqual([before + 9 + 60 + 50, gold])

  // Without booked recharges gold is no longer earned, yet it stays.
  state.stored = []
  rewardMember(card, 'spent', 1000, state)
  expect([card.points, card.memberLevelId]).toEqual([before + 9 + 60 + 50 + 1, gold])
})
