/*
 * Shrinks one picture per message, away from the page's thread. A picture that can be read is
 * answered by 'read' and then by its copy or a failure; one that can't, by a failure alone.
 */
import { paint, shrunk } from './shrinking'

export interface Task {
  picture: Blob
  limit: number
}
/** That the picture could be read is told before it is made smaller. */
export type Report = 'read' | { copy: Blob } | { failed: string }

const report = (what: Report) => postMessage(what)

onmessage = async ({ data: { picture, limit } }: MessageEvent<Task>) => {
  try {
    const bitmap = await createImageBitmap(picture).catch(() => undefined)
    if (!bitmap) return report({ failed: '图片加载失败，请检查存储权限/文件是否正常' })
    report('read')
    const copy = await shrunk(bitmap, limit, (width, height) => {
      // Painted once for each size; the falling qualities then write the same canvas again.
      const canvas = new OffscreenCanvas(width, height)
      const type = paint(canvas, bitmap, picture.type)
      return quality => canvas.convertToBlob({ type, quality })
    })
    report({ copy })
  } catch (failure) {
    report({ failed: (failure as Error).message })
  }
}
