/*
 * Runs `downloadPackage` against mocked plugins: refused addresses, then a download with progress,
 * then a failing one.
 */
import { expect, test, vi } from 'vitest'
import { downloadPackage } from './appPackage'

/**
 * Hoisted because `vi.mock` moves above ordinary constants.
 */
const plugin = vi.hoisted(() => ({
  addListener: vi.fn(async (_: string, told: (event: object) => void) => {
    // Without a known length nothing is reported; the next event gives 500 / 2000 = 0.25, the only
    // call expected.
    told({ lengthComputable: false, bytes: 500, contentLength: 0 })
    told({ lengthComputable: true, bytes: 500, contentLength: 2000 })
    return { remove: async () => undefined }
  }),
  downloadFile: vi.fn(async () => ({})),
}))
vi.mock('@capacitor/file-transfer', () => ({ FileTransfer: plugin }))
vi.mock('@capacitor/filesystem', () => ({
  Directory: {},
  Filesystem: { getUri: async ({ path }: { path: string }) => ({ uri: `/${path}` }) },
}))

test('a package comes over a line that nobody can change, or not at all', async () => {
  const told = vi.fn()
  for (const address of ['http://shop.test/a.apk', '/a.apk', 'file:///a.apk']) {
    expect(await downloadPackage(address, told)).toEqual({ failed: '5' })
  }
  expect(plugin.downloadFile).not.toHaveBeenCalled()

  expect(await downloadPackage('https://shop.test/a.apk', told)).toEqual({ file: '/Download/Pass/qzvapp.apk' })
  expect(told.mock.calls).toEqual([[0.25]])

  // Everything up to the last hyphen and the zeros after it go, so 0010 becomes '10' and keeps its
  // final zero.
  plugin.downloadFile.mockRejectedValue(Object.assign(new Error('no connection'), { code: 'OS-PLUG-FLTR-0010' }))
  expect(await downloadPackage('https://shop.test/a.apk', told)).toEqual({ failed: '10' })
})
