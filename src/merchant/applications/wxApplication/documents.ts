import { formatDateByStr } from '@/core/dates'
import { notice } from '@/core/question'
import type { PhotoDocument } from '@/services/merchant/photoReading'
import type { PhotoFields, PhotoReading } from '../photoReading'

/** One of the two days of a period like "2015.03.12-2035.03.12". */
export const dayOf = (period: string, at: 0 | 1) => formatDateByStr(period.split('-')[at], '-')

/** Reads photos of one paper, each for its own fields, unless everything is known already. The user is asked to check what was read. */
export async function readPapers<Form extends object>(
  reading: PhotoReading,
  document: PhotoDocument,
  form: Form,
  photos: readonly { photo: string; fields: PhotoFields<Form> }[],
) {
  const open = photos.filter(({ photo, fields }) => photo && Object.keys(fields).some(field => !form[field as keyof Form]))
  const isRead = await Promise.all(open.map(({ photo, fields }) => reading.read(document, photo, form, fields)))
  if (open.length && isRead.every(Boolean)) void notice('证件识别成功，请核对信息是否正确，若有误可自行修改')
}
