import type { Role } from '@/core/requestClient'
import type { TokenInfo } from '@/core/store/types'
import { type Asked, onlyFor, type Operation, refuse } from './operation'
import type { State } from './state'

export interface Session {
  role: Role
  userId: number
}

/** The header in which a role's token travels. */
const tokenNames: Record<Role, string> = { personal: 'user-token', merchant: 'merchant-token', platform: 'platform-token' }

export function issueToken(state: State, role: Role, userId: number): TokenInfo {
  const tokenValue = crypto.randomUUID()
  state.tokens.set(tokenValue, { role, userId })
  return { tokenName: tokenNames[role], tokenValue }
}

/** The browser sends it by itself with whatever is asked in anybody's name. */
export const cookieOf = ({ tokenName, tokenValue }: TokenInfo) => ({
  'set-cookie': `${tokenName}=${tokenValue}; Path=/spell; HttpOnly; SameSite=Lax`,
})
/** For the logins whose answers have no room for a token. */
export const sessionCookie = (state: State, userId: number) => cookieOf(issueToken(state, 'personal', userId))

type Headers = NodeJS.Dict<string | string[]>

const channels: Record<string, Role> = { MERCHANT: 'merchant', ADMIN_APP: 'platform' }
/** As whom the client asks, logged in or not. */
export const channelOf = (headers: Headers): Role => channels[String(headers['request-channel'])] ?? 'personal'

/** Whose request it is, if its token is known. */
export function sessionOf({ tokens }: State, headers: Headers): Session | undefined {
  const [, inCookie] = /user-token=([^;]+)/.exec(String(headers.cookie)) ?? []
  const named = Object.values(tokenNames).map(name => headers[name])
  return tokens.get(String(named.find(Boolean) ?? inCookie))
}

/** The shop behind whose counter the phone is. */
export function counterOf({ tokens, accounts }: State, headers: Headers): number | undefined {
  const [, inCookie = ''] = /merchant-token=([^;]+)/.exec(String(headers.cookie)) ?? []
  const session = tokens.get(inCookie)
  return accounts.find(({ id }) => id === session?.userId)?.companyId
}

/** A guest calls himself 0. */
export function checkRight({ role, owner }: Operation, asked: Asked, session?: Session) {
  const needed = role || (owner && !owner.endsWith('?') && 'personal')
  if (needed && session?.role !== needed) refuse('登录已过期', 401)
  const named = owner && asked.params[owner.replace('?', '')]
  if (named && named !== '0') onlyFor(named, asked)
}
