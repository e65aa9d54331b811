import { ask } from '@/core/ask'
import { computeAndSaveShopCarInfo, getShopCarListByCompanyId, saveRedisShopCarInfo } from '@/core/carts'
import { accAdd, accMul } from '@/core/money'
import { type ShopCarItem, type ShopCarOrder, store } from '@/core/store'
import { getDBColInt, getNumListByStr } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { type ListBody, listOf, money } from '@/services/rows'
import { GWType } from '@/services/terms'

/** What this line costs by the specifications that there are now, and no more than are left. Nothing for one that can't be had any more. */
export function renewedLine(line: ShopCarItem, specs: ListBody['data'], spellType: number): ShopCarItem | undefined {
  const rows = listOf(specs)
  const spec = rows.find(({ id }) => getDBColInt(id) === Number(line.detail_id))
  const wanted = getNumListByStr(line.lbl_ids, ',')
  const labels = rows.flatMap(row => listOf(row.labels)).filter(({ id }) => wanted.includes(getDBColInt(id)))
  if ((line.detail_id && !spec) || labels.length < wanted.length) return undefined
  const number = getDBColInt(spec?.ckstock) === 1 ? Math.min(line.number, getDBColInt(spec?.stock)) : line.number
  if (number <= 0) return undefined
  // New users have a price of their own, and of some products only a deposit is taken.
  if (spellType === GWType.forNewUsers || line.price < line.detail_price) return line
  const detail_price = money(spec?.spellprice) || line.detail_price
  const price = labels.reduce((sum, { lblprice }) => accAdd(sum, Math.max(0, money(lblprice))), detail_price)
  return { ...line, detail_price, price, number, amount: accMul(price, number) }
}

/**
 * What was chosen a while ago can have another price by now, or be gone: the server refuses such an order. Corrects its lines, and answers
 * whether anything is different.
 */
export async function renewLines(orders: ShopCarOrder[]): Promise<boolean> {
  const before = JSON.stringify(orders)
  const renew = async (order: ShopCarOrder) => {
    const [{ gid, product_id: pid }] = order.detail
    const [{ data: [offer] = [] }, { data: specs }] = await Promise.all([
      ask(AppCommon.getGWProductList, false, { gid, gstatus: '0,1' }, { size: 1, index: 1 }),
      ask(AppCommon.getGWProductDetail, { status: 0, invalid: 0, pid }),
    ])
    if (offer?.gstatus === 1) order.detail = []
    else if (specs) order.detail = order.detail.flatMap(line => renewedLine(line, specs, order.spellType) ?? [])
  }
  await Promise.all(orders.map(renew))
  for (const order of orders.filter(({ detail }) => !detail.length)) orders.splice(orders.indexOf(order), 1)
  return JSON.stringify(orders) !== before
}

/** The same for all that lies in the cart of a shop: whatever the order was made from, what it can't have is not offered again. */
export async function renewCart(companyId: number, kind: number): Promise<boolean> {
  const cart = getShopCarListByCompanyId(companyId, '', kind)
  if (!(await renewLines(cart.shopCarInfo.orderList))) return false
  computeAndSaveShopCarInfo(null, cart, kind)
  void saveRedisShopCarInfo(store.sidebar.curUserId, kind)
  return true
}
