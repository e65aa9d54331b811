// What newer browsers have beyond the oldest ones. Whoever uses it asks first whether it is there.

declare class OffscreenCanvas {
  constructor(width: number, height: number)
  width: number
  height: number
  getContext(kind: '2d'): CanvasRenderingContext2D | null
  convertToBlob(options: { type: string; quality: number }): Promise<Blob>
}

interface Window {
  readonly navigation?: {
    addEventListener(type: 'currententrychange', hear: (event: { navigationType: string | null }) => unknown): void
  }
}
