import { isPhoneApp } from './phone'

/**
 * The right to use the camera. The phone app asks its user first. The browser of a phone opens the camera by its file chooser, and asks
 * by itself. On a desktop there is none.
 */
export type CameraRight = 'granted' | 'refused' | 'unasked' | 'failed' | 'absent'

const states: Record<string, CameraRight> = { granted: 'granted', limited: 'granted', denied: 'refused' }
const browserRight = (): CameraRight => ('capture' in HTMLInputElement.prototype ? 'granted' : 'absent')

async function rightBy(operation: 'checkPermissions' | 'requestPermissions'): Promise<CameraRight> {
  if (!isPhoneApp()) return browserRight()
  const { Camera } = await import('@capacitor/camera')
  return Camera[operation]({ permissions: ['camera'] }).then(
    ({ camera }) => states[camera] ?? 'unasked',
    () => 'failed',
  )
}
export const checkCameraAuthorized = () => rightBy('checkPermissions')
export const requestCameraAuthorization = () => rightBy('requestPermissions')

export const takePicture = (): Promise<File | 'cancelled' | 'failed' | 'absent'> =>
  isPhoneApp() ? byPhone() : browserRight() === 'granted' ? byBrowser() : Promise.resolve('absent')

async function byPhone(): Promise<File | 'cancelled' | 'failed'> {
  const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
  try {
    const { webPath } = await Camera.getPhoto({ quality: 50, source: CameraSource.Camera, resultType: CameraResultType.Uri })
    const picture = await (await fetch(webPath!)).blob()
    return new File([picture], 'test.jpeg', { type: 'image/jpeg' })
  } catch (failure) {
    return /cancel|no image selected/i.test((failure as Error).message) ? 'cancelled' : 'failed'
  }
}

const byBrowser = () =>
  new Promise<File | 'cancelled'>(resolve => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', capture: 'environment' })
    input.onchange = () => resolve(input.files?.[0] ?? 'cancelled')
    input.oncancel = () => resolve('cancelled')
    input.click()
  })
