import { ref, watch } from 'vue'
import type { DrawnPrizes } from '@/components/draws/prizeWords'
import { usePop, whenNothingIsOpen } from '@/components/pops/pop'
import { store } from '@/core/store'
import { getCobinNumSpellGradeList } from '@/services/groupbuy/wonPrizes'
import { OrderStatus as state, WriteOffType } from '@/services/terms'
import { type GWPayOrderData, isDrawPending } from './order'
import { hasWon, prizesOfPlaces } from './prizes'

type Won = ReturnType<typeof prizesOfPlaces>
function resultOf({ prizeData, orderAllCouponMoney, orderAllGWBMoney, periods_switch }: Won, wxtype: number): DrawnPrizes {
  const { curTypeID, spellGradeList, prizePacketList } = prizeData
  return {
    activeIdx: curTypeID,
    redMoneyAmount: orderAllCouponMoney,
    gwbMoneyAmount: orderAllGWBMoney,
    spellGradeList: getCobinNumSpellGradeList(spellGradeList, 0),
    prizePacketList,
    isByHand: periods_switch === 1,
    isSent: wxtype === WriteOffType.sent,
  }
}

interface Stage {
  /** While the show is on, the page behind it doesn't change. */
  hold(isOn: boolean): void
  markSeen(ids: number[]): void
}

/** Shows the buyer what his draws have brought, each result once. */
export function useDrawShow({ hold, markSeen }: Stage) {
  const { Pop, ready, isOpen } = usePop(() => import('@/components/draws/GwResultSFX.vue'))
  /** The wheel turns until there is a result. */
  const isTurning = ref(false)
  watch([isOpen, isTurning], () => hold(isOpen.value && !isTurning.value))
  watch(isOpen, isOn => isOn || (isTurning.value = false))

  let turning: Promise<unknown> | undefined
  /** A user who has closed the wheel doesn't see it again before there is a result. */
  function turn() {
    if (turning) return
    isTurning.value = true
    turning = ready().then(wheel => wheel?.showComponentPop2())
  }

  /** The places whose results have been on the wheel, and those that are on it now. */
  const shown = new Set<number>()
  let current: number[] = []

  /** The order is there anew. `isSettled`: what its draws have brought will not be known better in the next moments. */
  async function show({ orderList, ncGWOIds, userId, orderStatus, wxtype }: GWPayOrderData, isSettled: boolean) {
    if (userId !== store.sidebar.curUserId) return
    if (!isSettled) return void (orderList.some(isDrawPending) && turn())
    const wasTurning = isTurning.value
    const fresh = ncGWOIds.filter(id => !shown.has(id))
    // The server has missed that the user knows these results.
    if (fresh.length < ncGWOIds.length && !isOpen.value) markSeen(ncGWOIds.filter(id => shown.has(id)))
    if (!fresh.length) return void (wasTurning && stop(wheel => wheel?.onTimeoutNoPrize()))

    for (const id of fresh) shown.add(id)
    const won = prizesOfPlaces(orderList, fresh)
    const isOver = orderStatus === state.refunded || orderStatus === state.expired
    // There is nothing to celebrate, and the page says how it ended.
    if (isOver || !hasWon(won)) {
      markSeen(fresh)
      return void (wasTurning && stop(wheel => wheel?.closeComponentPop(0)))
    }
    current = fresh
    const result = resultOf(won, wxtype)
    if (await stop(wheel => wheel?.onPrizeDataReceived(result))) return
    await whenNothingIsOpen()
    await (await ready())?.showComponentPop(result)
  }
  /** Stops the wheel. Answers whether it was still turning: the user can have closed it. */
  async function stop(end: (wheel: Awaited<ReturnType<typeof ready>>) => unknown): Promise<boolean> {
    await turning
    if (!isTurning.value) return false
    isTurning.value = false
    end(await ready())
    return true
  }

  return { Pop, isOpen, isTurning, show, onSeen: () => markSeen(current) }
}
