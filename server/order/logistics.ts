import { OrderStatus, restOfDeposit, Way } from '@/services/terms'
import { pointOrderOf } from '../member/pointsMall'
import { type Operations, refuse, Whole } from '../operation'
import type { State } from '../state'
import { day, timeText } from '../time'
import { named } from './orders'
import { owesRest, placesIn } from './pieces'

/** So long a shop takes to pack something: until then the buyer can send it elsewhere. */
const packingTime = 120_000
/** So long he has to say that it has come. After that it has, for all that is known. */
export const timeToConfirm = 7 * day

/** Parcels go out by themselves, as soon as it is known what is in them. */
export function sendParcels(state: State, now = new Date()) {
  const undrawn = new Set(state.periodOrders.filter(({ win_date }) => !win_date).map(({ orderId }) => orderId))
  const isOver = (time: number, ...since: string[]) => since.every(date => now.getTime() - Date.parse(date) >= time)
  for (const order of state.orders) {
    const { way, ostatus, orderId, printed, update_date, sent_date } = order
    if (way !== Way.sent) continue
    if (ostatus === OrderStatus.shipped && isOver(timeToConfirm, sent_date))
      Object.assign(order, { status: 2, ostatus: OrderStatus.done, update_date: timeText(now) })
    if (ostatus !== OrderStatus.paid || printed === restOfDeposit || undrawn.has(orderId) || owesRest(order, state)) continue
    if (isOver(packingTime, update_date, ...placesIn(order, state).map(({ win_date }) => win_date)))
      Object.assign(order, { ostatus: OrderStatus.shipped, update_date: timeText(now), sent_date: timeText(now) })
  }
}

const steps: [hours: number, context: string][] = [
  [0, '商家已发货，等待快递揽收'],
  [2, '包裹已揽收，发往深圳转运中心'],
  [11, '快件已到达深圳转运中心'],
  [20, '快件已到达南山科技园营业点，正在派送'],
  [24, '快件已送达，请确认收货'],
]
/** The way of a parcel, the newest step first. */
function parcel(sent: string) {
  const after = (hours: number) => timeText(new Date(Date.parse(sent) + hours * 3600_000))
  const data = steps.map(([hours, context]) => ({ time: after(hours), context })).filter(({ time }) => time <= timeText(new Date()))
  // The carrier's record comes as it is, with a code that means something to him alone.
  return new Whole({ rspCode: 200, com: '顺路快递', nu: `SL${sent.replace(/\D/g, '')}`, data: data.reverse() })
}

export const logisticsOperations: Operations = {
  'product_delivery/QueryExpress': {
    role: 'personal',
    answer(asked, state) {
      const sent = named(asked.params, asked, state).find(({ sent_date }) => sent_date)
      return sent ? parcel(sent.sent_date) : refuse('暂无物流信息')
    },
  },
  'product_delivery/QueryScoreExpress': {
    role: 'personal',
    answer(asked, state) {
      const { status, paytime } = pointOrderOf('payno', asked.params.payNo, asked, state)
      return status === 6 || status === 2 ? parcel(paytime) : refuse('暂无物流信息')
    },
  },
}
