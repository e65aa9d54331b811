import { watch } from 'vue'
import type { DrawnPrizes } from '@/components/draws/prizeWords'
import { usePop } from '@/components/pops/pop'
import { store } from '@/core/store'
import { getCobinNumSpellGradeList } from '@/services/groupbuy/gwDescribe'
import { OrderStatus as state } from '@/services/terms'
import type { GWPayOrderData } from './order'
import { hasWon, unseenPrizes } from './prizes'

function resultOf({ prizeData, orderAllCouponMoney, orderAllGWBMoney }: ReturnType<typeof unseenPrizes>): DrawnPrizes {
  const { curTypeID, spellGradeList, prizePacketList } = prizeData
  return {
    activeIdx: curTypeID,
    redMoneyAmount: orderAllCouponMoney,
    gwbMoneyAmount: orderAllGWBMoney,
    spellGradeList: getCobinNumSpellGradeList(spellGradeList, 0),
    prizePacketList,
  }
}

interface Stage {
  /** While it is on, nothing changes behind it. */
  hold(isOn: boolean): void
  markSeen(ids: number[]): void
}

/** Shows the buyer what his draws have brought, each result once. */
export function useDrawShow({ hold, markSeen }: Stage) {
  const { Pop, ready, isOpen } = usePop(() => import('@/components/draws/GwResultSFX.vue'))
  watch(isOpen, hold)
  let fresh: number[] = []
  const shown = new Set<number>()
  let waiting: Promise<unknown> | undefined

  /** His draw is still going on: the wheel turns meanwhile. */
  function wait() {
    waiting ??= ready().then(wheel => wheel?.showComponentPop2())
  }

  async function show({ orderList, ncGWOIds, userId, orderStatus }: GWPayOrderData) {
    const isDue = userId === store.sidebar.curUserId && orderStatus !== state.refunded && orderStatus !== state.expired
    fresh = isDue ? ncGWOIds.filter(id => !shown.has(id)) : []
    const won = unseenPrizes(orderList)
    const isWin = fresh.length > 0 && hasWon(won)
    const wasWaiting = waiting
    if (!wasWaiting && !fresh.length) return
    for (const id of fresh) shown.add(id)
    // There is nothing to celebrate, and the page says how it ended.
    if (!wasWaiting && !isWin) return markSeen(fresh)

    waiting = undefined
    await wasWaiting
    const wheel = await ready()
    if (!wasWaiting) return wheel?.showComponentPop(resultOf(won))
    if (isWin) return wheel?.onPrizeDataReceived(resultOf(won))
    await wheel?.onTimeoutNoPrize()
  }

  return { Pop, isOpen, wait, show, onSeen: () => markSeen(fresh) }
}
