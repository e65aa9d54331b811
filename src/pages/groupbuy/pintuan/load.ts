import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { changed } from '@/components/lists/changes'
import { useVisit } from '@/components/frame/visit'
import { usePageShown } from '@/components/pops/pop'
import { ask as askAnyway, toastFailure } from '@/core/ask'
import { checkDelShopCarInfo } from '@/core/carts'
import { getTimesByDateTime } from '@/core/dates'
import { isInnerSys, store } from '@/core/store'
import { getCurrentTableNo, setTableNoOrder } from '@/core/tables'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { GWGiftInfo } from '@/services/groupbuy/gwGifts'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { OrderQueryRow } from '@/services/order/order'
import type { WriteOffRecord } from '@/services/merchant/writeOff'
import { OrderStatus as state, OrderType } from '@/services/terms'
import { foldOrder, type GWPayOrderData, isDrawPending, type Loaded } from './order'
import { unknownDraws } from './prizes'

const pause = (ms: number) => new Promise(done => setTimeout(done, ms))
const all = { size: 500, index: 1 }
/** An instant draw takes a moment, and so does a payment made in another app: the page looks so many times, so many ms apart. */
const tries = 4
const moment = 2000
const followEvery = 5000
/** A buyer who has just paid hears after so many ms that the answer is late. Requests themselves are given up far later. */
const patience = 8000

/** The gifts of one order, which the shop hands over by a code of their own. */
export type OrderGift = GWGiftInfo & { orderId: string; userId: number; ostatus: number }

interface Answers {
  /** The order is there, or there anew. `isSettled`: what its draws have brought will not be known better in the next moments. */
  onLoaded(order: GWPayOrderData, isSettled: boolean): void
  /** Nothing of it is paid. */
  onUnpaid(): void
  /** The page looks again how things stand, every few seconds while something can still change. */
  onFollow(order: GWPayOrderData): void
}

