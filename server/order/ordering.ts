import { createHash } from 'node:crypto'
import { sumOf } from '@/core/money'
import { checkTAWBussinessStat } from '@/core/openingHours'
import type { SMOrderDetail, SMOrderInfo } from '@/core/store'
import { GWType, inDraw, isWithoutDraw, OrderStatus, ShopType, tableBill, Way, WriteOffType } from '@/services/terms'
import { isForSale, offers, periodAt, type PeriodRow } from '../groupbuy/offers'
import type { UserRow } from '../data/users'
import { cents, isNewcomer } from '../wallet/ledger'
import { type Operations, refuse, Whole } from '../operation'
import { chargesOf } from './orderCost'
import { keep, lineOf, removeOrder } from './orders'
import { moveStock } from './stock'
import { isOnSale, orderNumbers, periodOf, placesOf, reserve, spellTypeOf } from '../groupbuy/periods'
import type { State } from '../state'
import { isPaid, numberOf, type OrderRow } from '../rows/orders'
import { timeText } from '../time'

// ---- What keeps an order from being taken ----

/** What the user has to bind first, as the client knows it by its number. */
function missingOf(buyer: UserRow, orders: SMOrderInfo[], state: State) {
  if (!buyer.mobile) return { rspCode: -3, rspMsg: '请先绑定手机号' }
  // Who has not just registered proves by his WeChat that he is new. Browsers can't bind one.
  const isKnown = buyer.userloginList.length > 0 || isNewcomer(buyer.id, state)
  if (orders.some(({ spellType }) => spellType === GWType.forNewUsers) && !isKnown) return { rspCode: -2, rspMsg: '请先绑定微信' }
}

function checkOrder({ linkNo, amount, companyId, userId, mobile, sign, detail }: SMOrderInfo, buyer: UserRow) {
  const digest = createHash('md5').update([linkNo, amount, companyId, userId, mobile].join('')).digest('hex')
  if (sign !== digest) refuse('订单校验失败，请重新下单')
  if (userId !== buyer.id || mobile !== buyer.mobile) refuse('登录信息已变化，请重新登录后下单')
  const total = sumOf(detail, ({ amount }) => amount)
  if (!detail.length || amount !== total) refuse('订单金额有误，请重新下单')
  if (detail.some(({ number }) => !Number.isInteger(number) || number < 1)) refuse('请输入购买数量！')
}

const numbers = (text: string) => text.split(',').filter(Boolean).map(Number)

/** What one costs now, with its labels, and what the kitchen reads of it. */
function choiceOf(line: SMOrderDetail, { detail }: SMOrderInfo, product: PeriodRow, { products }: State) {
  const own = products.find(({ id }) => id === product.id)!.detailList.filter(({ status, invalid }) => !status && !invalid)
  const specs = own.filter(isForSale)
  const spec = specs.find(({ id }) => id === line.detail_id)
  if (!spec && specs.length) refuse('商品规格已变动，请重新选择')
  const number = sumOf(detail, other => (other.detail_id === line.detail_id ? other.number : 0))
  if (spec?.ckStock === 1 && spec.stock < number) refuse('库存不足！')
  const wanted = numbers(line.lbl_ids)
  const offered = own.flatMap(({ labelVoList }) => labelVoList).filter(({ invalid }) => !invalid)
  const labels = wanted.map(id => offered.find(label => label.id === id) ?? refuse('商品规格已变动，请重新选择'))
  if (new Set(wanted).size < wanted.length) refuse('商品规格已变动，请重新选择')
  const base = (product.type !== GWType.forNewUsers && spec?.priceVo?.aprice) || product.spellprice
  const price = product.earnestMark === 1 ? product.earnestMoney : sumOf([base, ...labels.map(({ lblPrice }) => Math.max(0, lblPrice))])
  // What a shop charges by heads is ordered without the name of its specification.
  return {
    price,
    detail_price: base,
    attributeOne: line.attributeOne && (spec?.attributeOne ?? ''),
    lblname: labels.map(({ lblName }) => lblName).join('/'),
  }
}

