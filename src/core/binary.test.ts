/*
 * Checks the conversions between text, base64, data URLs, blobs and files on one tiny picture, and
 * how each of them meets damaged input. The last test takes toBlob off the canvas prototype, so
 * that the polyfill has something to fill in.
 */
import { expect, test, vi } from 'vitest'
import * as binary from './binary'

const png = 'data:image/png;base64,iVBORw0KGgo='

test('base64url takes any text', () => {
  // Plain base64 gives YT8+fg== here, so one text covers both the exchanged sign and the dropped
  // padding.
  expect(binary.base64UrlEncode('a?>~')).toBe('YT8-fg')
  expect(binary.base64UrlDecode(binary.base64UrlEncode('王芳😀??>'))).toBe('王芳😀??>')
})

test('pictures become files and back', async () => {
  const bytes = [137, 80, 78, 71, 13, 10, 26, 10]
  const file = binary.base64toBlobFile(`\n${png}\n`, 'a.png')
  expect([file.name, file.type, [...new Uint8Array(await file.arrayBuffer())]]).toEqual(['a.png', 'image/png', bytes])
  // Only base64toBlob keeps the type of the data URL; the other falls back to its default.
  expect([binary.base64toBlob(png)?.type, binary.base64ToBlob3(png)?.type]).toEqual(['image/png', 'application/octet-stream'])
  expect(await new Promise(answer => binary.blobToBase64(file, answer))).toBe('iVBORw0KGgo=')

  const form = new FormData()
  form.append('photo', file)
  form.append('name', 'a long text that is no file')
  // Just the 8 bytes of the file count; text fields add nothing.
  expect(binary.getFormDataSize(form)).toBe(8)
})

test('damaged data is told apart', () => {
  expect(binary.base64ToBlob3('%%%')).toBeUndefined()
  expect(() => binary.base64toBlobFile('abc', 'a')).toThrow('Invalid data URL format')
  expect(() => binary.base64toBlobFile('data:,abc', 'a')).toThrow('Could not extract MIME type')
  expect(() => binary.base64toBlobFile('data:a/b,%%%', 'a')).toThrow('Failed to create file: ')
})

test('kinds of files by their names', () => {
  expect(['a.tar.gz', 'a'].map(binary.getFileExtension)).toEqual(['gz', ''])
  // A query stays part of the extension: "png?x" is no known kind.
  expect(['a.JPG', 'a.tif', 'a.png?x'].map(binary.getMimeTypeFromUrl)).toEqual(['image/jpeg', 'image/tiff', undefined])
})

test.each([
  ['its picture', () => png, 8],
  ['an empty one when there is none', () => 'data:,', 0],
  ['an empty one when it must not be read', () => JSON.parse('tainted'), 0],
])('a canvas without toBlob hands over %s', async (_, toDataURL: () => string, size) => {
  const canvas = document.createElement('canvas')
  vi.spyOn(canvas, 'toDataURL').mockImplementation(toDataURL)
  // The polyfill assigns with ??=, so a method that is already there would stay and be tested
  // instead.
  Object.assign(HTMLCanvasElement.prototype, { toBlob: undefined })
  binary.toBlobPolyfill()
  const picture = await new Promise<Blob | null>(done => canvas.toBlob(done))
  expect([picture?.size, picture?.type]).toEqual([size, 'image/jpeg'])
})
