/** Draws a picture at a size and answers what writes that drawing. A JPEG has a quality between 0 and 1, a PNG only one. */
export type Draw = (width: number, height: number) => (quality: number) => Promise<Blob | null>

const png = 'image/png'
const widest = 1920
const highest = 1080

/** The best copy of a picture that fits: first at falling quality, then smaller and smaller. */
export async function shrunk({ width, height }: { width: number; height: number }, limit: number, draw: Draw): Promise<Blob> {
  if (!width || !height) throw new Error('图片加载成功但宽高为0，文件可能已损坏')
  for (let scale = Math.min(1, widest / width, highest / height); ; scale *= 0.8) {
    const [drawnWidth, drawnHeight] = [width, height].map(side => Math.floor(side * scale))
    if (!drawnWidth || !drawnHeight) throw new Error('计算后图片宽高为0，无法压缩')
    const write = draw(drawnWidth, drawnHeight)
    for (let tenths = 8; tenths > 0; tenths--) {
      const copy = await write(tenths / 10)
      if (!copy?.size) throw new Error('Canvas导出失败，图片可能不支持压缩')
      if (copy.size <= limit) return copy
      if (copy.type === png) break
    }
  }
}

/** Covers the canvas with a picture of a `type`, and answers as what it is to be written: a PNG stays one where it has transparent places. */
export function paint(canvas: HTMLCanvasElement | OffscreenCanvas, picture: CanvasImageSource, type: string) {
  const { width, height } = canvas
  const context = canvas.getContext('2d') as CanvasRenderingContext2D
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, width, height)
  const isOpaque = (pixel: number) => pixel >>> 24 === 255
  if (type === png && !new Uint32Array(context.getImageData(0, 0, width, height).data.buffer).every(isOpaque)) return png
  // What is transparent would turn black in a JPEG.
  context.globalCompositeOperation = 'destination-over'
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  return 'image/jpeg'
}
