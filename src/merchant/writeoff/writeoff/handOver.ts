import { ref } from 'vue'
import { agreed } from '@/core/question'
import { toastFailure } from '@/core/ask'
import { saveDBError } from '@/core/errorLog'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { useVisit } from '@/components/frame/visit'

/** How a pop was opened: 1 by the scanner, whose merchant wants to go on to the next code. */
export const scanned = 1

/** One handing over. */
interface Handing {
  /** What is handed over, for the log. */
  what: string
  /** Asked first where the merchant has had a choice. */
  question?: string
  request(): Promise<Outcome<unknown>>
  /** The pop shows that it is done; the page that has opened it hears of it at the end. */
  show(): void
  tell(): void
  /** No answer came, and it may have been done all the same: looks how the order stands now. */
  look(): unknown
}

const moment = 2000

/** A pop from which something is handed over. Whatever waits, an answer or a timer, belongs to one opening and never touches the next order. */
export function useHandOver(onClose: () => void) {
  const visit = useVisit()
  const isShowAll = ref(false)
  const isDowithing = ref(false)
  let actionType = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let atEnd: (() => void) | undefined

  function begin() {
    clearTimeout(timer)
    visit.goOn()
    atEnd?.()
    atEnd = undefined
    isDowithing.value = false
  }
  function open(type: number) {
    begin()
    actionType = type
    isShowAll.value = true
  }
  function closeComponentPop() {
    if (!isShowAll.value) return
    isShowAll.value = false
    onClose()
    begin()
  }
  function closeSoon() {
    clearTimeout(timer)
    timer = setTimeout(closeComponentPop, moment)
  }

  async function handOver({ what, question, request, show, tell, look }: Handing) {
    if (isDowithing.value) return toast('操作进行中......')
    const opening = visit.count
    if (question && !(await agreed(question))) return
    if (visit.count !== opening || isDowithing.value) return
    isDowithing.value = true
    saveDBError('核销商品操作', `核销操作：${what} 操作人：${store.sidebar.curUserId} 后台用户：${store.sidebar.adminAccountInfo?.id ?? 0}`)

    const { failure } = await request()
    const isSame = visit.count === opening
    if (isSame && (!failure || failure.refused)) isDowithing.value = false
    if (!failure) {
      toast('核销成功！')
      if (!isSame) return tell()
      atEnd = tell
      show()
      return closeSoon()
    }
    if (failure.refused) toastFailure(failure, '核销失败！')
    if (!isSame) return
    if (failure.refused) return actionType === scanned && closeSoon()
    atEnd = tell
    await look()
    if (visit.count === opening) isDowithing.value = false
  }

  return { visit, isShowAll, isDowithing, open, closeComponentPop, closeSoon, handOver }
}
