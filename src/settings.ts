/**
 * The settings of the build, each read from the environment variable that .env.example explains.
 * None has a value in the source: what identifies an account, a host or a key belongs to a deployment.
 */
const env = import.meta.env as Record<string, string | undefined>
const text = (name: string) => env[`VITE_${name}`] ?? ''

/** Without a server of its own the site is served by the application server itself. */
const serverRoot = text('SERVER_ROOT') || `${location.origin}/`

export const settings = {
  serverRoot,
  hand: (text('HAND') || 'app') as 'app' | 'h5',
  signKey: text('SIGN_KEY'),
  amountKey: text('AMOUNT_KEY'),
  normalDomain: text('NORMAL_DOMAIN') || new URL(serverRoot).host,
  innerDomain: text('INNER_DOMAIN'),
  officialWebSite: text('OFFICIAL_WEB_SITE'),
  companyName: text('COMPANY_NAME'),
  companyAddress: text('COMPANY_ADDRESS'),
  contactPhone: text('CONTACT_PHONE'),
  servicePhone: text('SERVICE_PHONE'),
  complaintPhone: text('COMPLAINT_PHONE'),
  filingNumber: text('FILING_NUMBER'),
  androidApkUrl: text('ANDROID_STORE_URL'),
  IOSApkUrl: text('IOS_STORE_URL'),
  testPhones: text('TEST_PHONES').split(',').filter(Boolean),

  wxId: text('WX_ID'),
  ysfWXSrcAppID: text('WX_YSF_SRC_ID'),
  publicWXId: text('WX_PUBLIC_ID'),
  uploadWXId: text('WX_UPLOAD_ID'),
  payAppletSrcWXId: text('WX_PAY_APPLET_SRC_ID'),
  payInnerAppletSrcWXId: text('WX_INNER_PAY_APPLET_SRC_ID'),
  wxOpenAppIdDev: text('WX_OPEN_ID_DEV'),
  wxAppId: text('WX_APP_ID'),
  wxAppLink: text('WX_APP_LINK'),
  wxAuthorizeUrl: text('WX_AUTHORIZE_URL'),
  isOpenUnionPay: text('UNION_PAY') === '1',
  ksAppId: text('KS_ID'),
  ksAuthorizeUrl: text('KS_AUTHORIZE_URL'),
  dyAuthorizeId: text('DY_AUTHORIZE_ID'),
  dyAuthorizeUrl: text('DY_AUTHORIZE_URL'),
  dyShareId: text('DY_SHARE_ID'),
  dyOpenSite: text('DY_OPEN_SITE'),
  videoPublishing: text('VIDEO_PUBLISHING'),
  wdAlipayPid: text('ALIPAY_PID'),
  TMapKey: text('TMAP_KEY'),
  TMapSecurityKey: text('TMAP_SECURITY_KEY'),
  amapSite: text('AMAP_SITE') || serverRoot,
  TMapSite: text('TMAP_SITE') || serverRoot,
  TMapService: text('TMAP_SERVICE') || `${serverRoot}qqmapapi`,
  baiduMapPages: text('BAIDU_MAP_PAGES') || `${serverRoot}maps`,
  TMapPages: text('TMAP_PAGES') || `${serverRoot}maps`,
  amapPages: text('AMAP_PAGES') || `${serverRoot}maps`,
  amapSource: text('AMAP_SOURCE'),
  chatScript: text('CHAT_SCRIPT'),
  chatAccessId: text('CHAT_ACCESS_ID'),
  oneTapId: text('ONE_TAP_ID'),
  publicIPService: text('PUBLIC_IP_SERVICE'),
  objectStorage: text('OBJECT_STORAGE'),
  bench: text('BENCH'),
} as const

/** Where the server keeps its pictures. */
export const pictureRoot = `${serverRoot}preview/lmv_upload`
