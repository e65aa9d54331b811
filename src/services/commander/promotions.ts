import { clsCall, dataOf } from '@/core/answer'
import { ask } from '@/core/ask'
import { byItself } from '@/core/requestClient'
import { kept } from '@/core/storage'
import type { ShopPromotItem } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, type ListBody, type RawRow, rowsOf } from '../rows'

const promotionOf = (row: RawRow): ShopPromotItem => ({
  ...fields(row, ['companyId', 'state', 'promo_code', 'position'], getDBColInt),
  ...fields(row, ['companyName', 'remark', 'code', 'url'], getDBColStr),
})
/** The shops that a user (`userId`) promotes, or has applied to. Where there are none the server may refuse. */
export const getUserShopPublicizeInfo = clsCall('getUserShopPublicizeInfo', {
  cls: 'stone_GPromoCodeRec',
  action: 'queryBind',
  label: '获取用户店铺推广信息',
  success: () => true,
  answer: (body: ListBody) => rowsOf(body).map(promotionOf),
})

/** Ties a user (`userId`) to the promoter whose `code` he has given. */
export const relateUserShopPublicize = clsCall('relateUserShopPublicize', {
  cls: 'stone_GPromoCodeRec',
  action: 'scanCode',
  label: '用户推广员关联',
  role: byItself,
  answer: dataOf<unknown>(),
})

/** The shops that a user promotes, as they were kept, else from the server. */
export async function getMyShopPromotionList(userId: number): Promise<ShopPromotItem[]> {
  const known = kept.shopPromotions(userId).read()
  if (known) return known
  const shops = await getMyShopPromotionListfromDB(userId)
  if (shops) setMyShopPromotionList(userId, shops)
  return shops ?? []
}
/** None are not kept: the server says so also where it can't tell. */
export const setMyShopPromotionList = (userId: number, shops?: ShopPromotItem[] | null) =>
  shops?.length ? kept.shopPromotions(userId).write(shops) : kept.shopPromotions(userId).remove()
/** As the server knows them; nothing when it does not answer. */
export const getMyShopPromotionListfromDB = async (userId: number) => (await ask(getUserShopPublicizeInfo, { userId })).data
