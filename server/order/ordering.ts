import { createHash } from 'node:crypto'
import { sumOf } from '@/core/money'
import type { SMOrderDetail, SMOrderInfo } from '@/core/store'
import { GWType, inDraw, tableBill } from '@/services/terms'
import { isForSale, offers, type PeriodRow } from '../groupbuy/offers'
import type { UserRow } from '../data/users'
import { cents } from '../wallet/ledger'
import { type Operations, refuse, Whole } from '../operation'
import { keep, lineOf, moveStock, removeOrder } from './orders'
import { periodOf, placesOf, reserve, spellTypeOf } from '../groupbuy/periods'
import type { State } from '../state'
import { isPaid, type OrderRow } from '../rows/orders'

// ---- What keeps an order from being taken ----

/** What the user has to bind first, as the client knows it by its number. */
function missingOf(buyer: UserRow, orders: SMOrderInfo[]) {
  if (!buyer.mobile) return { rspCode: -3, rspMsg: '请先绑定手机号' }
  // That somebody is new is known by his WeChat.
  if (orders.some(({ spellType }) => spellType === GWType.forNewUsers) && !buyer.userloginList.length)
    return { rspCode: -2, rspMsg: '请先绑定微信' }
}

function checkOrder({ linkNo, amount, companyId, userId, mobile, sign, detail }: SMOrderInfo, buyer: UserRow) {
  const digest = createHash('md5').update([linkNo, amount, companyId, userId, mobile].join('')).digest('hex')
  if (sign !== digest) refuse('订单校验失败，请重新下单')
  if (userId !== buyer.id || mobile !== buyer.mobile) refuse('登录信息已变化，请重新登录后下单')
  const total = sumOf(detail, ({ amount }) => amount)
  if (!detail.length || amount !== total) refuse('订单金额有误，请重新下单')
}

const numbers = (text: string) => text.split(',').filter(Boolean).map(Number)

/** What one costs now, with its labels. */
function priceOf(line: SMOrderDetail, product: PeriodRow, { products }: State): number {
  const own = products.find(({ id }) => id === product.id)!.detailList.filter(({ status, invalid }) => !status && !invalid)
  const specs = own.filter(isForSale)
  const spec = specs.find(({ id }) => id === line.detail_id)
  if (!spec && specs.length) refuse('商品规格已变动，请重新选择')
  if (spec?.ckStock === 1 && spec.stock < line.number) refuse('库存不足！')
  const wanted = numbers(line.lbl_ids)
  const labels = own.flatMap(({ labelVoList }) => labelVoList).filter(({ id, invalid }) => !invalid && wanted.includes(id))
  if (labels.length < wanted.length) refuse('商品规格已变动，请重新选择')
  const base = (product.type !== GWType.forNewUsers && spec?.priceVo?.aprice) || product.spellprice
  if (product.earnestMark === 1) return product.earnestMoney
  return sumOf([base, ...labels.map(({ lblPrice }) => Math.max(0, lblPrice))])
}

function checkLimits(product: PeriodRow, number: number, { id: userId }: UserRow, payNo: string, state: State) {
  const { type, sid, receiveUser, pay_max_num, max_num, totalNum, cnt } = product
  const most = receiveUser === 1 || type === GWType.forNewUsers || type === GWType.coins ? 1 : pay_max_num || Infinity
  if (!Number.isInteger(number) || number < 1) refuse('请输入购买数量！')
  if (number > most) refuse(`对不起，最多只能选${most}份！`)
  const hasBought = state.orders.some(order => order.userId === userId && order.payNo !== payNo)
  if (receiveUser === 1 && hasBought) refuse('仅限新用户购买')
  if (receiveUser === 2 && !hasBought) refuse('仅限老用户购买')
  if (totalNum === 0) return
  const had = placesOf(sid, state).filter(place => place.userId === userId).length
  if (type === GWType.specialAtShop && had) refuse('本期特价您已买过，请参加下一期')
  if (max_num > 0 && had + number > max_num) refuse(`每人每期限购${max_num}份`)
  if (cnt + number > totalNum) refuse(cnt < totalNum ? `本期只剩${totalNum - cnt}份` : '本期已满，请参加下一期')
}

// ---- What is taken ----

