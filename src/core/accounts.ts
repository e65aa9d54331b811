import { kept } from './storage'
import { type AdminAccountInfo, store } from './store'

// ---- Who works behind the counter: merchants for their shop, operators for the platform. Their logins stand beside the consumer's. ----

/** The shops of the merchant's account, for the next start. */
export const setCacheStoreAccountCompanyIdList = (ids?: number[] | null) =>
  ids?.length ? kept.storeAccountCompanyIds.write(ids) : kept.storeAccountCompanyIds.remove()
export const getCacheStoreAccountCompanyIdList = () => kept.storeAccountCompanyIds.read()

let lastShop = 0
/** A merchant's account has one shop. With null nobody is logged in any more. */
export function setStoreAccountInfo(account: AdminAccountInfo | null) {
  const shops = account ? [account.companyId] : []
  lastShop = store.sidebar.adminAccountInfo?.companyId ?? lastShop
  // A merchant who comes back goes on where he was. That of another shop must not begin with the take-away dishes that the former one has edited.
  if (account && lastShop && lastShop !== account.companyId) store.toggleCurPMClassID(0)
  store.toggleAdminAccountInfo(account)
  store.toggleAdminDefaultCompanyId(account?.companyId ?? 0)
  store.toggleAdminCompanyIdList(shops)
  setCacheStoreAccountCompanyIdList(shops)
}

/** Whether a merchant is logged in, with a shop to show. */
export function checkStoreUserLogin(): boolean {
  const { sidebar } = store
  const account = sidebar.adminAccountInfo
  if (!account) return false
  if (!sidebar.adminCompanyIdList.length) store.toggleAdminCompanyIdList(getCacheStoreAccountCompanyIdList() ?? [])
  const [firstShop = 0] = sidebar.adminCompanyIdList
  if (sidebar.adminDefaultCompanyId <= 0) store.toggleAdminDefaultCompanyId(firstShop)
  return account.companyId > 0 && account.id > 0 && firstShop > 0 && sidebar.adminDefaultCompanyId > 0
}

export const checkPlatUserLogin = () => (store.sidebar.platAccountInfo?.id ?? 0) > 0
