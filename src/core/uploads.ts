import { answered, dataOf, notRefused, ownCall } from './answer'
import { ask } from './ask'
import type { Outcome } from './outcome'
import { clsQuery, type Value } from './query'
import { type OldApiResponse, postCommonClsFileAPI, postFormRestAPI, type RestResponse } from './requestApi'
import { type HttpAnswer, requestClient } from './requestClient'
import { store } from './store'
import { toast } from './toast'

// ---- What can be uploaded as a picture ----

/** The name counts as well as the type: the server keeps the file by its ending. */
export function isPictureFile({ type, name }: File): boolean {
  const { allowedTypes, allowedExtensions } = store.sidebar
  return allowedTypes.includes(type) && allowedExtensions.some(ending => name.toLowerCase().endsWith(ending))
}

/** Whether the user can choose several files at once. */
export const isMultipleSupported = () => 'multiple' in document.createElement('input')

// ---- Uploads. `onProgress` is told how much has been sent, between 0 and 1. ----

type OnProgress = (share: number) => void
export interface UploadedFile {
  /** The path by which the server knows it. */
  fileName: string
}
type UploadAnswer = OldApiResponse<(UploadedFile & { msg?: string }) | null>

/** Sends the field "file" of a form. */
export const uploadFile = ownCall(
  'uploadFile',
  (form: FormData, more: Readonly<Record<string, Value | undefined>> = {}, onProgress?: OnProgress) => {
    const query = clsQuery('main_UploadImg', 'uploadPicture', [['companyId', store.sidebar.companyId]])
    const asked = postCommonClsFileAPI<UploadAnswer>('上传文件', 'w', query, form, more, true, onProgress)
    return answered(asked.then(withReason), dataOf<UploadedFile>())
  },
)

/** A refusal can say no more than that it is one, and give the reason beside it. */
function withReason(answer: HttpAnswer<UploadAnswer>): HttpAnswer<UploadAnswer> {
  const body = answer.data
  const reason = body?.rspMsg === '失败' && body.data?.msg
  return reason ? { ...answer, data: { ...body, rspMsg: reason } } : answer
}

/** An entry of the kit's uploader: it shows on the picture itself how far that one is. */
export interface UploadItem {
  file: File
  status?: '' | 'uploading' | 'done' | 'failed'
  message?: string
}

/** Uploads one after the other, whatever becomes of each, and tells of every one. */
export async function recMulitiUploadFile(
  items: UploadItem[],
  told: (answer: Outcome<UploadedFile>, item: UploadItem) => unknown,
  more?: Readonly<Record<string, Value | undefined>>,
) {
  let done = 0
  for (const [index, item] of items.entries()) {
    const label = `上传文件${index + 1}/${items.length}`
    const form = new FormData()
    form.append('file', item.file)
    Object.assign(item, { status: 'uploading', message: label })
    const answer = await ask(uploadFile, form, more, share => (item.message = `${label} ${Math.floor(share * 100)}%`))

    if (!answer.failure) done++
    item.status = answer.failure ? 'failed' : 'done'
    item.message = answer.failure ? answer.failure.message || '上传失败' : ''
    told(answer, item)
  }
  toast(`共${done}张上传成功,${items.length - done}张上传失败！`)
}

/** Answers the path by which the server knows the file. */
export const uploadFile2 = ownCall('uploadFile2', (form: FormData, onUploadProgress?: OnProgress, signal?: AbortSignal) =>
  answered(
    requestClient<HttpAnswer<RestResponse>>({
      url: 'spell/oss/upload',
      method: 'POST',
      data: form,
      custom: { respondAll: true },
      onUploadProgress,
      signal,
    }),
    ({ data }: { data: { fileKey?: string } | null }) => data?.fileKey?.trim() ?? '',
    notRefused,
  ),
)

/** WeChat keeps the picture in the field "uploadfile" of a form: the applications for its payment name their pictures by the id that it answers. */
export const getWXImgMediaID = ownCall('getWXImgMediaID', (form: FormData) =>
  answered(
    postFormRestAPI('获取微信图片MediaID', 'wechat/tool/media/upload', form),
    ({ data }: { data: { mediaId?: string } | null }) => data?.mediaId?.trim() ?? '',
  ),
)
