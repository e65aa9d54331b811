import type { ProductCard } from '@/platform/chat'
import { toast } from '@/core/toast'
import { settings } from '@/settings'
import { store } from '@/core/store'
import { comLoading } from '@/components/frame/loading'

const { chatScript, chatAccessId } = settings
const address = chatScript && new URL(`${chatScript}?accessId=${chatAccessId}&autoShow=false&language=ZHCN`, location.href).href

const clients = { app: '来源于App', h5: '来源于H5' }
/** The user's name, as the customer service reads it before the name of a product. */
export function chatSender(): string {
  const { hand, userInfo } = store.sidebar
  const mobile = userInfo?.mobile ? ` 电话:${userInfo.mobile}` : ''
  const visitor = userInfo?.id ? `(${userInfo.contact}:${userInfo.id}${mobile})` : ''
  return `[${clients[hand]}${visitor}]`
}

/** Opens the chat with the customer service. It sees who writes and, on a product's page, about which product. */
export async function openCustomerChat(product?: ProductCard) {
  const { curUserId: userId, userInfo } = store.sidebar
  const visitor = userId > 0 ? { userId, nickName: userInfo?.contact || '新用户' } : { userId: '' as const, nickName: '游客' }
  comLoading.showComponent('正在连接客服')
  const outcome = await import('@/platform/chat').then(
    ({ openChat }) => openChat(address, visitor, product),
    () => 'absent',
  )
  comLoading.closeComponent()
  if (outcome === 'absent') toast('客服暂时无法连接，请稍后再试')
}
