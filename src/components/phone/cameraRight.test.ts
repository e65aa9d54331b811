/*
 * Checks that the phone's permissions are read after the privacy policy was accepted, and then
 * once. The flag in the store shows whether the camera was looked up, the number of calls whether
 * the location was.
 */
import { expect, test, vi } from 'vitest'
import { checkCameraAuthorized } from '@/platform/camera'
import { kept } from '@/core/storage'
import { store } from '@/core/store'
import { initAppPermissions } from './cameraRight'
import { refreshLocationPermission } from './location'

vi.mock('@/platform/camera')
vi.mock('./location')

test('what the phone allows is looked up once, after the privacy policy was accepted', async () => {
  vi.mocked(checkCameraAuthorized).mockResolvedValue('refused')
  await initAppPermissions()
  expect([store.sidebar.isHasCameraRight, vi.mocked(refreshLocationPermission).mock.calls.length]).toEqual([true, 0])

  kept.readPolicy.write('1')
  await initAppPermissions()
  // This call returns at once, because the module remembers the first reading; the count stays at
  // 1.
  await initAppPermissions()
  expect([store.sidebar.isHasCameraRight, vi.mocked(refreshLocationPermission).mock.calls.length]).toEqual([false, 1])
})
