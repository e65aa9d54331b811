import { checkCameraAuthorized, requestCameraAuthorization } from '@/platform/camera'
import { agreed } from '@/core/question'
import { checkAppAgrPrivacy } from '@/core/startUp'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { refreshLocationPermission } from './location'

let isInitiated = false

/** Reads the phone's permissions once, and not before the user has accepted the privacy policy. */
export async function initAppPermissions() {
  if (isInitiated || !checkAppAgrPrivacy()) return
  isInitiated = true
  await checkCameraRight()
  await refreshLocationPermission()
}

/** Reads the permission for the camera, and keeps it in the store. */
export async function checkCameraRight() {
  const right = await checkCameraAuthorized()
  if (right !== 'absent') store.toggleIsHasCameraRight(right === 'granted')
  return right
}

const answers = {
  granted: '用户已授权相机权限',
  refused: '相机权限被拒绝，请在系统设置中手动开启',
  unasked: '权限未被请求',
  failed: '请求权限失败，请在系统设置中手动开启',
  absent: '相机权限检测失败！',
}

/** Asked before the camera is opened. When it answers no, the user has been told why. */
export async function mayUseCamera(): Promise<boolean> {
  const right = await checkCameraRight()
  if (right === 'granted') return true
  if (right === 'failed' || right === 'absent') {
    toast(answers.absent)
    return false
  }
  const buttons = { confirm: '允许', cancel: '拒绝' }
  if (!(await agreed('拍摄、扫码功能需要申请相机权限，您是否允许开启该权限？', '提示', buttons))) return false
  const answer = await requestCameraAuthorization()
  store.toggleIsHasCameraRight(answer === 'granted')
  toast(answers[answer])
  return answer === 'granted'
}
