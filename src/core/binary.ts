import { textOf } from './values'

function bytesOf(base64: string): Uint8Array<ArrayBuffer> {
  const binary = atob(base64)
  const bytes = new Uint8Array(binary.length)
  for (let i = 0; i < binary.length; i++) bytes[i] = binary.charCodeAt(i)
  return bytes
}

/** base64url of the text's UTF-8 bytes, without padding. */
export const base64UrlEncode = (text: string) =>
  btoa(Array.from(new TextEncoder().encode(text), byte => String.fromCharCode(byte)).join(''))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replace(/=+$/, '')
export const base64UrlDecode = (text: string) => new TextDecoder().decode(bytesOf(text.replaceAll('-', '+').replaceAll('_', '/')))

const typeOf = (dataUrl: string) => /^data:([^;,]+)/.exec(dataUrl)?.[1] ?? ''

/** Takes a data URL or its base64 part. An empty type leaves the data URL its own. Nothing when the data is damaged. */
export function base64ToBlob3(data: string, type = 'application/octet-stream'): Blob | undefined {
  try {
    return new Blob([bytesOf(data.slice(data.indexOf(',') + 1))], { type: type || typeOf(data) })
  } catch {
    return undefined
  }
}
export const base64toBlob = (dataUrl: string) => base64ToBlob3(dataUrl, '')
export const dataURLtoBlob = base64toBlob
export const base64toBlob2 = (base64: string) => base64ToBlob3(base64, 'image/jpeg')

export function base64toBlobFile(dataUrl: string, fileName: string): File {
  const [head, base64] = dataUrl.trim().split(',')
  if (base64 === undefined) throw new Error('Invalid data URL format')
  const type = typeOf(head)
  if (!type) throw new Error('Could not extract MIME type')
  try {
    return new File([bytesOf(base64)], fileName, { type })
  } catch (cause) {
    throw new Error(`Failed to create file: ${cause}`)
  }
}

/** For web views whose canvas can't hand its picture over. Whatever goes wrong, the caller gets an answer: an empty picture. */
export function toBlobPolyfill() {
  HTMLCanvasElement.prototype.toBlob ??= function (callback, type = 'image/jpeg', quality = 0.8) {
    let picture: Blob | undefined
    try {
      picture = base64ToBlob3(this.toDataURL(type, quality), type)
    } catch (failure) {
      console.error('toBlob polyfill执行失败', failure)
    }
    callback(picture ?? new Blob([], { type }))
  }
}

/** Answers an empty text when the data can't be read, so that nobody waits for ever. */
export function blobToBase64(blob: Blob, callback: (base64: string) => void): void {
  const reader = new FileReader()
  reader.onloadend = () => callback(textOf(reader.result).split(',')[1] ?? '')
  reader.readAsDataURL(blob)
}

/** The picture at its natural size. Browsers that draw no GIF answer with a PNG. */
export async function urlToBase64(url: string): Promise<string> {
  const image = new Image()
  // Without it a picture of another host could be drawn, but not read.
  image.crossOrigin = 'anonymous'
  image.src = url
  try {
    await image.decode()
  } catch {
    throw new Error('urlToBase64 error')
  }
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth
  canvas.height = image.naturalHeight
  canvas.getContext('2d')?.drawImage(image, 0, 0)
  return canvas.toDataURL('image/gif')
}

export const getFormDataSize = (form: FormData) =>
  [...form.values()].reduce((size, value) => size + (value instanceof Blob ? value.size : 0), 0)

export const getFileExtension = (name: string) => /\.([^.]*)$/.exec(name)?.[1] ?? ''

const imageTypes: Record<string, string> = {
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  bmp: 'image/bmp',
  webp: 'image/webp',
  tiff: 'image/tiff',
  tif: 'image/tiff',
}
export const getMimeTypeFromUrl = (url: string): string | undefined => imageTypes[getFileExtension(url).toLowerCase()]
