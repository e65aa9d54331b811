/*
 * Asks for the shop of a product and puts its terms on the page; a local shop also changes the
 * product, whose goods are then fetched there, so proDataInfo has to be set before.
 */
import { toastFailure } from '@/core/ask'
import { checkYSValidShop } from '@/core/ordering'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import { ShopType, WriteOffType } from '@/services/terms'
import { shopOf } from './branchShop'
import type { GWProductInfo, ProductPage } from './page'

export async function getGWShopDataList(page: ProductPage, { companyId }: GWProductInfo) {
  page.hasShopFailed = false
  // The terms of another shop must not count for this order.
  if (page.brchShopDataInfo?.id !== companyId) page.brchShopDataInfo = null
  const wanted = { business: '0,1,2,3', Id: companyId }
  const { data: rows, failure } = await page.visit.ask(AppCommon.getCompanyList, wanted, { size: 2, index: 1 })
  // An empty list counts as failed too. A refusal is also told in a toast, other failures only by
  // this flag.
  page.hasShopFailed = !rows?.length
  if (failure?.refused) toastFailure(failure, '获取店铺失败！')
  if (!rows?.length) return

  const shop = shopOf(rows[0])
  page.brchShopDataInfo = shop
  page.isSetPersonCnt = shop.peopleSwitch
  if (shop.shopType === ShopType.local) page.proDataInfo!.write_off_type = WriteOffType.atShop
  if (!checkYSValidShop(shop.ysMerchantApplyStatus)) toast('店铺待开业，准备中......')
}
