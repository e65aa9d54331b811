import { h, ref, watch } from 'vue'
import { usePop } from '@/components/pops/pop'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { getFullTableNo } from '@/core/tables'
import { hasTable, type Storefront } from './page'

/**
 * The login opens above the shop. A guest who closes it goes on reading the menu. A user who logs in stays where he is, and the client
 * restarts for him once `goOn` has ended.
 */
export function useLogin(page: Storefront) {
  const { Pop, open, isOpen } = usePop(() => import('@/components/login/WxLoginPop.vue'))
  const purpose = ref('')
  let goOn: (() => unknown) | undefined
  let giveUp: () => void = () => undefined

  /** Resolves when the guest has given the login up. */
  async function logInFirst(then?: () => unknown) {
    goOn = then
    purpose.value = `点单${hasTable(page) ? `到 ${getFullTableNo(page.curTableNo)}` : ''}`
    // The scan still counts for the page that loads after the login.
    if (page.isScan === 1) kept.scanGotoShop.write('1')
    await open(null, store.sidebar.curShareUserId, 0)
    if (isOpen.value) await new Promise<void>(resolve => (giveUp = resolve))
  }
  watch(isOpen, isStillOpen => {
    if (isStillOpen || store.sidebar.curUserId > 0) return
    kept.scanGotoShop.remove()
    giveUp()
  })

  /** A guest who has scanned a table or an invitation is asked once. */
  async function logInForScan() {
    if (kept.guestAt.read() === String(page.curCompanyId)) return
    kept.guestAt.write(String(page.curCompanyId))
    await logInFirst()
  }

  const LoginPop = () => h(Pop, { purpose: purpose.value, picture: page.curCompanyData?.companyLogo, onOnLoginCompleted: () => goOn?.() })
  return { LoginPop, logInFirst, logInForScan }
}
