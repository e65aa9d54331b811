import { findLast } from '@/core/lists'
import { accMul, sumOf } from '@/core/money'
import { orderSign } from '@/core/signing'
import { kept } from '@/core/storage'
import { type SMOrderInfo, store } from '@/core/store'
import { getDBColStr, type Id, idOf } from '@/core/values'
import { money } from '../rows'
import { isTeaSitesProduct } from './teaSiteOrders'

const isCharge = (productName: string) => isTeaSitesProduct(productName, 0) || isTeaSitesProduct(productName, 1)

/** The charges that an order of this shop still has to get, if there are any. */
function getTmpTeaSiteCacheObj(shopId: number) {
  const orders = store.sidebar.isOpenTmpTeaSite ? kept.teaSiteOrders.read() : null
  return shopId && orders?.list?.length && Number(orders.id) === Number(shopId) ? orders : null
}

// ---- Counts and amounts ----

interface Line {
  product_id: Id
  price: number
  number: number
  amount: number
}
interface Order<OrderLine extends Line = Line> {
  companyId: number
  amount: number
  detail: OrderLine[]
}
interface NamedLine extends Line {
  productName: string
}

const total = (parts: { amount: number }[]) => sumOf(parts, ({ amount }) => amount)
const counted = <OrderLine extends Line>(line: OrderLine, number: number): OrderLine => ({
  ...line,
  number,
  amount: money(accMul(line.price, number)),
})
const withLines = <Whole extends Order>(order: Whole, detail: Whole['detail']): Whole => ({ ...order, detail, amount: total(detail) })

/** What is charged by heads counts as many as eat. */
const perHead = <Whole extends Order>(order: Whole, ids: Id[], heads: number): Whole =>
  withLines(
    order,
    order.detail.map(line => (ids.includes(idOf(line.product_id)) ? counted(line, heads) : line)),
  )

export function reCalcuteTmpTeaSiteOrderAmount<Whole extends Order>(orders: Whole[], diners: number) {
  const ids = getTmpTeaSiteCacheObj(orders[0]?.companyId)?.perCntIdList ?? []
  const list = ids.length ? orders.map(order => perHead(order, ids, diners)) : orders
  return { list, amount: total(list) }
}

/** The charge of one kind counts anew, and with 0 it goes. `orderId` is the order that has it. */
export function reCalcuteTmpTeaSiteOrderCnt<Whole extends Order<NamedLine> & { orderId?: string }>(
  orders: Whole[],
  count: number,
  kind: number,
) {
  const isMeant = ({ productName }: NamedLine) => isTeaSitesProduct(productName, kind)
  const recounted = (line: NamedLine) => counted(line, isMeant(line) ? count : line.number)
  const list = orders.map(order =>
    withLines(
      order,
      order.detail.map(recounted).filter(({ number }) => number > 0),
    ),
  )
  return { list, amount: total(list), orderId: findLast(orders, ({ detail }) => detail.some(isMeant))?.orderId ?? '' }
}

/** Notes in the change of an order how many eat. The order itself, which is on the screen, follows. */
export function changeTmpTeaSitePersonCnt<Change extends { few?: number; amount?: number; anum?: number }>(
  change: Change,
  order: Order,
  diners: number,
): Change {
  change.few = diners
  const ids = getTmpTeaSiteCacheObj(order.companyId)?.perCntIdList ?? []
  for (const line of order.detail.filter(({ product_id }) => ids.includes(idOf(product_id)))) {
    Object.assign(line, counted(line, diners))
    Object.assign(change, { amount: line.amount, anum: diners })
  }
  return change
}

// ---- Which orders have the charges ----

/** The first order of a table brings the shop's charges along, as orders of their own. */
export function fillTmpTeaSiteOrder(orders: SMOrderInfo[]): SMOrderInfo[] {
  const [first] = orders
  const charged = getTmpTeaSiteCacheObj(first?.companyId)
  if (!charged?.pidlist.length) return orders
  const ordered = new Set(orders.flatMap(({ detail }) => detail.map(({ product_id }) => product_id)))
  const { way, userId, shareuserId, mobile, deliveryId, deliveryflag, sourceId, table_num, odtype, few = 0 } = first
  const missing = charged.list
    .filter(({ detail: [line] }) => !ordered.has(line?.product_id))
    .map(order => ({ ...order, way, userId, shareuserId, mobile, deliveryId, deliveryflag, sourceId, table_num, odtype, few }))
    .map(order => (few > 0 ? perHead(order, charged.perCntIdList, few) : order))
  return [...orders, ...missing.map(order => ({ ...order, sign: orderSign(order) }))]
}

/** When an order is bought again, the shop charges anew. */
export function reBuyTmpTeaSiteFilter<Whole extends { detail: { productName: string }[] }>(
  orders: Whole[],
  shop: { coverChargeSwitch?: number; tissueSwitch?: number } | null,
): Whole[] {
  const isCharging = store.sidebar.isOpenTmpTeaSite && (Number(shop?.coverChargeSwitch) === 1 || Number(shop?.tissueSwitch) > 0)
  return isCharging ? orders.filter(({ detail }) => !detail.some(({ productName }) => isCharge(productName))) : orders
}

// ---- Lines as they are shown ----

interface DetailRow {
  orderId?: string
  product_id?: Id
  attributeOne?: string
  lblname?: string
}
/** Makes one line of neighbours that are the same product in one order, with all of its specifications. */
export function organizeOrderDetail<Row extends DetailRow>(rows: Row[]): Row[] {
  const joined: Row[] = []
  for (const row of rows) {
    const text = [row.attributeOne, row.lblname].map(getDBColStr).filter(Boolean).join(':')
    const last = joined.at(-1)
    const isSame = (field: 'orderId' | 'product_id') => getDBColStr(last?.[field]) === getDBColStr(row[field])
    if (last && isSame('orderId') && isSame('product_id')) last.attributeOne = [last.attributeOne, text].filter(Boolean).join()
    else joined.push({ ...row, attributeOne: text })
  }
  return joined
}
