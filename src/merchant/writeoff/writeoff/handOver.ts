import { computed, ref, shallowRef } from 'vue'
import { useDeed } from '@/components/frame/deed'
import { saveDBError } from '@/core/errorLog'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import { useVisit } from '@/components/frame/visit'
import { changed } from '@/components/lists/changes'

/** How a pop was opened: 1 by the scanner, whose merchant wants to go on to the next code. */
export const scanned = 1

/** How many pieces of an order wait, and how many were handed over. */
export interface Standing {
  pending: number
  handed: number
}

/** One handing over. */
interface Handing {
  /** Of what. Who has had no answer to his last request for it reads that it was done before he sends another. */
  noted: string
  /** How many pieces the merchant has seen waiting, and how many of them he hands over. */
  pending: number
  count: number
  /** How this very order stands now, whatever the pop shows meanwhile. The other counter can have been faster. */
  look(): Promise<Outcome<Standing>>
  /** Asked first where the merchant has had a choice. */
  question?: string
  request(): Promise<Outcome<unknown>>
  /** The pop shows that it is done; the page that has opened it hears of it at the end. */
  show(): void
  tell(): void
  /** Nothing was handed over, or somebody else has done it: the pop shows how the order stands now. */
  reload(): unknown
}

/** Notes who hands over `what`, and what the server is asked for. */
export function logHandOver(message: string, what: string, request?: object) {
  const { curUserId, adminAccountInfo } = store.sidebar
  const by = `操作人：${curUserId} 后台用户：${adminAccountInfo?.id ?? 0}`
  saveDBError(message, `核销操作：${what} ${by}${request ? `：${JSON.stringify(request)}` : ''}`, curUserId)
}

const moment = 2000

/** A pop from which something is handed over. Whatever waits, an answer or a timer, belongs to one opening and never touches the next order. */
export function useHandOver(onClose: () => void) {
  const visit = useVisit()
  const isShowAll = ref(false)
  /** Each opening has its own: what still waits for an answer keeps nobody from the next order. */
  const deeds = shallowRef(useDeed())
  const isDowithing = computed(() => Boolean(deeds.value.busy))
  let actionType = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let atEnd: (() => void) | undefined

  function begin() {
    clearTimeout(timer)
    visit.goOn()
    atEnd?.()
    atEnd = undefined
    deeds.value = useDeed()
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

  async function handOver({ noted, pending, count, look, question, request, show, tell, reload }: Handing) {
    const opening = visit.count
    let sent: Outcome<unknown> | undefined
    let hasChanged = false
    const isDone = await deeds.value.carryOut({
      // How many are asked for is kept with it: a request whose answer was lost is judged by its own number.
      async look() {
        const { data, failure } = await look()
        return failure ? { failure } : { data: { ...data, count } }
      },
      obstacle(now) {
        hasChanged = now.pending !== pending
        return hasChanged ? '订单状态已变更，请核对后再核销' : undefined
      },
      question,
      send: async () => (sent = await request()),
      // What somebody else has handed over is no reason to hand it over once more, and what was paid back meanwhile was not handed over.
      isDone(now, isUnanswered, before) {
        if (!isUnanswered || before === undefined) return false
        // An older release has kept no more than how many had waited.
        return typeof before === 'number' ? now.pending < before : now.handed >= before.handed + before.count
      },
      noted: `handOver-${noted}`,
      failed: '核销失败！',
    })

    const isSame = visit.count === opening
    // Without its number the merchant would take it for the order that he sees by now. Of his last request he has just read.
    if (isDone && sent) toast(isSame ? '核销成功！' : `${noted} 核销成功！`)
    if (isDone && !isSame) return tell()
    if (!isSame || !(isDone || sent || hasChanged)) return
    const isRefused = sent?.failure?.refused
    if (!isRefused && sent) atEnd = tell
    const isHanded = Boolean(isDone && sent)
    if (isHanded) show()
    else {
      // The lists below still show how the order stood before.
      changed('orders')
      await reload()
    }
    if (isHanded || (isRefused && actionType === scanned)) closeSoon()
  }

  return { visit, isShowAll, isDowithing, open, closeComponentPop, closeSoon, handOver }
}
