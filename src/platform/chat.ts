/** The customer-service chat is a script of its vendor. It knows its visitor by a global record. */
interface ChatWindow {
  qimoClientId?: { userId: number | ''; nickName: string }
  qimoChatClick?(): void
}
const chat = window as ChatWindow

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
  if (!chat.qimoChatClick && address) await load(address)
  if (!chat.qimoChatClick) return 'absent'
  chat.qimoChatClick()
  return 'done'
}
