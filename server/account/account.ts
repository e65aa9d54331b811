import { type Operations, refuse } from '../operation'
import type { State } from '../state'

const userOf = (id: number, { users }: State) => users.find(user => user.id === id) ?? refuse('用户不存在')

export const accountOperations: Operations = {
  // One field of the profile.
  'main_user/modUserNS': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer({ params: { contact, sex, headerImg }, userId }, state) {
      if (contact !== undefined && (!contact.trim() || contact.length > 20)) refuse('昵称必须为4-20个中英文、数字字符！')
      if (sex !== undefined && !['男', '女'].includes(sex)) refuse('性别不正确')
      const saved = { ...(contact !== undefined && { contact }), ...(sex !== undefined && { sex }), ...(headerImg && { headerImg }) }
      Object.assign(userOf(userId, state), saved)
      return saved
    },
  },
  // What others see of a deleted user stays. Nobody can log in as him any more, and his number and his WeChat are free for a new account.
  'main_user/deleteStatusUser': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer({ userId }, state) {
      Object.assign(userOf(userId, state), { deleteStatus: 0, contact: '已注销用户', mobile: '', headerImg: '', userloginList: [] })
      for (const [token, session] of state.tokens) if (session.role === 'personal' && session.userId === userId) state.tokens.delete(token)
      for (const [phone, owner] of state.phones) if (owner === userId) state.phones.delete(phone)
    },
  },
}
