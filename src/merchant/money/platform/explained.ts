import { type Ref, ref } from 'vue'
import { useRecord } from '@/components/frame/record'
import type { Outcome } from '@/core/outcome'

/** A pop that tells of one movement, known by its number. Each opening reads it anew, and nothing of another one is seen meanwhile. */
export function useExplained<Data>(load: (transactionNo: string) => Promise<Outcome<Data | null>>) {
  const [isShowAll, transactionNo] = [ref(false), ref('')]
  const shown = ref(null) as Ref<Data | null | undefined>
  const record = useRecord(() => load(transactionNo.value), shown)
  function showComponentPop(number: string) {
    transactionNo.value = number
    shown.value = undefined
    void record.load()
    isShowAll.value = true
  }
  return { isShowAll, transactionNo, shown, record, showComponentPop, closeComponentPop: () => void (isShowAll.value = false) }
}
