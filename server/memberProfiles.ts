/*
 * Registers the asking user as a member, with a name, a phone number and at most one profile.
 */
import type { MemberProfile } from '@/core/user'
import { onlyFor, type Operations, refuse } from './operation'

export const memberProfileOperations: Operations = {
  'POST member/register': {
    role: 'personal',
    answer(asked, { members }) {
      const { nickName, mobile, ...profile } = asked.body as MemberProfile
      onlyFor(profile.userId, asked)
      if (!nickName?.trim() || !mobile?.trim()) refuse('请填写姓名和手机号')
      if (members.profiles.some(({ userId }) => userId === profile.userId)) refuse('您已注册会员')
      const id = Math.max(...members.profiles.map(other => other.id)) + 1
      // The default birthday stands before the spread, so that one sent along replaces it.
      members.profiles.push({ birthday: '', ...profile, nickName, mobile, id })
    },
  },
}
