import { openChat } from '@/platform/chat'
import { settings } from '@/settings'
import { store } from '@/core/store'
import { toast } from './ask'

/** Opens the chat with the customer service, which sees who writes. */
export async function openCustomerChat() {
  const { curUserId: userId, userInfo } = store.sidebar
  const visitor = userId > 0 ? { userId, nickName: userInfo?.contact || '新用户' } : { userId: '' as const, nickName: '游客' }
  if ((await openChat(settings.chatSite, visitor)) === 'absent') toast('客服暂时无法连接，请稍后再试')
}
