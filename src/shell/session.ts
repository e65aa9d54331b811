import { onScopeDispose, watch } from 'vue'
import { ask } from '@/core/ask'
import { beforeLogout } from '@/core/requestClient'
import { notice } from '@/core/question'
import { refreshAllowed, startAfresh } from '@/core/refresh'
import { keepsNothing, kept } from '@/core/storage'
import { store } from '@/core/store'
import { getDBColInt } from '@/core/values'
import * as MerchantApi from '@/services/merchant/MerchantApi'

/**
 * A change of user restarts the client, so that nothing of the former user stays on any page. Where the browser keeps no data, `rebuild`
 * does so without a reload.
 */
export function followUser(rebuild: () => unknown) {
  watch(
    () => store.sidebar.userInfo,
    async (user, former) => {
      const id = user?.id || ''
      const formerId = former?.id || ''
      if (!former || id === formerId) return
      await refreshAllowed()
      if (!keepsNothing()) return startAfresh()
      rebuild()
      if (id) void notice('您的浏览器禁止保存数据，刷新或关闭页面后需要重新登录')
    },
  )
}

/** Where the browser forbids storage it can forbid this, too: then the windows hear of each other when they are looked at. */
function openChannel() {
  try {
    return new BroadcastChannel('session')
  } catch {
    return undefined
  }
}

/**
 * A logout, or a login as another user, counts in all windows. A window in view follows at once, one in the background when the user
 * looks at it.
 */
export function followOtherTabs() {
  const windows = openChannel()
  function look() {
    const { curUserId, tokenValue, merchantTokenValue, platformTokenValue } = store.sidebar
    if (document.visibilityState !== 'visible' || keepsNothing()) return
    const isOtherUser = curUserId > 0 && getDBColInt(kept.userId.read()) !== curUserId
    const isOtherMerchant = merchantTokenValue && kept.merchantToken.read()?.merchantTokenValue !== merchantTokenValue
    const isOtherOperator = platformTokenValue && kept.platformToken.read()?.platformTokenValue !== platformTokenValue
    if (isOtherUser || isOtherMerchant || isOtherOperator) return startAfresh()
    // He can have logged out and in again elsewhere. Then the session of this window has ended.
    const token = curUserId > 0 && kept.userToken.read()
    if (token && token.tokenValue !== tokenValue) store.toggleIsCurToken(token)
  }
  watch(
    () => [store.sidebar.curUserId, store.sidebar.merchantTokenValue, store.sidebar.platformTokenValue],
    () => windows?.postMessage(''),
  )
  if (windows) windows.onmessage = look
  document.addEventListener('visibilitychange', look)
  onScopeDispose(() => {
    windows?.close()
    document.removeEventListener('visibilitychange', look)
  })
}

export function followNetwork() {
  const online = () => store.toggleIsOnLine(true)
  const offline = () => store.toggleIsOnLine(false)
  window.addEventListener('online', online)
  window.addEventListener('offline', offline)
  onScopeDispose(() => {
    window.removeEventListener('online', online)
    window.removeEventListener('offline', offline)
  })
}

/**
 * Saves the carts when the page is closed or hidden. When the user comes back, the carts are read again: he may have changed them
 * elsewhere.
 */
export function followUnload() {
  let carts: typeof import('@/core/carts') | undefined
  const close = () => carts?.saveCartsOnClose()
  const follow = () => {
    if (document.hidden) carts?.saveUnsavedCarts()
    else void carts?.getRedisShopInfo(store.sidebar.curUserId)
  }
  watch(
    () => store.sidebar.curUserId > 0,
    // Loaded ahead, since a closing page loads nothing any more. A guest has no carts to save.
    isUser => isUser && import('@/core/carts').then(loaded => (carts = loaded), console.warn),
    { immediate: true },
  )
  window.addEventListener('pagehide', close)
  document.addEventListener('visibilitychange', follow)
  onScopeDispose(() => {
    window.removeEventListener('pagehide', close)
    document.removeEventListener('visibilitychange', follow)
  })
}

/** This phone no longer gets the order notices of a user who has logged out, or whose session has ended. */
beforeLogout(role => {
  const userId = role === 'personal' && kept.pushUserId.read()
  if (!userId) return
  void ask(MerchantApi.updateUserRid, { registrationId: '', userId })
  import('@/services/merchant/pushRegistration').then(({ clearJPushData }) => clearJPushData(), console.warn)
})