/** So many places in a draw, whatever the period. Those of an order that was cancelled are not there any more. */
function orderedToday(gid: number, state: State, now: Date): number {
  const today = timeText(now).slice(0, 10)
  const places = state.periodOrders.filter(({ create_date }) => create_date.startsWith(today))
  return places.filter(({ periodsid }) => periodAt(periodsid, state).gid === gid).length
}

/** `taken` is what the same request has ordered already. */
function checkLimits(
  product: PeriodRow,
  number: number,
  { id: userId }: UserRow,
  payNo: string,
  taken: OrderRow[],
  state: State,
  now: Date,
) {
  const { gid, productName, type, sid, receiveUser, pay_max_num, max_num, totalNum, cnt } = product
  const isOnce = receiveUser === 1 || type === GWType.forNewUsers || type === GWType.coins
  const most = isOnce ? 1 : pay_max_num || Infinity
  // The same dish with another taste is an order beside it. A table can order more of it later, but not what everybody gets once.
  const others = isOnce ? state.orders.filter(order => order.userId === userId && order.payNo === payNo) : taken
  const beside = others.filter(({ lines: [line] }) => line.lblNa === String(gid))
  if (number + sumOf(beside, numberOf) > most) refuse(`对不起，最多只能选${most}份！`)
  const hasBought = state.orders.some(order => order.userId === userId && order.payNo !== payNo)
  if (receiveUser === 1 && hasBought) refuse('仅限新用户购买')
  if (receiveUser === 2 && !hasBought) refuse('仅限老用户购买')
  if (totalNum === 0) return
  const had = placesOf(sid, state).filter(place => place.userId === userId)
  // What is on the bill of his table can't be taken back.
  const isHeld = had.some(place => place.ostatus === OrderStatus.unpaid && place.payNo !== payNo)
  if (type === GWType.specialAtShop && had.length)
    refuse(isHeld ? '本期特价您已下单，还未付款，请先支付或取消' : '本期特价您已买过，请参加下一期')
  const leftToday = max_num > 0 ? Math.max(0, max_num - orderedToday(gid, state, now)) : Infinity
  if (number > leftToday) refuse(`“${productName}”今天${leftToday ? `只剩${leftToday}份` : '已售完，请明天再来'}`)
  if (cnt + number > totalNum) refuse(cnt < totalNum ? `本期只剩${totalNum - cnt}份` : '本期已满，请参加下一期')
  if (!isOnSale(product, now)) refuse('本期已结束，请参加下一期')
}

// ---- What is taken ----

function productOf({ product_id, lblNa, periods }: SMOrderDetail, { linkNo, companyId, spellType }: SMOrderInfo, state: State) {
  const product = offers(state).find(({ id, gid }) => id === product_id && String(gid) === lblNa)
  if (!product || product.companyId !== companyId || product.gstatus !== 0) return refuse('商品已下架')
  const sold = isWithoutDraw(product.type) ? product : periodOf(periods, state)
  const isAsked = sold.gid === product.gid && spellTypeOf(sold) === spellType && linkNo === (sold === product ? 0 : inDraw)
  return isAsked && sold.gstatus === 0 ? sold : refuse('商品信息已变动，请刷新后重新下单')
}

/** What an order is follows from what is sold, whatever the request says of it. */
function termsOf(product: PeriodRow, { shops }: State) {
  const { companyId, combo_num, mark, productAttribute, write_off_type, write_off_day: wxday } = product
  const isLocal = shops.find(({ id }) => id === companyId)!.shopType === ShopType.local
  // Some of what stands among the group buys has no draw either.
  const hasDraw = product.totalNum > 0
  return {
    companyId,
    linkNo: hasDraw ? inDraw : 0,
    periodsid: hasDraw ? product.sid : 0,
    spellType: spellTypeOf(product),
    wxtype: isLocal ? WriteOffType.atShop : write_off_type,
    wxday,
    synid: combo_num > 0 ? String(combo_num) : '',
    mark,
    productAttribute,
  }
}

