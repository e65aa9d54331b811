import { day } from '../dates'
import { accMul } from '../money'
import { orderSign } from '../signing'
import { kept } from '../storage'
import { type ShopCar, type ShopCarDelInfo, type ShopCarLines, type ShopCarOrder, type SMOrderInfo, store } from '../store'
import { getCurrentTableNo } from '../tables'
import { summed, version } from './lists'

// ---- From the cart to an order ----

export function exchangOrderListCurUser(orders: ShopCarOrder[], userId: number, shareuserId: number, mobile: string) {
  for (const order of orders) Object.assign(order, { userId, shareuserId, mobile })
  return orders
}

interface ShopCarSubmitList {
  addOrderList: SMOrderInfo[]
  /** What leaves the cart when that is paid. */
  delSCGidMIDList: ShopCarLines[]
}

const without = <T extends object, Name extends keyof T>(record: T, names: readonly Name[]) =>
  Object.fromEntries(Object.entries(record).filter(([name]) => !names.includes(name as Name))) as Omit<T, Name>

/** Makes orders of the selected lines. The cart stays as it is. */
export function getAddSCarOrderList(
  orders: ShopCarOrder[] | null | undefined,
  companyId: number,
  useTableNo: boolean,
): ShopCarSubmitList | undefined {
  if (!orders?.length) return undefined
  const table = useTableNo ? { table_num: getCurrentTableNo(companyId) } : {}
  const chosen = orders
    .map(order => ({ ...order, ...table, detail: order.detail.filter(({ isSel }) => isSel) }))
    .filter(({ detail }) => detail.length)
  return {
    addOrderList: chosen.map(submitted),
    delSCGidMIDList: chosen.map(({ gidMID, detail }) => ({
      gidMID,
      lines: Object.fromEntries(detail.map(({ specidMID, number }) => [specidMID, number])),
    })),
  }
}

function submitted(order: ShopCarOrder): SMOrderInfo {
  const { amount } = summed([order])
  return {
    ...without(order, ['gidMID', 'mark']),
    amount,
    sign: orderSign({ ...order, amount }),
    detail: order.detail.map(line =>
      without(line, ['gid', 'specidMID', 'productPhoto', 'productName', 'productSpec', 'receiveUser', 'isSel']),
    ),
  }
}

// ---- From the order to its payment ----

/**
 * What is ordered stays in the cart until it is paid, so that nothing is lost when the user changes his mind.
 * The copy on the server is without it from now on: after a restart it is an order, and no longer in the cart.
 */
export function cacheDelShopCarInfo(companyId: number, kind: number, payNo: string, rmOrderList: ShopCarLines[]) {
  const isOrderedAgain = ({ gidMID }: ShopCarLines) => rmOrderList.some(order => order.gidMID === gidMID)
  const before = waitingOrders().map(order => ({ ...order, rmOrderList: order.rmOrderList.filter(lines => !isOrderedAgain(lines)) }))
  kept.shopCarDelInfoBefore.write(before.filter(order => order.rmOrderList.length))
  version.changes++
  const { curUserId: userId } = store.sidebar
  const info = { companyId, selTAWType: kind, payNo, rmOrderList, ts: Date.now(), userId, ver: version.current }
  store.tooggleShopCarDelInfo(info)
  kept.shopCarDelInfo.write(info)
}

/** What a user has ordered and not yet paid, for a day. */
export function readShopCarDelInfo(): ShopCarDelInfo | null {
  const { curUserId: userId } = store.sidebar
  const pending = store.sidebar.shopCarDelInfo ?? kept.shopCarDelInfo.read()
  if (!pending || (pending.userId ?? userId) !== userId) return null
  if (Date.now() - pending.ts <= day) return pending
  forgetShopCarDelInfo()
  return null
}
/** The same with the orders before it: of what he has ordered already a user can order the rest, and pay both in any order. */
export function waitingOrders(): ShopCarDelInfo[] {
  const { curUserId } = store.sidebar
  const before = kept.shopCarDelInfoBefore.read() ?? []
  return [readShopCarDelInfo() ?? [], before.filter(({ userId, ts }) => userId === curUserId && Date.now() - ts <= day)].flat()
}
/** It is out of the carts. What is kept of it serves the next start, until the server has the carts without it as well. */
export const settleShopCarDelInfo = (pending: ShopCarDelInfo) => store.tooggleShopCarDelInfo({ ...pending, rmOrderList: [] })
export const isShopCarDelInfoSettled = () => store.sidebar.shopCarDelInfo?.rmOrderList.length === 0
export function forgetShopCarDelInfo() {
  store.tooggleShopCarDelInfo(null)
  kept.shopCarDelInfo.remove()
}
export const forgetOrderBefore = (payNo: string) =>
  kept.shopCarDelInfoBefore.write((kept.shopCarDelInfoBefore.read() ?? []).filter(order => order.payNo !== payNo))

/** What is left of the orders without these lines. Of a line that has grown since, the rest stays. */
export function ordersWithout(orders: ShopCarOrder[], removed: ShopCarLines[]): ShopCarOrder[] {
  return orders.map(order => {
    const gone = removed.find(({ gidMID }) => gidMID === order.gidMID)
    if (!gone) return order
    const detail = order.detail.map(line => {
      const number = line.number - (gone.lines ? (gone.lines[line.specidMID] ?? 0) : line.number)
      return number === line.number ? line : { ...line, number, amount: accMul(line.price, number) }
    })
    return { ...order, detail: detail.filter(({ number }) => number > 0) }
  })
}

/** The carts as they will be once that is paid. The given ones stay as they are. */
export const applyPendingCartRemoval = (carts: ShopCar[], { companyId, rmOrderList }: ShopCarDelInfo): ShopCar[] =>
  carts.map(cart =>
    cart.shopCarInfo.companyId === companyId
      ? { ...cart, shopCarInfo: { ...cart.shopCarInfo, ...summed(ordersWithout(cart.shopCarInfo.orderList, rmOrderList)) } }
      : cart,
  )
