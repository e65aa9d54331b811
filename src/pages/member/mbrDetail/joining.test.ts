/*
 * Checks both decisions in a row: `missingOf` turns what is known of a user into what he lacks,
 * and `nextStep` turns that and the step he left for into what the page does. Each row overrides
 * only some fields of a full member.
 */
import { expect, test } from 'vitest'
import { missing, missingOf, nextStep } from './joining'

const member = { isLoggedIn: true, hasWechat: true, memberId: 501, hasCard: true }

// Straight from the login, a user without WeChat lacks 2 and left for 1: the numbers differ, so he
// goes on. A `memberId` above 0 is looked at before `hasWechat`, so a member whom WeChat does not
// know lacks only the card.
test.each([
  ['a guest', { isLoggedIn: false, memberId: 0, hasCard: false }, 0, missing.login, 'go'],
  ['a guest who has turned back at the login', { isLoggedIn: false, memberId: 0, hasCard: false }, 1, missing.login, 'wait'],
  ['a user whom WeChat does not know', { hasWechat: false, memberId: 0, hasCard: false }, 0, missing.wechat, 'go'],
  ['the same, straight from the login', { hasWechat: false, memberId: 0, hasCard: false }, 1, missing.wechat, 'go'],
  ['a user without a profile', { memberId: 0, hasCard: false }, 0, missing.profile, 'offer'],
  ['the same, back from WeChat', { memberId: 0, hasCard: false }, 2, missing.profile, 'go'],
  ['the same, who has turned back at the registration', { memberId: 0, hasCard: false }, 3, missing.profile, 'wait'],
  ['a member of other shops', { hasCard: false }, 0, missing.card, 'offer'],
  ['the same, just registered', { hasCard: false }, 3, missing.card, 'go'],
  ['a member of other shops whom WeChat does not know', { hasWechat: false, hasCard: false }, 0, missing.card, 'offer'],
  ['who has a card, back from the login', {}, 1, missing.nothing, 'wait'],
])('%s', (_, known, leftFor, lacks, step) => {
  expect(missingOf({ ...member, ...known })).toBe(lacks)
  expect(nextStep(lacks, leftFor)).toBe(step)
})
