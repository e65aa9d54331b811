/*
 * Mounts `UploadQZVCtrl` and takes pictures through it, from the file chooser or the camera, up to
 * the result it emits. The camera, the compression, the toasts and the questions are mocked, while
 * the requests go to the fake server, so checks, upload and messages run together. Each test sets
 * its mocks or the server's reply first, then mounts, chooses or presses, and waits for the toast
 * or the emitted result.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { agreed } from '@/core/question'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import * as camera from '@/platform/camera'
import { compressImage } from '@/core/imageCompressor'
import { toast } from '@/core/toast'
import UploadQZVCtrl from './UploadQZVCtrl.vue'

vi.mock('@/platform/camera')
vi.mock('@/core/imageCompressor')
vi.mock('@/core/toast')
vi.mock('@/core/question')

const megabyte = 1024 ** 2
/**
 * The content stays a few bytes long; only the reported `size` is overridden, so that limits of
 * megabytes can be tested cheaply.
 */
const sized = (bytes: number, name = 'a.png', type = 'image/png') =>
  Object.defineProperty(new File(['picture'], name, { type }), 'size', { value: bytes }) as File
const pictures = (count: number) => Array.from({ length: count }, () => sized(9))

let unmount = () => {}
beforeEach(() => {
  // Set again for each test, because `clearAllMocks` forgets the calls but not the rejection that
  // one test installs.
  vi.mocked(compressImage).mockImplementation(async file => file)
  fakeServer.requests.length = 0
  // The blanks around the address are deliberate: the reported `fileUrl` is expected without them.
  fakeServer.reply = () => ({ body: { code: 0, data: { fileKey: ' https://pictures.test/a.png ' } } })
})
afterEach(() => {
  unmount()
  document.body.replaceChildren()
  vi.clearAllMocks()
})

function mount(props: object) {
  const onOnReturn = vi.fn()
  const app = createApp({ render: () => h(UploadQZVCtrl, { ...props, onOnReturn }, { default: () => h('button', '上传') }) })
  app.mount(document.body.appendChild(document.createElement('div')))
  unmount = () => app.unmount()
  return onOnReturn
}
/**
 * Throws while there is no such button, which lets `waitFor` repeat it until the button appears.
 */
const press = (label: string) => [...document.querySelectorAll('button')].find(({ textContent }) => textContent!.includes(label))!.click()
function choose(...files: File[]) {
  const chooser = document.querySelector('input')!
  // The `files` of an input accept only a `FileList`, so the array is defined over the property.
  // It is configurable so that it could be replaced by a later choice.
  Object.defineProperty(chooser, 'files', { value: files, configurable: true })
  chooser.dispatchEvent(new Event('change'))
}
/**
 * The result of a successful upload without WeChat. `imgTag` is the text '3' although the tests
 * pass the number 3.
 */
const done = { tag: 1, fileUrl: 'https://pictures.test/a.png', mediaId: '', msg: '', imgTag: '3' }

// One bad file rejects the whole choice, even with two good pictures beside it. In the last row 2
// pictures are within the 3 allowed at once, but only 1 more has room.
test.each([
  ['is no picture', {}, [...pictures(2), sized(9, 'a.pdf', 'application/pdf')], '请上传图片格式文件！'],
  ['is one too many', { maxFileCnt: 3 }, pictures(4), '一次最多只能上传3张图片！'],
  ['has no room on the screen', { maxFileCnt: 3, moreCnt: 1 }, pictures(2), '最多可以再上传1张图片！'],
])('of a choice in which one %s nothing is uploaded', async (_, props, files, told) => {
  mount(props)
  choose(...files)
  await nextTick()
  expect(toast).toHaveBeenCalledWith(told)
  expect(compressImage).not.toHaveBeenCalled()
})

test.each([
  [{}, 4 * megabyte],
  [{ maxSize: 2 }, 2 * megabyte],
])('with %o a picture has to have less than %i bytes, or the user is told', async (props, size) => {
  const returned = mount(props)
  vi.mocked(compressImage).mockRejectedValue(new Error('no way'))
  vi.spyOn(console, 'warn').mockReturnValueOnce()
  choose(sized(size))
  await waitFor(() => expect(toast).toHaveBeenCalledWith(`即使压缩也超过${size / megabyte}M，请重新拍照！`))
  // The limit itself is already too much: for 4 megabytes, 4194304 bytes, the compression is asked
  // for at most 4194303.
  expect(compressImage).toHaveBeenCalledWith(expect.anything(), size - 1)
  expect(returned).not.toHaveBeenCalled()
  expect(document.querySelector('[role=status]')).toBeNull()
})

