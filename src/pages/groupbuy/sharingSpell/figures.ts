import { getDateTimeStr3 } from '@/core/dates'
import { store } from '@/core/store'
import type { GWOrderRow } from '@/services/groupbuy/gwOrderRow'

/** Kinds of pictures, as the server numbers them, with the figures that each shows. */
export const kinds = [
  { value: 1, text: '抽中红包', figures: ['hbmoney'] },
  { value: 2, text: '抽中大奖', figures: ['productcount'] },
  { value: 3, text: '抽中红包+商品', figures: ['productcount', 'hbmoney'] },
] as const

/** Leads whoever scans the picture to the product, in the name of the winner. */
const codeOf = ({ product_id, totalNum, type, companyId, mbId }: GWOrderRow, userId: number) =>
  `${store.sidebar.Url}#/?mutag=10|pid=${product_id}|num=${totalNum}|tp=${type}|cmid=${companyId}|suid=${userId}|mbid=${mbId}`

/** What the picture of a user's win in an order says. Others can have places in the same order. */
export function pictureOf(places: readonly GWOrderRow[], userId: number, kind: number) {
  const own = places.filter(place => place.userId === userId)
  const figures = {
    hbmoney: own.find(({ cmoney, isInCoins }) => cmoney > 0 && !isInCoins)?.cmoney ?? 0,
    productcount: own.filter(({ win }) => win === 1).length,
  }
  const shown = kinds.find(({ value }) => value === kind)?.figures ?? []
  return {
    stype: kind,
    url: own.length ? codeOf(own[0], userId) : '',
    ...Object.fromEntries(shown.map(name => [name, figures[name]])),
    userId,
    userName: own.find(({ contact }) => contact)?.contact ?? '',
    producttitle: own.find(({ productName }) => productName)?.productName ?? '',
    productimg: own[0]?.photo ?? '',
    producttime: getDateTimeStr3(own.find(({ create_date }) => create_date)?.create_date, '.', 102),
    ermtitle: store.sidebar.sysAppName,
    ermcontent: '让购物更有趣',
  }
}
