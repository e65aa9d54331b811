import type { LocationQuery, RouteParams } from 'vue-router'
import type { Id } from '../values'

/**
 * Records of services and blocks that the core keeps without knowing them. Whoever reads such a record adds its type here:
 * `declare module '@/core/store/types' { interface KeptRecords { rule: RuleTextEntry } }`.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface KeptRecords {}

/** The logged-in consumer. */
export interface UserInfo {
  id: number
  contact: string
  headerImg: string
  sex: string
  mobile: string
  sourceUserId: number
  promote_qrcode_id: number
  shareuser: unknown
  wxBindStat: 0 | 1
}
export interface TokenInfo {
  tokenName: string
  tokenValue: string
}
export interface MerchantTokenInfo {
  merchantTokenName: string
  merchantTokenValue: string
}
export interface PlatformTokenInfo {
  platformTokenName: string
  platformTokenValue: string
}
export interface VMobileInfo {
  mobile: string
  verifyCode: string
}

/** The account of a merchant or of a platform operator. `password` is a digest. */
export interface AccountInfo {
  id: number
  companyId: number
  companyName: string
  username: string
  userId: number
  password?: string
  leadingTel?: string
  companyLogo?: string
  alipayWithdrawClientUserId?: string
  wxWithdrawClientUserId?: string
  takeOutSwitch?: number
  posSwitch?: number
  shopType?: number
  /** The user whose session has ended while the shop was open: for him it stays so, for nobody else. */
  leftBy?: number
}
export type AdminAccountInfo = AccountInfo
export type PlatAccountInfo = AccountInfo

export interface SelDistrictInfo {
  city: string
  province?: string
  /** By the user himself. Else it is the first one where he was found. */
  isChosen?: boolean
}
export interface CurLocationInfo {
  lng: number | ''
  lat: number | ''
  city: string
  addr: string
}
export interface SelDeliveryInfo {
  id: number
  name: string
  lng: number | ''
  lat: number | ''
}
/** A place that was picked on the map for a delivery address. The two upper codes are known only for an address that was saved. */
export interface SelMapAddress {
  name: string
  province: string
  city: string
  area: string
  address: string
  areaCode: string
  cityCode?: string
  provinceCode?: string
  lng: number
  lat: number
}
/** An authorisation by WeChat that is under way: the page to return to, and what tells its answer from a forged one. */
export interface WXGetCodeState {
  url: string
  tag: number
  state: string
  appid: string
}
export interface LoginCompleteInfo {
  result: boolean
  curUserId: number
  mobile: string
}

/** One entry of the app's own back stack; `urlStr` is its identity, `position` its place in the history of the browser. */
export interface RoutePage {
  path: string
  query: LocationQuery | null
  params: RouteParams
  name?: string
  urlStr: string
  position: number
}

export interface RouterVersion {
  name: string
  lastVersion: string
  newVersion: string
}

/** A list with the time at which it was fetched. */
export type CachedList<Name extends string, Data> = { [K in Name]: Data } & { getTime: Date }

export interface WithdrawMethod {
  name: string
  type: number
  default: number
  enabled: number
  way: string
  image: string
}
export interface DtLimitCashOut {
  isOpen: boolean
  dtStart: Date
  dtEnd: Date
  alert?: string
}
export interface MapAccount {
  key: string
  securitykey: string
  appName?: string
}
/** 1 = this way of logging in is offered. */
export interface LoginTypeSwitch {
  wxLogin?: number
  mbLogin?: number
  qqLogin?: number
  iosLogin?: number
}

