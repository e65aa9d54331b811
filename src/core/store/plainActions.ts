/*
 * Turns two tables of action names into setters for the store's sidebar. Each entry pairs an
 * action with the field it writes, and the types below derive every setter's parameter from that
 * field. The setters change only the object in memory; nothing is written to the kept records, so
 * an action that must also persist its value belongs in the store itself. The store spreads these
 * setters first, so an action of the same name defined there would win.
 */
import type { Sidebar } from './state'

/** Actions that set one field and do nothing else. */
const fieldOf = {
  tooggleCurUserId: 'curUserId',
  tooggleCurMbrId: 'curMbrId',
  tooggleCurShareUserId: 'curShareUserId',
  tooggleAlertUpdateVersion: 'alertUpdateVersion',
  tooggleMeetLotteryTypeObj: 'meetLotteryTypeObj',
  toogglePlatRecommendTypeID: 'platRecommendTypeID',
  tooggleLocalLiveTypeID: 'localLiveTypeID',
  tooggleShopCarDelInfo: 'shopCarDelInfo',
  tooggleCurEPOList: 'curEPOList',
  tooggleWXPublicOpenId: 'wxPublicOpenId',
  togglePayMainObjId: 'payMainObjId',
  toggleCurBalanceAmount: 'curBalanceAmount',
  toggleSysTestUserID: 'sysTestUserID',
  toggleCurSelDeliveryInfo: 'curSelDeliveryInfo',
  toggleAcHideTypeIDList: 'acHideTypeIDList',
  toggleDtLimitCashOut: 'dtLimitCashOut',
  toggleIsOpenH5WXBrowserCheck: 'isOpenH5WXBrowserCheck',
  toggleIsUseSelfSildeVerifyPop: 'isUseSelfSildeVerifyPop',
  toggleCreateGWMasterMaxCaseCnt: 'createGWMasterMaxCaseCnt',
  toggleGWHeadRankObj: 'gwHeadRankObj',
  toggleSwipeIndex: 'swipeIndex',
  toggleIsOnLine: 'isOnLine',
  toggleIsHasCameraRight: 'isHasCameraRight',
  toggleCurMapType: 'curMapType',
  toggleLastPage: 'lastPage',
  togglePayforTypeList: 'payforTypeList',
  toggleH5AppUsers: 'h5AppUsers',
  toggleWXPayMode: 'wxPayMode',
  toggleAliPayMode: 'aliPayMode',
  toggleWithdrawTypeList: 'withdrawTypeList',
  toggleGWCeremonyCircleGifBlob: 'gwCeremonyCircleGifBlob',
  toggleGWCeremonyPrdGifBlob: 'gwCeremonyPrdGifBlob',
  toggleGWCeremonyCmyGifBlob: 'gwCeremonyCmyGifBlob',
  toggleGWCeremonyAllGifBlob1: 'gwCeremonyAllGifBlob1',
  toggleGWCeremonyPrdGifBlob1: 'gwCeremonyPrdGifBlob1',
  toggleGWCeremonyCmyGifBlob1: 'gwCeremonyCmyGifBlob1',
  toggleGWCeremony0CircleGifBlob: 'gw23Ceremony0CircleGifBlob',
  toggleGWCeremony0BCmyGifBlob: 'gw23Ceremony0WinGifBlob',
  toggleGWCeremony0SCmyGifBlob: 'gw23Ceremony0LostGifBlob',
  togglePayAPI: 'payAPI',
  toggleIsOpenGWGroup: 'isOpenGWGroup',
  toggleIsIOSApp: 'isIOSApp',
  toggleIsWxInstalled: 'isWxInstalled',
  toggleAdminCompanyIdList: 'adminCompanyIdList',
  toggleAdminDefaultCompanyId: 'adminDefaultCompanyId',
  toggleOnlineVisiter: 'onlineVisiter',
  toggleVersion: 'version',
  toggleIsApplyClearRouterCache: 'isApplyClearRouterCache',
  tooggCurBrowserType: 'curBrowserType',
  toggleRemainPayDays: 'remainPayDays',
  toggleCurMinPromOpenId: 'curMinPromOpenId',
  toggleUSERIP: 'ip',
  toggleOnlyUserInfo: 'userInfo',
  toggleH5PTList: 'h5PTList',
  toggleAppPTList: 'appPTList',
} as const satisfies Record<string, keyof Sidebar>

/** Actions that keep a list together with the time of its fetch. */
const cacheOf = {
  toggleProductTypeList: 'productTypeList',
  toggleZeroProductTypeList: 'zeroProductTypeList',
  toggleDpshopMallProductTypeList: 'dpshopMallProductTypeList',
  toggleShopGiveProductTypeList: 'shopGiveProductTypeList',
  toggleBannerDataList: 'bannerDataList',
  togglePopDataList: 'popDataList',
  toggleSysRuleList: 'sysRuleList',
  toggleRelateGWProductList: 'relateGWProductList',
  toggleGWCommanderRankList: 'gwCommanderRankList',
  toggleMainPageData1: 'mainPageData1',
} as const satisfies Record<string, keyof Sidebar>

/**
 * A cached record holds its data under the field's own name, so the lookup uses `Field` twice;
 * `NonNullable` drops the null from before the first fetch. A field without such a key yields
 * `never`.
 */
type DataOf<Field extends keyof Sidebar> = Field extends keyof NonNullable<Sidebar[Field]> ? NonNullable<Sidebar[Field]>[Field] : never
/**
 * The literal names kept by `as const` let each action take its own field's type:
 * `toggleSwipeIndex` takes a number.
 */
type FieldActions = { [A in keyof typeof fieldOf]: (value: Sidebar[(typeof fieldOf)[A]]) => void }
/**
 * Callers pass the data alone; the action adds the time.
 */
type CacheActions = { [A in keyof typeof cacheOf]: (data: DataOf<(typeof cacheOf)[A]>) => void }

/**
 * `Object.fromEntries` loses the literal names, hence the cast in `plainActions`.
 */
const mapped = (table: Record<string, string>, action: (field: string) => (value: unknown) => void) =>
  Object.fromEntries(Object.entries(table).map(([name, field]) => [name, action(field)]))

/**
 * Needs the reactive sidebar, since writes to the raw object would not update the screens.
 */
export function plainActions(sidebar: Sidebar) {
  // Same object under a looser type, because `field` is a mere string here.
  const fields = sidebar as Record<string, unknown>
  // `toggleBannerDataList(data)` stores `{ bannerDataList: data, getTime: now }`, replacing the
  // former record whole, even when the data is empty.
  return {
    ...mapped(fieldOf, field => value => void (fields[field] = value)),
    ...mapped(cacheOf, field => data => void (fields[field] = { [field]: data, getTime: new Date() })),
  } as FieldActions & CacheActions
}
