import { leaveTo } from '@/platform/outside'
import { answered, dataOf, ownCall } from '@/core/answer'
import { ask } from '@/core/ask'
import { notice } from '@/core/question'
import { type HttpAnswer, requestClient } from '@/core/requestClient'
import { replace } from '@/core/router'
import { kept } from '@/core/storage'
import { store, type WXGetCodeState } from '@/core/store'
import { decoded } from '@/core/urls'
import { getDBColInt } from '@/core/values'
import { settings } from '@/settings'
import { getAuthParam } from './AuthApi'

/**
 * A user who comes back from an outside service brings a code, and the state that he left with. Without a state that nobody
 * can guess, a forged link could log him in as somebody else.
 */
export const randomState = () => Array.from(crypto.getRandomValues(new Uint8Array(16)), byte => byte.toString(16).padStart(2, '0')).join('')

// ---- WeChat ----

/** Where WeChat's authorisation begins. In mode 1 the server says so; without its word the client knows a way of its own. */
async function wechatAuthorisation(mode: 0 | 1) {
  const { data } = mode === 1 ? await ask(getAuthParam, { group: 'wechat', thirdPartyType: 'h5' }) : {}
  if (data) {
    const { appId, requestUrl, state } = data
    return { appid: appId, address: requestUrl, state: decoded(state) }
  }
  const { publicWXId: appid } = store.sidebar
  const state = randomState()
  const callback = encodeURIComponent(`${settings.serverRoot}#/wxCallback`)
  const query = `appid=${appid}&redirect_uri=${callback}&response_type=code&scope=snsapi_userinfo&state=${state}`
  return { appid, address: `${settings.wxAuthorizeUrl}?${query}#wechat_redirect`, state }
}

/** Leaves for WeChat's authorisation. Its answer comes to the page /wxCallback, which returns to `url`. */
export async function gotoGetH5WXCode(url: string, tag: number, mode: 0 | 1 = 0) {
  const { address, ...state } = await wechatAuthorisation(mode)
  kept.wxGetCode.write({ url, tag, ...state })
  leaveTo(address)
}

/** The authorisation that a returning state belongs to. Each counts once. */
export function takeWXGetCode(state: string): WXGetCodeState | null {
  const begun = kept.wxGetCode.read()
  kept.wxGetCode.remove()
  return begun && state && String(begun.state) === state ? begun : null
}

// ---- Kuaishou ----

/** The server answers it beside its other operations. */
export const shareKuaiShouVideo = ownCall('shareKuaiShouVideo', (share: { userId: number; companyId: number; code: string }) => {
  const data = new URLSearchParams(Object.entries(share).map(([name, value]) => [name, String(value)]))
  const asked = { url: 'kuaishou/shareVideo', method: 'POST', data, custom: { respondAll: true } } as const
  return answered(requestClient<HttpAnswer<unknown>>(asked), dataOf<unknown>())
})

interface KuaiShouReturn {
  /** The kind of the share. */
  algt: number
  /** 1 = shared. */
  aust: 0 | 1
  state: string
}

/** Nothing when the video is shared, else why not. */
async function shareFault(query: Record<string, string | undefined>, state: string): Promise<string | undefined> {
  if (!query.code) return query.error_msg || '分享失败！'
  if (!state || state !== kept.kuaiShouAuthState.read()) return '授权校验失败！'
  const [, userId, companyId] = state.split('|').map(getDBColInt)
  const { failure } = await ask(shareKuaiShouVideo, { userId, companyId, code: query.code })
  return failure && (failure.message || '分享失败！')
}

/**
 * Completes an authorisation by Kuaishou. The product page watches the app's own browser window (mode 1); an answer
 * that opens a page of the site (mode 0) leads back there.
 */
export async function dowithKuaiShouAuth(
  page: { dowithAfterKSAuth(result: KuaiShouReturn): unknown } | null,
  query: Record<string, string | undefined>,
  mode: 0 | 1,
) {
  const once = decoded(query.state ?? '')
  const state = once.includes('|') ? once : decoded(once)
  const [kind, , , source] = state.split('|')
  if (mode === 0 && source?.toLowerCase() === 'app') return

  const fault = await shareFault(query, state)
  await notice(fault ?? '授权分享成功！')
  const result: KuaiShouReturn = { algt: Math.max(getDBColInt(kind), 1), aust: fault === undefined ? 1 : 0, state }
  if (mode === 1) page?.dowithAfterKSAuth(result)
  else void replace({ path: '/spxiangq', query: { ...result } })
}
