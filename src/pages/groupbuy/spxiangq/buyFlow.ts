import { ask } from '@/core/ask'
import { gotoPageByUrl2 } from '@/core/navigation'
import * as AppCommon from '@/services/AppCommon'
import { GWType, SoldAt, WriteOffType } from '@/services/terms'
import type { GWProductInfo } from './page'

const byType: Record<number, number> = { 12: 30, 13: 38, 14: 40, 15: 39, 18: 42 }

/** The placement of the banner that explains how this product is bought. */
function placementOf({ takeOut, type, write_off_type, earnestMark }: GWProductInfo): number {
  if (takeOut === SoldAt.takeaway) return 41
  if (type in byType) return byType[type]
  if (write_off_type === WriteOffType.atShop) return 28
  return type === GWType.bonus ? 15 : earnestMark === 1 ? 17 : 16
}

/** Opens the explanation, where there is one. */
export async function clickBannerItem(product: GWProductInfo) {
  const { data: banners } = await ask(AppCommon.getSysBannerList, placementOf(product))
  if (banners?.length) gotoPageByUrl2(banners[0].url, banners[0].urlStatus)
}
