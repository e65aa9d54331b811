import { clsCall, dataOf } from '@/core/answer'
import { ask } from '@/core/ask'
import { setMyShopPromotionList } from '@/core/pageCaches'
import { kept } from '@/core/storage'
import type { ShopPromotItem } from '@/core/store'

const queryBind = clsCall('getMyShopPromotionList', {
  cls: 'stone_GPromoCodeRec',
  action: 'queryBind',
  label: '获取用户店铺推广信息',
  answer: ({ data }: { data: ShopPromotItem[] | null }) => data ?? [],
})

/** Ties a user (`userId`) to the promoter whose `code` he has given. */
export const relateUserShopPublicize = clsCall('relateUserShopPublicize', {
  cls: 'stone_GPromoCodeRec',
  action: 'scanCode',
  label: '用户推广员关联',
  answer: dataOf<unknown>(),
})

/** The shops whose promoter's code a user has taken, as they were kept, else from the server. */
export async function getMyShopPromotionList(userId: number): Promise<ShopPromotItem[]> {
  const known = kept.shopPromotions(userId).read()
  if (known) return known
  const { data = [] } = await ask(queryBind, { userId })
  setMyShopPromotionList(userId, data)
  return data
}
