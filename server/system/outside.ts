import type { IncomingMessage, ServerResponse } from 'node:http'
import { escaped, send, standInPage } from '../send'

/** In the place of the script of the chat: its window is a page of its own here. */
const chatScript = `window.qimoChatClick = () => {
  const { userId, nickName } = window.qimoClientId
  const { title, other_title_one: more } = window.m7ProductInfo
  location.href = '/spell/outside/chat?' + new URLSearchParams({ userId, nickName, title, more })
}`

/** Says what the customer service sees of its visitor. */
function chat(query: string) {
  const { userId, nickName, title, more } = Object.fromEntries(new URLSearchParams(query)) as Record<string, string | undefined>
  const facts = [`访客：${nickName}${userId && `（${userId}）`}`, title && `咨询：${title}`, more].filter(Boolean)
  return standInPage('在线客服', facts.map(fact => `<p>${escaped(fact)}</p>`).join(''))
}
const app = standInPage('下载禾木集', '<p>这里是应用商店里禾木集的页面。</p>')
const site = standInPage('禾木集官网', '<p>这里是运营公司的官方网站。</p>')

/** In the place of what others have in a deployment: the app's store, the company's own site, and the chat with the customer service. */
export function answerOutside(req: IncomingMessage, res: ServerResponse, page: string, query: string) {
  const isScript = page === 'chat.js'
  const type = isScript ? 'text/javascript' : 'text/html'
  const text = isScript ? chatScript : page === 'chat' ? chat(query) : page === 'site' ? site : app
  send(req, res, 200, { 'content-type': `${type}; charset=utf-8` }, text)
}
