import { reactive } from 'vue'
import type { LocationQuery } from 'vue-router'
import type { Visit } from '@/components/frame/visit'
import { toastFailure } from '@/core/ask'
import { sumOf } from '@/core/money'
import { store } from '@/core/store'
import { decoded } from '@/core/urls'
import { getDBColInt, getDBColStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { GWOrderRow } from '@/services/groupbuy/gwOrderRow'
import type { OrderLineRow } from '@/services/order/order'
import { money } from '@/services/rows'
import { isDrawnAtOnce, isForAll } from '@/services/terms'

/** What the link says of the product that was bought. Names can come encoded twice. */
const entryOf = ({ pid, oid, pn, pimg, nt, spid, wcnt, lcnt, camt }: LocationQuery) => ({
  productId: getDBColStr(pid),
  orderId: getDBColStr(oid),
  productName: decoded(getDBColStr(pn)),
  photo: decoded(getDBColStr(pimg)),
  note: decoded(getDBColStr(nt)),
  periodId: getDBColInt(spid),
  /** How many draws were won, how many ended in red packets, and what these held. */
  won: getDBColInt(wcnt),
  lost: getDBColInt(lcnt),
  redAmount: money(camt),
})

const noteOf = ({ productName, attributeOne, lblname }: OrderLineRow) =>
  [productName, [attributeOne, lblname].filter(Boolean).join('/')].filter(Boolean).join(' ')

/** Where all buyers get the goods, these alone are no big prize. */
const hasWonBig = ({ type, win, isbc, isrd }: GWOrderRow) => (isForAll(type) || isDrawnAtOnce(type) ? isbc === 1 || isrd === 3 : win === 1)

/** What a review is about, and what its order has won. The order is asked for what the link leaves out. */
export function useBought(query: LocationQuery, { ask }: Visit) {
  const bought = reactive(entryOf(query))
  const { orderId, productId } = bought
  // A guest is sent to the login, so nothing is asked for him.
  if (store.sidebar.curUserId <= 0) return bought

  async function getNote() {
    const { data: lines } = await ask(AppCommon.getOrderDetailList, { orderId })
    const line = lines?.find(({ product_id }) => product_id === productId) ?? lines?.at(-1)
    if (line) Object.assign(bought, { note: noteOf(line), periodId: line.periods })
  }
  async function getDraws() {
    const { data: draws, failure } = await ask(AppCommon.getGWOrderList, { orderId }, { size: 10_000, index: 1 })
    if (failure) return toastFailure(failure, '获取抽奖订单失败！')
    const won = draws.filter(hasWonBig).length
    const redAmount = sumOf(draws, ({ cmoney, isInCoins }) => (isInCoins ? 0 : cmoney))
    if (draws.length) Object.assign(bought, { won, lost: draws.length - won, redAmount })
  }
  if (orderId && (!bought.note || bought.periodId <= 0)) void getNote()
  if (orderId && bought.won <= 0 && bought.lost <= 0) void getDraws()
  return bought
}
