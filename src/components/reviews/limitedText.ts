import { computed, type Ref, ref, watch } from 'vue'
import { getStrlengthB, strLeft } from '@/core/text'
import { toast } from '@/core/toast'

/** How long a review or a reply may be, in half-width units. */
export const longestText = 500

/** Cuts off what is typed beyond the limit, and tells the user. */
export function useLimitedText(text: Ref<string> = ref('')) {
  watch(text, typed => {
    if (getStrlengthB(typed) <= longestText) return
    text.value = strLeft(typed, longestText)
    toast('内容超长！')
  })
  return { text, count: computed(() => getStrlengthB(text.value)) }
}
