import { getDeviceType, phoneDevice } from './device'

/**
 * Saves a picture where the phone keeps its pictures. A browser downloads it; WeChat's can't, but there a long press on a picture saves
 * it.
 */
export async function savePicture(picture: Blob, name: string): Promise<'done' | 'refused' | 'absent' | { failed: string }> {
  const device = await phoneDevice()
  if (device !== 'absent') return saveInGallery(picture, name, device.isIOS)
  return getDeviceType().isWeixin ? 'absent' : download(picture, name)
}

const album = '禾木集'

async function saveInGallery(picture: Blob, fileName: string, isIOS: boolean) {
  const { Media } = await import('@capacitor-community/media')
  try {
    // Without the name of an album an iPhone only asks for the right to add pictures. Android needs an album, by its path.
    const albumIdentifier = isIOS ? undefined : `${(await Media.getAlbumsPath()).path}/${album}`
    if (!isIOS) await Media.createAlbum({ name: album }).catch(() => 'it is there already')
    await Media.savePhoto({ path: await asDataUrl(picture), albumIdentifier, fileName })
    return 'done'
  } catch (failure) {
    const { code, message } = failure as { code?: string; message: string }
    return code === 'accessDenied' ? 'refused' : { failed: message }
  }
}

const asDataUrl = (picture: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(picture)
  })

function download(picture: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(picture)
  link.download = `${name}.${picture.type.replace(/^image\/|\W.*$/g, '').replace('jpeg', 'jpg')}`
  link.click()
  setTimeout(URL.revokeObjectURL, 60_000, link.href)
  return 'done' as const
}
