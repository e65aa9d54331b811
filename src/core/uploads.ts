import { answerOf, callBack, dataOf, type Page, tell } from './answer'
import { clsQuery, type Extra } from './query'
import { type OldApiResponse, postCommonClsFileAPI, postFormRestAPI, type RestResponse } from './requestApi'
import { type HttpAnswer, requestClient } from './requestClient'
import { store } from './store'
import { toast } from './toast'

// ---- What can be uploaded as a picture ----

/** The name counts as well as the type: the server keeps the file by its ending. */
export function isPicture({ type, name }: File): boolean {
  const { allowedTypes, allowedExtensions } = store.sidebar
  return allowedTypes.includes(type) && allowedExtensions.some(ending => name.toLowerCase().endsWith(ending))
}

// ---- Uploads. `onProgress` is told how much has been sent, between 0 and 1. ----

type OnProgress = (share: number) => void
export interface UploadedFile {
  /** The path by which the server knows it. */
  fileName: string
}
type UploadPage = Page<'dowithUploadFile', UploadedFile>

/** Sends the field "file" of a form. */
export function uploadFile(page: UploadPage | null, form: FormData, extra: Extra, tag: number, onProgress?: OnProgress) {
  const query = clsQuery('main_UploadImg', 'uploadPicture', [['companyId', store.sidebar.companyId]])
  const asked = postCommonClsFileAPI<UploadAnswer>('上传文件', 'w', query, form, extra, true, onProgress).then(withReason)
  void tell(page, 'dowithUploadFile', asked, dataOf<UploadedFile>(), tag, [])
}

type UploadAnswer = OldApiResponse<(UploadedFile & { msg?: string }) | null>
/** A refusal can say no more than that it is one, and give the reason beside it. */
function withReason(answer: HttpAnswer<UploadAnswer>): HttpAnswer<UploadAnswer> {
  const body = answer.data
  const reason = body?.rspMsg === '失败' && body.data?.msg
  return reason ? { ...answer, data: { ...body, rspMsg: reason } } : answer
}

export const uploadFile2 = (form: FormData, onUploadProgress?: OnProgress, signal?: AbortSignal) =>
  requestClient<HttpAnswer<RestResponse<{ fileKey?: string } | null>>>({
    url: 'spell/oss/upload',
    method: 'POST',
    data: form,
    custom: { respondAll: true },
    onUploadProgress,
    signal,
  })

/** WeChat keeps the picture in the field "uploadfile" of a form: the applications for its payment name their pictures by that id. */
export const getWXImgMediaID = (page: Page<'dowithGetWXImgMediaID', { mediaId?: string }> | null, form: FormData, tag: number) =>
  void tell(
    page,
    'dowithGetWXImgMediaID',
    postFormRestAPI('获取微信图片MediaID', 'wechat/tool/media/upload', form),
    dataOf<{ mediaId?: string }>(),
    tag,
    [],
  )

/** An entry of the kit's uploader: it shows on the picture itself how far that one is. */
export interface UploadItem {
  file: File
  status?: '' | 'uploading' | 'done' | 'failed'
  message?: string
}

/** Uploads one after the other, whatever becomes of each, and tells the page of every one. `index` and both counts are 0 at first. */
export async function recMulitiUploadFile(
  page: UploadPage | null,
  items: UploadItem[],
  index: number,
  successes: number,
  failures: number,
  extra: Extra,
  tag: number,
) {
  const total = items.length
  for (const item of items.slice(index)) {
    const label = `上传文件${++index}/${total}`
    const form = new FormData()
    form.append('file', item.file)
    Object.assign(item, { status: 'uploading', message: label })
    const answer = await answerOf(uploadFile, form, extra, tag, share => (item.message = `${label} ${Math.floor(share * 100)}%`))

    const [, status, message] = answer
    if (status === 1) successes++
    else failures++
    item.status = status === 1 ? 'done' : 'failed'
    item.message = status === 1 ? '' : (status === -1 && message) || '上传失败'
    if (index === total) toast(`共${successes}张上传成功,${failures}张上传失败！`)
    callBack(page, 'dowithUploadFile', ...answer)
  }
}
