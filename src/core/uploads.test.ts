/*
 * Uploads pictures to a fake server and checks what the user and the page are told. The upload
 * tests set the reply first, then go through `ask`, where refusals and broken connections come
 * back as a `failure`. Labels are read from the items, which the upload changes in place.
 */
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from './ask'
import * as toasts from './toast'
import { isPictureFile, recMulitiUploadFile, uploadFile, type UploadItem } from './uploads'

const toast = vi.spyOn(toasts, 'toast').mockImplementation(() => undefined)

const picture = (name: string, type = 'image/png') => new File(['bytes'], name, { type })

test('each of several pictures shows how far it is, and one that fails holds up no other', async () => {
  const items: UploadItem[] = ['a.png', 'b.png', 'c.png', 'd.png'].map(name => ({ file: picture(name) }))
  const shown: (string | undefined)[] = []
  fakeServer.reply = (_, { data, onUploadProgress }) => {
    const { name } = (data as FormData).get('file') as File
    // The share is rounded down: 0.456 shows as 45%, not 46%.
    onUploadProgress?.(0.456)
    shown.push(items.find(({ status }) => status === 'uploading')?.message)
    if (name === 'b.png') return { body: { rspCode: 5, rspMsg: '图片太大' } }
    if (name === 'c.png') return new Error('offline')
    return { body: { rspCode: 0, data: { fileName: `stored/${name}` } } }
  }
  const told = vi.fn()
  await recMulitiUploadFile(items, ({ data, failure }) => told(data?.fileName ?? failure?.refused))

  expect(shown).toEqual(['上传文件1/4 45%', '上传文件2/4 45%', '上传文件3/4 45%', '上传文件4/4 45%'])
  expect(items.map(({ status, message }) => [status, message])).toEqual([
    ['done', ''],
    ['failed', '图片太大'],
    ['failed', '上传失败'],
    ['done', ''],
  ])
  // `refused` tells the failures apart: true where the server said no, false where no answer came.
  expect(told.mock.calls.flat()).toEqual(['stored/a.png', true, false, 'stored/d.png'])
  expect(toast).toHaveBeenLastCalledWith('共2张上传成功,2张上传失败！')
})

// Only the bare 失败 gives way to `data.msg`. With null data it stays, and so does a text that
// already says more.
test.each([
  ['失败', { msg: '图片已损坏' }, '图片已损坏'],
  ['失败', null, '失败'],
  ['请登录', { msg: '图片已损坏' }, '请登录'],
])('a refusal "%s" with %o tells the page "%s"', async (rspMsg, data, message) => {
  fakeServer.reply = () => ({ body: { rspCode: -1, rspMsg, data } })
  expect((await ask(uploadFile, new FormData())).failure).toMatchObject({ refused: true, message })
})

// film.png fails by its type, page.png.html by its last ending. JPG passes because the name is
// lowercased first.
test.each([
  ['IMG_01.JPG', 'image/jpeg', true],
  ['drawing.svg', 'image/svg+xml', false],
  ['film.png', 'video/mp4', false],
  ['page.png.html', 'image/png', false],
])('%s of the type %s: %s', (name, type, isOne) => expect(isPictureFile(picture(name, type))).toBe(isOne))
