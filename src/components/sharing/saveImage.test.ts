/*
 * Runs `saveImageToAlbum` against a fake server and a mocked gallery, and checks its answer, the
 * toast and the full-screen fallback together.
 */
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { savePicture } from '@/platform/gallery'
import { toast } from '@/core/toast'
import { previewImage } from '@/components/pops/preview'
import { saveImageToAlbum } from './saveImage'

vi.mock('@/platform/gallery')
vi.mock('@/core/toast')
vi.mock('@/components/pops/preview')

const picture = { body: new Blob(['picture'], { type: 'image/png' }) }
// In the last three rows the gallery would succeed, yet the result is false: a failed request, a
// 404 or a body that isn't an image stops before it.
test.each([
  ['done', picture, true, '图片保存成功！'],
  ['refused', picture, false, '保存失败: 请在系统设置中允许访问相册'],
  [{ failed: 'disk full' }, picture, false, '保存失败: disk full'],
  ['absent', picture, false, undefined],
  ['done', new Error('offline'), false, '处理图片失败'],
  ['done', { status: 404, body: picture.body }, false, '处理图片失败'],
  ['done', { body: new Blob(['<p>'], { type: 'text/html' }) }, false, '处理图片失败'],
] as const)('the gallery says %o to %o: saved is %s, the user reads "%s"', async (outcome, reply, isSaved, told) => {
  // Calls are counted exactly below, so those of the previous case must be cleared first.
  vi.clearAllMocks()
  vi.mocked(savePicture).mockResolvedValue(outcome)
  fakeServer.reply = () => reply
  expect(await saveImageToAlbum('/a.png')).toBe(isSaved)
  expect(vi.mocked(toast).mock.calls).toEqual(told ? [[told]] : [])
  expect(previewImage).toHaveBeenCalledTimes(outcome === 'absent' ? 1 : 0)
})
