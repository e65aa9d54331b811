import { getDeviceType } from '@/platform/device'
import { onPushNotification } from '@/platform/push'
import sound from './orderNotice.mp3'

/** A second notice doesn't start the sound again while it is still playing. */
function playOrderNoticeSound() {
  const player = document.querySelector<HTMLAudioElement>('audio#vd')
  if (!player?.paused) return
  player.src = sound
  player.play().catch(console.warn)
}

/** Plays a sound for a new order when the merchant has the app open. An iPhone does so by itself. */
export const ringForOrders = () => onPushNotification(() => getDeviceType().isIphone || playOrderNoticeSound())
