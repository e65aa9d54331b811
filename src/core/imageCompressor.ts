import { paint, shrunk } from './shrinking'
import type { Report, Task } from './shrinking.worker'

const patience = 10_000
const usualLimit = 204_800
const tooSlow = () => new Error('图片加载超时，请重试')

/** Away from the page, which would stand still for as long as a large photo takes. */
const inWorker = (task: Task) =>
  new Promise<Blob>((resolve, reject) => {
    const worker = new Worker(new URL('./shrinking.worker.ts', import.meta.url), { type: 'module' })
    const end = (settle: () => void) => {
      clearTimeout(timer)
      worker.terminate()
      settle()
    }
    const timer = setTimeout(() => end(() => reject(tooSlow())), patience)
    worker.onmessage = ({ data }: MessageEvent<Report>) => {
      if (data === 'read') clearTimeout(timer)
      else end(() => ('copy' in data ? resolve(data.copy) : reject(new Error(data.failed))))
    }
    worker.onerror = () => end(() => resolve(onPage(task)))
    worker.postMessage(task)
  })

/** For browsers whose workers can't draw. They decode and write beside the page as far as they can; the drawing itself holds it up. */
async function onPage({ picture, limit }: Task): Promise<Blob> {
  const image = new Image()
  image.src = URL.createObjectURL(picture)
  let timer: ReturnType<typeof setTimeout> | undefined
  try {
    const late = new Promise<never>((_, reject) => (timer = setTimeout(() => reject(tooSlow()), patience)))
    const unreadable = () => Promise.reject(new Error('图片加载失败，请检查存储权限/文件是否正常'))
    await Promise.race([image.decode().catch(unreadable), late])
    return await shrunk({ width: image.naturalWidth, height: image.naturalHeight }, limit, (width, height) => {
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      const type = paint(canvas, image, picture.type)
      return quality => new Promise(resolve => canvas.toBlob(resolve, type, quality))
    })
  } finally {
    clearTimeout(timer)
    URL.revokeObjectURL(image.src)
  }
}

let former: Promise<unknown> = Promise.resolve()

/** The picture itself if it has no more bytes than `limit`, else a smaller one that has not. Fails where there can be none. */
export async function compressImage(picture: File, limit = usualLimit): Promise<File> {
  const most = limit > 0 ? limit : usualLimit
  if (picture.size <= most) return picture
  const shrink = () => (typeof OffscreenCanvas === 'undefined' ? onPage : inWorker)({ picture, limit: most })
  // One after the other: an open photo takes 50 MB and more, and a phone has little to give.
  const shrinking = former.then(shrink)
  former = shrinking.catch(() => undefined)
  const copy = await shrinking
  return new File([copy], `camera_capture_compressed.${copy.type === 'image/png' ? 'png' : 'jpg'}`, { type: copy.type })
}
