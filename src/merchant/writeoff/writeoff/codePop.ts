import { computed, markRaw, reactive, shallowReactive } from 'vue'
import { ask, toastFailure } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { CompanyRecord } from '@/services/shops/shop'
import { OrderStatus, WriteOffType } from '@/services/terms'
import { scanned, type Standing, useHandOver } from './handOver'
import { type CodeOrder, drawOf, type OrderDraw, orderOf } from './orderCode'

/** Still to be handed over, in the word that the pops have for it. */
export const waiting = '待核销'

/** What a pop hands over of an order that was found by its own number: its goods, or the gifts that came with it. */
interface Task {
  /** 赠品, or nothing for goods. */
  kind: string
  /** Why it can't be handed over here at all. */
  refusalOf?(order: CodeOrder): string | undefined
  /** Takes the former order off the screen. */
  forget(): void
  /**
   * Reads what has to be known besides the order before anything can be said of it, and begins to read all else that is shown. Answers
   * whether what was scanned may go without a look at it.
   */
  load(order: CodeOrder): Promise<Outcome<boolean>>
  /** How many wait and how many are handed over, and how it stands in one word. */
  standing(): Standing & { text: string }
  /** How it stands now, by the order as it is read anew. */
  look(order: CodeOrder, draw: OrderDraw | undefined): Promise<Outcome<Standing>>
  request(order: CodeOrder, count: number): Promise<Outcome<unknown>>
}

const wantedOf = (orderId: string) => ({ groupby: 'orderId', orderId })
const oneOrder = { size: 10, index: 1 }

/** Where the server has no words for it, the pop says what is missing. */
export const inWords = <Data>(outcome: Outcome<Data>, missing: string): Outcome<Data> =>
  outcome.failure ? { failure: { ...outcome.failure, message: outcome.failure.message || missing } } : outcome

export const isOwn = (companyId: number) => store.sidebar.adminCompanyIdList.includes(companyId)

