import { day, timeText } from '../time'
import { promoterTerms } from './promoters'

const shops = [
  { companyId: 101, companyName: '巷口老火锅（海岸城店）' },
  { companyId: 102, companyName: '半山茶铺' },
  { companyId: 112, companyName: '慢慢咖啡' },
]
const count = 18
/** Longer than any number, as what the server books is. */
const idOf = (before: number) => `17901234567880${String(before).padStart(5, '0')}`

/** What the first of the sample users has earned by recommending shops; the newest first. */
export function sampleRewards(now: Date) {
  const rewardAt = (at: number) => {
    const shop = shops[at % shops.length]
    const createdate = timeText(new Date(now.getTime() - (at + 0.3) * day))
    return {
      id: idOf(count - at),
      /** The order that it is for. What is taken back has that of its reward. */
      orderid: idOf(90_000 - at),
      userId: 1028846,
      /** The customer who has paid. */
      buyerId: [1031502, 1035128, 1036094, 1036152, 1036721][at % 5],
      businessType: 1,
      businessTypeStr: '已到账',
      money: promoterTerms.find(({ companyId }) => companyId === shop.companyId)!.money,
      ...shop,
      /** The shop whose promoter he is, wherever the customer has bought. */
      boundTo: shop.companyId,
      /** 1 for the platform's own staff, who are rewarded by several shops. */
      promoCode: 0,
      createdate,
      payNo: `T${createdate.replace(/\D/g, '')}${100 + at}`,
      paycode: '微信支付',
      remark: '',
    }
  }
  const taken = { businessType: 2, businessTypeStr: '已扣减', paycode: '顾客退款', remark: '顾客退款' }
  return Array.from({ length: count }, (_, at) => {
    const { id, createdate } = rewardAt(at)
    const isRefund = at % 7 === 3 && at + shops.length < count
    if (!isRefund) return rewardAt(at)
    // A customer has got his money back for what he had bought at the same shop some days before.
    const earlier = rewardAt(at + shops.length)
    return { ...earlier, ...taken, id, createdate, money: -earlier.money }
  })
}
