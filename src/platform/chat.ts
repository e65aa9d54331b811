/** The customer-service chat is a script of its vendor. It knows its visitor by a global record. */
interface ChatWindow {
  m7ProductInfo?: ProductCard
  qimoClientId?: { userId: number | ''; nickName: string }
  qimoChatClick?(): void
}
const chat = window as ChatWindow

/** What the visitor is looking at: the chat shows it above the first message and offers to send it. */
export interface ProductCard {
  visible: boolean
  actionText: string
  actionTextColor: string
  title: string
  sub_title: string
  price: string
  other_attr_one: string
  other_attr_two: string
  other_attr_three: string
  other_title_one?: string
  other_title_two?: string
  other_title_three?: string
  img: string
  target: string
  showCardInfoMsg: string
}

/** Pages that show a product fill it before they open the chat. */
export const m7ProductInfo: ProductCard = (chat.m7ProductInfo = {
  visible: true,
  actionText: '发送',
  actionTextColor: '#fff',
  title: '',
  sub_title: '',
  price: '',
  other_attr_one: '',
  other_attr_two: '',
  other_attr_three: '',
  img: '',
  target: '',
  showCardInfoMsg: '1',
})

const load = (address: string) =>
  new Promise<void>(resolve => {
    const script = document.createElement('script')
    script.src = address
    script.onload = () => resolve()
    script.onerror = () => {
      script.remove()
      resolve()
    }
    document.head.append(script)
  })

/** Opens the chat window. The script comes when it is first wanted. */
export async function openChat(address: string, visitor: ChatWindow['qimoClientId']): Promise<'done' | 'absent'> {
  chat.qimoClientId = visitor
  m7ProductInfo.target ||= address
  if (!chat.qimoChatClick && address) await load(address)
  if (!chat.qimoChatClick) return 'absent'
  chat.qimoChatClick()
  return 'done'
}
