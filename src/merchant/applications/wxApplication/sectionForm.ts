import { ref } from 'vue'
import { type Fault, useForm } from '@/components/forms/form'
import { useVisit } from '@/components/frame/visit'
import { ask, toastFailure } from '@/core/ask'
import { notice } from '@/core/question'
import { toast } from '@/core/toast'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { WxSectionData, WxSectionName } from '@/services/merchant/wxApplication'
import { usePhotoReading } from '../photoReading'
import { useWxSection } from './application'
import { papers, provenBy } from './documents'

/** Pictures from the shop's own papers have no id at WeChat yet. Answers whether it knows them all. */
async function introducePictures(data: Record<string, string | number>): Promise<boolean> {
  for (const [name, fileUrl] of Object.entries(data)) {
    const picture = name.replace(/Src$/, '')
    if (picture === name || !fileUrl || data[picture]) continue
    const { data: mediaId, failure } = await ask(MerchantApi.getWXImgUrlMediaID, { fileUrl })
    if (!mediaId) {
      const words = '获取微信图片MediaID失败！'
      if (failure) toastFailure(failure, words)
      else toast(words)
      return false
    }
    // Meanwhile another picture can have come in its place.
    if (data[name] === fileUrl) data[picture] = mediaId
  }
  return true
}

/**
 * A section of the application as a form: `prepare` is what has to be there, beside the ids of its pictures, before it is left by its button.
 */
export function useSectionForm<Name extends WxSectionName, Field extends string>(
  name: Name,
  faultOf: (data: WxSectionData[Name]) => Fault<Field>,
  prepare?: (data: WxSectionData[Name]) => Promise<unknown>,
) {
  const { application, data, unread, done } = useWxSection(name)
  const reading = usePhotoReading(unread, true)

  /** A photo that `isNew` counts for more than what was typed. */
  async function readPapers(isNew = false) {
    const own = papers[name] ?? []
    const photos = own.flatMap(paper => {
      const { picture, document, tells } = paper
      const photo = String(data[`${picture}Src` as keyof typeof data])
      const isUnread = isNew || unread.includes(photo) || provenBy(paper).every(field => !data[field as keyof typeof data])
      const isWanted = isUnread || Object.keys(tells).some(field => !data[field as keyof typeof data])
      // One photo can show both sides.
      const others = Object.assign({}, ...own.filter(other => other !== paper).map(other => other.tells)) as typeof tells
      return photo && isWanted ? [reading.read(document, photo, data, tells, isUnread, { others })] : []
    })
    const isRead = await Promise.all(photos)
    if (isRead.length && isRead.every(Boolean)) void notice('证件识别成功，请核对信息是否正确，若有误可自行修改')
  }

  let introduced: Promise<boolean> | undefined
  const introduce = () => (introduced ??= introducePictures(data).finally(() => (introduced = undefined)))
  void introduce()

  const form = useForm(() => (reading.isBusy ? '操作进行中......' : faultOf(data)))
  const busy = ref(false)
  const { whileShown } = useVisit()
  async function save() {
    if (busy.value || !form.check()) return
    busy.value = true
    const [areKnown] = await whileShown(Promise.all([introduce(), prepare?.(data)]))
    busy.value = false
    if (areKnown) done()
  }
  return { application, data, form, reading, readPapers, busy, save }
}