// An answer of success without a file key is still a failed upload. The server's own words are
// passed on if there are any, otherwise the standard text is used.
test.each([
  [
    { code: 0, data: {} },
    { tag: 0, fileUrl: '', msg: '文件上传失败！请重试' },
  ],
  [
    { code: 0, data: null },
    { tag: 0, fileUrl: '', msg: '文件上传失败！请重试' },
  ],
  [
    { code: 500, msg: '图片违规', data: {} },
    { tag: 0, fileUrl: '', msg: '图片违规' },
  ],
  [{ code: -1 }, { tag: 0, fileUrl: '', msg: '文件上传失败！请重试' }],
  [{}, { tag: 0, fileUrl: '', msg: '文件上传失败！请重试' }],
])('the answer %j is reported as %o', async (body, result) => {
  fakeServer.reply = () => ({ body })
  const returned = mount({})
  choose(sized(9))
  await waitFor(() => expect(returned).toHaveBeenCalledWith({ mediaId: '', imgTag: '', ...result }))
})

// The upload succeeds in each row and only the second request varies. If WeChat fails, `tag` is 0
// but `fileUrl` from `done` is still expected, since the picture itself was stored.
test.each([
  [
    { code: 0, data: { mediaId: 'm-1 ' } },
    { tag: 1, mediaId: 'm-1', msg: '' },
  ],
  [
    { code: 9, msg: '' },
    { tag: 0, mediaId: '', msg: '生成失败！' },
  ],
  [new Error('offline'), { tag: 0, mediaId: '', msg: '生成失败！' }],
])('WeChat answers %j for the picture that was uploaded', async (reply, result) => {
  const upload = fakeServer.reply
  fakeServer.reply = (address, request) =>
    !address.includes('wechat') ? upload(address, request) : reply instanceof Error ? reply : { body: reply }
  const returned = mount({ isGetWXMedia: true, imgTag: 3 })
  const picture = sized(9)
  choose(picture)
  await waitFor(() => expect(returned).toHaveBeenCalledWith({ ...done, ...result }))
  // The last request must carry the very same file, under the field name that differs from the
  // upload's.
  expect((fakeServer.requests.at(-1)!.body as FormData).get('uploadfile')).toBe(picture)
})

type Right = camera.CameraRight
const question = '拍摄、扫码功能需要申请相机权限，您是否允许开启该权限？'
// Each row gives the result of the permission check, the user's reply to our question, the result
// of the request that follows, what the camera returns, and the toasts expected. Values for steps
// that are not reached have no effect: with `granted` at first, the refusal and `absent` are never
// used.
test.each<[checked: Right, allows: boolean, asked: Right, taken: 'picture' | 'cancelled' | 'failed' | 'absent', told: string[]]>([
  ['granted', false, 'absent', 'picture', []],
  ['granted', false, 'absent', 'cancelled', []],
  ['granted', false, 'absent', 'failed', ['拍照失败！']],
  ['refused', false, 'granted', 'picture', []],
  ['refused', true, 'refused', 'picture', ['相机权限被拒绝，请在系统设置中手动开启']],
  ['unasked', true, 'unasked', 'picture', ['权限未被请求']],
  ['unasked', true, 'failed', 'picture', ['请求权限失败，请在系统设置中手动开启']],
  ['unasked', true, 'granted', 'picture', ['用户已授权相机权限']],
  ['failed', true, 'granted', 'picture', ['相机权限检测失败！']],
  ['absent', true, 'granted', 'picture', ['相机权限检测失败！']],
])('camera %s, the user allows it: %s, then %s: %s', async (checked, allows, asked, taken, told) => {
  vi.mocked(camera.checkCameraAuthorized).mockResolvedValue(checked)
  vi.mocked(camera.requestCameraAuthorization).mockResolvedValue(asked)
  vi.mocked(camera.takePicture).mockResolvedValue(taken === 'picture' ? sized(9, 'test.jpeg') : taken)
  vi.mocked(agreed).mockResolvedValue(allows)
  // The camera opens if it was allowed already, or if the user agrees and the request is then
  // granted. After a check that came out as `failed` or `absent` it stays shut, although those
  // rows have `true` and `granted`.
  const isOpened = checked === 'granted' || (['refused', 'unasked'].includes(checked) && allows && asked === 'granted')

  const returned = mount({ type: 1, imgTag: 3 })
  press('上传')
  await waitFor(() => press('拍摄'))
  // Several rows expect that something does not happen. The pause gives an unwanted toast,
  // question or picture time to show up before the checks.
  await new Promise(resolve => setTimeout(resolve, 20))
  await waitFor(() => expect(vi.mocked(toast).mock.calls.flat()).toEqual(told))
  expect(vi.mocked(agreed).mock.calls.map(([text]) => text)).toEqual(['refused', 'unasked'].includes(checked) ? [question] : [])
  expect(camera.takePicture).toHaveBeenCalledTimes(Number(isOpened))
  // A cancelled or failed shot emits nothing at all, not even a result with `tag` 0.
  await waitFor(() => expect(returned.mock.calls).toEqual(isOpened && taken === 'picture' ? [[done]] : []))
})
