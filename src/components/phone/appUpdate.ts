import { downloadPackage, installedVersion, openInstaller } from '@/platform/appPackage'
import { getDeviceType } from '@/platform/device'
import { leaveApp } from '@/platform/phone'
import { agreed } from '@/core/question'
import { toast } from '@/core/toast'
import { settings } from '@/settings'
import { http } from '@/core/http'
import { openAppDownload } from '@/core/startUp'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import AppUpdateBox, { type Edition, type Update } from './AppUpdateBox.vue'
import { appPop, whenNothingIsOpen } from '@/components/pops/pop'

// ---- Which version is the newest ----

/** The server's description of the newest version, each text as it stands in its file. */
interface VersionDescription {
  update?: Partial<Record<'name' | 'ios' | 'remark' | 'url' | 'dt' | 'fg', string>>
}

/** A file that is no description has no `update`. */
export async function getVersionXml(address: string): Promise<VersionDescription> {
  const { data } = await http.send({ url: address })
  const root = new DOMParser().parseFromString(String(data), 'text/xml').documentElement
  if (root?.nodeName !== 'update') return {}
  return { update: Object.fromEntries([...root.children].map(({ nodeName, textContent }) => [nodeName, textContent?.trim()])) }
}

/** Compared part by part: 1.10 comes after 1.9. */
export function isNewer(offered: string, installed: string): boolean {
  const [a, b] = [offered, installed].map(version => version.split('.').map(part => parseInt(part) || 0))
  const parts = a.map((part, at) => part - (b[at] ?? 0))
  return (parts.find(Boolean) ?? 0) > 0
}

let latest = 0

/** Looks for an update. With `tag` 1 the user has asked for that; otherwise the offer waits until nothing else is open. */
export async function lookForUpdate(tag: number) {
  const own = ++latest
  try {
    const installed = await installedVersion()
    const description = await getVersionXml(`${settings.serverRoot}app/version.xml?tt=${Date.now()}`)
    if (!description.update) return
    kept.version.write(installed + (description.update.dt ?? ''))
    if (tag !== 1) await whenNothingIsOpen()
    // Several pages can look at the same time: only the last one offers the update, and not after the user has declined it.
    if (own !== latest || !store.sidebar.alertUpdateVersion) return
    if (!checkAppVersionUpdate(installed, description) && tag === 1) toast('当前已经是最新版!')
  } catch (failure) {
    console.info('检查更新失败:', failure)
  }
}

/** Offers the update if it is newer, and answers whether it was. */
function checkAppVersionUpdate(installed: string, { update }: VersionDescription): boolean {
  const ios = getDeviceType().isIphone
  const newest = (ios ? update?.ios : update?.name) ?? ''
  if (!update || !isNewer(newest, installed)) return false
  const { remark = '', dt = '', fg, url } = update
  const edition = { oldEdition: installed, newEdition: newest, title: remark.split('\\n'), dt, fg: fg !== '1' }
  void offer(edition, ios ? openAppDownload : told => install(url || `${settings.serverRoot}app/qzvapp.apk`, told))
  return true
}

// ---- The way to it ----

const box = appPop(async () => ({ default: AppUpdateBox }))

/** Shows an offer. `update` runs once the user wants it; resolves when the box is gone. */
export const appUpdateBox = (edition: Edition, update: Update) =>
  new Promise<void>(resolve => void box.showComponentPop(edition, update, resolve))

async function offer(edition: Edition, update: Update) {
  window.addEventListener('offline', leaveOffline)
  await appUpdateBox(edition, update)
  window.removeEventListener('offline', leaveOffline)
}

/** Shows a message after which the app has to be started again. */
async function leaveAfter(title: string, message: string) {
  if (await agreed(message, title, { cancel: '' })) void leaveApp()
}
const leaveOffline = () => void leaveAfter('网络异常，不能连接到服务器！', '请在连接网络的情况下升级APP')

/** Answers whether the package was downloaded: then its installer covers the app, and the box stays below. */
async function install(address: string, told: (share: number) => void): Promise<boolean> {
  const download = await downloadPackage(address, told)
  if ('failed' in download) {
    toast(`下载更新失败，请重新下载或到应用市场更新！${download.failed}`)
    return false
  }
  told(1)
  const opened = await openInstaller(download.file)
  if (opened !== 'done') void leaveAfter(`打开下载文件失败${opened.failed}`, '请退出后重新进入APP或到应用市场更新')
  return true
}
