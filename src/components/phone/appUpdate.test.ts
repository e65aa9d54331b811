/*
 * Runs the search for an update against a fake phone and a fake server, with the real offer box in
 * the document. A test sets how the download or the installer ends, lets `offered` bring up the
 * box, presses buttons by their labels, and then compares what the phone was asked with what the
 * user was told. The tests share `phone`, the mocks and the store, so these are put back before
 * each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { askThrough } from '@/core/question'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { getVersionXml, isNewer, lookForUpdate } from './appUpdate'

// The first part that differs decides: 1.0.10 against 1.0.9 gives 0, 0, 1, so it is newer. Parts
// are walked along the offered version, and 2.0 against 2.0.0 gives 0, 0, which is not newer. An
// empty text counts as 0, and 0 - 1 is below zero.
test.each([
  ['1.0.10', '1.0.9', true],
  ['1.0.9', '1.0.10', false],
  ['2.0', '1.99.99', true],
  ['2.0', '2.0.0', false],
  ['1.2', '1.2.1', false],
  ['', '1.0', false],
])('whether %s is newer than %s: %s', (offered, installed, newer) => expect(isNewer(offered, installed)).toBe(newer))

/** The phone: how a download and the installer end, and what each was asked. */
const phone = vi.hoisted(() => ({ download: {} as object, installer: 'done' as unknown, asked: [] as string[] }))
// Vitest lifts this call above the imports, so `phone` has to come from `vi.hoisted` to exist by
// then.
vi.mock('@/platform/appPackage', () => ({
  installedVersion: async () => '1.9.2',
  // Notes the address first, then answers with whatever `phone.download` holds at the time of the
  // call, so a test can still change it.
  downloadPackage: async (address: string) => (phone.asked.push(address), phone.download),
  openInstaller: async (file: string) => (phone.asked.push(file), phone.installer),
}))
vi.mock('@/core/toast')
const agreed = vi.fn(async () => false)
askThrough(agreed)

/**
 * The doubled backslash leaves a backslash and an n in the text, the two characters at which the
 * remark is split. The empty url makes the download fall back to the package on the server.
 */
const description = (fg: number, version = '1.10') =>
  `<?xml version="1.0"?><update><name>${version}</name><remark>更快\\n更稳</remark><url></url><dt>2026-12-18</dt><fg>${fg}</fg></update>`
const box = () => document.querySelector<HTMLElement>('[aria-label="发现新版本"]')
const isShown = () => Boolean(box() && box()!.style.display !== 'none')
const button = (name: string) => [...(box()?.querySelectorAll('button') ?? [])].find(({ textContent }) => textContent?.trim() === name)
async function offered(fg: number) {
  fakeServer.reply = () => ({ body: description(fg) })
  await lookForUpdate(1)
  // The search does not wait for the box it opens, so its button has to be waited for.
  await waitFor(() => expect(button('更新')).toBeDefined())
}

beforeEach(() => {
  Object.assign(phone, { download: { file: 'new.apk' }, installer: 'done', asked: [] })
  vi.clearAllMocks()
  // While this flag is off, a search ends before it offers or tells anything.
  store.tooggleAlertUpdateVersion(true)
})

test('a page in the place of the description is none', async () => {
  fakeServer.reply = () => ({ body: '<!doctype html><title>404</title>' })
  expect(await getVersionXml('app/version.xml')).toEqual({})
})

test('who has put the update off is not asked again, only told when he asks that there is none', async () => {
  const loseNetwork = () => window.dispatchEvent(new Event('offline'))
  await offered(0)
  loseNetwork()
  button('取消')!.click()
  await waitFor(() => expect(isShown()).toBe(false))
  // The box listens for a lost network just while it is open: of the two losses the first one
  // asks, this one does not.
  loseNetwork()
  expect(agreed).toHaveBeenCalledOnce()
  await lookForUpdate(0)
  expect([isShown(), phone.asked]).toEqual([false, []])

  // Switched on again, or the search would return before it could say that there is no update.
  store.tooggleAlertUpdateVersion(true)
  fakeServer.reply = () => ({ body: description(0, '1.9.2') })
  await lookForUpdate(1)
  expect(toast).toHaveBeenCalledExactlyOnceWith('当前已经是最新版!')
})

test('a required update can only be made; when its download fails the app goes on', async () => {
  phone.download = { failed: '8' }
  await offered(1)
  expect(button('取消')).toBeUndefined()
  button('更新')!.click()
  await waitFor(() => expect(isShown()).toBe(false))
  expect(toast).toHaveBeenCalledExactlyOnceWith('下载更新失败，请重新下载或到应用市场更新！8')
  // A single entry shows that the installer was not opened after the failed download.
  expect(phone.asked).toEqual([expect.stringMatching(/\/app\/qzvapp\.apk$/)])
})

test('an installer that does not open is told, and below it the box still leads out of the app', async () => {
  phone.installer = { failed: ' (8)' }
  await offered(1)
  button('更新')!.click()
  await waitFor(() => expect(button('取消')).toBeDefined())
  expect(phone.asked[1]).toBe('new.apk')
  // `leaveAfter` takes the title first but passes the message first, hence this order.
  expect(agreed).toHaveBeenCalledExactlyOnceWith('请退出后重新进入APP或到应用市场更新', '打开下载文件失败 (8)', { cancel: '' })
})
