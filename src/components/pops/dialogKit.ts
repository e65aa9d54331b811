import 'vant/es/dialog/style'
import { type DialogOptions, showConfirmDialog as show } from 'vant/es/dialog'
import { nextTick } from 'vue'
import { closeTopPop, keepInside } from './pop'

export { closeDialog } from 'vant/es/dialog'

export function showConfirmDialog(options: DialogOptions & { title: string }) {
  const answer = show(options)
  // The kit writes the title into `aria-labelledby`, where an id belongs.
  void nextTick(() => {
    const dialog = document.querySelector<HTMLElement>('.van-dialog')
    if (!dialog) return
    dialog.removeAttribute('aria-labelledby')
    dialog.ariaLabel = options.title || String(options.message)
    dialog.ariaModal = 'true'
    // The kit lets Tab leave the dialog. It handles Escape only while no button has the focus, and only where there is a cancel button.
    dialog.onkeydown = event => {
      if (event.key === 'Tab') keepInside(event)
      if (event.key === 'Escape' && (event.target !== dialog || !options.showCancelButton)) closeTopPop()
    }
  })
  return answer
}
