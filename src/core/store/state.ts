import { settings } from '@/settings'
import { appId } from '../query'
import { ckPrefix, kept } from '../storage'
import type {
  AdminAccountInfo,
  CachedList,
  CurLocationInfo,
  DtLimitCashOut,
  KeptRecords,
  PayLaterBasket,
  PlatAccountInfo,
  RoutePage,
  RouterVersion,
  SelDeliveryInfo,
  SelDistrictInfo,
  ShopCar,
  ShopCarDelInfo,
  UserInfo,
  WithdrawMethod,
} from './types'

export const noDelivery = (): SelDeliveryInfo => ({ id: 0, name: '', lng: '', lat: '' })
export const noLocation = (): CurLocationInfo => ({ lng: '', lat: '', city: '', addr: '' })

export const withdrawTypes: WithdrawMethod[] = [
  { name: '微信', type: 0, default: 1, enabled: 1, way: 'wx', image: '/images/h_wxfx_1.png' },
  { name: '支付宝', type: 1, default: 0, enabled: 1, way: 'zfb', image: '/images/qzyappzfblogo.svg' },
]

// Rows whose shape belongs to the screens that fetch them.
type Rows = Record<string, unknown>[]
type Cached<Name extends string, Data = Rows> = CachedList<Name, Data> | null
type Picture = Blob | null

