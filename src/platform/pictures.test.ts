/*
 * Tests the camera and the gallery against fake plugins, with the phone shell reported as present.
 * The tables map the plugin's words to the client's own outcomes, and the last test takes one
 * picture through several saves. Those saves build on each other, since the system and the album's
 * failure stay set from one to the next.
 */
import { expect, test, vi } from 'vitest'
import { checkCameraAuthorized, takePicture } from './camera'
import { savePicture } from './gallery'

/**
 * The mock factories run before the imports of this file, so what they refer to has to be hoisted
 * with them.
 */
const plugins = vi.hoisted(() => ({
  camera: { checkPermissions: vi.fn(), getPhoto: vi.fn() },
  media: { getAlbumsPath: async () => ({ path: '/albums' }), createAlbum: vi.fn(), savePhoto: vi.fn() },
  system: 'android',
}))
vi.mock('./phone', () => ({ isPhoneApp: () => true }))
vi.mock('@capacitor/camera', () => ({ Camera: plugins.camera, CameraSource: {}, CameraResultType: {} }))
vi.mock('@capacitor-community/media', () => ({ Media: plugins.media }))
// The platform is read anew at each call, so a test can change the system halfway.
vi.mock('@capacitor/device', () => ({
  Device: { getInfo: async () => ({ platform: plugins.system }), getId: async () => ({ identifier: '1' }) },
}))

test.each([
  ['granted', 'granted'],
  ['denied', 'refused'],
  ['prompt-with-rationale', 'unasked'],
])('a camera that the phone calls "%s" is %s', async (camera, right) => {
  plugins.camera.checkPermissions.mockResolvedValue({ camera })
  expect(await checkCameraAuthorized()).toBe(right)
})

test.each([
  ['User cancelled photos app', 'cancelled'],
  ['No Image Selected', 'cancelled'],
  ['User denied access to camera', 'failed'],
])('a camera that ends with "%s" has %s', async (message, outcome) => {
  plugins.camera.getPhoto.mockRejectedValue(new Error(message))
  expect(await takePicture()).toBe(outcome)
})

test('a picture is saved in the album of the app, which may be there already; an iPhone chooses the place itself', async () => {
  const save = () => savePicture(new Blob(['picture'], { type: 'image/png' }), 'qzv_1')
  // This rejection holds for every save below, so an album that exists already must not stop any
  // of them.
  plugins.media.createAlbum.mockRejectedValue(new Error('Album already exists'))
  expect(await save()).toBe('done')
  expect(plugins.media.savePhoto).toHaveBeenLastCalledWith({
    path: `data:image/png;base64,${btoa('picture')}`,
    albumIdentifier: '/albums/禾木集',
    fileName: 'qzv_1',
  })
  plugins.system = 'ios'
  await save()
  expect(plugins.media.savePhoto).toHaveBeenLastCalledWith(expect.objectContaining({ albumIdentifier: undefined }))

  // Each rejection serves one save only. The first is known by its code and gives 'refused'; the
  // second has no code, so its message is handed on.
  plugins.media.savePhoto.mockRejectedValueOnce(Object.assign(new Error('denied'), { code: 'accessDenied' }))
  expect(await save()).toBe('refused')
  plugins.media.savePhoto.mockRejectedValueOnce(new Error('disk full'))
  expect(await save()).toEqual({ failed: 'disk full' })
})
