import { createPinia, defineStore } from 'pinia'
import { computed, reactive, ref } from 'vue'
import { pictureRoot, settings } from '@/settings'
import { kept, removeCookie, verifiedMobile } from '../storage'
import { plainActions } from './plainActions'
import { createSidebar, noDelivery } from './state'
import type {
  AdminAccountInfo,
  CurLocationInfo,
  MapAccount,
  MerchantTokenInfo,
  PlatAccountInfo,
  PlatformTokenInfo,
  RoutePage,
  RouterVersion,
  SelDistrictInfo,
  TokenInfo,
  UserInfo,
} from './types'

export type * from './types'
export type { Sidebar } from './state'

/** The address that WeChat's web authorisation is asked at; {0} is the state, {1} the address that receives the code. */
const wxAuthorisation = (cls: string) =>
  `${settings.wxAuthorizeUrl}?appid=${settings.publicWXId}&redirect_uri={1}%3Fcls%3D${cls}%26action%3DgetWXLoginCode` +
  '&response_type=code&scope=snsapi_userinfo&state={0}#wechat_redirect'

const useApp = defineStore('app', () => {
  const sidebar = reactive(createSidebar())
  const shareUserid = ref(kept.shareUserid.read())

  function setUser(id: string | number) {
    const number = Number.parseInt(String(id), 10) || 0
    sidebar.userId = number
    sidebar.curUserId = number
  }

  /** A reload forgets who was here, so the shop that he leaves open notes it. */
  function leaveShop(leftBy: number) {
    if (!leftBy) return
    if (sidebar.adminAccountInfo) sidebar.adminAccountInfo.leftBy = leftBy
    const account = kept.storeAccount.read()
    if (account) kept.storeAccount.write({ ...account, leftBy })
  }

  const sessions = {
    toggleUSER(id: string | number) {
      kept.userId.write(String(id))
      setUser(id)
    },
    toggleOnlyUSERId: setUser,
    toggleUserInfo(info: UserInfo | null) {
      kept.userInfo.write(info)
      sidebar.userInfo = info
    },
    /** Keeps the verified mobile for the next start; the running client has no use for it. */
    toggleVMobileObj: (info: string) => verifiedMobile.write(info),
    toggleIsCurToken(token: TokenInfo) {
      kept.userToken.write(token)
      Object.assign(sidebar, { tokenName: token.tokenName, tokenValue: token.tokenValue })
    },
    toggleIsMerchantToken(token: MerchantTokenInfo) {
      kept.merchantToken.write(token)
      Object.assign(sidebar, { merchantTokenName: token.merchantTokenName, merchantTokenValue: token.merchantTokenValue })
    },
    toggleIsPlatformToken(token: PlatformTokenInfo) {
      kept.platformToken.write(token)
      Object.assign(sidebar, { platformTokenName: token.platformTokenName, platformTokenValue: token.platformTokenValue })
    },
    toggleAdminAccountInfo(account: AdminAccountInfo | null) {
      account ? kept.storeAccount.write(account) : kept.storeAccount.remove()
      sidebar.adminAccountInfo = account
    },
    togglePlatAccountInfo(account: PlatAccountInfo | null) {
      account ? kept.platAccount.write(account) : kept.platAccount.remove()
      sidebar.platAccountInfo = account
    },
    /**
     * The consumer's session has ended. Screens tell a guest by `curUserId`; the former record stays until the next one replaces it. Whoever logs
     * out by himself leaves no merchant's account behind either: `dowithCommonClearCurrentUserInfo`.
     */
    toggleUserOutLogin() {
      leaveShop(sidebar.curUserId)
      kept.userInfo.remove()
      kept.userId.remove()
      void verifiedMobile.remove()
      removeCookie('accountPwd')
      removeCookie('accountName')
      sidebar.curUserId = 0
      // The next user was brought by somebody else.
      sidebar.curShareUserId = 0
      // Nor are the cards his, or the money.
      sidebar.curMbrId = 0
      sidebar.curBalanceAmount = 0
      sidebar.sysTestUserID = 0
      sessions.toggleIsCurToken({ tokenName: '', tokenValue: '' })
    },
    toggleMerchantOutLogin() {
      // By this cookie the server knows whoever stands behind the counter, also in the session of a user.
      if (sidebar.merchantTokenName) removeCookie(sidebar.merchantTokenName, '/spell')
      removeCookie(`${sidebar.ckPrefix}MerchantUserInfo`)
      // Pages that are still open show the account. Loaded anew they ask for the login.
      kept.storeAccount.remove()
      sessions.toggleIsMerchantToken({ merchantTokenName: '', merchantTokenValue: '' })
    },
    togglePlatformOutLogin() {
      removeCookie(`${sidebar.ckPrefix}PlatformUserInfo`)
      sessions.toggleIsPlatformToken({ platformTokenName: '', platformTokenValue: '' })
    },
  }

  const places = {
    toggleRoutePageList(list: RoutePage[]) {
      kept.routePageList.write(list)
      sidebar.routePageList = list
    },
    /** A new position makes the chosen delivery place a stranger's. */
    toggleCurLocationInfo(info: CurLocationInfo) {
      sidebar.curLocationInfo = info
      sidebar.curSelDeliveryInfo = noDelivery()
    },
    toggleSelDistrictInfo({ city, province }: SelDistrictInfo) {
      sidebar.selDistrictInfo = { city, province }
    },
    toggleIsCurAMapAccount({ key, securitykey }: MapAccount) {
      Object.assign(sidebar, { AMapKey: key, AMapSecurityKey: securitykey })
    },
    toggleIsCurTMapAccount({ key, securitykey, appName }: MapAccount) {
      Object.assign(sidebar, { TMapKey: key, TMapSecurityKey: securitykey, TMapApp: appName })
    },
  }

  const others = {
    toggleCurPMClassID(id: number) {
      kept.productMainType.write(String(id))
      sidebar.curPMClassID = id
    },
    toggleGWListPageData({ tag, value }: { tag: string | number; value: unknown }) {
      sidebar.gwListPageData = { ...sidebar.gwListPageData, [`list-${tag}`]: { listPageData: value, getTime: new Date() } }
    },
    toggleIsOpenLoginType({ wxLogin, mbLogin, qqLogin, iosLogin }: Record<'wxLogin' | 'mbLogin' | 'qqLogin' | 'iosLogin', boolean>) {
      Object.assign(sidebar, { isOpenWXLogin: wxLogin, isOpenPhoneLogin: mbLogin, isOpenQQLogin: qqLogin, isOpenIosLogin: iosLogin })
    },
    saveShare(userId: string | number) {
      kept.shareUserid.write(String(userId))
      shareUserid.value = String(userId)
    },
    removeShare: () => void (shareUserid.value = ''),
    togglerOuterVersionList(list: RouterVersion[]) {
      kept.routerVersionList.write(list)
      sidebar.routerVersionList = list
    },
    toggleIsClearRouterCache(clear: boolean) {
      kept.isClearRouterCache.write(clear ? '1' : '0')
      sidebar.isClearRouterCache = clear
    },
    /** The one configuration of the build takes the place of the defaults. */
    toggleAPIURL() {
      Object.assign(sidebar, {
        Url: settings.serverRoot,
        DataUrl: pictureRoot,
        apiKey: settings.signKey,
        dirPart: 'spell/',
        otherJsp: 'webAPI?',
        mallJsp: 'mall?',
        hand: settings.hand,
        wxId: settings.wxId,
        ysfWXSrcAppID: settings.ysfWXSrcAppID,
        companyId: -7,
        APIGetWXPublicOpenIdStr: wxAuthorisation('main_WXLogin'),
        APIGetStoreWXPublicOpenIdStr: wxAuthorisation('main_WXLoginguser'),
        ksCallBackUrl: `https://${settings.normalDomain}/#/authorizeReturn`,
      })
    },
  }

  return { sidebar, shareUserid, ...plainActions(sidebar), ...sessions, ...places, ...others }
})

