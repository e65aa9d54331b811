/*
 * Answers the requests of the local run, either by a handler for a particular address or by an
 * operation that one of two protocols finds. The returned function sorts requests by path;
 * `answer` then reads the wishes, finds the operation, reads body and session, checks the right,
 * does what is due and only then runs the operation. A refusal thrown on the way ends in one
 * `catch`, which words it in the protocol that was asked. Requests share one `state`, so what one
 * changes the next one sees.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as passed } from 'node:timers/promises'
import { doWhatIsDue } from './due'
import { answerShare, askForKuaiShou } from './groupbuy/sharing'
import { answerMaps } from './location/maps'
import { type Asked, Refusal, refuse, Whole } from './operation'
import { sendPicture } from './system/pictureFiles'
import { clsProtocol, restProtocol } from './protocols'
import { bodyOf, filtersIn, wishesOf } from './request'
import { send } from './send'
import { channelOf, checkRight, counterOf, sessionOf } from './sessions'
import { answerContract } from './merchant/contracts'
import type { State } from './state'
import { answerOutside } from './system/outside'
import { versionDescription } from './system/system'
import { written } from './written'
import { createState, renewed } from './history'

export { createState, renewed }

/** The answer is lost on its way. It has begun, or the browser would send the request once more. */
const hangUp = (res: ServerResponse) => res.writeHead(200, { 'content-length': 2 }).write('{', () => res.destroy())

/**
 * The application server of the local run: it speaks both protocols and keeps everything in `state`.
 * Other addresses than its own go to `next`.
 */
export function createLocalServer(env: Record<string, string>, state: State = createState()) {
  const cls = clsProtocol(env.VITE_SIGN_KEY ?? '')
  state.amountKey = env.VITE_AMOUNT_KEY ?? ''

  async function answer(req: IncomingMessage, res: ServerResponse, path: string, query: string) {
    const protocol = path === 'mall' || path === 'webAPI' ? cls : restProtocol
    // The first of two equal names wins. `fromEntries` keeps the last, so the list is turned
    // round: `a=1&a=2` gives 1.
    const sent: Asked['params'] = Object.fromEntries([...new URLSearchParams(query)].reverse())
    const wishes = wishesOf(req, (protocol === cls && sent.action) || path)
    if (wishes.slow) await passed(wishes.slow)
    // No operation has been looked up yet, so this page comes without any work done.
    if ('nojson' in wishes) return send(req, res, 200, { 'content-type': 'text/html' }, '<!doctype html><title>Bad Gateway</title>')

    function reply(status: number, body: object, headers = {}) {
      // Looked at only when an answer is ready, so the operation has done its work by then.
      if ('drop' in wishes) return hangUp(res)
      send(req, res, status, { 'content-type': 'application/json; charset=utf-8', ...headers }, written(body))
    }
    try {
      // Thrown inside the `try`, so that wished failures take the way of real ones.
      if ('fail' in wishes) refuse('服务器错误', 500)
      if ('expire' in wishes) refuse('登录已过期', 401)
      if ('refuse' in wishes) refuse('暂时无法办理，请稍后再试')
      const { operation, params } = protocol.find(path, sent, req.method)
      const body = await bodyOf(req)
      const { session, isGuest } = sessionOf(state, req.headers)
      // Values of the address are laid over those of the body, so a body cannot replace an id that
      // the address gives.
      const asked: Asked = {
        params: { ...filtersIn(body), ...params },
        body,
        userId: session?.userId ?? 0,
        isGuest,
        channel: channelOf(req.headers),
        ...counterOf(state, req.headers),
        isOperator: session?.role === 'platform',
        site: `http://${req.headers.host}/`,
        rows: wishes.rows ?? 0,
        hasProviders: 'providers' in wishes,
        isDrawing: 'drawing' in wishes,
        isRefundFailing: 'norefund' in wishes,
      }
      // The right is checked before anything is changed, even by what is due.
      checkRight(operation, asked, session)
      // Overdue work is done here, on a request, so that the operation sees the state as it should
      // be by now.
      doWhatIsDue(state)
      const data = await operation.answer(asked, state)
      // The fields of a `Whole` are laid over those of an empty answer, and it may bring headers
      // of its own.
      if (data instanceof Whole) reply(200, { ...protocol.done(null), ...data.body }, 'nosession' in wishes ? {} : data.headers)
      else reply(200, protocol.done(data ?? null))
    } catch (failure) {
      // Whoever has asked may have closed the page meanwhile.
      if (req.socket.destroyed) return
      if (!(failure instanceof Refusal)) console.error(failure)
      // An unexpected failure is written to the console, and whoever asks gets only a general
      // message.
      const { message, status, role } = failure instanceof Refusal ? failure : new Refusal('服务器错误', 500)
      reply(status, { ...protocol.refused(message, status, path), role })
    }
  }

  // The order counts: the special addresses below `/spell/` come before the general one, which
  // would take them for operations.
  return (req: IncomingMessage, res: ServerResponse, next: () => void) => {
    const [path, query = ''] = req.url!.split('?')
    if (path.startsWith('/preview/')) return sendPicture(req, res, path.slice('/preview/'.length), state)
    if (/^\/(maps|api\/gljs|qqmapapi)\b/.test(path)) return answerMaps(req, res, path, query, state)
    if (path === '/app/version.xml') return send(req, res, 200, { 'content-type': 'text/xml; charset=utf-8' }, versionDescription)
    if (path.startsWith('/spell/contracts/')) return answerContract(req, res, path.slice('/spell/contracts/'.length), state)
    if (path.startsWith('/spell/outside/')) return answerOutside(req, res, path.slice('/spell/outside/'.length), query)
    if (path === '/spell/douyin') return answerShare(req, res, query, state)
    if (path === '/spell/kuaishou') return askForKuaiShou(req, res, query, state)
    if (path === '/kuaishou/shareVideo') return answer(req, res, path.slice(1), query)
    // An operation of the client has a slash too many.
    if (path.startsWith('/spell/')) return answer(req, res, path.replace(/^\/spell\/+/, ''), query)
    return next()
  }
}
