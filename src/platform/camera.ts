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

let chooser: HTMLInputElement | undefined
function byBrowser(): Promise<File | 'cancelled'> {
  // Older browsers don't tell that nothing was chosen: what was left of that goes now.
  chooser?.remove()
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', capture: 'environment', hidden: true })
  chooser = input
  // iPhones may not answer one that stands in no page.
  document.body.append(input)
  return new Promise(resolve => {
    const answer = () => {
      input.remove()
      resolve(input.files?.[0] ?? 'cancelled')
    }
    input.addEventListener('change', answer)
    input.addEventListener('cancel', answer)
    input.click()
  })
}