/** A product in one specification, as it is ordered. */
export interface SMOrderDetail {
  product_id: Id
  /** Empty for a product without specifications. */
  detail_id: Id
  attributeOne: string
  /** The labels chosen with it: their specifications, their ids and their names. */
  son_detail_id: string
  son_attributeOne: string
  lbl_ids: string
  lblname: string
  /** The id of the group buy. */
  lblNa: string
  number: number
  detail_price: number
  /** What one costs now: the deposit, where one is taken. */
  price: number
  amount: number
  promotionSwitch: number
  /** The period of a group buy. */
  periods?: number
}
/** The order of one product. The server takes a list of them. */
export interface SMOrderInfo<Line = SMOrderDetail> {
  /** 11 for a group buy, 0 for a direct purchase. */
  linkNo: number
  spellType: number
  amount: number
  companyId: number
  userId: number
  shareuserId: number
  mobile: string
  deliveryId: number
  deliveryflag: number
  detail: Line[]
  oug_trade_no: string
  spellTotalNum: number
  openid: string
  wxtype: number
  wxday: number
  /** The digest of what must not be changed on the way. */
  sign: string
  synid: string
  /** The code by which a shop was recommended. */
  sourceId: string
  table_num: string
  mark?: number
  /** How the buyer gets it. */
  way: number | string
  bgfee?: number
  fgfee?: number
  exfee?: number
  /** How many eat. */
  few?: number
  /** Says whether it is paid after the meal. Its dishes share a pay number. */
  odtype?: number
  payNo?: string
}

export interface ShopCarItem extends SMOrderDetail {
  /** Tells the lines of an order apart: the specification with its labels. */
  specidMID: string
  gid: number
  productPhoto: string
  productName: string
  productSpec: string
  /** 1 for a product that only new users get. */
  receiveUser: number
  isSel: boolean
}
export interface ShopCarOrder extends SMOrderInfo<ShopCarItem> {
  /** Tells the orders of a cart apart. */
  gidMID: string
  /** 1 for a package. */
  mark: number
}
/** What a user has chosen in one shop, with its sums: over all lines and over the selected ones. */
export interface ShopCarInfo {
  companyId: number
  companyName: string
  cnt: number
  amount: number
  selCnt: number
  selAmount: number
  orderList: ShopCarOrder[]
}
/** `index` is its place in the list of carts, which it never leaves. */
export interface ShopCar {
  index: number
  shopCarInfo: ShopCarInfo
}
/** Lines of an order in the cart: how many of each, or the whole order when none are named. */
export interface ShopCarLines {
  gidMID: string
  lines?: Record<string, number>
}
/** What leaves a cart once `payNo` is paid. */
export interface ShopCarDelInfo {
  companyId: number
  /** The kind of cart: 0 in the shop, 1 take-away. */
  selTAWType: number
  payNo: string
  rmOrderList: ShopCarLines[]
  /** When it was ordered. */
  ts: number
  /** Missing in what an older client has kept, like the next one. */
  userId?: number
  /** Copies of the carts from this version on are already without it. */
  ver?: number
}

/** Dishes on their way to the bill of a table. With `isCar` they come from the cart, and leave it. */
export interface PayLaterBasket {
  companyId: number
  companyName: string
  orderList: ShopCarOrder[]
  isCar: boolean
}

/** The charges per guest of a shop that serves tea and tissues, as orders that wait to be added to those of a table. */
export interface TeaSiteOrders {
  /** The shop. */
  id: number
  list: SMOrderInfo[]
  /** The products in `list`, and those of them that are counted by guests. */
  pidlist: Id[]
  perCntIdList: Id[]
}

/** A shop that the user promotes. */
export interface ShopPromotItem {
  companyId: number
  companyName: string
  /** How far its review has come. */
  state: number
  remark: string
  /** The user's invitation code for this shop, and the picture of its QR code. */
  code: string
  url: string
  /** 1: he may promote every shop nearby. */
  promo_code: number
  position: number
}

/** The query of the page on which an order is paid. */
export type Checkout = { payno: string; ispc: number }

/** A purchase that waits until its user is logged in or has bound what it needs, and the product that it is for. */
export interface SrcSMOrderCache {
  gid: number
  pid: Id
  type: number
  /** It joins the bill of a table. */
  isPayLater: boolean
  companyId: number
  companyName: string
  /** 1 for a shop that counts who eats. */
  isSetPersonCnt: number
  /** None while the user has only tapped the button: 0 to buy, 1 for the cart. */
  curSMOrderInfo: SMOrderInfo[]
  purpose?: 0 | 1
  /** The orders were sent, and the server can have taken them. */
  isSent?: boolean
  /** What the server has asked the user to bind: -2 WeChat, -3 a phone number. */
  missing?: number
  /** Its buyer has shared the product. */
  hasShared?: boolean
  /** He has to, once it is ordered and before he pays. The order waits for that, with the query of its checkout. */
  isShareDue?: boolean
  checkout?: Checkout
}
