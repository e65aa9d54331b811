import { answerOf } from '@/core/answer'
import { getDBColDecimal, getDBColInt, getSourceType } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import type { SysPagePop } from '@/services/notices'
import { toastFailure } from './ask'

/** A notice that greets the user on a page. */
export interface CommonPopItem {
  id: number
  /** Its kind: what the platform has set it up for. */
  type: number
  title: string
  imgUrl: string
  /** Where it leads, if anywhere. */
  gotoUrl: string
  sort: number
}

// ---- News of the user's own: notices of these kinds are only for whom they are true ----

/** Drawn group buys whose result he has not seen: 2 he got goods, 3 money, 4 both. */
async function drawNews(userId: number): Promise<number[]> {
  const unseen = `&mbfg=0,1&status=2&checked=0&userId=${userId}&sField=orderId&sOrder=desc`
  const [body] = await answerOf(AppCommon.getGWOrderList, unseen, 0, 20, 1)
  const orders = (body?.data ?? []).filter(({ spellType }) => getDBColInt(spellType) !== 18)
  const hasMoney = orders.some(({ redmoney, redmoneysm }) => getDBColDecimal(redmoney, 2) + getDBColDecimal(redmoneysm, 2) > 0)
  const hasGoods = orders.some(({ win, spellType }) => getDBColInt(win) === 1 && [8, 9].includes(getSourceType(getDBColInt(spellType))))
  if (hasGoods) return [hasMoney ? 4 : 2]
  return hasMoney ? [3] : []
}

/** The kind of notice for what a coupon was given for. */
const couponKinds: Record<number, number> = { 2: 18, 11: 19, 12: 19, 13: 19, 14: 19 }

async function couponNews(userId: number, asked: number[]): Promise<number[]> {
  const unseen = `&userId=${userId}&isUsed=0&isvw=0&mbty=11,12,13,14,2`
  const [body, status, message] = await answerOf(AppCommon.getCouponList, unseen, -1, 100000, 1)
  if (status !== 1) toastFailure(status, message, '获取优惠券失败！')
  const news = (body?.articles ?? []).filter(({ mbty }) => asked.includes(couponKinds[mbty]))
  if (news.length) AppCommon.setViewedCouponList(null, `&isvw=1&id=${news.map(({ id }) => id)}`, -1)
  return news.map(({ mbty }) => couponKinds[mbty])
}

async function lotteryNews(userId: number): Promise<number[]> {
  const unread = `&readStatus=0&invalid=0&userId=${userId}`
  const [data, status, message] = await answerOf(AppCommon.getPersonLotteryActiveList, unread, 0, 100000, 1)
  if (status !== 1) toastFailure(status, message, '获取抽奖订单失败！')
  const won = (data?.dataList ?? []).filter(({ win }) => getDBColInt(win) === 1)
  if (won.length) AppCommon.savePersonLotteryActiveRecord(null, `&readStatus=1&id=${won.map(({ id }) => id)}`, 0)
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

/** What greets the user, in its order. Companies, if any are given, keep the notices of others away. */
export async function noticesFor(userId: number, finishNewGWCnt: number, kinds: number[], companyIds: number[]): Promise<CommonPopItem[]> {
  const wanted = new Set(kinds.filter(kind => !checks.some(({ own }) => own.includes(kind))))
  for (const { own, newsOf } of userId > 0 ? checks : []) {
    const asked = own.filter(kind => kinds.includes(kind))
    const news = asked.length ? await newsOf(userId, asked) : []
    news.filter(kind => asked.includes(kind)).forEach(kind => wanted.add(kind))
  }
  if (!wanted.size) return []

  const [pops] = await answerOf(AppCommon.getSysPagePopList, userId, [...wanted], false, 0)
  return (pops ?? [])
    .filter(({ companyId }) => !companyIds.length || companyIds.includes(companyId))
    .filter(({ type, num }) => type !== 11 || num === finishNewGWCnt)
    .map(itemOf)
    .sort((a, b) => a.sort - b.sort)
}
