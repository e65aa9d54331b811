import type { ProductCard } from '@/platform/chat'
import { chatSender } from '@/components/phone/customerChat'
import { Arrival } from '@/components/products/productLinks'
import { store } from '@/core/store'
import type { ShareJson } from '@/services/system/WXAPI'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import { WriteOffType } from '@/services/terms'

/** The link for a friend. It leads to this very period for a commander's case, else to the period that will be open then. */
function shareParams({ gid, mbfg, sid, mbId, cnt }: GWProductRow, userId: number): string {
  return [
    `?mutag=10&gid=${gid}`,
    userId > 0 && `&suid=${userId}`,
    mbfg > 0 && `&lp=${Arrival.toCase}&sid=${sid}`,
    mbId > 0 && `&mbid=${mbId}`,
    cnt > 0 && '&hgw=1',
  ]
    .filter(Boolean)
    .join('')
}

export const shareOf = (product: GWProductRow, userId: number): ShareJson => ({
  title: store.sidebar.sysAppName,
  desc: `优惠价:￥${product.spellGroupPrice}`,
  linkurl: `${store.sidebar.Url}#/${shareParams(product, userId)}`,
  img: product.photos[0],
})

/** The notice that comes before a product, or a commander's case of it, is passed on. */
export function noticeTypeOf({ type, write_off_type }: GWProductRow, isCase: boolean): number {
  if (write_off_type === WriteOffType.atShop) return 23
  if (isCase) return 20
  return { 5: 14, 6: 13, 7: 13 }[type] ?? 12
}

/** What the customer service sees of the product, and of the user who asks about it. */
export function chatCardOf(product: GWProductRow, userId: number): ProductCard {
  const { productName, spellGroupPrice, totalNum, periods, recommend, gid, listAlertStr } = product
  const { img, linkurl } = shareOf(product, userId)
  return {
    title: `${chatSender()}${productName} ${spellGroupPrice}元`,
    img,
    price: String(spellGroupPrice),
    target: linkurl,
    other_title_one: `${totalNum}人参与,${recommend === 5 ? '' : `第${periods}期，`}团号:${gid}`,
    other_title_two: `优惠价:${spellGroupPrice}`,
    other_title_three: listAlertStr,
  }
}
