import { isPhoneApp } from './phone'

/** The phone that the app runs on. A browser has no identity of its own. */
export async function phoneDevice(): Promise<{ isIOS: boolean; uuid: string } | 'absent'> {
  if (!isPhoneApp()) return 'absent'
  const { Device } = await import('@capacitor/device')
  const [{ platform }, { identifier }] = await Promise.all([Device.getInfo(), Device.getId()])
  return { isIOS: platform === 'ios', uuid: identifier }
}

/** The kind of device, as the browser names it. A newer iPad calls itself a Macintosh. */
export function getDeviceType() {
  const userAgent = navigator.userAgent.toLowerCase()
  return {
    userAgent,
    isAndroid: userAgent.includes('android'),
    isIphone: /iphone|ipod|ipad|macintosh/.test(userAgent),
    isIpad: /ipod|ipad|macintosh/.test(userAgent),
    isWeixin: userAgent.includes('micromessenger'),
  }
}