/** Each specification becomes an order of its own: its price and its name are what is handed over, and paid back. */
function take(order: SMOrderInfo, taken: OrderRow[], buyer: UserRow, state: State, now: Date): OrderRow[] {
  checkOrder(order, buyer)
  const wanted = order.detail.map(line => {
    const product = productOf(line, order, state)
    return { ...choiceOf(line, order, product, state), line, product }
  })
  const [{ product }] = wanted
  if (wanted.some(other => other.product.sid !== product.sid)) refuse('不同商品请分开下单')
  for (const { line, price } of wanted)
    if (line.price !== price || line.amount !== (cents(price) * line.number) / 100) refuse('商品价格已变动，请刷新后重新下单')
  const number = sumOf(wanted, ({ line }) => line.number)
  // Only to the bill of a table more orders can be added.
  const payNo = taken[0]?.payNo ?? ((order.odtype === tableBill && order.payNo) || '')
  checkLimits(product, number, buyer, payNo, taken, state, now)

  const terms = termsOf(product, state)
  const lines = wanted.map(({ line: { detail_id, lbl_ids, number }, price, detail_price, attributeOne, lblname }) => ({
    ...lineOf(product, number, price),
    detail_price,
    detail_id: String(detail_id || ''),
    attributeOne,
    lbl_ids,
    lblname,
    periods: terms.periodsid,
  }))
  const said = {
    way: Number(order.way),
    few: Number(order.few ?? 0),
    table_num: String(order.table_num ?? ''),
    sourceId: String(order.sourceId ?? ''),
    deliveryId: Number(order.deliveryId),
    deliveryflag: Number(order.deliveryflag),
    odtype: order.odtype === tableBill ? tableBill : 1,
  }
  const charges = chargesOf({ ...terms, ...said }, state)
  const first = payNo || orderNumbers(now, state).payNo
  return lines.map(line => {
    const kept = keep({ ...terms, ...said, ...charges, userId: buyer.id, lines: [line], payNo: first }, state, now)
    moveStock(kept, -1, state)
    for (let left = terms.linkNo === inDraw ? line.number : 0; left > 0; left--)
      reserve(product, { userId: buyer.id, orderId: kept.orderId, payNo: kept.payNo }, state, now)
    return kept
  })
}

/** What is paid together comes from one shop and goes one way, or onto the bill of one table. */
const partyOf = ({ companyId, odtype, way, table_num }: SMOrderInfo) =>
  [companyId, odtype === tableBill ? `at ${table_num}` : '', Number(way) === Way.brought].join()

/** Whether the shop takes orders now, and whether this is enough to be brought. */
function checkShop(orders: SMOrderInfo[], { shops }: State) {
  const [{ companyId, way }] = orders
  const isBrought = Number(way) === Way.brought
  const { business, businessTime, takeOutSwitch, takeAwaySwitch, minPrice } =
    shops.find(({ id }) => id === companyId) ?? refuse('店铺不存在')
  const { result, msg } = checkTAWBussinessStat(Number(isBrought), business, businessTime, takeOutSwitch, takeAwaySwitch)
  if (result) refuse(msg)
  const missing = cents(minPrice) - sumOf(orders, ({ amount }) => cents(amount))
  if (isBrought && missing > 0) refuse(`还差${missing / 100}元起送，请继续添加哦！`)
}

/** All of a payment or nothing. */
function takeAll(orders: SMOrderInfo[], buyer: UserRow, state: State, now: Date) {
  const taken: OrderRow[] = []
  if (!orders.length) refuse('请选择下单商品！')
  if (new Set(orders.map(partyOf)).size > 1) refuse('不同店铺的商品请分开下单')
  checkShop(orders, state)
  try {
    for (const order of orders) taken.push(...take(order, taken, buyer, state, now))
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
  const bill = bills.find(order => order.payNo === payNo)
  if (payNo && !bill) refuse('订单已结账，请重新下单')
  if (bill && bill.table_num !== table_num) refuse('该订单不是本桌的，请重新扫码下单')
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
      const missing = missingOf(buyer, orders, state)
      if (missing) return new Whole(missing)
      if (orders[0]?.odtype === tableBill && isTableTaken(orders[0], state))
        return new Whole({ rspCode: -5, rspMsg: '该桌号有人下单中，请稍后扫码重试！' })
      const { orderId, payNo } = takeAll(orders, buyer, state, now)
      return { orderId, payNo }
    },
  },
}
