/*
 * Checks how `shrunk` looks for a copy that fits, and which type `paint` chooses, without a real
 * canvas. The fake drawings have sizes that can be reckoned by hand, and the list of tries shows
 * the order of the search.
 */
import { expect, test } from 'vitest'
import { paint, shrunk } from './shrinking'

/** Draws nothing, but counts: a JPEG has as many bytes as it has pixels and quality. */
async function shrink(width: number, height: number, limit: number) {
  const tried: string[] = []
  const jpeg = await shrunk({ width, height }, limit, (drawnWidth, drawnHeight) => async quality => {
    tried.push(`${drawnWidth}x${drawnHeight} ${quality}`)
    // The fixed 600 bytes stay however small the picture gets, so a limit below them can't be met.
    return { size: Math.round(drawnWidth * drawnHeight * quality) + 600 } as Blob
  })
  return { tried, size: jpeg.size }
}

// The tighter side sets the scale and both sides are rounded down: for 1921 x 1080 it is
// 1920/1921, which makes 1079.4 of the height, so 1079.
test.each([
  [4000, 3000, '1440x1080'],
  [3000, 4000, '810x1080'],
  [4032, 3024, '1440x1080'],
  [1921, 1080, '1920x1079'],
  [1920, 1081, '1918x1080'],
  [8000, 100, '1920x24'],
  [1000, 500, '1000x500'],
])('a picture of %i x %i is drawn at %s, once if that fits', async (width, height, drawn) => {
  expect((await shrink(width, height, 4 * 1024 ** 2)).tried).toEqual([`${drawn} 0.8`])
})

test('quality goes first, then size; exactly the limit is enough', async () => {
  // 100 x 100 at 0.8 makes 8600 bytes, at 0.7 exactly 7600.
  expect(await shrink(100, 100, 7600)).toEqual({ tried: ['100x100 0.8', '100x100 0.7'], size: 7600 })
  const { tried, size } = await shrink(100, 100, 1200)
  // Eight qualities are tried at each size, so place 7 is the last of the first size (1600 bytes)
  // and place 8 the first of the next.
  expect(tried.slice(7, 9)).toEqual(['100x100 0.1', '80x80 0.8'])
  expect(size).toBeLessThanOrEqual(1200)
})

test('a picture that can never be small enough ends in a failure', async () => {
  await expect(shrink(4000, 3000, 500)).rejects.toThrow('计算后图片宽高为0，无法压缩')
})

test('a PNG, which has but one quality, only becomes smaller', async () => {
  const tried: string[] = []
  await shrunk({ width: 100, height: 100 }, 5000, (width, height) => async () => {
    tried.push(`${width}x${height}`)
    return { size: width * height, type: 'image/png' } as Blob
  })
  expect(tried).toEqual(['100x100', '80x80', '64x64'])
})

test.each([
  ['image/png', 255, 'image/jpeg'],
  ['image/png', 254, 'image/png'],
  ['image/webp', 0, 'image/jpeg'],
])('a picture of the type %s with a place of the opacity %i is written as %s', (type, opacity, written) => {
  // Two pixels of four bytes each; the last byte is the opacity of the second.
  const data = new Uint8ClampedArray([9, 9, 9, 255, 9, 9, 9, opacity])
  const context = { drawImage: () => {}, fillRect: () => {}, getImageData: () => ({ data }) }
  expect(paint({ width: 2, height: 1, getContext: () => context } as never, {} as never, type)).toBe(written)
})
