import { getDateTimeAddDays, getDBColDate } from '@/core/dates'
import { getSourceType, isNull } from '@/core/values'
import { givesMoneyBack, inDraw, isFullGroup, OrderStatus, Way, WriteOffType } from '../terms'

// How long a shop keeps what a buyer has to fetch there. Its counter, the buyer's pages and the local server all go by this: nobody reads
// that it is too late for goods that he would get, or comes for nothing.

type Time = Date | string | null
export interface FetchedOrder {
  linkNo: number
  type: number
  spellType: number
  /** 1: it is fetched in the shop, within `wxday` days if there are any. */
  wxtype: number
  wxday: number
  way: number
  /** How many pieces its draw has brought. */
  owcnt: number
  create_date: Time
  update_date: Time
  win_date: Time
}

/** Where a draw has to bring the goods their days begin with it. Of what is bought without one each change begins them anew. */
function beginOf({ linkNo, type, spellType, owcnt, create_date, update_date, win_date }: FetchedOrder): Time {
  const kind = type || getSourceType(spellType)
  if (givesMoneyBack(kind)) return create_date
  if (linkNo !== inDraw) return update_date
  if (isFullGroup(kind)) return create_date
  return owcnt > 0 ? win_date : null
}

/** Nothing as long as there is no end. */
export function fetchableUntil(order: FetchedOrder): Date | undefined {
  const begin = beginOf(order)
  const ends = order.wxtype === WriteOffType.atShop && order.way !== Way.brought && order.wxday > 0 && !isNull(begin)
  return ends ? getDateTimeAddDays(getDBColDate(begin), order.wxday) : undefined
}

const { expired, unpaid, done, cancelled, refunded } = OrderStatus
const settled = [unpaid, done, cancelled, refunded]

/** The state of an order as it is now: `expired` once it is too late for it. */
export function statusAt(now: Date, order: FetchedOrder & { ostatus: number }): number {
  const until = settled.includes(order.ostatus) ? undefined : fetchableUntil(order)
  return until && until < now ? expired : order.ostatus
}