function productOf({ product_id, lblNa, periods }: SMOrderDetail, { linkNo, companyId, spellType }: SMOrderInfo, state: State) {
  const product = offers(state).find(({ id, gid }) => id === product_id && String(gid) === lblNa)
  if (!product || product.companyId !== companyId || product.gstatus !== 0) return refuse('商品已下架')
  if (linkNo !== inDraw) return product
  const period = periodOf(periods, state)
  if (period.gid !== product.gid || spellTypeOf(period) !== spellType) refuse('商品信息已变动，请刷新后重新下单')
  return period
}

function take(order: SMOrderInfo, payNo: string, buyer: UserRow, state: State, now: Date): OrderRow {
  checkOrder(order, buyer)
  const wanted = order.detail.map(line => ({ line, product: productOf(line, order, state) }))
  for (const { line, product } of wanted) {
    checkLimits(product, line.number, buyer, payNo, state)
    const price = priceOf(line, product, state)
    if (line.price !== price || line.amount !== (cents(price) * line.number) / 100) refuse('商品价格已变动，请刷新后重新下单')
  }

  const { linkNo, spellType, companyId, odtype = 1, few = 0, table_num, wxtype, wxday, synid, sourceId, mark = 0 } = order
  const isGroupBuy = linkNo === inDraw
  const lines = wanted.map(({ line: { detail_id, attributeOne, lbl_ids, lblname, periods, number, price }, product }) => ({
    ...lineOf(product, number, price),
    detail_id: String(detail_id || ''),
    attributeOne,
    lbl_ids,
    lblname,
    periods: Number(periods) || 0,
  }))
  const { deliveryId, deliveryflag, bgfee = 0, exfee = 0, fgfee = 0, way } = order
  const delivery = { deliveryId, deliveryflag, bgfee, exfee, fgfee, way: Number(way) }
  const terms = { linkNo, spellType, companyId, odtype, few, table_num, wxtype, wxday, synid, sourceId, mark, ...delivery }
  const periodsid = isGroupBuy ? wanted[0].product.sid : 0
  const kept = keep({ ...terms, periodsid, userId: buyer.id, lines, ...(payNo && { payNo }) }, state, now)
  moveStock(kept, -1, state)
  for (const { line, product } of wanted)
    for (let left = isGroupBuy && product.totalNum > 0 ? line.number : 0; left > 0; left--)
      reserve(product, { userId: buyer.id, orderId: kept.orderId, payNo: kept.payNo }, state, now)
  return kept
}

/** All of a payment or nothing. */
function takeAll(orders: SMOrderInfo[], buyer: UserRow, state: State, now: Date) {
  const taken: OrderRow[] = []
  try {
    // Only to the bill of a table more orders can be added.
    const bill = (orders[0]?.odtype === tableBill && orders[0].payNo) || ''
    for (const order of orders) taken.push(take(order, taken[0]?.payNo ?? bill, buyer, state, now))
  } catch (fault) {
    for (const order of taken) removeOrder(order, state)
    throw fault
  }
  return taken[0]
}

// ---- Tables that pay after the meal ----

/** Whether another guest is paying the bill just now: clients leave each other a note of that. */
function isBeingPaid(payNo: string, { cache }: State): boolean {
  const note = cache.get(`qzv-locklporder-${payNo}`)
  return Boolean(note && note.until > Date.now() && note.value.includes('"isLock":1'))
}

/** A table has one bill. A guest who comes too late to open it has to join it. */
function isTableTaken({ payNo, companyId, table_num }: SMOrderInfo, state: State): boolean {
  const bills = openBills(state).filter(order => order.companyId === companyId)
  if (payNo && !bills.some(order => order.payNo === payNo)) refuse('订单已结账，请重新下单')
  return !payNo && bills.some(order => order.table_num === table_num && !isBeingPaid(order.payNo, state))
}
const openBills = ({ orders }: State) => orders.filter(order => !isPaid(order) && order.odtype === tableBill)

export const orderingOperations: Operations = {
  'product_order/SaveOrders': {
    role: 'personal',
    answer({ body, userId }, state) {
      const now = new Date()
      const orders = body as SMOrderInfo[]
      const buyer = state.users.find(({ id }) => id === userId)!
      const missing = missingOf(buyer, orders)
      if (missing) return new Whole(missing)
      if (orders[0]?.odtype === tableBill && isTableTaken(orders[0], state))
        return new Whole({ rspCode: -5, rspMsg: '该桌号有人下单中，请稍后扫码重试！' })
      const { orderId, payNo } = takeAll(orders, buyer, state, now) ?? refuse('请选择下单商品！')
      return { orderId, payNo }
    },
  },
}
