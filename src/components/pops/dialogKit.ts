import 'vant/es/dialog/style'
import { type DialogOptions, showConfirmDialog as show } from 'vant/es/dialog'
import { nextTick } from 'vue'

export { closeDialog } from 'vant/es/dialog'

export function showConfirmDialog(options: DialogOptions & { title: string }) {
  const answer = show(options)
  // The kit writes the title where the id of the title belongs.
  void nextTick(() => {
    const dialog = document.querySelector('.van-dialog')
    dialog?.removeAttribute('aria-labelledby')
    dialog?.setAttribute('aria-label', options.title || String(options.message))
  })
  return answer
}
