import { OrderStatus, Way } from '@/services/terms'
import { pointOrderOf } from '../member/pointsMall'
import { type Operations, refuse, Whole } from '../operation'
import { timeText } from '../time'
import { named } from './orders'

/** The way of a parcel, the newest step first. */
function parcel(create_date: string) {
  const after = (hours: number) => timeText(new Date(new Date(create_date).getTime() + hours * 3600_000))
  const steps = ['包裹已揽收，发往深圳转运中心', '快件已到达深圳转运中心', '快件已到达南山科技园营业点，正在派送']
  const data = steps.map((context, at) => ({ time: after(2 + at * 9), context })).filter(({ time }) => time <= timeText(new Date()))
  return new Whole({ com: '顺路快递', nu: `SL${create_date.replace(/\D/g, '')}`, data: data.reverse() })
}

export const logisticsOperations: Operations = {
  'product_delivery/QueryExpress': {
    role: 'personal',
    answer(asked, state) {
      const sent = named(asked.params, asked, state).find(({ way, ostatus }) => way === Way.sent && ostatus === OrderStatus.shipped)
      return sent ? parcel(sent.create_date) : refuse('暂无物流信息')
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
