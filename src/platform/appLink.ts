import { canLaunchApp, isWebAddress, openWindow } from './outside'
import { phoneDevice } from './device'
import { isPhoneApp } from './phone'

/** The name of another app: `ios` for iPhones, `android` for other phones. */
export interface OtherApp {
  ios: string
  android: string
}

/** Whether the other app is missing. Only the phone app can tell. */
export async function isAppMissing({ ios, android }: OtherApp): Promise<boolean> {
  const device = await phoneDevice()
  return device !== 'absent' && !(await canLaunchApp(device.isIOS ? ios : android))
}

/** Accepts addresses that the browser passes on to an app, and none that it would run or show as part of this page. */
const isAppLink = (address: string) => /^(?!javascript:|vbscript:|data:|blob:|file:)[a-z][a-z\d+.-]*:\/\//i.test(address)

/** Opens the app or the page that an address from outside leads to, as in snssdk1128://share. */
export async function followAppLink(address: string): Promise<'done' | 'absent'> {
  if (!isWebAddress(address) && !isAppLink(address)) return 'absent'
  if (isPhoneApp()) {
    const { AppLauncher } = await import('@capacitor/app-launcher')
    const { completed } = await AppLauncher.openUrl({ url: address }).catch(() => ({ completed: false }))
    return completed ? 'done' : 'absent'
  }
  if (isWebAddress(address)) return openWindow(address) ? 'done' : 'absent'
  const outcome = hidden(4000)
  location.href = address
  return outcome
}

/** A browser doesn't tell whether an app has opened. If it has, it covers the page. */
export const hidden = (patience: number) =>
  new Promise<'done' | 'absent'>(resolve => {
    document.addEventListener('visibilitychange', () => resolve('done'), { once: true })
    setTimeout(resolve, patience, 'absent')
  })
