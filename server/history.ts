import {
  atTill,
  GWPeriodStatus,
  GWType,
  HandedItem,
  inDraw,
  isDrawn,
  isWithoutDraw,
  LedgerType,
  OrderStatus,
  PayMeans,
  Pickup,
  ShopAccount,
  SoldAt,
  tableBill,
  Way,
  WriteOffType,
} from '@/services/terms'
import { bookRebate, payRebates } from './commander/earnings'
import { book, cents } from './wallet/ledger'
import { balanceAt, frozenNumbers } from './wallet/shopBalance'
import { bookRecharge, bookSale, entriesAt, totalOf } from './wallet/shopLedger'
import { giveBack } from './wallet/payBack'
import { payOut, takeBack } from './merchant/withdrawals'
import { openShop } from './merchant/entries'
import { handCoins, isPurchase } from './order/boughtCoins'
import { payForGifts } from './order/giftSubsidy'
import { timeToConfirm } from './order/logistics'
import { chargesOf, feesOf } from './order/orderCost'
import { keep, keepReceiver, lineOf } from './order/orders'
import { closeCases, drawDue, join, openCase, openOf, placesOf, spellTypeOf } from './groupbuy/periods'
import { longId } from './lists'
import { type State, sampleState } from './state'
import { piecesBought, piecesOf } from './order/pieces'
import { sampleCases } from './data/commanders'
import { sampleRecharges, sampleTillSales } from './data/members'
import { offers, periodAt, type PeriodRow, periodRow } from './groupbuy/offers'
import { day, endOfPeriod, timeText } from './time'
import type { OrderRow } from './rows/orders'
import { openLotteries } from './lottery/lotteries'
import { payReward, rewardPromoter } from './commander/promoters'
import { sampleGuests } from './data/users'

const hour = 3600_000
const paidBy = (pay: string) => ({ pay, paymodecode: `${pay},0,0,0` })

function sell(period: PeriodRow, userId: number, state: State, time: Date) {
  const { sid: periodsid, companyId, write_off_type: wxtype, write_off_day: wxday } = period
  const price = period.earnestMark === 1 ? period.earnestMoney : period.spellprice
  const terms = {
    linkNo: inDraw,
    periodsid,
    spellType: spellTypeOf(period),
    companyId,
    wxtype,
    wxday,
    ...(wxtype === WriteOffType.atShop ? { way: Way.eatenIn, odtype: 2 } : { way: Way.sent }),
  }
  const paid = { status: 1, ostatus: OrderStatus.paid, payamount: price, ...paidBy(PayMeans.wechat) }
  const address = state.addresses.find(own => own.userId === userId && own.selected === 1)
  const deliveryId = wxtype === WriteOffType.atShop ? 0 : (address?.id ?? 0)
  const order = keep({ ...terms, ...paid, deliveryId, userId, lines: [lineOf(period, 1, price)] }, state, time)
  keepReceiver(order, state)
  const { orderId, payNo } = order
  bookSale([order], state, time)
  join(period, { userId, orderId, payNo }, state, time)
  handCoins(order, state, time)
  book('outside', { userId, type: LedgerType.paidOutside, money: -price, remark: period.productName, partner_trade_no: payNo }, state, time)
}

