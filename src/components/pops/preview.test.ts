/*
 * Checks, through the back key, that a preview leaves no layer behind among the open pops.
 */
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { enteredAt } from '@/core/router'
import { closeTopPop } from './pop'
import { previewImages } from './preview'

test('after a double tap on a picture the back key closes the preview and is then free again', async () => {
  await Promise.all([previewImages(1, ['/a.png', '/b.png']), previewImages(1, ['/a.png', '/b.png'])])
  expect(closeTopPop()).toBe(true)
  await nextTick()
  expect(closeTopPop()).toBe(false)
})

test('pictures never lie over the next page, also when they are still loading as the user goes on', async () => {
  await previewImages(0, ['/a.png'])
  const slow = previewImages(0, ['/a.png'])
  // The page changes while the second call still awaits the kit, so that call gives up, and the
  // watcher closes the first preview.
  enteredAt.value = '/next'
  await slow
  await nextTick()
  expect(closeTopPop()).toBe(false)
})
