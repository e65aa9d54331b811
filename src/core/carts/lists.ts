import { accMul, sumOf } from '../money'
import { type ShopCar, type ShopCarInfo, type ShopCarItem, type ShopCarOrder, store } from '../store'
import { getDBColDecimal, getNumListByStr, type Id } from '../values'

/** A page that holds a cart, or the list of carts, is given the changed one. */
export interface CartPage {
  curShopCarData?: ShopCar | null
  shopCarList?: ShopCar[] | null
}

/** The version of the carts: the changes of this run on top of what was read from the server. */
export const version = {
  changes: 0,
  read: 0,
  get current() {
    return this.changes + this.read
  },
}

/** Kind 0 is what is taken in the shop, 1 what is brought to the door. */
export const cartsOf = (kind: number) => (kind === 0 ? store.sidebar.shopCarList : store.sidebar.shopCarTAWList)

/** The sums over these orders. One without lines is none any more. */
export function summed(orders: ShopCarOrder[]): Omit<ShopCarInfo, 'companyId' | 'companyName'> {
  const sum = (amounts: { amount: number }[]) => sumOf(amounts, ({ amount }) => amount)
  const count = (lines: { number: number }[]) => sumOf(lines, ({ number }) => number)
  const rounded = (amount: number) => getDBColDecimal(amount, store.sidebar.limitQPDecCnt)

  const orderList = orders.filter(({ detail }) => detail.length)
  for (const order of orderList) order.amount = sum(order.detail)
  const lines = orderList.flatMap(({ detail }) => detail)
  const selected = lines.filter(({ isSel }) => isSel)
  return { orderList, cnt: count(lines), amount: rounded(sum(lines)), selCnt: count(selected), selAmount: rounded(sum(selected)) }
}

/** Tells the lines of a cart apart: the specification with its labels, in whatever order they were chosen. */
export function specidMIDOf({ detail_id, lbl_ids }: { detail_id: Id; lbl_ids: string }): string {
  const labels = [...new Set(getNumListByStr(lbl_ids, ','))].sort((a, b) => a - b)
  return [detail_id, ...(labels.length ? [labels.join()] : [])].join('-')
}

/** Tells the orders of a cart apart. A line keeps the key that it got when it was chosen, whatever becomes of its draw. */
export const gidMIDOf = ({ linkNo, spellType, detail: [line] }: Pick<ShopCarOrder, 'linkNo' | 'spellType' | 'detail'>) =>
  [line.product_id, line.gid, linkNo, spellType, line.specidMID].join('-')

/** Gives a cart other orders. It stays the same object: a page that shows it sees its lines come and go. */
export const fill = ({ shopCarInfo }: ShopCar, orders: ShopCarOrder[]) => void Object.assign(shopCarInfo, summed(orders))

/** The cart of a shop, a new one if need be. */
export function getShopCarListByCompanyId(companyId: number, companyName: string, kind: number): ShopCar {
  const carts = cartsOf(kind)
  const known = carts.find(({ shopCarInfo }) => shopCarInfo.companyId === companyId)
  if (known && companyName.trim()) known.shopCarInfo.companyName = companyName
  if (!known) carts.push({ index: carts.length, shopCarInfo: { companyId, companyName, ...summed([]) } })
  return known ?? carts[carts.length - 1]
}

/** After every change of a cart. Whoever changes more than the selection also saves the carts on the server. */
export function computeAndSaveShopCarInfo(page: CartPage | null, cart: ShopCar, kind: number) {
  const carts = cartsOf(kind)
  version.changes++
  Object.assign(cart.shopCarInfo, summed(cart.shopCarInfo.orderList))
  // The list may have been read anew since the page took the cart from it: the cart's place is that of its shop now.
  const index = carts.indexOf(getShopCarListByCompanyId(cart.shopCarInfo.companyId, '', kind))
  carts[index] = Object.assign(cart, { index })
  if (page?.curShopCarData) page.curShopCarData = cart
  if (page?.shopCarList) page.shopCarList = carts
}

/** So many of a line, at the price and in the period of `news`. */
export const setLine = (line: ShopCarItem, news: ShopCarItem, number: number) =>
  Object.assign(line, news, { number, amount: accMul(news.price, number), isSel: line.isSel })

/** What is in the cart already becomes more, on the terms of today: since it was chosen its price can have changed, and its period can be over. */
export function addShopCarInfo(page: CartPage | null, companyId: number, order: ShopCarOrder, kind: number) {
  const cart = getShopCarListByCompanyId(companyId, '', kind)
  const known = cart.shopCarInfo.orderList.find(({ gidMID }) => gidMID === order.gidMID)
  if (!known) cart.shopCarInfo.orderList.push(order)
  else {
    const { detail } = known
    Object.assign(known, order, { detail })
    for (const line of order.detail) {
      const same = detail.find(({ specidMID }) => specidMID === line.specidMID)
      if (same) setLine(same, line, same.number + line.number)
      else detail.push(line)
    }
  }
  computeAndSaveShopCarInfo(page, cart, kind)
}
export const addMultiShopCarInfo = (page: CartPage | null, companyId: number, orders: ShopCarOrder[], kind: number) =>
  orders.forEach(order => addShopCarInfo(page, companyId, order, kind))
