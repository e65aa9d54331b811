import { onScopeDispose, reactive, ref, shallowReactive } from 'vue'
import { ask } from '@/core/ask'
import { toast } from '@/core/toast'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { PhotoDocument, PhotoText } from '@/services/merchant/photoReading'

/** What a photo tells each field of a form: `{ crpNm: 'name', certBgn: ({ validPeriod }) => … }`. */
export type PhotoFields<Form> = { [Field in keyof Form]?: keyof PhotoText | ((text: PhotoText) => string) }

/**
 * Fills a form in from its photos. `reading.of('crpNm')` is bound to the `FormField`: while a photo is being read the field waits, and
 * what was read stands out until it is touched. The page must not save while it `isBusy`; once it is closed, nothing is filled in any more.
 * Where the form outlives it, `unread` are new photos whose answer has not come by then: the next one reads them. What a new photo doesn't
 * tell is emptied, for it belonged to the one before; with `keepsUntold` it stays.
 */
export function usePhotoReading(unread: string[] = [], keepsUntold = false) {
  /** The fields that each photo will fill, by the photo. */
  const pending = shallowReactive(new Map<string, PropertyKey[]>())
  const found = ref(new Set<PropertyKey>())
  let isClosed = false
  onScopeDispose(() => (isClosed = true))

  function end(photo: string) {
    pending.delete(photo)
    if (unread.includes(photo)) unread.splice(unread.indexOf(photo), 1)
  }
  const isAwaited = (field: PropertyKey) => [...pending.values()].some(fields => fields.includes(field))

  return reactive({
    get isBusy() {
      return pending.size > 0
    },
    /** The ring on a photo. */
    isReading: (photo: string) => pending.has(photo),
    of: (field: string) => ({
      class: { 'being-read': isAwaited(field), 'was-read': found.value.has(field) },
      // Older browsers would keep a `false` as text.
      inert: isAwaited(field) || undefined,
      onFocusin: () => void found.value.delete(field),
    }),
    /** What was asked for before belongs to nothing any more. */
    forget() {
      pending.clear()
      unread.length = 0
      found.value.clear()
    },
    /**
     * A `isNew` photo replaces what was typed, any other fills only what is still empty, and what stands there for want of something better
     * (`loose`). `others` may be told as well, where they are empty. Answers whether it could be read.
     */
    async read<Form extends object>(
      document: PhotoDocument,
      photo: string,
      form: Form,
      fields: PhotoFields<Form>,
      isNew = unread.includes(photo),
      { loose = [], others = {} }: { loose?: readonly (keyof Form)[]; others?: PhotoFields<Form> } = {},
    ) {
      const wanted = (Object.keys(fields) as (keyof Form)[]).filter(field => isNew || !form[field] || loose.includes(field))
      // Another photo of the same thing counts from now on, whichever answer comes last.
      for (const [other, names] of pending) if (names.some(name => wanted.includes(name as keyof Form))) end(other)
      pending.set(photo, wanted)
      if (isNew && !unread.includes(photo)) unread.push(photo)
      const { data: text, failure } = await ask(MerchantApi.getTxtInfoByPhoto, document, photo)
      if (isClosed || pending.get(photo) !== wanted) return false
      end(photo)
      if (failure || !text) {
        toast('图片识别失败！')
        return false
      }
      const empty = (Object.keys(others) as (keyof Form)[]).filter(field => !form[field])
      for (const field of [...wanted, ...empty]) {
        const source = (fields[field] ?? others[field])!
        const value = typeof source === 'function' ? source(text) : text[source as keyof PhotoText]
        if (value) found.value.add(field)
        else if (!isNew || keepsUntold) continue
        Object.assign(form, { [field]: value })
      }
      return true
    },
  })
}
export type PhotoReading = ReturnType<typeof usePhotoReading>
