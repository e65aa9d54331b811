import type { LocationQueryRaw } from 'vue-router'
import { credentials } from '@/platform/credentials'
import type { WechatBrowserOrder } from '@/platform/wechatPay'
import { day } from './dates'
import type {
  AccountInfo,
  KeptRecords,
  MerchantTokenInfo,
  PlatformTokenInfo,
  RoutePage,
  RouterVersion,
  SelDistrictInfo,
  SelMapAddress,
  ShopCarDelInfo,
  ShopPromotItem,
  SrcSMOrderCache,
  TeaSiteOrders,
  TokenInfo,
  UserInfo,
  WXGetCodeState,
} from './store/types'

/** Every session key of the cookie store begins so. */
export const ckPrefix = 'QZV-PRODUCTION-'

/** Storage can be full or forbidden; what the user does goes on all the same. */
function tolerant<T>(work: () => T, otherwise: T): T {
  try {
    return work()
  } catch {
    return otherwise
  }
}

// ---- Cookies, and what stands in for them ----

/** To ask the browser for its cookies is slow, and the start reads several in one go. */
let jar: string | undefined
function cookies(): string {
  if (jar === undefined) queueMicrotask(() => (jar = undefined))
  return (jar ??= document.cookie)
}
const pairOf = (name: string, text: string) => `${encodeURIComponent(name)}=${encodeURIComponent(text)}`

/** Where the browser takes no cookies, or this one is too long for it, its text is kept for as long as the window is open. */
const standIn = (name: string) => `cookie:${name}`
const written = new Map<string, string>()
let isForgetful = false
/** A browser can be told to keep nothing at all. Then nobody is logged in any more after a reload. */
export const keepsNothing = () => isForgetful

export function readCookie(name: string): string | null {
  const start = pairOf(name, '')
  const found = cookies()
    .split('; ')
    .find(pair => pair.startsWith(start))
  if (found === undefined) return tolerant(() => sessionStorage.getItem(standIn(name)), null)
  return tolerant(() => decodeURIComponent(found.slice(start.length)), null)
}

/** Keeps a text for a number of days; a negative number removes it. */
export function writeCookie(name: string, text: string, days: number, path = '/') {
  jar = undefined
  const secure = location.protocol === 'https:' ? '; Secure' : ''
  document.cookie = `${pairOf(name, text)}; Max-Age=${Math.round(days * 86400)}; Path=${path}; SameSite=Lax${secure}`
  if (days < 0) return tolerant(() => sessionStorage.removeItem(standIn(name)), undefined)
  if (!written.size) queueMicrotask(dropStandIns)
  written.set(name, pairOf(name, text))
  isForgetful = tolerant(() => {
    sessionStorage.setItem(standIn(name), text)
    return false
  }, true)
}

function dropStandIns() {
  const taken = cookies().split('; ')
  for (const [name, pair] of written) {
    if (taken.includes(pair)) {
      isForgetful = false
      tolerant(() => sessionStorage.removeItem(standIn(name)), undefined)
      // The cookie that was there before would be read in the place of what stands in.
    } else document.cookie = `${pairOf(name, '')}; Max-Age=0; Path=/`
  }
  written.clear()
  jar = undefined
}

export const removeCookie = (name: string, path?: string) => writeCookie(name, '', -1, path)

// ---- What is kept, and whether it can still be used ----

export function parsed<T>(text: string | null | undefined): T | null {
  return text ? tolerant(() => JSON.parse(text) as T, null) : null
}

interface Kept<T> {
  read(): T | null
  write(value: T): void
  remove(): void
}
type Coding<T> = { decode(text: string | null): T | null; encode(value: T): string }

const asIs: Coding<string> = { decode: text => text, encode: text => text }

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null && !Array.isArray(value)
const isLike = (value: unknown, sample: unknown) =>
  typeof sample === 'number'
    ? value !== '' && Number.isFinite(Number(value ?? NaN))
    : typeof value === typeof sample && Array.isArray(value) === Array.isArray(sample)
const fits = (value: unknown, sample: object): boolean =>
  isRecord(value) && Object.entries(sample).every(([name, like]) => isLike(value[name], like))

