import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from './ask'
import { isPicture, uploadFile } from './uploads'

const picture = (name: string, type = 'image/png') => new File(['bytes'], name, { type })

test.each([
  ['失败', { msg: '图片已损坏' }, '图片已损坏'],
  ['失败', null, '失败'],
  ['请登录', { msg: '图片已损坏' }, '请登录'],
])('a refusal "%s" with %o tells the page "%s"', async (rspMsg, data, message) => {
  fakeServer.reply = () => ({ body: { rspCode: -1, rspMsg, data } })
  expect((await ask(uploadFile, new FormData())).failure).toMatchObject({ refused: true, message })
})

test.each([
  ['IMG_01.JPG', 'image/jpeg', true],
  ['drawing.svg', 'image/svg+xml', false],
  ['film.png', 'video/mp4', false],
  ['page.png.html', 'image/png', false],
])('%s of the type %s: %s', (name, type, isOne) => expect(isPicture(picture(name, type))).toBe(isOne))