/** What happened before the server started: of each group buy one period is drawn, and the open one is three quarters full. */
function fillPeriods(state: State, now: Date) {
  const { users, periodOrders, orders } = state
  const products = offers(state)
  const fill = (period: PeriodRow, places: number) => {
    for (let left = places; left > 0; left--)
      sell(period, users[periodOrders.length % users.length].id, state, new Date(now.getTime() - left * hour))
  }
  for (const product of products.filter(({ totalNum }) => totalNum > 0).reverse()) {
    fill(product, product.totalNum)
    fill(periodRow(openOf(product.gid, state), state), Math.floor(product.totalNum * 0.75))
  }

  // A commander has filled one group and works at the next.
  const commander = 1036388
  const productOf = (name: string) => products.find(({ productName }) => productName === name)!
  const [chestnuts, peanuts] = ['东北大板栗三斤', '闽南花生酥一盒'].map(productOf)
  fill(openCase(chestnuts, commander, state, now), chestnuts.totalNum)
  fill(openCase(peanuts, commander, state, now), 2)

  // The older cases of commanders are full of users whom they had invited.
  for (const [userId, name, daysAgo, missing = 0] of sampleCases) {
    const filled = now.getTime() - daysAgo * day
    const period = openCase(productOf(name), userId, state, new Date(filled - day))
    const buyers = users.filter(({ shareuser }) => shareuser)
    for (let place = missing; place < period.totalNum; place++)
      sell(period, buyers[place % buyers.length].id, state, new Date(filled - (period.totalNum - place) * hour))
  }
  closeCases(state, now)

  // Not all were full when their time was over.
  openOf(productOf('烧鸟拼盘12串').gid, state).endDate = endOfPeriod(now, -1)
  drawDue(state, now)

  for (const place of periodOrders) Object.assign(place, { checked: 1, printed: 5 })
  for (const order of orders.filter(order => order.ostatus === OrderStatus.paid && isDrawn(periodAt(order.periodsid, state).pstatus))) {
    const isUnderWay = now.getTime() - Date.parse(order.create_date) < timeToConfirm
    if (order.way === Way.sent)
      Object.assign(order, { ostatus: isUnderWay ? OrderStatus.shipped : OrderStatus.done, sent_date: order.update_date })
    else {
      Object.assign(order, { ostatus: OrderStatus.done, hxcnt: piecesOf(order, state) })
      state.giftsHanded.set(order.payNo, 1)
    }
  }
  sortNewestFirst(state)
}
/** A commander's case has found one buyer, the first of the sample users, and was dissolved: she has her money back. */
function dissolveCase(state: State, now: Date) {
  const [opened, bought] = [30, 29].map(days => new Date(now.getTime() - days * day))
  const product = offers(state).find(({ productName }) => productName === '桂花糯米藕两节')!
  const { sid, endDate } = openCase(product, 1020017, state, opened)
  sell(periodRow(periodAt(sid, state), state), 1028846, state, bought)
  Object.assign(periodAt(sid, state), { pstatus: GWPeriodStatus.dissolved, maxdate: endDate })
  const [order] = state.orders
  const retmoney = giveBack(order, piecesBought(order), state, new Date(endDate))
  Object.assign(placesOf(sid, state)[0], { ostatus: order.ostatus, retmoney, checked: 1 })
  sortNewestFirst(state)
}

/** Users have got rebates for the first orders of the friends whom they had invited. */
function thankInviters(state: State) {
  for (const { id } of state.users.filter(({ shareuser }) => shareuser)) {
    const first = state.orders.findLast(order => order.userId === id && isPurchase(order, state))
    if (first) bookRebate([first], state, new Date(first.create_date))
  }
  payRebates(state)
}
const sortNewestFirst = ({ orders }: State) =>
  orders.sort((a, b) => Number(a.create_date < b.create_date) - Number(a.create_date > b.create_date))

/** Sells something without a draw, for which its buyer has paid with WeChat. */
function sellAtOnce(product: PeriodRow, number: number, more: Partial<OrderRow>, state: State, date: Date): OrderRow {
  const { companyId, type: spellType, spellprice, productName: remark } = product
  const lines = [lineOf(product, number, spellprice)]
  const paid = { status: 1, ostatus: OrderStatus.paid, payamount: lines[0].amount, ...paidBy(PayMeans.wechat) }
  const order = keep({ companyId, spellType, ...paid, lines, ...more }, state, date)
  bookSale([order], state, date)
  const { userId, payamount, payNo: partner_trade_no } = order
  book('outside', { userId, type: LedgerType.paidOutside, money: -payamount, remark, partner_trade_no }, state, date)
  return order
}

/** At the counter of the first shop one of its customers has fetched a part of what she bought, been paid back, and once come too late. */
function leaveAtCounter(state: State, now: Date) {
  const buy = (name: string, number: number, daysAgo: number, more: Partial<OrderRow> = {}) => {
    const product = offers(state).find(({ productName }) => productName === name)!
    return sellAtOnce(product, number, { userId: 1035128, odtype: 2, ...more }, state, new Date(now.getTime() - daysAgo * day))
  }
  buy('番茄肥牛饭', 1, 30)
  giveBack(buy('时令蔬菜拼盘', 1, 5), 1, state, new Date(now.getTime() - 4 * day))
  const { payNo, orderId, companyId, lines } = buy('精酿小麦啤酒500ml', 3, 3, { hxcnt: 1 })
  const handed = { id: longId(0), itemType: HandedItem.goods, productName: lines[0].productName, hxnum: 1, create_by: '黄师傅' }
  state.writeOffs.push({ ...handed, payNo, orderid: orderId, companyId, create_date: timeText(new Date(now.getTime() - 2 * day)) })
  sortNewestFirst(state)
}

/** What the first of the sample users has bought today can be exchanged for coins. It is on its way to her. */
function orderScarf(state: State, now: Date) {
  const userId = 1028846
  const scarf = offers(state).find(({ type }) => type === GWType.bonus)!
  const ordered = new Date(Math.max(new Date(now).setHours(0, 0, 0), now.getTime() - 3 * hour))
  const deliveryId = state.addresses.find(own => own.userId === userId && own.selected === 1)!.id
  const sent = { way: Way.sent, wxtype: WriteOffType.sent, deliveryId, ostatus: OrderStatus.shipped, sent_date: timeText(ordered) }
  keepReceiver(sellAtOnce(scarf, 1, { userId, ...sent }, state, ordered), state)
  sortNewestFirst(state)
}

