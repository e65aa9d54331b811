import { http, HttpFailure, type HttpRequest } from '@/core/http'

type Reply = { status?: number; body: unknown } | Error

/**
 * Answers the client's requests in a unit test. `reply` decides; `requests` holds what was sent:
 * the address below the server as it was on the wire (`raw`) and decoded.
 */
export const fakeServer = {
  reply: (() => ({ body: { rspCode: 0, data: null } })) as (address: string, request: HttpRequest) => Reply | Promise<Reply>,
  requests: [] as { address: string; raw: string; headers: Record<string, unknown>; body: unknown }[],
}

http.send = async request => {
  const raw = request.url.replace(`${location.origin}/`, '')
  const address = decodeURIComponent(raw)
  fakeServer.requests.push({ address, raw, headers: { ...request.headers }, body: request.data })
  const reply = await fakeServer.reply(address, request)
  if (reply instanceof Error) throw reply instanceof HttpFailure ? reply : new HttpFailure('network')
  return { status: reply.status ?? 200, data: reply.body }
}
