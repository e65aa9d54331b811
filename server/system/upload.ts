import { extname } from 'node:path'
import { type Asked, type Operations, refuse } from '../operation'
import type { State } from '../state'

const megabytes = 10

/** Answers the path by which the file can be seen from now on. */
function keep(file: File | undefined, { uploads }: State): string {
  // A drawing can hold a script, and it would run as a page of this site.
  if (!file?.size || !/^(image|video)\//.test(file.type) || file.type.includes('svg')) return refuse('只能上传图片或视频')
  if (file.size > megabytes * 1024 ** 2) refuse(`文件不能超过${megabytes}M`)
  const path = `lmv_upload/upload/${uploads.size + 1}${extname(file.name)}`
  uploads.set(path, file)
  return path
}

const fileIn = ({ body }: Asked, field = 'file') => (body as Record<string, File | undefined>)[field]

export const uploadOperations: Operations = {
  'main_UploadImg/uploadPicture': {
    signed: ['companyId', 'appId', 'timestamp'],
    answer: (asked, state) => ({ fileName: keep(fileIn(asked), state) }),
  },
  'POST oss/upload': { answer: (asked, state) => ({ fileKey: keep(fileIn(asked), state) }) },
  'POST wechat/tool/media/upload': { answer: (asked, state) => ({ mediaId: keep(fileIn(asked, 'uploadfile'), state) }) },
}
