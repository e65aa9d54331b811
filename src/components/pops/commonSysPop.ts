import { ask, toastFailure } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import type { SysPagePop } from '@/services/home/notices'
import { GWType, isSpecialPrice } from '@/services/terms'

/** A notice that greets the user on a page. */
export interface CommonPopItem {
  id: number
  /** The platform's number for the occasion. */
  type: number
  title: string
  imgUrl: string
  /** The page that the notice leads to, if any. */
  gotoUrl: string
  sort: number
}

// ---- The user's own news: notices of these kinds are shown only to users they apply to ----

/** Drawn group buys whose result the user has not seen. The kind says what he has won: 2 goods, 3 money, 4 both. */
async function drawNews(userId: number): Promise<number[]> {
  const unseen = { mbfg: '0,1', status: 2, checked: 0, userId, sField: 'orderId', sOrder: 'desc' }
  const { data = [] } = await ask(AppCommon.getGWOrderList, unseen, { size: 20, index: 1 })
  const orders = data.filter(({ spellType }) => spellType !== GWType.grades)
  const hasMoney = orders.some(({ allRedCouponMoney }) => allRedCouponMoney > 0)
  const hasGoods = orders.some(({ win, spellType }) => win === 1 && isSpecialPrice(spellType))
  if (hasGoods) return [hasMoney ? 4 : 2]
  return hasMoney ? [3] : []
}

/** The kind of notice for what a coupon was given for. */
const couponKinds: Record<number, number> = { 2: 18, 11: 19, 12: 19, 13: 19, 14: 19 }

async function couponNews(userId: number, asked: number[]): Promise<number[]> {
  const unseen = { userId, isUsed: 0, isvw: 0, mbty: '11,12,13,14,2' }
  const { data, failure } = await ask(AppCommon.getCouponList, unseen, { size: 100_000, index: 1 })
  if (failure) toastFailure(failure, '获取优惠券失败！')
  const news = (data?.articles ?? []).filter(({ mbty }) => asked.includes(couponKinds[mbty]))
  if (news.length) void ask(AppCommon.setViewedCouponList, { isvw: 1, id: news.map(({ id }) => id).join() })
  return news.map(({ mbty }) => couponKinds[mbty])
}

async function lotteryNews(userId: number): Promise<number[]> {
  const unread = { readStatus: 0, invalid: 0, userId }
  const { data, failure } = await ask(AppCommon.getPersonLotteryActiveList, unread, { size: 100_000, index: 1 })
  if (failure) toastFailure(failure, '获取抽奖订单失败！')
  const won = (data ?? []).filter(({ win }) => win === 1)
  if (won.length) void ask(AppCommon.savePersonLotteryActiveRecord, { readStatus: 1, id: won.map(({ id }) => id).join() })
  return won.map(() => 17)
}

const checks = [
  { own: [2, 3, 4], newsOf: drawNews },
  { own: [18, 19], newsOf: couponNews },
  { own: [17], newsOf: lotteryNews },
]

// ---- The notices of a page ----

/** The two steps of the guide come before everything else. */
const firstPlaces: Record<number, number> = { 15: 1, 16: 2 }

const itemOf = ({ id, type, title, photos, page, sort }: SysPagePop): CommonPopItem => ({
  id,
  type,
  title,
  imgUrl: photos,
  gotoUrl: [2, 3, 4].includes(type) ? '/myspelling?lgt=1' : page,
  sort: firstPlaces[type] ?? sort + 2,
})

/** The notices for a page, in their order. With `companyIds` only those of these companies. */
export async function noticesFor(userId: number, finishNewGWCnt: number, kinds: number[], companyIds: number[]): Promise<CommonPopItem[]> {
  const wanted = new Set(kinds.filter(kind => !checks.some(({ own }) => own.includes(kind))))
  for (const { own, newsOf } of userId > 0 ? checks : []) {
    const asked = own.filter(kind => kinds.includes(kind))
    const news = asked.length ? await newsOf(userId, asked) : []
    news.filter(kind => asked.includes(kind)).forEach(kind => wanted.add(kind))
  }
  if (!wanted.size) return []

  const { data: pops } = await ask(AppCommon.getSysPagePopList, userId, [...wanted])
  return (pops ?? [])
    .filter(({ companyId }) => !companyIds.length || companyIds.includes(companyId))
    .filter(({ type, num }) => type !== 11 || num === finishNewGWCnt)
    .map(itemOf)
    .sort((a, b) => a.sort - b.sort)
}
