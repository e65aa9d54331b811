import { ask } from '@/core/ask'
import { computeAndSaveShopCarInfo, getShopCarListByCompanyId, saveRedisShopCarInfo } from '@/core/carts'
import { accMul, sumOf } from '@/core/money'
import { type ShopCarItem, type ShopCarOrder, store } from '@/core/store'
import { getDBColInt, getNumListByStr, type Id, idOf } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { type ListBody, listOf, money } from '@/services/rows'
import { GWType } from '@/services/terms'

/** The line at today's prices, with no more pieces than others (`taken`) leave. Nothing when it can't be bought any more. */
export function renewedLine(line: ShopCarItem, specs: ListBody['data'], spellType: number, taken = 0): ShopCarItem | undefined {
  const rows = listOf(specs)
  const spec = rows.find(({ id }) => idOf(id) === idOf(line.detail_id))
  const wanted = getNumListByStr(line.lbl_ids, ',')
  const labels = rows.flatMap(row => listOf(row.labels)).filter(({ id }) => wanted.includes(getDBColInt(id)))
  if ((line.detail_id && !spec) || labels.length < wanted.length) return undefined
  const number = getDBColInt(spec?.ckstock) === 1 ? Math.min(line.number, getDBColInt(spec?.stock) - taken) : line.number
  if (number <= 0) return undefined
  // These lines have prices of their own: those for new users, and deposits.
  if (spellType === GWType.forNewUsers || line.price < line.detail_price) return { ...line, number, amount: accMul(line.price, number) }
  const detail_price = money(spec?.spellprice) || line.detail_price
  const price = sumOf([detail_price, ...labels.map(({ lblprice }) => Math.max(0, money(lblprice)))])
  return { ...line, detail_price, price, number, amount: accMul(price, number) }
}

/**
 * Lines that were chosen a while ago can have another price by now, or be sold out, and the server refuses such an order. Corrects the
 * lines, and answers whether anything has changed.
 */
export async function renewLines(orders: ShopCarOrder[]): Promise<boolean> {
  const before = JSON.stringify(orders)
  const readGoods = async (order: ShopCarOrder) => {
    const [{ gid, product_id: pid }] = order.detail
    const [{ data: [offer] = [] }, { data: specs }] = await Promise.all([
      ask(AppCommon.getGWProductList, false, { gid, gstatus: '0,1' }, { size: 1, index: 1 }),
      ask(AppCommon.getGWProductDetail, { status: 0, invalid: 0, pid }),
    ])
    return { order, isOffSale: offer?.gstatus === 1, specs }
  }
  const goods = await Promise.all(orders.map(readGoods))

  // The same dish with other tastes stands in a line of its own, and all its lines share its stock.
  const taken = new Map<Id, number>()
  function renew(line: ShopCarItem, { order, isOffSale, specs }: (typeof goods)[number]): ShopCarItem[] {
    const id = idOf(line.detail_id)
    const before = taken.get(id) ?? 0
    const renewed = isOffSale ? undefined : specs ? renewedLine(line, specs, order.spellType, before) : line
    taken.set(id, before + (renewed?.number ?? 0))
    return renewed ? [renewed] : []
  }
  // What the user is about to order comes first.
  for (const isSelected of [true, false])
    for (const dish of goods)
      dish.order.detail = dish.order.detail.flatMap(line => (Boolean(line.isSel) === isSelected ? renew(line, dish) : line))

  for (const order of orders.filter(({ detail }) => !detail.length)) orders.splice(orders.indexOf(order), 1)
  return JSON.stringify(orders) !== before
}

/** The same for the cart of a shop, so that the user isn't offered there what the server has just refused. */
export async function renewCart(companyId: number, kind: number): Promise<boolean> {
  const cart = getShopCarListByCompanyId(companyId, '', kind)
  if (!(await renewLines(cart.shopCarInfo.orderList))) return false
  computeAndSaveShopCarInfo(null, cart, kind)
  void saveRedisShopCarInfo(store.sidebar.curUserId, kind)
  return true
}
