import { watch } from 'vue'
import { enteredAt } from '@/core/router'
import { forTap } from '@/core/onTheWay'
import { toast } from '@/core/toast'
import { layOnTop } from './pop'

/** Closes the open preview. The kit has only one, so the next picture replaces it. */
let leave: (() => void) | undefined

/** Shows pictures full screen, from the one at `startPosition`, until the user closes them or goes on to another page. */
export async function previewImages(startPosition: number, images: string[]) {
  const page = enteredAt.value
  const kit = await forTap(import('./previewKit')).catch(console.error)
  if (!kit) return toast('加载失败，请稍后再试')
  if (page !== enteredAt.value) return
  leave?.()
  const close = () => preview?.close()
  const ends = [layOnTop(close), watch(enteredAt, close)]
  leave = () => ends.forEach(end => end())
  const looks = { closeable: true, showIndex: images.length > 1 }
  const preview = kit.showImagePreview({ images, startPosition, ...looks, closeOnPopstate: false, onClose: leave })
}
export const previewImage = (address: string) => previewImages(0, [address])
