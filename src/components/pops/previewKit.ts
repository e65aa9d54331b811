/*
 * Opens Vant's image preview and then adjusts its elements, so that the keyboard stays inside it
 * and Escape closes it.
 */
import 'vant/es/image-preview/style'
import { type ImagePreviewOptions, showImagePreview as show } from 'vant/es/image-preview'
import { nextTick } from 'vue'
import { keepInside } from './pop'

/** The kit leaves the focus on the page below, and gives the pictures no name for screen readers. */
function takeFocus(close: () => void) {
  const overlay = document.querySelector('.van-image-preview__overlay')
  overlay?.removeAttribute('role')
  overlay?.removeAttribute('tabindex')
  const box = document.querySelector<HTMLElement>('.van-image-preview')
  if (!box) return
  box.ariaLabel = '查看图片'
  box.querySelector('.van-image-preview__close-icon')?.setAttribute('aria-label', '关闭')
  box.onkeydown = event => {
    if (event.key === 'Escape') close()
    if (event.key === 'Tab') keepInside(event)
  }
  box.focus({ preventScroll: true })
}

export function showImagePreview(options: ImagePreviewOptions) {
  const preview = show(options)
  // Vue draws the preview only with the next tick, so its elements can't be looked up sooner. If
  // the box isn't there even then, `takeFocus` leaves everything alone.
  void nextTick(() => takeFocus(() => preview?.close()))
  return preview
}
