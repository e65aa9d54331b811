import { computed, ref, watch } from 'vue'
import { getStrlengthB, strLeft } from '@/core/text'
import { toast } from '@/core/toast'

/** How long a review or a reply may be, in half-width units. */
export const longestText = 500

/** What is typed beyond the limit is cut off, and the user is told. */
export function useLimitedText() {
  const text = ref('')
  watch(text, typed => {
    if (getStrlengthB(typed) <= longestText) return
    text.value = strLeft(typed, longestText)
    toast('内容超长！')
  })
  return { text, count: computed(() => getStrlengthB(text.value)) }
}
