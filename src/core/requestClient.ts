import { settings } from '@/settings'
import { answeredAhead } from './ahead'
import { http, type HttpAnswer, HttpFailure, type HttpRequest, withBody } from './http'
import { pageAhead, replace, router } from './router'
import { wireExtra } from './query'
import { kept } from './storage'
import { store, type TokenInfo } from './store'
import { toast } from './toast'
import { getUrlNoParam } from './urls'

export type Role = 'personal' | 'merchant' | 'platform'
/**
 * What the app asks by itself, or for somebody who is only about to log in, goes out in the session of this token, or in none. Whatever comes
 * of it, the user hears nothing, and his own session goes on.
 */
export interface Aside {
  token?: TokenInfo
}
/** In the session that is there, if there is one. */
export const byItself: Aside = {
  get token() {
    return store.sidebar
  },
}
/** Whose session a request goes out in. */
export type Asker = Role | Aside

export interface RequestOptions extends HttpRequest {
  params?: Record<string, unknown>
  /** The values of `params` are encoded already, and go out as they are. */
  encoding?: boolean
  /** Whose session the request belongs to; the consumer's when none is named. */
  role?: Asker | ''
  /** Resolves with the whole answer (status and body) instead of the body. */
  custom?: { respondAll?: boolean }
}

/** Why a request failed. It carries no more than can be shown or logged: never the request with its token. */
export class RequestFailure extends Error {
  constructor(
    message: string,
    readonly status?: number,
  ) {
    super(message)
  }
  toJSON() {
    return { message: this.message, status: this.status }
  }
}

const roles = {
  personal: {
    channel: 'APP',
    token: () => [store.sidebar.tokenName, store.sidebar.tokenValue],
    kept: () => kept.userToken.read()?.tokenValue,
    login: { path: '/denglu' },
    logOut: () => store.toggleUserOutLogin(),
  },
  merchant: {
    channel: 'MERCHANT',
    token: ({ sidebar } = store) => [sidebar.merchantTokenName || sidebar.tokenName, sidebar.merchantTokenValue || sidebar.tokenValue],
    kept: () => kept.merchantToken.read()?.merchantTokenValue,
    login: { path: '/admindl' },
    logOut: () => store.toggleMerchantOutLogin(),
  },
  platform: {
    channel: 'ADMIN_APP',
    token: () => [store.sidebar.platformTokenName, store.sidebar.platformTokenValue],
    kept: () => kept.platformToken.read()?.platformTokenValue,
    login: { path: '/admindl', query: { lt: '1' } },
    logOut: () => store.togglePlatformOutLogin(),
  },
}

const refusals: Record<number, string> = { 403: '没有权限访问该接口', 404: '请求的资源不存在', 500: '服务器错误' }

function addressOf(url: string, params: Record<string, unknown> = {}, encode: (text: string) => string = encodeURIComponent): string {
  const given = Object.entries(params).filter(([, value]) => value !== undefined && value !== null)
  const query = given.map(([name, value]) => `${name}=${encode(String(value))}`).join('&')
  const whole = new URL(url, settings.serverRoot).href
  return query ? `${whole}${whole.includes('?') ? '&' : '?'}${query}` : whole
}

/** The sessions by their role. That of a user can lie in a cookie, without a token. */
const heldSessions = (): Record<Role, unknown> => ({
  personal: `${store.sidebar.curUserId} ${store.sidebar.tokenValue}`,
  merchant: roles.merchant.token()[1],
  platform: roles.platform.token()[1],
})
/** Whether somebody has logged in or out while an answer was on its way, here or in another window. What ended before is over anyway. */
const isReplaced = (role: Role, held: unknown) =>
  held !== heldSessions()[role] || ![undefined, roles[role].token()[1]].includes(roles[role].kept())

