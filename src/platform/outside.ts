import { isPhoneApp } from './phone'

/** An address in its parts, or nothing where the text is none. */
export function urlOf(address: string, base?: string): URL | undefined {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}

/** Opens addresses outside the app: only what a browser may open, never a script or a file. */
export const isWebAddress = (address: string) => address.trim() !== '' && /^https?:$/.test(urlOf(address, location.href)?.protocol ?? '')

export interface OpenedWindow {
  close(): void
  /** The phone app reports which pages are opened in the window. A browser doesn't. */
  addEventListener(event: 'loadstart', hear: (event: { url: string }) => void): void
}
interface InAppBrowser {
  open(address: string, target: string, options: string): OpenedWindow
}
const phoneBrowser = () => (window as { cordova?: { InAppBrowser?: InAppBrowser } }).cordova?.InAppBrowser

/** Leaves the app's pages for an outside one. */
export function leaveTo(address: string) {
  if (isWebAddress(address)) location.href = address
}

/** Opens an outside page beside the app. */
export function openBeside(address: string) {
  if (!isWebAddress(address)) return
  const phone = phoneBrowser()
  if (phone) phone.open(address, '_system', 'location=no,toolbar=yes,toolbarposition=top,closebuttoncaption=关闭')
  else window.open(address, '_blank', 'location=yes')
}

/** Opens an outside page in a window of its own, which the caller can close. */
export function openWindow(address: string, options = 'location=yes'): OpenedWindow | undefined {
  if (!isWebAddress(address)) return undefined
  const phone = phoneBrowser()
  return phone ? phone.open(address, '_blank', options) : ((window.open(address, 'popup') as OpenedWindow | null) ?? undefined)
}

/** Whether another app is on the phone: by its URL scheme on an iPhone, by its package name elsewhere. A browser can't tell. */
export async function canLaunchApp(app: string): Promise<boolean> {
  if (!isPhoneApp()) return false
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return AppLauncher.canOpenUrl({ url: app }).then(
    ({ value }) => value,
    () => false,
  )
}
