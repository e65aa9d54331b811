import { getDeviceType, phoneDevice } from '@/platform/device'
import { leaveTo } from '@/platform/outside'
import { loginSysAppDevice } from './currentUser'
import { checkInOnlineUser } from './online'
import { noNetwork } from './outcome'
import { agreed, notice } from './question'
import { push } from './router'
import { kept } from './storage'
import { store } from './store'
import { getPayMainObjID } from './payee'
import { toast } from './toast'
import { isWXMinProm } from './urls'

export const isIOSSystem = () => getDeviceType().isIphone

export const checkAppAgrPrivacy = () => kept.readPolicy.read()?.trim() === '1'
/** The phone app begins with the privacy policy. On the site it is enough that the user has agreed to be located. */
export const mayLocateUser = () => checkAppAgrPrivacy() || kept.locationDialog.read() === 'locationPromissionDialogConfirm'

/** Asked before anything is sent that the user waits for. */
export function checkNetWorkStat(): boolean {
  const { isOnLine } = store.sidebar
  if (!isOnLine) toast(noNetwork)
  return isOnLine
}

/** What can wait until the user leaves the first page: it would only slow that down. */
export function delayMainFun(userId: number, shopId: number) {
  const { onlineVisiter, payMainObjId, isGetGWGIFType } = store.sidebar
  if (!store.sidebar.deviceInfo) getDeviceInfo()
  lookForWechat().catch(console.info)
  if (onlineVisiter !== userId) checkInOnlineUser(userId, shopId)
  if (userId <= 0) void loginByDevice()
  else {
    if (!payMainObjId) void getPayMainObjID()
    if (isGetGWGIFType === 0) import('./drawAnimations').then(({ preloadDrawAnimations }) => preloadDrawAnimations(), console.info)
  }
}

const versions = [/OS (\d[\d_.]*).*Mac OS X/, /Android ([^;)]+)/, /BB10;([^;)]+)/, /IEMobile\/([^;)]+)/]
/** The version of the phone's system, as its browser names it. */
export function getDeviceInfo() {
  const found = versions.map(version => version.exec(navigator.userAgent)?.[1]).find(Boolean) ?? ''
  store.sidebar.deviceInfo = found.trim().replaceAll('_', '.')
}

async function lookForWechat() {
  const { isWechatInstalled } = await import('@/platform/wechat')
  const isInstalled = await isWechatInstalled()
  if (typeof isInstalled === 'boolean') store.toggleIsWxInstalled(isInstalled)
}

/** A guest whose phone the server knows is logged in, unless he has just logged out. */
async function loginByDevice() {
  const device = await phoneDevice()
  if (device === 'absent') return
  if (device.isIOS) store.toggleIsIOSApp(true)
  if (device.uuid && !kept.isLoggedOut.read()) void loginSysAppDevice(device.uuid)
}

/** Opens the app's page in the store of the phone. */
export function openAppDownload() {
  if (isWXMinProm()) return void notice('小程序暂不支持下载APP，请在手机浏览器中打开禾木集H5页面后再操作')
  const { IOSApkUrl, androidApkUrl } = store.sidebar
  const address = isIOSSystem() ? IOSApkUrl : androidApkUrl
  if (address) leaveTo(address)
  else toast('暂时无法下载，请稍后再试')
}

/** For users who order in a browser: in the app they find their orders again. */
export async function confirmDownLoadApp() {
  if (await agreed('下载APP/打开, 以防找不到回家的路')) openAppDownload()
}

/** A guest logs in first: the app is to know him. */
export function downloadQZVApp(_page?: unknown) {
  if (store.sidebar.curUserId > 0) openAppDownload()
  else void push({ path: '/denglu', query: { ltag: 1 } })
}
