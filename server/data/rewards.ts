const day = 86400_000

/** What the first of the sample users has earned by recommending shops; the newest first. */
export function sampleRewards(now: Date) {
  const shops = ['巷口老火锅（海岸城店）', '半山茶铺', '慢慢咖啡']
  return Array.from({ length: 18 }, (_, at) => {
    const isRefund = at % 7 === 3
    const createdate = new Date(now.getTime() - (at + 0.3) * day).toLocaleString('sv-SE')
    return {
      id: 400 - at,
      userId: 1028846,
      businessType: isRefund ? 2 : 1,
      businessTypeStr: isRefund ? '已扣减' : '已到账',
      money: isRefund ? -1.2 : 1.2 + (at % 5) * 0.6,
      companyName: shops[at % shops.length],
      createdate,
      payNo: `T${createdate.replace(/\D/g, '')}${100 + at}`,
      remark: isRefund ? '顾客退款' : '',
    }
  })
}
