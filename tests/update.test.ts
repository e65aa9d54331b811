/*
 * Plays one update against a stubbed phone shell: the stub reports an old version, keeps the
 * download pending until the test ends it, and records what is handed to the installer.
 */
import { expect, test } from 'vitest'
import { openApp, shot } from './app'
import { inPhoneApp, type Shell } from './phoneApp'

test('the phone app finds a newer version of itself, downloads it and hands it to the installer', async () => {
  const { page } = await openApp('/')
  let end = (_: object) => {}
  const download = new Promise<object>(resolve => (end = resolve))
  const installed: object[] = []
  await inPhoneApp(page, (_, method, options) => {
    if (method === 'getInfo') return { version: '1.9.2' }
    if (method === 'getUri') return { uri: `file:///cache/${options.path}` }
    if (method === 'downloadFile') return download
    if (method === 'open') installed.push(options)
    return {}
  })
  const box = page.getByLabel('发现新版本')
  await box.getByText('1.10.0').waitFor()
  await shot(page, 'update')
  await box.getByRole('button', { name: '更新' }).tap()
  await box.getByText('正在下载').waitFor()
  // 3741 of 10000 bytes is 37.41 percent, and the dialog has to show it as 37%, without decimals.
  const event = { lengthComputable: true, bytes: 3741, contentLength: 10_000 }
  await page.evaluate(event => (window as unknown as Shell).tell('FileTransfer.progress', event), event)
  await box.getByText('已下载：37%').waitFor()
  await shot(page, 'update-download')
  // The promise resolves only here, so the progress above was read from an unfinished download.
  // Nothing may reach the installer earlier than this.
  end({})
  await box.getByRole('button', { name: '取消' }).waitFor()
  expect(installed).toEqual([
    { filePath: 'file:///cache/Download/Pass/qzvapp.apk', contentType: 'application/vnd.android.package-archive' },
  ])
})
