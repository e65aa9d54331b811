import { expect, test, vi } from 'vitest'
import { kept } from '@/core/storage'
import { initAppPermissions } from './cameraRight'
import { refreshLocationPermission } from './location'

vi.mock('@/platform/camera')
vi.mock('./location')

test('what the phone allows is looked up once, after the privacy policy was accepted', async () => {
  await initAppPermissions()
  expect(refreshLocationPermission).not.toHaveBeenCalled()

  kept.readPolicy.write('1')
  await initAppPermissions()
  await initAppPermissions()
  expect(refreshLocationPermission).toHaveBeenCalledTimes(1)
})