/** Configuration and session as they are before anybody has logged in, with what the last run left behind. */
export const createSidebar = () => ({
  // The build and its server
  sysAppName: '禾木集',
  innerDomain: settings.innerDomain,
  normalDomain: settings.normalDomain,
  ckPrefix,
  Url: '',
  DataUrl: '',
  dirPart: '/',
  otherJsp: 'webAPI?',
  mallJsp: 'mall?',
  hand: 'h5' as 'h5' | 'app',
  apiKey: '',
  appId,
  companyId: -7,
  wxId: '',
  ysfWXSrcAppID: '',
  publicWXId: settings.publicWXId,
  uploadWXId: settings.uploadWXId,
  payAppletSrcWXId: settings.payAppletSrcWXId,
  payInnerAppletSrcWXId: settings.payInnerAppletSrcWXId,
  APIGetWXPublicOpenIdStr: '',
  APIGetStoreWXPublicOpenIdStr: '',
  ksAppId: settings.ksAppId,
  authKSUrl: `${settings.ksAuthorizeUrl}?app_id={0}&scope=user_info,user_video_publish,user_video_info&response_type=code&ua=pc&redirect_uri={1}&state={2}`,
  ksCallBackUrl: `https://${settings.innerDomain}/hemus/#/authorizeReturn`,
  officialWebSite: settings.officialWebSite,
  androidApkUrl: settings.androidApkUrl,
  IOSApkUrl: settings.IOSApkUrl,
  wdAlipayPid: settings.wdAlipayPid,
  inTestPhoneList: settings.testPhones,
  version: '0.0.00',

  // The session
  userId: kept.userId.read() as string | number | null,
  /** The logged-in consumer; 0 is a guest. */
  curUserId: 0,
  /** Empty for a guest, null while nothing is known of the user. */
  userInfo: null as Partial<UserInfo> | null,
  vMobileObj: null as string | null,
  tokenName: '',
  tokenValue: '',
  merchantTokenName: '',
  merchantTokenValue: '',
  platformTokenName: '',
  platformTokenValue: '',
  curShareUserId: 0,
  curMbrId: 0,
  wxPublicOpenId: '',
  curMinPromOpenId: '',
  /** The logged-in consumer, where he is one of those who test the system. */
  sysTestUserID: 0,
  onlineVisiter: -1,
  ip: '',
  deviceInfo: '',
  curBrowserType: 0,
  lastPage: '',
  routePageList: kept.routePageList.read() ?? ([] as RoutePage[]),
  isOnLine: navigator.onLine,
  isIOSApp: false,
  isWxInstalled: true,
  isHasCameraRight: true,
  /** What he could withdraw when it was last asked for. */
  curBalanceAmount: 0,
  alertUpdateVersion: true,
  isWXRegBindPhone: false,
  loginMode: 0,
  adminAccountInfo: kept.storeAccount.read() as AdminAccountInfo | null,
  adminCompanyIdList: [] as number[],
  adminDefaultCompanyId: 0,
  platAccountInfo: kept.platAccount.read() as PlatAccountInfo | null,

  // The place, and who draws its map
  selDistrictInfo: kept.city.read() ?? ({ city: '深圳市' } as SelDistrictInfo),
  curLocationInfo: noLocation(),
  curSelDeliveryInfo: noDelivery(),
  curMapType: 0,
  AMapKey: '',
  AMapSecurityKey: '',
  TMapKey: settings.TMapKey,
  TMapSecurityKey: settings.TMapSecurityKey,
  TMapApp: '禾木集',

  // Carts, tables and orders
  shopCarList: [] as ShopCar[],
  shopCarTAWList: [] as ShopCar[],
  shopCarDelInfo: null as ShopCarDelInfo | null,
  curEPOList: null as PayLaterBasket | null,
  curSelTabNo: 'SelectTableNo',
  tableNoCacheTime: 30,
  orderExpireMins: 10,
  isOpenShopCar: true,
  isOpenTmpTeaSite: true,
  payMainObjId: 0,

  // Payment and withdrawal
  limitQPDecCnt: 2,
  payforTypeList: [] as Rows,
  appPTList: [] as Rows,
  h5PTList: [] as Rows,
  h5AppUsers: '',
  wxPayMode: 0,
  aliPayMode: 0,
  payAPI: 2,
  isOpenUnionPay: settings.isOpenUnionPay,
  withdrawTypeList: withdrawTypes,
  dtLimitCashOut: null as DtLimitCashOut | null,
  remainPayDays: 0,
  realPay46: 0.1,

  // Switches
  isOpenWXLogin: true,
  isOpenPhoneLogin: true,
  isOpenQQLogin: true,
  isOpenIosLogin: true,
  isOpenH5WXBrowserCheck: false,
  isUseSelfSildeVerifyPop: false,
  isOpenGWGroup: 0,
  isOpenPullNew: true,
  isOpenGWPrize: true,
  isOpenEspGWAuReturn: true,
  isOffLineCache: true,
  isGetGWGIFType: 1,
  isClearRouterCache: false,
  isApplyClearRouterCache: 0,
  routerVersionList: [] as RouterVersion[],
  YSAccountShareTag: 1,
  // What these would open no screen of this client has.
  isShowGWMaster: false,
  isLoginedAppAlert: false,
  isOfflineOpenPullNew: false,

  // Group buys and the merchant's tables
  createGWMasterMaxCaseCnt: 40,
  gwHeadRankObj: null as Rows[number] | null,
  filterTypeNameList: ['本地生活'],
  /** Types with a part of their own, as the last list of them has named them. */
  localLiveTypeID: 0,
  platRecommendTypeID: 0,
  meetLotteryTypeObj: null as { id: number; name: string } | null,
  acHideTypeIDList: [] as number[],
  swipeIndex: 0,
  curPMClassID: Number(kept.productMainType.read()),

  // Uploads and pictures
  targetSizeM: 4,
  allowedTypes: ['image/jpeg', 'image/png', 'image/gif', 'image/webp', 'image/bmp'],
  allowedExtensions: ['.jpg', '.jpeg', '.png', '.gif', '.webp', '.bmp'],
  defaultImg: '/images/dnewsimg.png',
  defaultHeadImg: '/images/defaultheadimg.png',
  sysLogoImg: '/images/h5qzy-logo.png',
  recharLogo: '/images/recharge.jpg',

  // Lists kept with the time of their fetch, and pictures loaded ahead
  productTypeList: null as Cached<'productTypeList', KeptRecords['productType'][]>,
  zeroProductTypeList: null as Cached<'zeroProductTypeList', KeptRecords['productType'][]>,
  dpshopMallProductTypeList: null as Cached<'dpshopMallProductTypeList', KeptRecords['productType'][]>,
  shopGiveProductTypeList: null as Cached<'shopGiveProductTypeList', KeptRecords['productType'][]>,
  mainPageData1: null as Cached<'mainPageData1', KeptRecords['gwProduct'][]>,
  gwListPageData: null as Record<string, { listPageData: unknown; getTime: Date }> | null,
  bannerDataList: null as Cached<'bannerDataList', Record<string, KeptRecords['banner'][]>>,
  popDataList: null as Cached<'popDataList', Record<string, KeptRecords['pagePop'][]>>,
  sysRuleList: null as Cached<'sysRuleList', KeptRecords['rule'][]>,
  gwCommanderRankList: null as Cached<'gwCommanderRankList', KeptRecords['commanderLevel'][]>,
  relateGWProductList: null as Cached<'relateGWProductList', KeptRecords['gwProduct'][]>,
  gwCeremonyCircleGifBlob: null as Picture,
  gwCeremonyPrdGifBlob: null as Picture,
  gwCeremonyCmyGifBlob: null as Picture,
  gwCeremonyAllGifBlob1: null as Picture,
  gwCeremonyPrdGifBlob1: null as Picture,
  gwCeremonyCmyGifBlob1: null as Picture,
  gw23Ceremony0CircleGifBlob: null as Picture,
  gw23Ceremony0WinGifBlob: null as Picture,
  gw23Ceremony0LostGifBlob: null as Picture,
})

export type Sidebar = ReturnType<typeof createSidebar>