/** A payment as it is now: it is loaded, and then followed for as long as its user looks at it and something of it can still change. */
export function useOrder(payNo: string, { onLoaded, onUnpaid, onFollow }: Answers) {
  const { ask } = useVisit()
  const viewerId = store.sidebar.curUserId
  const loaded = shallowRef<Loaded>()
  const failure = shallowRef<{ message: string; refused: boolean }>()
  const hasCoupon = ref(false)
  const order = computed(() => {
    const now = loaded.value && foldOrder(loaded.value, viewerId)
    return now && { ...now, usedCoupon: hasCoupon.value ? 1 : now.usedCoupon }
  })

  // ---- Loading ----

  async function askForOrder() {
    const [rows, draws, lines] = await Promise.all([
      ask(AppCommon.getNewGWOrderSingleByNoList, { groupby: 'orderId', payNo }, all),
      ask(AppCommon.getNewGWOrderList, { payNo }, all),
      ask(AppCommon.getOrderDetailList, { payNo }),
    ])
    if (rows.failure) return { failure: rows.failure }
    if (lines.failure) toastFailure(lines.failure, '获取订单明细信息失败！')
    // The buyer sees his code even when the draws and the lines of the order have not come.
    const known = loaded.value ?? { lines: [], draws: unknownDraws }
    return { data: { rows: rows.data, draws: draws.data ?? known.draws, lines: lines.data ?? known.lines } satisfies Loaded }
  }

  let loading: Promise<void> | undefined
  /** A second call while the order is loading waits for the same answer. */
  function load(): Promise<void> {
    const own: Promise<void> = (loading ??= loadOnce(() => loading === own).finally(() => loading === own && (loading = undefined)))
    return own
  }
  /** The user waits no longer for an answer that doesn't come. */
  function retry() {
    loading = undefined
    return load()
  }

  async function loadOnce(isWanted: () => boolean) {
    failure.value = undefined
    const isReload = loaded.value !== undefined
    const tell = () => isWanted() && !isReload && (failure.value = { message: '服务器还没有答复，仍在获取您的订单', refused: false })
    const timer = setTimeout(tell, patience)
    const began = Date.now()
    for (let left = tries; ; left--) {
      const { data, failure: fault } = await askForOrder()
      if (!isWanted()) return
      // The order is on the screen already, and the page looks again by itself.
      if (fault && isReload) return
      if (fault && left > 1 && Date.now() - began < patience) {
        await pause(1000)
        continue
      }
      clearTimeout(timer)
      if (fault) return void (failure.value = fault)
      const isUnpaid = data.rows.at(-1)?.ostatus === state.unpaid
      if (isReload || left <= 0 || !isUnpaid) return arrive(data)
      if (left === tries) toast('正在确认支付结果，请稍候')
      await pause(moment)
    }
  }

  /** How many more looks an order gets while the results of its draws are incomplete. */
  let looks = tries
  const isUnsettled = ({ userId, orderList, refreshCnt }: GWPayOrderData) =>
    userId === viewerId && (refreshCnt > 0 || orderList.some(isDrawPending))

  function arrive(data: Loaded) {
    if (!data.rows.length) return void (failure.value = { message: '获取订单信息为空！', refused: true })
    const now = foldOrder(data, viewerId)
    if (!now) return onUnpaid()
    failure.value = undefined
    const isFirst = !loaded.value
    loaded.value = data
    if (isFirst) {
      // What was never bought stays in the cart.
      if (!now.isCancelled || now.realPayAmount > 0) remember(now)
      void findCoupon(now)
    }
    void loadGifts(now)
    void loadRecords()
    if (!isUnsettled(now)) looks = tries
    onLoaded(now, looks === 0 || !isUnsettled(now))
  }

  /** What was ordered leaves the cart. A guest at a table can go on ordering there. */
  function remember({ companyId, table_num, few, createDate, orderType }: GWPayOrderData) {
    checkDelShopCarInfo(companyId, payNo)
    const table = getCurrentTableNo(companyId)
    const limit = isInnerSys() ? 10 : 120
    const isHere = orderType === OrderType.atTable && table !== '' && [table, `${table}桌`].includes(table_num)
    if (isHere && getTimesByDateTime(createDate, new Date(), 2) < limit) setTableNoOrder(companyId, table, payNo, few, createDate)
  }

  /** Not every order names the coupon that has made it cheaper, but each used coupon names its order. */
  async function findCoupon({ usedCoupon, couponAmount }: GWPayOrderData) {
    if (usedCoupon || couponAmount <= 0) return
    const { data } = await ask(AppCommon.getCouponList, { userId: viewerId, isUsed: 1, useorderid: payNo }, { size: 1, index: 1 })
    hasCoupon.value = Boolean(data?.articles.length)
  }

  const gifts = shallowRef<OrderGift[]>([])
  async function loadGifts({ orderList, userId }: GWPayOrderData) {
    const { data, failure } = await ask(AppCommon.getGWGiftData, userId, { payNo })
    if (failure) return toastFailure(failure, '获取赠品信息失败！')
    gifts.value = orderList.flatMap(({ orderId, ostatus }) => {
      const info = AppCommon.giftInfoOf(data.list.filter(({ order_id }) => order_id === orderId))
      return info.exist ? { ...info, orderId, userId, ostatus } : []
    })
  }

  const records = shallowRef<WriteOffRecord[]>([])
  async function loadRecords() {
    const { data, failure } = await ask(MerchantApi.getWriteOffRecordList, { payNo, sField: 'create_date', sOrder: 'desc' })
    if (failure) toastFailure(failure, '获取核销记录失败！')
    else records.value = data
  }

  // ---- Following ----

  const isShown = usePageShown()
  const isSeen = ref(!document.hidden)
  const look = () => (isSeen.value = !document.hidden)
  document.addEventListener('visibilitychange', look)
  onScopeDispose(() => document.removeEventListener('visibilitychange', look))

  /** While the draw is being shown nothing changes behind it. */
  const isHeld = ref(false)
  const canChange = computed(() => order.value && (!order.value.isOver || order.value.isDrawAwaited || order.value.refreshCnt > 0))
  const isFollowing = computed(() => Boolean(canChange.value) && isShown() && isSeen.value && !isHeld.value)

  /** What the shop, the rider or a draw can change, as one text: a new text means that something has changed. */
  const markOf = (rows: OrderQueryRow[]) =>
    JSON.stringify(rows.map(row => [row.orderId, row.status, row.pstatus, row.hxcnt, row.isrdsm, row.deliveryStatus, row.update_date]))
  let known = ''
  /** True when the server has answered and no result is missing any more. */
  async function follow(): Promise<boolean> {
    onFollow(order.value!)
    const { data } = await ask(AppCommon.getOrderList, { payNo }, { size: 100, index: 1 })
    const mark = data?.length ? markOf(data) : known
    const isMissing = order.value!.refreshCnt > 0
    if ((isMissing || mark !== (known || markOf(loaded.value!.rows))) && isFollowing.value) {
      const before = loaded.value
      await load()
      if (loaded.value === before) return false
      changed('orders')
    }
    known = mark
    return Boolean(data) && !isMissing
  }
  /** A missing result mostly arrives within moments: so the first looks follow each other quickly. */
  async function lookSoon() {
    await pause(moment)
    const before = loaded.value
    looks--
    await load()
    if (loaded.value === before && looks === 0) onLoaded(order.value!, true)
  }

  let round = 0
  watch(isFollowing, async isOn => {
    const own = ++round
    let wait = followEvery
    while (isOn && own === round) {
      if (looks > 0 && isUnsettled(order.value!)) {
        await lookSoon()
        continue
      }
      // A server that can't be reached is asked less and less often.
      wait = (await follow()) ? followEvery : Math.min(wait * 2, 60_000)
      await pause(wait)
    }
  })
  onScopeDispose(() => round++)

  /** The user has been shown what these places in draws have brought. */
  async function markSeen(ids: number[]) {
    if (!ids.length) return
    const { failure } = await askAnyway(AppCommon.updateGWOrder, { checked: 1, id: ids.join(), userId: viewerId })
    if (failure || !loaded.value) return
    const { draws, ...rest } = loaded.value
    const list = draws.list.map(draw => (ids.includes(draw.oid) ? { ...draw, checked: 1 } : draw))
    loaded.value = { ...rest, draws: { ...draws, list } }
    changed('orders')
  }

  return { order, failure, gifts, records, isHeld, load, retry, markSeen }
}
