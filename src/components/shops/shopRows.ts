import { getSysImgUrl } from '@/core/pictures'
import { pathsOf } from '@/services/rows'
import type { CompanyRecord } from '@/services/shops/shop'
import type { ShopGoods } from '@/services/shops/shopGoods'
import { distanceText, getLocationDistance } from '@/components/frame/screenHelpers'

/** Brings a row that is already known to the top of its list. */
export function moveToFrontByKey<T extends object>(list: T[], key: keyof T, value: unknown): T[] {
  const at = list.findIndex(row => String(row[key]) === String(value))
  if (at > 0) list.unshift(...list.splice(at, 1))
  return list
}

/** The first row of each id. Whether an id came as a text or as a number makes no difference. */
export function uniqueByNumberKey<T extends object>(list: readonly T[], key: keyof T): T[] {
  const rows = new Map<number, T>()
  for (const row of list) if (!rows.has(Number(row[key]))) rows.set(Number(row[key]), row)
  return [...rows.values()]
}

/** Shop rows as the shop queries answer them, with the goods that are shown below a shop. */
type FoundShop<Goods = ShopGoods> = CompanyRecord & { goods?: readonly Goods[] }
interface Place {
  lng?: number | ''
  lat?: number | ''
}

/** Without the user's place the server's distance is taken, if there is one. */
const distanceOf = ({ latitude, longitude, distance }: CompanyRecord, place?: Place) =>
  getLocationDistance(place?.lat, place?.lng, latitude, longitude) || (distance ? distanceText(distance * 1000) : '')

/** Shops as they are shown: with their distance in words, and with lists where the server joins texts. */
export const applyShopDistance = <Goods extends { photos?: unknown } = ShopGoods>(rows: readonly FoundShop<Goods>[], place?: Place) =>
  rows.map(row => ({
    ...row,
    distance: distanceOf(row, place),
    lable: pathsOf(row.lable),
    goods: (row.goods ?? []).map(goods => ({ ...goods, photos: pathsOf(goods.photos).map(getSysImgUrl) })),
  }))
export type ShopRow = ReturnType<typeof applyShopDistance<ShopGoods>>[number]
