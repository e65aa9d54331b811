/*
 * Counts the cards of a shop's members and changes the flag or level of a single card. Both
 * changes check the request before cardOf fetches the card, so a refusal leaves it untouched.
 */
import { levelOf, type MemberCard } from '../member/members'
import { cardOf } from '../member/profiles'
import { type Operations, refuse } from '../operation'
import { timeText } from '../time'

/** What a shop does with the cards of its members. */
export const memberCardOperations: Operations = {
  'GET memberCompany/QueryVipCnt': {
    shop: 'companyId',
    answer({ shopId }, { members }) {
      // Cards with delFlag 1 are left out of both counts.
      const own = members.cards.filter(({ companyId, delFlag }) => companyId === shopId && delFlag !== 1)
      const today = timeText(new Date()).slice(0, 10)
      return { all: own.length, now: own.filter(({ createDate }) => createDate.startsWith(today)).length }
    },
  },
  'PUT memberCompany/updateflag': {
    shop: 'companyId',
    answer(asked, state) {
      const change = asked.body as MemberCard
      // Only 0 and 2 can be set here, so this operation cannot give a card the flag that the count
      // skips.
      if (![0, 2].includes(change.delFlag)) refuse('操作有误')
      cardOf(change, asked, state).delFlag = change.delFlag
    },
  },
  'PUT memberCompany/updatelevel': {
    shop: 'companyId',
    answer(asked, state) {
      const change = asked.body as MemberCard
      // The level must belong to the shop named in the request.
      if (levelOf(change, state)?.companyId !== change.companyId) refuse('会员等级不存在')
      cardOf(change, asked, state).memberLevelId = change.memberLevelId
    },
  },
}