export async function requestClient<T = unknown>(options: RequestOptions): Promise<T> {
  const { url, role: named, custom, params, encoding, headers, ...request } = options
  const aside = typeof named === 'object' ? named : undefined
  const role = typeof named === 'string' && named in roles ? (named as Role) : 'personal'
  const [tokenName, tokenValue] = aside ? [aside.token?.tokenName, aside.token?.tokenValue] : roles[role].token()
  const token = tokenName && tokenValue ? { [tokenName]: String(tokenValue) } : {}
  const sent = {
    ...request,
    url: addressOf(url, params, encoding ? wireExtra : undefined),
    headers: { ...headers, 'Request-Channel': roles[role].channel, ...token },
  }
  const held = heldSessions()
  const tell = aside ? () => undefined : toast

  const answer = await (answeredAhead(sent) ?? http.send(withBody(sent))).catch((failure: HttpFailure) => {
    throw unanswered(failure, tell)
  })
  const body = answer.data as { code?: unknown; msg?: string; message?: string; role?: unknown } | null
  if (answer.status === 401 || body?.code === '401') {
    // Behind a counter there are two sessions. The server names the one that has ended, where it isn't that of the request.
    const ended = body?.role === 'merchant' ? 'merchant' : role
    if (!aside && !isReplaced(ended, held[ended])) expire(ended, ended !== role || Boolean(tokenValue))
    throw new RequestFailure('登录已过期', 401)
  }
  if (answer.status >= 300) tell(refusals[answer.status] ?? (body?.msg || '网络错误'))
  if (answer.status !== 200) throw new RequestFailure(body?.message || `Error ${answer.status}`, answer.status)
  return (custom?.respondAll ? answer : answer.data) as T
}
export type { HttpAnswer }

function unanswered({ reason, message }: HttpFailure, tell: (message: string) => unknown): RequestFailure {
  if (reason === 'aborted') console.info('重复请求已取消：', message)
  else tell(reason === 'timeout' ? '请求超时, 请重试!' : '网络异常，请检查网络')
  return new RequestFailure(message)
}

/** Roles whose session has just ended, each with the timer that will open its login page. */
const loggingOut = new Map<Role, ReturnType<typeof setTimeout>>()
/** Until its login page opens, the user is still known by name: the same one finds his pages as he left them. */
export const isLoggingOut = (role: Role) => loggingOut.has(role)

const onLogout: ((role: Role) => unknown)[] = []
/** Runs before a user logs out, or the session of a role has ended: its token is still there. */
export const beforeLogout = (work: (role: Role) => unknown) => void onLogout.push(work)
export function announceLogout(role: Role) {
  for (const work of onLogout) {
    try {
      work(role)
    } catch (failure) {
      console.error('401清理极光数据失败:', failure)
    }
  }
}

const names: Record<Role, string> = { personal: '用户账号', merchant: '商家账号', platform: '' }

/** A visitor who was never logged in has no session that could have ended. */
function expire(role: Role, wasLoggedIn: boolean) {
  if (loggingOut.has(role)) return
  // A merchant has two logins, and may have just made the other one.
  const isOneOfTwo = (router.currentRoute.value.meta.roles?.length ?? 0) > 1
  toast(wasLoggedIn ? `${isOneOfTwo ? names[role] : ''}登录已过期，请重新登录` : '请先登录')
  loggingOut.set(
    role,
    setTimeout(() => openLogin(role), 1500),
  )
  announceLogout(role)
  roles[role].logOut()
}

function openLogin(role: Role) {
  const isLogin = (address: string) => ['/denglu', '/wxlogin', '/admindl'].includes(getUrlNoParam(address))
  const page = pageAhead()
  loggingOut.delete(role)
  // The user has gone on to a page that needs the login, and was led to it by that.
  if (getUrlNoParam(page) === roles[role].login.path) return
  const wanted = kept.forceGoBackPath.read()
  const target = wanted && !isLogin(wanted) ? wanted : page
  if (target && target !== '/' && !isLogin(target)) kept.goBackLastPage.write(target)
  kept.goBackFromInterceptor.write('true')
  void replace(roles[role].login)
}

/** After a login: a redirect that is still waiting would undo it. */
export function resetIsLoggingOut(role: Role = 'personal') {
  clearTimeout(loggingOut.get(role))
  loggingOut.delete(role)
}
export const resetAllLoggingOut = () => [...loggingOut.keys()].forEach(role => resetIsLoggingOut(role))
