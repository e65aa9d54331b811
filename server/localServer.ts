import type { IncomingMessage, ServerResponse } from 'node:http'
import { buffer } from 'node:stream/consumers'
import { setTimeout as passed } from 'node:timers/promises'
import { sendMapScript } from './maps'
import { Refusal, refuse, Whole } from './operation'
import { sendPicture } from './pictureFiles'
import { clsProtocol, restProtocol } from './protocols'
import { send } from './send'
import { channelOf, createState, renewed, sessionOf, type State } from './state'
import { versionDescription } from './system'

export { createState, renewed }

/** A form carries a record as JSON text in one field. */
async function bodyOf(req: IncomingMessage): Promise<unknown> {
  const bytes = await buffer(req)
  if (!bytes.length) return {}
  const type = req.headers['content-type'] ?? ''
  const body = new Response(bytes, { headers: { 'content-type': type } })
  if (!type.includes('form')) return body.json()
  const fields = Object.fromEntries(await body.formData())
  const record = fields.data ?? fields.datajson
  return typeof record === 'string' ? JSON.parse(record) : fields
}

/** What the header x-local wishes, as in "slow=2000; refuse". */
const wishesOf = ({ headers }: IncomingMessage): Partial<Record<string, string>> =>
  Object.fromEntries(
    String(headers['x-local'] ?? '')
      .split(';')
      .map(wish => wish.trim().split('='))
      .map(([name, value = '']) => [name, value]),
  )

/**
 * The application server of the local run: it speaks both protocols and keeps everything in `state`.
 * Other addresses than its own go to `next`.
 */
export function createLocalServer(env: Record<string, string>, state: State = createState()) {
  const cls = clsProtocol(env.VITE_SIGN_KEY ?? '')

  async function answer(req: IncomingMessage, res: ServerResponse, path: string, query: string) {
    const wishes = wishesOf(req)
    if (wishes.slow) await passed(Number(wishes.slow))
    if ('drop' in wishes) return req.socket.destroy()
    if ('nojson' in wishes) return send(req, res, 200, { 'content-type': 'text/html' }, '<!doctype html><title>Bad Gateway</title>')

    const protocol = path === 'mall' || path === 'webAPI' ? cls : restProtocol
    const reply = (status: number, body: object) =>
      send(req, res, status, { 'content-type': 'application/json; charset=utf-8' }, JSON.stringify(body))
    try {
      if ('fail' in wishes) refuse('服务器错误', 500)
      if ('expire' in wishes) refuse('登录已过期', 401)
      if ('refuse' in wishes) refuse('暂时无法办理，请稍后再试')
      const { operation, params } = protocol.find(path, Object.fromEntries([...new URLSearchParams(query)].reverse()), req.method)
      const session = sessionOf(state, req.headers)
      if (operation.role && session?.role !== operation.role) refuse('登录已过期', 401)
      const asked = {
        params,
        body: await bodyOf(req),
        userId: session?.userId ?? 0,
        channel: channelOf(req.headers),
        rows: Number(wishes.rows ?? 0),
      }
      const data = await operation.answer(asked, state)
      reply(200, data instanceof Whole ? { ...protocol.done(null), ...data.body } : protocol.done(data ?? null))
    } catch (failure) {
      if (!(failure instanceof Refusal)) console.error(failure)
      const { message, status } = failure instanceof Refusal ? failure : new Refusal('服务器错误', 500)
      reply(status, protocol.refused(message, status))
    }
  }

  return (req: IncomingMessage, res: ServerResponse, next: () => void) => {
    const [path, query = ''] = req.url!.split('?')
    if (path.startsWith('/preview/')) return sendPicture(req, res, path.slice('/preview/'.length), state)
    if (path === '/maps') return sendMapScript(req, res, query, state)
    if (path === '/app/version.xml') return send(req, res, 200, { 'content-type': 'text/xml; charset=utf-8' }, versionDescription)
    // An operation of the client has a slash too many.
    if (path.startsWith('/spell/')) return answer(req, res, path.replace(/^\/spell\/+/, ''), query)
    return next()
  }
}
