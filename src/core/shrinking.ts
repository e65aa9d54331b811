/** Draws a picture at a size and answers what writes that drawing as a JPEG, at a quality between 0 and 1. */
export type Draw = (width: number, height: number) => (quality: number) => Promise<Blob | null>

const widest = 1920
const highest = 1080

/** The best JPEG of a picture that fits: first at falling quality, then smaller and smaller. */
export async function shrunk({ width, height }: { width: number; height: number }, limit: number, draw: Draw): Promise<Blob> {
  if (!width || !height) throw new Error('图片加载成功但宽高为0，文件可能已损坏')
  for (let scale = Math.min(1, widest / width, highest / height); ; scale *= 0.8) {
    const [drawnWidth, drawnHeight] = [width, height].map(side => Math.floor(side * scale))
    if (!drawnWidth || !drawnHeight) throw new Error('计算后图片宽高为0，无法压缩')
    const write = draw(drawnWidth, drawnHeight)
    for (let tenths = 8; tenths > 0; tenths--) {
      const jpeg = await write(tenths / 10)
      if (!jpeg?.size) throw new Error('Canvas导出失败，图片可能不支持压缩')
      if (jpeg.size <= limit) return jpeg
    }
  }
}

/** What is transparent would turn black in a JPEG. */
export function paint(canvas: HTMLCanvasElement | OffscreenCanvas, picture: CanvasImageSource) {
  const context = canvas.getContext('2d') as CanvasRenderingContext2D
  context.imageSmoothingQuality = 'high'
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
}