/** What is kept can be damaged, or older than this client. Without the fields of the sample, each of its kind, it counts as none. */
/* @__NO_SIDE_EFFECTS__ */
const coded = <T>(isFit: (value: unknown) => boolean): Coding<T> => ({
  decode(text) {
    const value = parsed<T>(text)
    return isFit(value) ? value : null
  },
  encode: value => JSON.stringify(value),
})
/* @__NO_SIDE_EFFECTS__ */
const record = <T extends object | null>(sample: Partial<T> = {}) => coded<T>(value => fits(value, sample as object))
const rows = <T extends object>(sample: Partial<T>) => coded<T[]>(value => Array.isArray(value) && value.every(row => fits(row, sample)))
const numbers = coded<number[]>(value => Array.isArray(value) && value.every(Number.isInteger))
const texts = coded<string[]>(value => Array.isArray(value) && value.every(text => typeof text === 'string'))
/** A token travels as a header of every request: one that the browser does not take there would stop them all. */
const token = <T extends object>(name: keyof T & string, value: keyof T & string, nameIs = /^[\w-]+$/) =>
  coded<T>(given => isRecord(given) && nameIs.test(String(given[name])) && /^[ -~]+$/.test(String(given[value])))

const inCookie = <T>(name: string, days: number, coding: Coding<T>): Kept<T> => ({
  read: () => coding.decode(readCookie(name)),
  write: value => writeCookie(name, coding.encode(value), days),
  remove: () => removeCookie(name),
})

const inStorage = <T>(place: () => Storage, name: string, coding: Coding<T>): Kept<T> => ({
  read: () => tolerant(() => coding.decode(place().getItem(name)), null),
  write: value => tolerant(() => place().setItem(name, coding.encode(value)), undefined),
  remove: () => tolerant(() => place().removeItem(name), undefined),
})
/* @__NO_SIDE_EFFECTS__ */
const inLocal = <T>(name: string, coding: Coding<T>) => inStorage(() => localStorage, name, coding)
const inSession = <T>(name: string, coding: Coding<T>) => inStorage(() => sessionStorage, name, coding)

/** An account record in local storage whose password digest lies in the protected store and nowhere else. */
function account(name: string) {
  const open = inLocal(name, record<AccountInfo>({ id: 0, companyId: 0 }))
  return {
    read: open.read,
    write({ password, ...rest }: AccountInfo) {
      open.write(rest)
      if (password) void credentials.write(name, password)
    },
    remove() {
      open.remove()
      void credentials.remove(name)
    },
    digest: () => credentials.read(name),
  }
}

