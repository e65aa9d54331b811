import { ask } from '@/core/ask'
import { compressImage } from '@/core/imageCompressor'
import { getSysImgUrl } from '@/core/pictures'
import { toast } from '@/core/toast'
import { getWXImgMediaID, uploadFile2 } from '@/core/uploads'

interface Uploaded {
  /** 1: the picture was uploaded, and WeChat knows it if it had to. */
  tag: number
  /** The whole address of the picture. */
  fileUrl: string
  /** The picture's id at WeChat, where one was asked for. */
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

/** Nothing when no answer came: the user has been told so already, or has cancelled the upload himself. */
export async function uploadPicture(
  picture: File,
  isGetWXMedia: boolean,
  told: (share: number) => void,
  signal: AbortSignal,
): Promise<Uploaded | undefined> {
  const stored = await ask(uploadFile2, formOf('file', picture), told, signal)
  if (stored.failure?.refused === false) return
  if (!stored.data) return { tag: 0, fileUrl: '', mediaId: '', msg: stored.failure?.message || '文件上传失败！请重试' }

  const fileUrl = getSysImgUrl(stored.data)
  if (!isGetWXMedia) return { tag: 1, fileUrl, mediaId: '', msg: '' }
  const { data: mediaId = '', failure } = await ask(getWXImgMediaID, formOf('uploadfile', picture))
  return { tag: failure ? 0 : 1, fileUrl, mediaId, msg: failure ? failure.message || '生成失败！' : '' }
}
