import { answerOf, refusalText } from '@/core/answer'
import { compressImage } from '@/core/imageCompressor'
import { getSysImgUrl } from '@/core/pictures'
import { getWXImgMediaID, uploadFile2 } from '@/core/uploads'
import { toast } from '@/components/pops/ask'

export interface Uploaded {
  /** 1 when everything was done. */
  tag: number
  /** The whole address of the picture. */
  fileUrl: string
  /** The id by which WeChat knows it, where one was asked for. */
  mediaId: string
  /** Why it failed. */
  msg: string
}
/** What the upload control reports of each picture. */
export interface UploadResult extends Uploaded {
  imgTag: string
}

const formOf = (field: string, picture: File) => {
  const form = new FormData()
  form.append(field, picture)
  return form
}

/** Makes a picture smaller, unless it has less than so many megabytes. */
export async function smallEnough(file: File, megabytes: number): Promise<File | undefined> {
  try {
    return await compressImage(file, megabytes * 1024 ** 2 - 1)
  } catch (failure) {
    console.warn(failure)
    toast(`即使压缩也超过${megabytes}M，请重新拍照！`)
  }
}

/** Nothing when no answer came: the user has been told so already, or has given it up himself. */
export async function uploadPicture(
  picture: File,
  isGetWXMedia: boolean,
  told: (share: number) => void,
  signal: AbortSignal,
): Promise<Uploaded | undefined> {
  const answer = await uploadFile2(formOf('file', picture), told, signal).catch(() => undefined)
  if (!answer) return
  const { code, msg, data } = answer.data
  const isRefused = !(Number(code ?? -1) >= 0) || Number(code) === 500
  if (isRefused || !data) return { tag: 0, fileUrl: '', mediaId: '', msg: (isRefused && msg) || '文件上传失败！请重试' }

  const fileUrl = getSysImgUrl(data.fileKey?.trim())
  if (!isGetWXMedia) return { tag: 1, fileUrl, mediaId: '', msg: '' }
  const [media, tag, message] = await answerOf(getWXImgMediaID, formOf('uploadfile', picture), 0)
  return { tag, fileUrl, mediaId: media?.mediaId?.trim() ?? '', msg: tag === 1 ? '' : refusalText(tag, message) || '生成失败！' }
}
