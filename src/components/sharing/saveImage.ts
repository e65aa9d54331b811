import { savePicture } from '@/platform/gallery'
import { http } from '@/core/http'
import { previewImage } from '@/components/pops/preview'
import { toast } from '@/core/toast'

async function load(address: string): Promise<Blob | undefined> {
  const answer = await http.send({ url: address, responseType: 'blob' }).catch(() => undefined)
  const picture = answer?.data as Blob | undefined
  return answer?.status === 200 && picture?.type.startsWith('image/') ? picture : undefined
}

/** Saves a picture on the user's phone and tells him what became of it. Answers whether it is there now. */
export async function saveImageToAlbum(address: string): Promise<boolean> {
  if (!address) return false
  const picture = await load(address)
  const outcome = picture && (await savePicture(picture, `qzv_${Date.now()}`))
  if (!outcome) toast('处理图片失败')
  else if (outcome === 'done') toast('图片保存成功！')
  // The picture is shown full screen, where a long press saves it.
  else if (outcome === 'absent') void previewImage(address)
  else toast(`保存失败: ${outcome === 'refused' ? '请在系统设置中允许访问相册' : outcome.failed}`)
  return outcome === 'done'
}