const useMap = defineStore('map', () => {
  const initial = 3
  const state = {
    hasLocationPermission: ref(false),
    phoneLocationPermission: ref(false),
    locationNumber: ref(initial),
    locationCityInfo: ref({ city: '' }),
    cityInconformityFlage: ref(0),
    isReady: ref(false),
    isSecurityReady: ref(false),
  }
  return {
    ...state,
    positionPerssion: computed(() => state.hasLocationPermission.value && state.phoneLocationPermission.value),
    SetisReady: (ready: boolean) => void (state.isReady.value = ready),
    SetisSecurityReady: (ready: boolean) => void (state.isSecurityReady.value = ready),
    SetPhoneLocationPermission: (granted: boolean) => void (state.phoneLocationPermission.value = granted),
    SetLocationPermission(granted: boolean) {
      state.hasLocationPermission.value = granted
      if (granted) kept.locationDialog.write('locationPromissionDialogConfirm')
    },
    changeLocationNumber: (left: number) => void (state.locationNumber.value = left),
    initLocationNumber: () => void (state.locationNumber.value = initial),
    setLoctionCity: (info: { city: string }) => void (state.locationCityInfo.value = info),
    setCityConsistency: (flag: number) => void (state.cityInconformityFlage.value = flag),
  }
})

export const pinia = createPinia()
/** Configuration and session. Screens read `store.sidebar` and change it through the actions only. */
export const store = useApp(pinia)
export const mapState = useMap(pinia)

/** True when the client talks to another deployment than the public one. */
export const isInnerSys = () => !settings.serverRoot.includes(settings.normalDomain)

/** What the protected store holds comes a moment later than the rest. */
export const secretsRestored = restoreSecrets()
async function restoreSecrets() {
  const { sidebar } = store
  sidebar.vMobileObj = await verifiedMobile.read()
  for (const [field, record] of [['adminAccountInfo', kept.storeAccount] as const, ['platAccountInfo', kept.platAccount] as const]) {
    const account = sidebar[field]
    if (account && !account.password) account.password = (await record.digest()) ?? undefined
  }
}
