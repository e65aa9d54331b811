import { getDeviceType } from '@/platform/device'
import { onPushNotification } from '@/platform/push'
import sound from './orderNotice.mp3'

/** A notice that arrives while it still rings is not heard twice. */
function playOrderNoticeSound() {
  const player = document.querySelector<HTMLAudioElement>('audio#vd')
  if (!player?.paused) return
  player.src = sound
  player.play().catch(console.warn)
}

/** A merchant with the app open hears of a new order. An iPhone rings by itself. */
export const ringForOrders = () => onPushNotification(() => getDeviceType().isIphone || playOrderNoticeSound())
