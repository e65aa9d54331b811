import 'vant/es/toast/style'
import { closeToast, showToast as show } from 'vant/es/toast'
import { nextTick } from 'vue'

export { closeToast }

/** Above all pops, also above one that opens while the message is still there. */
export function showToast(message: string) {
  show({ message, zIndex: 10_000 })
  // The kit takes it for a dialog, where the Tab key stops. It is only read out.
  void nextTick(() => {
    const box = document.querySelector('.van-toast')
    box?.setAttribute('role', 'status')
    box?.removeAttribute('tabindex')
  })
}