/** Dinner is on its way to the first of the sample users. */
function orderDinner(state: State, now: Date) {
  const dinner = offers(state).find(({ takeOut }) => takeOut === SoldAt.takeaway)!
  const { companyId, spellprice } = dinner
  const paid = { status: 1, ostatus: OrderStatus.shipped, deliveryStatus: 50, payamount: spellprice, ...paidBy(PayMeans.wechat) }
  const ordered = new Date(now.getTime() - 25 * 60_000)
  const order = keep({ userId: 1028846, companyId, way: Way.brought, ...paid, lines: [lineOf(dinner, 1, spellprice)] }, state, ordered)
  bookSale([order], state, ordered)
}

/** A day at the first shop: reserved, eaten at its tables, brought, and rung up at its till. */
function serveToday(state: State, now: Date) {
  const dishes = offers(state).filter(({ companyId, type }) => companyId === 101 && isWithoutDraw(type))
  const [atShop, brought] = [0, 1].map(takeOut => dishes.filter(dish => dish.takeOut === takeOut))
  const today = timeText(now).slice(0, 10)
  const done = { status: 2, ostatus: OrderStatus.done }
  const sales: [minutesAgo: number, number: number, order: Partial<OrderRow>][] = [
    [55, 1, { userId: 1036152, odtype: 3, way: Way.packed, deliveryflag: Pickup.reserved, deliverytime: `${today} 18:30` }],
    [48, 2, { userId: 1036011, odtype: 5, table_num: 'A08', few: 2, ...done }],
    [41, 3, { userId: 1036094, odtype: tableBill, table_num: 'B02', few: 4, ...done }],
    [16, 1, { userId: 1036152, way: Way.brought, ostatus: OrderStatus.underWay, deliveryStatus: 20 }],
    [33, 2, { odtype: atTill, createBy: '黄师傅', sellerRemarks: '少辣', ...done }],
    [27, 1, { odtype: atTill, ...paidBy(PayMeans.notes), createBy: '黄师傅', ...done }],
  ]
  sales.forEach(([minutesAgo, number, order], at) => {
    const fitting = order.way === Way.brought ? brought : atShop
    const dish = fitting[at % fitting.length]
    const [lines, date] = [[lineOf(dish, number, dish.spellprice)], new Date(now.getTime() - minutesAgo * 60_000)]
    const terms = { companyId: 101, spellType: dish.type, status: 1, ostatus: OrderStatus.paid, ...paidBy(PayMeans.wechat) }
    const place = { companyId: 101, way: Way.eatenIn, ...order }
    const payamount = lines[0].amount + feesOf(place, state) / 100
    bookSale([keep({ ...terms, ...chargesOf(place, state), payamount, lines, ...order }, state, date)], state, date)
  })
  // Somebody has not paid for his dinner: that cancels it.
  const [dish] = brought
  const lines = [lineOf(dish, 1, dish.spellprice)]
  keep({ userId: 1036152, companyId: 101, spellType: dish.type, way: Way.brought, lines }, state, new Date(now.getTime() - 70 * 60_000))
  sortNewestFirst(state)
}

/** Guests whom the platform's own staff has brought have paid yesterday and not come yet. With what one of them has bought comes a gift. */
function bringGuests(state: State, now: Date) {
  const { code: sourceId } = state.promoters.find(({ promo_code }) => promo_code === 1)!
  const yesterday = new Date(now.getTime() - 26 * hour)
  const buy = (name: string, number: number, userId: number) => {
    const product = offers(state).find(({ productName }) => productName === name)!
    const order = sellAtOnce(product, number, { userId, odtype: 2, sourceId }, state, yesterday)
    payForGifts(order, state, yesterday)
    rewardPromoter([order], state, yesterday)
  }
  buy('满杯西瓜椰', 2, 1036094)
  buy('番茄肥牛饭', 1, 1036152)
  sortNewestFirst(state)
}

/** Shops have looked at all orders but those of the last hours. */
function lookAtOrders({ orders, seenOrders }: State, now: Date) {
  const lately = timeText(new Date(now.getTime() - 2 * hour))
  for (const { payNo, create_date } of orders) if (create_date < lately) seenOrders.add(payNo)
}

