/** The product that the visitor is looking at. The chat shows it above the first message, and offers to send it. */
const noProduct = {
  title: '',
  sub_title: '',
  price: '',
  img: '',
  /** The address that the card opens. */
  target: '',
  other_title_one: '',
  other_title_two: '',
  other_title_three: '',
  other_attr_one: '',
  other_attr_two: '',
  other_attr_three: '',
}
export type ProductCard = Partial<typeof noProduct>

interface Visitor {
  userId: number | ''
  nickName: string
}

/** The customer-service chat is a script of its vendor. It reads two records of the page and opens by a function. */
const chat = window as { qimoClientId?: Visitor; m7ProductInfo?: object; qimoChatClick?(): void }
const card = (chat.m7ProductInfo = { visible: true, actionText: '发送', actionTextColor: '#fff', showCardInfoMsg: '1', ...noProduct })

/** The script goes on setting itself up after it has loaded. */
async function settled() {
  const end = Date.now() + 8000
  while (!chat.qimoChatClick && Date.now() < end) await new Promise(done => setTimeout(done, 100))
}

/** Loads the script. For another visitor it is loaded again, because it reads the visitor only once. */
async function loadWebChat(address: string, visitor: Visitor) {
  chat.qimoClientId = visitor
  delete chat.qimoChatClick
  document.querySelectorAll('script').forEach(script => script.src === address && script.remove())
  const script = document.createElement('script')
  script.src = address
  const isLoaded = await new Promise<boolean>(resolve => {
    script.onload = () => resolve(true)
    script.onerror = () => resolve(false)
    document.head.append(script)
  })
  if (isLoaded) await settled()
}

let loaded: { visitor: string; ended: Promise<void> } | undefined

/** Opens the chat window. The script comes when it is first wanted. */
export async function openChat(address: string, visitor: Visitor, product: ProductCard = {}): Promise<'done' | 'absent'> {
  if (!address) return 'absent'
  Object.assign(card, noProduct, { target: new URL(address).origin }, product)
  const name = JSON.stringify(visitor)
  if (loaded?.visitor !== name) loaded = { visitor: name, ended: loadWebChat(address, visitor) }
  await loaded.ended
  if (!chat.qimoChatClick) {
    loaded = undefined
    return 'absent'
  }
  chat.qimoChatClick()
  return 'done'
}
