import 'vant/es/dialog/style'
import { type DialogOptions, showConfirmDialog as show } from 'vant/es/dialog'
import { nextTick } from 'vue'
import { closeTopPop, keepInside } from './pop'

export { closeDialog } from 'vant/es/dialog'

export function showConfirmDialog(options: DialogOptions & { title: string }) {
  const answer = show(options)
  // The kit writes the title where the id of the title belongs.
  void nextTick(() => {
    const dialog = document.querySelector<HTMLElement>('.van-dialog')
    if (!dialog) return
    dialog.removeAttribute('aria-labelledby')
    dialog.ariaLabel = options.title || String(options.message)
    dialog.ariaModal = 'true'
    // It lets Tab out to the page behind, and knows Escape only as long as no button has the focus, and only where one says no.
    dialog.onkeydown = event => {
      if (event.key === 'Tab') keepInside(event)
      if (event.key === 'Escape' && (event.target !== dialog || !options.showCancelButton)) closeTopPop()
    }
  })
  return answer
}