/** Members have stored value, and paid with it. */
function useCards(state: State) {
  const sales = sampleTillSales.flatMap(({ date, userId, companyId, payNo: partner_trade_no, paid, paidBack, memberLevelId }) => {
    const entry = { date, userId, companyId, memberLevelId, partner_trade_no }
    const payment = { ...entry, type: LedgerType.paidWithStored, money: -paid, remark: '到店消费' }
    return paidBack ? [payment, { ...entry, date: paidBack, type: LedgerType.paidBack, money: paid, remark: '消费退款' }] : [payment]
  })
  for (const { date, ...entry } of [...sampleRecharges, ...sales].toSorted((a, b) => a.date.localeCompare(b.date)))
    book('stored', entry, state, new Date(date))
  for (const { companyId, partner_trade_no: transactionNo, money, given, remark: reason, date } of sampleRecharges)
    bookRecharge({ companyId, accountType: ShopAccount.yinsheng, transactionNo, reason }, cents(money - given), state, new Date(date))
}

/** Shops have taken out what was theirs: all of it when a month was over, and half of the rest yesterday. */
function payShops(state: State, now: Date) {
  const months = Array.from({ length: 10 }, (_, ago) => new Date(now.getFullYear(), now.getMonth() - 9 + ago, 1, 10))
  const lately = new Date(now.getTime() - 20 * hour)
  for (const { id: companyId } of state.shops) {
    const frozen = frozenNumbers(companyId, state, now)
    for (const date of [...months.filter(month => month < lately), lately]) {
      const entries = entriesAt(companyId, state, ShopAccount.yinsheng).filter(({ createDate }) => createDate < timeText(date))
      const there = totalOf(entries.filter(({ transactionNo }) => !frozen.has(transactionNo))) * (date === lately ? 0.5 : 1)
      if (there < 1000) continue
      // What customers got back since then is not there any more.
      const { available } = balanceAt(companyId, state, ShopAccount.yinsheng, date)
      const tens = Math.floor(Math.min(there, available) / 1000) * 1000
      if (tens > 0) payOut({ companyId, accountType: ShopAccount.yinsheng, way: 'bank' }, tens, state, date)
    }
  }
  // One of the transfers has come back.
  const [, earlier] = state.shopWithdrawals.filter(({ companyId }) => companyId === 101)
  takeBack(earlier, '收款银行处理失败，请核对银行卡信息', state, new Date(Date.parse(earlier.createDate) + 20 * hour))
  for (const { companyId } of state.accounts.filter(({ role }) => role === 'merchant')) {
    const [date, orderid] = [new Date(now.getTime() - 14 * day), `CZQZV-${companyId}`]
    const recharge = { id: state.shopRecharges.length + 1, companyId, orderid, type: 0, money: 500, status: 1, createdate: timeText(date) }
    state.shopRecharges.unshift(recharge)
    bookRecharge(
      { companyId, accountType: ShopAccount.platform, transactionNo: orderid, reason: '商家充值' },
      cents(recharge.money),
      state,
      date,
    )
  }
  payOutOfPlatform(state, now)
}
/** The first shop has taken some of what it has with the platform: it has arrived, it has come back, and some still waits at WeChat. */
function payOutOfPlatform(state: State, now: Date) {
  const account = { companyId: 101, accountType: ShopAccount.platform } as const
  const daysAgo = (days: number) => new Date(now.getTime() - days * day)
  payOut({ ...account, way: 'wx' }, 12000, state, daysAgo(9))
  takeBack(payOut({ ...account, way: 'zfb' }, 8000, state, daysAgo(6)), '支付宝账户未实名认证，收款失败', state, daysAgo(5.9))
  const [userId, money, transactionNo] = [1028846, 36, `SX${daysAgo(0.8).getTime()}0`]
  const { id: withdrawalId } = payOut({ ...account, way: 'wx', transactionNo }, cents(money), state, daysAgo(0.8), 0)
  state.withdrawals.set(transactionNo, { userId, money, companyId: account.companyId, withdrawalId })
}

/** What the server begins with: a fresh one is the sample data again. */
export function createState(now = new Date()): State {
  const state = sampleState(now)
  useCards(state)
  fillPeriods(state, now)
  dissolveCase(state, now)
  leaveAtCounter(state, now)
  orderScarf(state, now)
  orderDinner(state, now)
  serveToday(state, now)
  for (const reward of state.rewards.toReversed()) payReward(reward, state)
  bringGuests(state, now)
  lookAtOrders(state, now)
  payShops(state, now)
  openLotteries(state, now)
  thankInviters(state)
  for (const entry of state.entries) if (entry.state === 1) openShop(entry, state)
  state.users.push(...sampleGuests())
  state.exchangedUntil = timeText(now).slice(0, 10)
  state.luck = () => Math.random()
  return state
}

/** The sample data as it is now. Who is logged in stays so. */
export function renewed({ tokens, users }: State): State {
  const state = createState()
  const newcomers = users.filter(({ id }) => !state.users.some(user => user.id === id))
  return { ...state, tokens, users: [...state.users, ...newcomers] }
}
