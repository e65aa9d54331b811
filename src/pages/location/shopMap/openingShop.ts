import type { LocationQuery } from 'vue-router'
import { applyShopDistance, type ShopRow } from '@/components/shops/shopRows'
import { parsed } from '@/core/storage'
import * as AppCommon from '@/services/AppCommon'
import { listOf } from '@/services/rows'
import { shopGoodsOf } from '@/services/shops/shopGoods'

/** The shop that the user came from, as its page hands it over: `lable` and `goods` are lists, written as JSON. */
export function openingShop(query: LocationQuery): ShopRow | undefined {
  const shop = AppCommon.companyOf({ ...query, lable: listIn(query.lable).join() })
  if (!shop.id) return undefined
  return applyShopDistance([{ ...shop, goods: listOf(listIn(query.goods)).map(shopGoodsOf) }])[0]
}
function listIn(value: LocationQuery[string]): unknown[] {
  const text = String(value ?? '')
  return [parsed<unknown>(text) ?? text].flat()
}