/** What outlives a reload: each key once, with its place, its lifetime and its type. */
export const kept = {
  userId: inCookie<string>(`${ckPrefix}UserId`, 30, asIs),
  userInfo: inCookie(`${ckPrefix}UserInfo`, 30, record<UserInfo | null>({ id: 0 })),
  userToken: inCookie(`${ckPrefix}UserToken`, 30, token<TokenInfo>('tokenName', 'tokenValue')),
  /** Without a name of its own it travels under that of the consumer's. */
  merchantToken: inCookie(`${ckPrefix}MerchantToken`, 30, token<MerchantTokenInfo>('merchantTokenName', 'merchantTokenValue', /^[\w-]*$/)),
  platformToken: inCookie(`${ckPrefix}PlatformToken`, 30, token<PlatformTokenInfo>('platformTokenName', 'platformTokenValue')),
  /** Who has brought the visitor, for good. */
  shareUserid: inCookie<string>(`${ckPrefix}ShareUserid`, 9999, asIs),
  siteVersion: inCookie<string>('qzy-sysver', 9999, asIs),

  storeAccount: account('QZV-StoreAccount'),
  platAccount: account('QZV-PlatAccountInfo'),
  storeAccountCompanyIds: inLocal('QZV-StoreAccountCompanyIds', numbers),
  city: inLocal('preCityInfo', record<SelDistrictInfo>({ city: '' })),
  routerVersionList: inLocal('QZV-RouterVersionList', rows<RouterVersion>({ name: '', lastVersion: '', newVersion: '' })),
  isClearRouterCache: inLocal<string>('QZV-IsClearRouterCache', asIs),
  nowVersion: inLocal<string>('QZV-NowVersion', asIs),
  lastVersion: inLocal<string>('QZV-LastVersion', asIs),
  locationDialog: inLocal<string>('locationPromissionDialog', asIs),
  /** How often the phone has refused to say where it is. */
  rejectionTimes: inLocal<string>('setRejectionTimes', asIs),
  /** The located city that the user was last asked about. */
  askedCity: inLocal('preLocatioCityInfo', record<SelDistrictInfo>({ city: '' })),
  /** What shops were searched by, the last one at the end. */
  searchHistory: inLocal('kw', texts),

  /** The page to open after the next login, the one that some pages insist on, and who opened the login page. */
  goBackLastPage: inLocal<string>('QZV-GoBack_LastPage', asIs),
  forceGoBackPath: inLocal<string>('QZV-ForceGoBack_Path', asIs),
  goBackFromInterceptor: inLocal<string>('QZV-GoBack_FromInterceptor', asIs),
  /** "1" after a user has logged out, until somebody logs in: meanwhile the app logs in nobody by itself. */
  isLoggedOut: inLocal<string>('QZV-LoggedOut', asIs),
  /** The user who has just logged in, until he is recorded as online. */
  unreportedLogin: inSession<string>('QZV-UnreportedLogin', asIs),
  /** The number that logged in last. */
  userMobile: inLocal<string>('userMobile', asIs),

  /** Who shared the link that a guest came by, and its address: credited once he logs in. */
  shareSaveUserId: inLocal<string>('QZV-ShareSaveUserId', asIs),
  shareSaveUserIdUrl: inLocal<string>('QZV-ShareSaveUserIdUrl', asIs),
  /** A user, and whose link has brought him. */
  sharer: inSession<string>('QZV-Sharer', asIs),
  /** The promoter whose code was scanned, likewise. */
  promoterCode: inLocal<string>('QZV-SQRID', asIs),
  /** "1" after the code of a shop was scanned, until the storefront takes it. */
  scanGotoShop: inLocal<string>('QZV_ScanGotoShop', asIs),
  /** The shop whose menu a guest reads although he was asked to log in. */
  guestAt: inSession<string>('QZV-Shop-GuestAt', asIs),
  /** The product types of the shop codes that were scanned. */
  scanShopPidList: inLocal('QZV-ScanShopPidList', rows<{ shopId: number; pidList: number[] }>({ pidList: [] })),

  /** Texts joined by commas, with their time: the table and the invitation that were scanned, the last order of a table. */
  tableNo: inLocal<string>('QZV-Shop-TableNo', asIs),
  shopInvCode: inLocal<string>('QZV-Shop-ShopInvCode', asIs),
  tableNoOrder: inLocal<string>('QZV-Shop-TableNoOrder', asIs),
  /** When the user left to let WeChat tell us who he is, and the payment that goes on once he is back. */
  wxpTimeStamp: inLocal<string>('wxpTimeStamp', asIs),
  /** The order that is being paid in another app, and when that began. */
  iosPay: inLocal<string>('QZV-Payfor-Ios', asIs),
  esPayTag: inLocal<string>('QZV-ESPAYTAG', asIs),
  srcPayOrder: inLocal('QZV-SrcPayOrder', record<KeptRecords['waitingPayment']>({ orderId: '', params: {} as never, choice: {} as never })),
  /** The page that a payment provider leads back to, by the way of /payResult. */
  payforPayNo: inLocal('QZV_Payfor_PayNo', record<KeptRecords['paidNumber']>({ tag: 0 })),
  begunRecharge: inLocal('QZV_Coins_Begun', record<KeptRecords['begunRecharge']>({ userId: 0, oid: '', begun: 0 })),
  /** When the user has withdrawn money, in ms. */
  withdrawnAt: inLocal<string>('QZV-Wallet-Withdraw-At', asIs),
  /** When he has last done what opens the way to it, and how often he has closed the notice above his wallet. */
  withdrawalGate: inCookie<string>('QZVCK-Remaining-DownTime', 2, asIs),
  walletNoticeClosed: inLocal<string>(`${ckPrefix}QZVCK-Remaining-MainGWPop`, asIs),
  /** What WeChat's browser wants to see on /wxpay. */
  wxPayParams: (payNo: string) => inLocal(`QZV_WXP_${payNo}`, record<WechatBrowserOrder>({ appId: '', package: '', paySign: '' })),
  /** The last recharge of a member, as the server numbers it. */
  mbrRechgOrderId: inLocal<string>('QZV_MBRRechg_OrderId', asIs),
  /** Those of which the user doesn't know yet how they have ended. */
  untoldRecharges: inLocal('QZV_MBRRechg_Untold', rows<KeptRecords['untoldRecharge']>({ oid: '', begun: 0 })),
  /** The order that waits for a login or a binding. */
  srcSMOrder: inLocal('QZV-SrcSMOrder', record<SrcSMOrderCache>({ curSMOrderInfo: [] })),
  /** The last order that was made on a product page. */
  orderId: inLocal<string>('OrderId', asIs),
  /** "1" after the share that some purchases ask for, then the order that was made with it. */
  authorisedShare: inLocal<string>('QZV-IsAUReturnESPGW', asIs),
  /** When orders were sent that nobody has answered, in ms. */
  unansweredOrder: inLocal<string>('QZV-UnansweredOrder', asIs),
  /** What a user has sent that must not be done twice, and how things stood then, until he knows how it has ended. */
  unansweredDeed: (name: string) => inLocal(`QZV_Deed_${name}`, record<KeptRecords['unansweredDeed']>({ userId: 0, sentAt: 0 })),
  /** The latest withdrawals, each with what is known of its end. */
  payouts: inLocal('QZV_Payouts', rows<KeptRecords['payout']>({ owner: '', number: '', since: 0, state: 'open' })),
  /** The shop that was entered last: a link without one leads there. */
  lifeListCompanyId: inLocal<string>('QZV-LifeList-CompanyId', asIs),
  /** The orders of a cart, by their `gidMID`, that were bought before and are now bought again. */
  moreBuyOne: inLocal('QZV_Order_MoreBuyOne', texts),
  /** What leaves the cart with the next payment. */
  shopCarDelInfo: inLocal('QZV-ShopCarDelInfo', record<ShopCarDelInfo>({ companyId: 0, rmOrderList: [] })),
  /** What leaves it with earlier orders, if they are paid after all. */
  shopCarDelInfoBefore: inLocal('QZV-ShopCarDelInfo-Before', rows<ShopCarDelInfo>({ companyId: 0, rmOrderList: [] })),

  /** What was sent along with the user to an outside authorisation, and has to come back with him. */
  wxGetCode: inLocal('QZV_WX_GetCode', record<WXGetCodeState>()),
  kuaiShouAuthState: inLocal<string>('QZV_KuaiShou_AuthState', asIs),
  /** The product page that he left, and the query of the order that the share was for. */
  kuaiShouParams: inLocal('QZV_KuaiShou_Params', record<LocationQueryRaw>()),
  kuaiShouOrderInfo: inLocal('QZV_KuaiShou_OrderInfo', record<LocationQueryRaw>()),

  /** Where the products are sold that a merchant works on: 0 at the shop, 1 take-away, 2 the till. */
  productMainType: inSession<string>('QZV_PM_MainType', asIs),
  /** What a merchant has typed and not saved yet, and of which shop and record. */
  draft: (name: string) => inLocal(`QZV_Draft_${name}`, record<{ owner: string; record: object }>({ owner: '', record: {} })),
  /** "1" where the user has last seen his own page: from there he comes to the console, and not from one of its pages. */
  srcMymine: inLocal<string>('QZV_SrcMymine_tag', asIs),
  /** "1" when the bills of an account are to begin with today's: from those of a month the merchant has gone on to them. */
  dayBillsWanted: inLocal<string>('QZV_YSFA_List_Refresh', asIs),
  /** The sub-account of a shop that its merchant looked at last. */
  fundAccount: inLocal('QZV_SubAccount_DataInfo', record<KeptRecords['fundAccount']>()),
  /** The shops that a user promotes. */
  shopPromotions: (userId: number) => inLocal(`${ckPrefix}ShopPromot_List${userId}`, rows<ShopPromotItem>({ companyId: 0 })),
  pointsExchange: inLocal('QZV_Mbr_SCPrdDataInfo', record<KeptRecords['pointsExchange']>({ prdInfo: {} as never, mbrInfo: {} as never })),
  /** The shop that he looked at last among these, and his application for another one while he scans its code. */
  shopPubCId: inLocal<string>(`${ckPrefix}shopPubCId`, asIs),
  promoterApplication: inLocal(
    'QZV_ShopPubReg_Apply',
    record<KeptRecords['promoterApplication']>({ userId: 0, companyId: 0, position: 0 }),
  ),
  /** The charges for tea and tissues that the orders of a table get. */
  teaSiteOrders: inLocal('QZV_TmpTeaSite_OrderList', record<TeaSiteOrders>({ id: 0, list: [], pidlist: [] })),
  /** The query of the checkout while an address is being edited, and what was done: 1 added, 2 changed, 3 deleted. */
  orderOfAddress: inSession('QZV_OrderAddr_Edit', record<LocationQueryRaw>()),
  addressChange: inLocal<string>('QZV_MyAddr_ChangeTag', asIs),
  /** What a prize has asked the address book, until that answers. */
  prizeQuestion: inSession<string>('QZV_PrizeAddr_Question', asIs),
  /** The place that was picked on the map, for the address editor below. */
  selMapAddress: inLocal('QZV_CurSelAddr', record<SelMapAddress>({ name: '', lng: 0, lat: 0 })),

  /** What the old home page showed first when it was last opened. */
  mainPageData: inLocal(`${ckPrefix}MainPageData`, record<{ mainPageData1: KeptRecords['gwProduct'][] }>({ mainPageData1: [] })),

  /** "1" once the user has accepted the privacy policy. */
  readPolicy: inLocal<string>(`${ckPrefix}ReadPolicy`, asIs),
  /** "1" once the first start of the app is over. */
  isAppFirstOpen: inLocal<string>('QZV-IsAppFirstOpen', asIs),

  /** What the push service called this phone when it was last reported, and for whom it rings. */
  pushRegistrationId: inLocal<string>('QZV-JPushRegistrationId', asIs),
  pushUserId: inLocal<string>('QZV-JPushUserId', asIs),
  /** The app's version with the date of the newest one, as the last check found them. */
  version: inLocal<string>('Version', asIs),

  /** The file of the client for which it has started afresh last. */
  lostFile: inSession<string>('LostFile', asIs),
  routePageList: inSession('routePageList', rows<RoutePage>({ path: '', urlStr: '', position: 0 })),
}

