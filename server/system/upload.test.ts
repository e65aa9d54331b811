// @vitest-environment node
import { expect, test } from 'vitest'
import type { Asked } from '../operation'
import { uploadOperations } from './upload'
import { createState } from '../history'

/**
 * Only body is filled in, hence the cast. A fresh state for each call keeps the cases apart.
 */
const upload = (file: File) => uploadOperations['POST oss/upload'].answer({ body: { file } } as unknown as Asked, createState())

// An empty file fails on its size although its type is right. The last file is one byte over the
// limit, as exactly 10 * 1024 ** 2 bytes would still pass.
test.each([
  ['a drawing, which can hold a script', new File(['<svg/>'], 'a.svg', { type: 'image/svg+xml' }), '只能上传图片或视频'],
  ['a page under the name of a picture', new File(['<p>'], 'a.png', { type: 'text/html' }), '只能上传图片或视频'],
  ['nothing', new File([], 'a.png', { type: 'image/png' }), '只能上传图片或视频'],
  ['too much', new File([new Uint8Array(10 * 1024 ** 2 + 1)], 'a.png', { type: 'image/png' }), '文件不能超过10M'],
])('%s is refused', (_, file, message) => expect(() => upload(file)).toThrow(message))
