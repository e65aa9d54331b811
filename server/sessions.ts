import type { Role } from '@/core/requestClient'
import type { TokenInfo } from '@/core/store/types'
import { type Asked, onlyAtCounter, onlyFor, type Operation, refuse } from './operation'
import type { Session } from './rows/session'
import type { State } from './state'

/** The header in which a role's token travels. */
const tokenNames: Record<Role, string> = { personal: 'user-token', merchant: 'merchant-token', platform: 'platform-token' }

export function issueToken(state: State, role: Role, userId: number): TokenInfo {
  const tokenValue = crypto.randomUUID()
  state.tokens.set(tokenValue, { role, userId })
  return { tokenName: tokenNames[role], tokenValue }
}

/** The browser adds it to every request: so the server knows the merchant behind a request in a user's session. The client removes it at the logout. */
export const cookieOf = ({ tokenName, tokenValue }: TokenInfo) => ({
  'set-cookie': `${tokenName}=${tokenValue}; Path=/spell; SameSite=Lax`,
})
/** For the logins whose answers have no room for a token. */
export const sessionCookie = (state: State, userId: number) => cookieOf(issueToken(state, 'personal', userId))

type Headers = NodeJS.Dict<string | string[]>

const channels: Record<string, Role> = { MERCHANT: 'merchant', ADMIN_APP: 'platform' }
/** As whom the client asks, logged in or not. */
export const channelOf = (headers: Headers): Role => channels[String(headers['request-channel'])] ?? 'personal'

/** Whose request it is, if its token is known. */
export function sessionOf({ tokens }: State, headers: Headers): Pick<Asked, 'isGuest'> & { session?: Session } {
  const [, inCookie] = /user-token=([^;]+)/.exec(String(headers.cookie)) ?? []
  const named = Object.values(tokenNames).map(name => headers[name])
  const token = named.find(Boolean) ?? inCookie
  return { session: tokens.get(String(token)), isGuest: !token }
}

/** The merchant's session on the phone, beside that of the request, and his shop. */
export function counterOf({ tokens, accounts }: State, headers: Headers): Pick<Asked, 'shopId' | 'counter'> {
  const [, inCookie] = /merchant-token=([^;]+)/.exec(String(headers.cookie)) ?? []
  const token = headers[tokenNames.merchant] ?? inCookie
  if (!token) return {}
  const counter = tokens.get(String(token)) ?? 'over'
  return { counter, shopId: accounts.find(({ id }) => counter !== 'over' && id === counter.userId)?.companyId }
}
/** Whoever has the name and the password of a shop acts for it. Once the password is changed, those who logged in with the old one are out. */
export function endOtherSessions(account: number, { counter }: Asked, { tokens }: State) {
  for (const [token, session] of tokens)
    if (session.role === 'merchant' && session.userId === account && session !== counter) tokens.delete(token)
}

/** Several rows can be sent at once. */
function shopsIn({ params, body }: Asked, name: string): unknown[] {
  const rows = [body].flat() as (Record<string, unknown> | null)[]
  const named = [params[name], ...rows.map(row => row?.[name])].filter(value => value !== undefined)
  return named.length ? named : [0]
}

/** Refuses a request to which its session gives no right. Guests name themselves as user 0. */
export function checkRight({ role, owner, shop, forGuests, forOperators }: Operation, asked: Asked, session?: Session) {
  const needed = role || ((shop || (owner && !owner.endsWith('?'))) && 'personal')
  const isAllowed = session?.role === needed || (forOperators && asked.isOperator) || (forGuests && asked.isGuest)
  if (needed && !isAllowed) refuse('登录已过期', 401)
  const named = owner && asked.params[owner.replace('?', '')]
  if (named && named !== '0') onlyFor(named, asked)
  if (shop) shopsIn(asked, shop).forEach(companyId => onlyAtCounter(companyId, asked))
}