// These are loaded with whoever asks for them: `kept` comes with every page.

/** The page from which a product was opened. */
export const productSource = inLocal<string>('QZV-SrcPageToGWProductDetail', asIs)
/** The member's card that was read last. */
export const shopMember = inLocal('QZV_ShopMbrInfo', record<KeptRecords['shopMember']>({ companyId: 0, memberId: 0 }))
/** What is left of the money and coins that the mall of the wallet plays with. */
export const walletRecord = inLocal('qzv_wallet_v2_store', record<Partial<KeptRecords['walletRecord']>>())
/** What a merchant has seen of his shop's money. */
export const fundSummary = inLocal('QZV_StoreFinData_DataInfo', record<KeptRecords['fundSummary']>({ curABalance: 0, curAccountList: [] }))

const verifiedMobileKey = `${ckPrefix}VMobileObj`
const verifiedDays = 30
/** The verified mobile and its SMS code, kept for the silent login at start. Each such login begins the time anew. */
export const verifiedMobile = {
  async read() {
    const { text = null, until = 0 } = parsed<{ text: string; until: number }>(await credentials.read(verifiedMobileKey)) ?? {}
    if (until > Date.now()) return text
    void verifiedMobile.remove()
    return null
  },
  write: (text: string) => credentials.write(verifiedMobileKey, JSON.stringify({ text, until: Date.now() + verifiedDays * day })),
  remove: () => credentials.remove(verifiedMobileKey),
}

/** Texts that screens keep under keys of their own. A blank key is nobody's. */
export function setCommonCacheValue(key: string, value: unknown) {
  if (!key?.trim()) return
  try {
    localStorage.setItem(key, String(value))
  } catch (failure) {
    console.error('setCommonCacheValue error:', failure)
  }
}
export const getCommonCacheValue = (key: string): string | null => (key?.trim() ? tolerant(() => localStorage.getItem(key), '') : '')
export function removeCommonCacheValue(key: string) {
  if (key?.trim()) tolerant(() => localStorage.removeItem(key), undefined)
}

/** Keeps a value under a name of the caller's own. With `expires` the whole record is kept, so that its reader can tell how old it is. */
export function setExpiringStorageValue(options: { name: string; value: unknown; expires?: number; startTime?: number }) {
  const { name, value, expires, startTime = Date.now() } = options
  const kept = expires ? { name, value, expires, startTime } : value
  setCommonCacheValue(name, typeof kept === 'object' ? JSON.stringify(kept) : kept)
}
