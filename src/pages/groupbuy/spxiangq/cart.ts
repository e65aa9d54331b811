import { soldAloneFault } from '@/components/ordering/soldAlone'
import { ask, toastFailure } from '@/core/ask'
import { addShopCarInfo, getAsynRedisShopInfo, getShopCarListByCompanyId, saveRedisShopCarInfo } from '@/core/carts'
import { sumOf } from '@/core/money'
import { notice } from '@/core/question'
import { holdRefresh } from '@/core/refresh'
import { type ShopCarItem, type ShopCarOrder, store } from '@/core/store'
import { toast } from '@/core/toast'
import { idOf } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { lineToChange } from './cartLine'
import type { ProductPage } from './page'
import { leftOf, type ProductSpec } from './specs'

/** Only a user who is known to have bought before is refused: in doubt the server decides about the order. */
async function isKnownBuyer(userId: number): Promise<boolean> {
  const { data: purchases = 0 } = await ask(AppCommon.isNewUser, { userId })
  return purchases > 0
}

/** An empty cart is read from the server first: the user may have filled it elsewhere. Kind 0 is for the shop, 1 for take-away. */
async function hasCarts(kind: number): Promise<boolean> {
  const { shopCarList, shopCarTAWList } = store.sidebar
  if ((kind === 0 ? shopCarList : shopCarTAWList).length) return true
  const { failure } = await ask(getAsynRedisShopInfo, kind)
  // The session has just ended. The line is put into the cart all the same, and the user finds it there after the login.
  const canWait = store.sidebar.curUserId <= 0
  if (failure && !canWait) toastFailure(failure, '获取购物车信息失败！')
  return !failure || canWait
}

/** The same dish with other tastes lies in a line of its own: all of them together can't be more than are left. */
export function stockFault(
  specs: readonly Pick<ProductSpec, 'productDetailId' | 'ckstock' | 'stock'>[],
  wanted: Pick<ShopCarItem, 'detail_id' | 'number'>,
  lying: readonly Pick<ShopCarItem, 'detail_id' | 'number'>[],
): string | undefined {
  const spec = specs.find(({ productDetailId }) => productDetailId === idOf(wanted.detail_id))
  const taken = sumOf(lying, ({ detail_id, number }) => (idOf(detail_id) === spec?.productDetailId ? number : 0))
  if (!spec || !taken || taken + wanted.number <= leftOf(spec)) return undefined
  return `仅剩${leftOf(spec)}份，购物车里已有${taken}份`
}

/** Puts an order into the cart of its shop, in the place of the line that the user has come to change. Answers whether it lies there now. */
export async function addMyShopCarInfo(page: ProductPage, order: ShopCarOrder): Promise<boolean> {
  const { business, receiveUser } = page.proDataInfo!
  const kind = page.selTAWType
  if (business !== 0) {
    toast('店铺暂停营业，商品无法购买！')
    return false
  }
  if (receiveUser === 1 && (await isKnownBuyer(order.userId))) {
    await notice('仅限新用户购买，您已不是新用户了，建议购买其他商品！')
    return false
  }
  if (!(await hasCarts(kind))) return false
  const changed = lineToChange(page)
  const lying = getShopCarListByCompanyId(order.companyId, '', kind).shopCarInfo.orderList
  const others = lying.filter(other => other.gidMID !== order.gidMID && other !== changed?.order)
  const alone = soldAloneFault([order, ...others])
  if (alone) {
    await notice(alone)
    return false
  }
  const lines = lying.flatMap(({ detail }) => detail).filter(line => line !== changed?.line)
  const lacking = stockFault(page.productDetailList, order.detail[0], lines)
  if (lacking) {
    toast(lacking)
    return false
  }
  if (changed) changed.order.detail = changed.order.detail.filter(line => line !== changed.line)
  addShopCarInfo(null, order.companyId, order, kind)
  // The page goes on at once, but a client that starts afresh reads the carts from the server.
  holdRefresh(saveRedisShopCarInfo(order.userId, kind))
  return true
}
