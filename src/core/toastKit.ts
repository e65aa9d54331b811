import 'vant/es/toast/style'
import { closeToast, showToast as show } from 'vant/es/toast'

export { closeToast }

/** Above all pops, also above one that opens while the message is still there. */
export const showToast = (message: string) => show({ message, zIndex: 10_000 })
