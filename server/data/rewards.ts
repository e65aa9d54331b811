import { day, timeText } from '../time'

/** What the first of the sample users has earned by recommending shops; the newest first. */
export function sampleRewards(now: Date) {
  const shops = [
    { companyId: 101, companyName: '巷口老火锅（海岸城店）' },
    { companyId: 102, companyName: '半山茶铺' },
    { companyId: 112, companyName: '慢慢咖啡' },
  ]
  return Array.from({ length: 18 }, (_, at) => {
    const isRefund = at % 7 === 3
    const createdate = timeText(new Date(now.getTime() - (at + 0.3) * day))
    return {
      id: 400 - at,
      userId: 1028846,
      /** The customer who has paid. */
      buyerId: [1031502, 1035128, 1036094, 1036152, 1036721][at % 5],
      businessType: isRefund ? 2 : 1,
      businessTypeStr: isRefund ? '已扣减' : '已到账',
      money: isRefund ? -1.2 : 1.2 + (at % 5) * 0.6,
      ...shops[at % shops.length],
      /** 1 for the platform's own staff, who are rewarded by several shops. */
      promoCode: 0,
      createdate,
      payNo: `T${createdate.replace(/\D/g, '')}${100 + at}`,
      paycode: isRefund ? '顾客退款' : '微信支付',
      remark: isRefund ? '顾客退款' : '',
    }
  })
}