export type CodePop = ReturnType<typeof useCodePop>['pop']
export function useCodePop(emit: { (event: 'close'): void; (event: 'toRefreshList'): void }, task: Task) {
  const hand = useHandOver(() => emit('close'))
  const { visit, closeComponentPop, closeSoon } = hand

  const nothing = {
    order: undefined as CodeOrder | undefined,
    draw: undefined as OrderDraw | undefined,
    shop: undefined as CompanyRecord | undefined,
    /** Why it can't be shown. */
    fault: '',
    /** How many he has just handed over; the pop is about to close. */
    handedNow: 0,
  }
  /** `count`: how many the merchant hands over now. */
  const known = shallowReactive({ ...nothing, count: 1, orderId: '', hasRight: false, isScan: false })

  /** A code that was scanned is handed over by itself when there is no choice. */
  function showComponentPop(orderId: string, isGiveRight = 1, type = 0) {
    Object.assign(known, { orderId, hasRight: isGiveRight === 1, count: 1 })
    hand.open(type)
    void load(type === scanned)
  }

  async function load(isScan = false) {
    Object.assign(known, nothing, { isScan })
    task.forget()
    const { data: rows, failure } = await visit.ask(AppCommon.getGWOrderSingleByNoList, wantedOf(known.orderId), oneOrder)
    if (failure) return void (known.fault = failure.message || '获取订单信息失败！')
    if (!rows.length) return giveUp('无效单号，信息为空！')

    const order = orderOf(rows[0])
    if (order.wxtype === WriteOffType.sent) {
      toast('该订单不是核销类型订单！')
      return closeSoon()
    }
    const refusal = task.refusalOf?.(order)
    if (refusal) return giveUp(refusal)
    if (order.orderStatus === OrderStatus.refunded) {
      known.order = order
      toast('该订单已退款！')
      return isScan && closeSoon()
    }
    const { data: canGoAtOnce, failure: missing } = await task.load(order)
    if (missing) return void (known.fault = missing.message)
    known.order = order
    // When the order is read anew he still means what he has chosen, as far as there is so much.
    known.count = Math.max(1, Math.min(known.count, standing.value.pending))
    if (canGoAtOnce && isScan && standing.value.pending === 1 && canSubmit.value) void submitWriteOffEvent()
  }
  function giveUp(words: string) {
    toast(words)
    closeComponentPop()
  }

  /**
   * Whoever is in the periods of the order, not its buyer alone: they show how the draw has gone. Answers the last of these periods, or 0 where
   * the order is in none.
   */
  async function loadDraw(order: CodeOrder): Promise<Outcome<number>> {
    const all = { size: 10000, index: 1 }
    const find = async (wanted: { orderId: string } | { sid: string }) =>
      inWords(await visit.ask(AppCommon.getGWOrderList, { mbfg: '0,1', ...wanted }, all), '获取抽奖订单失败！')
    const own = await find({ orderId: order.orderId })
    if (own.failure) return own
    const sids = [...new Set(own.data.map(({ sid }) => sid).filter(sid => sid > 0))]
    if (!sids.length) return { data: 0 }
    const members = await find({ sid: sids.join() })
    if (members.failure) return members
    known.draw = drawOf(order, members.data)
    if (known.draw.isTooEarly) {
      toast('对不起，该抽奖订单暂未开奖！')
      if (known.isScan) closeSoon()
    }
    return { data: Math.max(...sids) }
  }

  async function loadShop(Id: number, business: string) {
    const { data, failure } = await visit.ask(AppCommon.getCompanyList, { business, Id }, { size: 2, index: 1 })
    if (failure) toastFailure(failure, '获取店铺信息失败！')
    else known.shop = data[0]
  }

  // ---- How it stands ----

  const isRefunded = computed(() => known.order?.orderStatus === OrderStatus.refunded)
  const standing = computed(() => {
    const { pending, handed, text } = task.standing()
    const left = pending - known.handedNow
    const isDone = known.handedNow > 0 && left <= 0
    return { pending: left, handed: handed + known.handedNow, text: isRefunded.value ? '已退款' : isDone ? '已核销' : text }
  })
  const canSubmit = computed(() => {
    const { order, draw, hasRight, handedNow } = known
    const isReady = order?.isPlain || draw?.isOpenPrize || draw?.isAHeadWO
    return Boolean(standing.value.text === waiting && isReady && hasRight && standing.value.pending > 0 && !handedNow)
  })

  // ---- Handing over ----

  function submitWriteOffEvent() {
    const { order, draw, orderId, count } = known
    const { pending } = standing.value
    async function look(): Promise<Outcome<Standing>> {
      const { data, failure } = await ask(AppCommon.getGWOrderSingleByNoList, wantedOf(orderId), oneOrder)
      if (failure) return { failure }
      return data.length ? task.look(orderOf(data[0]), draw) : { data: { pending: 0, handed: 0 } }
    }
    return hand.handOver({
      noted: task.kind + orderId,
      pending,
      count,
      look,
      question: pending > 1 ? `订单：${orderId} 待核销${task.kind} ${pending} 份，您确定核销 ${count} 份吗？` : undefined,
      request: () => task.request(order!, count),
      show: () => (known.handedNow = count),
      tell: () => emit('toRefreshList'),
      reload: () => load(),
    })
  }
  const setCount = (count: number) => void (known.count = count)

  const { isShowAll, isDowithing } = hand
  const pop = reactive({
    known,
    visit: markRaw(visit),
    load,
    loadDraw,
    loadShop,
    setCount,
    submitWriteOffEvent,
    isShowAll,
    isDowithing,
    isRefunded,
    standing,
    canSubmit,
    closeComponentPop,
    closeSoon,
  })
  return { pop, exposed: { isShowAll, showComponentPop, closeComponentPop } }
}
