import { sharesOf, sumOf } from '@/core/money'
import type { PrePayRequest } from '@/services/order/payment'
import { inDraw, LedgerType, OrderStatus, PaidBy, PayKind, PayMeans, PayTag, restOfDeposit, tableBill, Way } from '@/services/terms'
import { thankInviter } from '../commander/earnings'
import { book, cents, spend } from '../wallet/ledger'
import { bookSale } from '../wallet/shopLedger'
import { coinsDue } from '../wallet/coins'
import { memberDue } from '../member/recharges'
import { rewardBuyer } from '../merchant/memberProgramme'
import { shopRechargeDue } from '../merchant/recharges'
import { usableCard } from '../member/members'
import { type Asked, onlyFor, type Operations, Refusal, refuse } from '../operation'
import { handCoins, isOfCoins } from './boughtCoins'
import { payForGifts } from './giftSubsidy'
import { chargesOf, costOf } from './orderCost'
import { keepReceiver, named } from './orders'
import { isTooLate } from './pieces'
import { confirm, release } from '../groupbuy/periods'
import { rewardPromoter } from '../commander/promoters'
import type { State } from '../state'
import { onDesk } from '../rows/applications'
import { isPaid, numberOf, type OrderRow } from '../rows/orders'
import { timeText } from '../time'
import type { Purse } from '../rows/ledger'
import { type Due, providerOf } from '../rows/payments'

// ---- Orders ----

function orderDue(request: PrePayRequest, asked: Asked, state: State): Due {
  const { payNo = '', payTag, freeOrderId } = request
  const orders = named({ payNo }, asked, state).filter(order => order.payNo === payNo && !isPaid(order))
  if (!orders.length) refuse('订单已支付')
  const isForCoins = orders.some(order => isOfCoins(order, state))
  if (isForCoins && [PayTag.coins, PayTag.stored].includes(payTag)) refuse('购买购物币不支持该支付方式')
  const cost = costOf(orders, freeOrderId ?? 0, asked, state)
  if (!cost.leavesDraw && orders.some(order => order.odtype !== tableBill && isTooLate(order, state)))
    refuse('本期抽奖已结束，订单未扣款。请取消订单，重新下单参加下一期')
  if (new Set(orders.map(({ way }) => way === Way.brought)).size > 1) refuse('订单信息有误，请重新下单')
  const { due, asMember } = cost
  const total = cents(request.payAmount) + cents(request.otherPayAmount ?? 0)
  if (total !== (payTag === PayTag.stored && due > 0 ? asMember : due)) refuse('支付金额有误，请重新提交订单')
  const grant = () => {
    for (const order of orders) Object.assign(order, chargesOf(order, state), { isflag: cost.leavesDraw })
    noteMeans(request, orders)
    noteSavings(cost, payTag === PayTag.stored, orders)
    bookSale(orders, state)
    payForGifts({ payNo }, state)
    for (const order of orders) hand(order, state)
    // What hangs on the purchase comes before its draws: they can pay it back at once, and all that with it.
    // Coins are spent later: then they are a purchase, and not twice.
    if (!isForCoins) {
      if (total > 0) rewardPromoter(orders, state)
      thankInviter(orders[0], state)
      rewardBuyer(orders[0], total, asked, state)
    }
    const used = { isUsed: 1, useorderid: payNo, updateDate: timeText(new Date()) }
    const usedIds = orders[0].couponids.split(',')
    for (const coupon of state.coupons) if (usedIds.includes(String(coupon.id))) Object.assign(coupon, used)
    for (const free of state.members.freeOrders) if (free.id === freeOrderId) Object.assign(free, { status: 1, payNo })
    for (const order of orders) takePart(order, state)
  }
  return { number: payNo, name: orders[0].lines[0].productName, companyId: orders[0].companyId, grant }
}

/** What was paid for all belongs to each by what it costs. The rest beside the main means is cash or coins. */
function shareOut(main: number, rest: number, orders: OrderRow[], name: 'coinsAmount' | 'otamount') {
  const shares = sharesOf(
    main + rest,
    orders.map(({ lines }) => sumOf(lines, ({ amount }) => cents(amount))),
  )
  const byMain = sharesOf(main, shares)
  orders.forEach((order, at) => Object.assign(order, { payamount: byMain[at] / 100, [name]: (shares[at] - byMain[at]) / 100 }))
}

const meansOf: Record<number, string> = {
  [PayTag.wechatPage]: PayMeans.wechat,
  [PayTag.wechat]: PayMeans.wechat,
  [PayTag.alipay]: PayMeans.alipay,
  [PayTag.purse]: PayMeans.purse,
  [PayTag.coins]: PayMeans.coins,
  [PayTag.stored]: PayMeans.stored,
}
/** How a payment is told by the orders: the main means, then whether coins and cash paid a part of it. */
function noteMeans(request: PrePayRequest, orders: OrderRow[]) {
  const { userId: payerId, payAmount, otherPayAmount, comboPay, comboPayType, payTag } = request
  const purse = purseOf(request)
  const main = payAmount + (otherPayAmount ?? 0) === 0 ? PayMeans.nothing : meansOf[comboPay ? (comboPayType ?? PayTag.wechat) : payTag]
  const parts = [purse === 'coins', purse === 'purse'].map(isPart => Number(isPart && comboPay === 1))
  for (const order of orders) Object.assign(order, { payerId, pay: main, paymodecode: [main, ...parts, 0].join() })
  shareOut(cents(payAmount), cents(otherPayAmount ?? 0), orders, purse === 'coins' ? 'coinsAmount' : 'otamount')
}

/** What was saved with the payment stands in each of its orders. */
function noteSavings(cost: ReturnType<typeof costOf>, isMember: boolean, orders: OrderRow[]) {
  const { due, asMember, byCoupons, byFreeOrder, share, levelName } = cost
  const byLevel = isMember ? due - asMember : 0
  const saved = {
    couponAmount: byCoupons / 100,
    memberDiscountAmount: (byFreeOrder + byLevel) / 100,
    memberDiscountRate: byLevel > 0 ? share / 10 : 0,
    levelName,
    freeOrderAmount: byFreeOrder / 100,
    freeOrderCnt: Number(byFreeOrder > 0),
  }
  for (const order of orders) Object.assign(order, saved)
}

/** The order is the buyer's now. A coupon or a long meal can have taken it out of its draw. */
function hand(order: OrderRow, state: State) {
  keepReceiver(order, state)
  // What a table pays for has been eaten, but a draw can still be to come.
  const isWithoutDraw = order.linkNo !== inDraw || order.isflag > 0 || isTooLate(order, state)
  const isEaten = order.odtype === tableBill && isWithoutDraw
  const hasCoins = isOfCoins(order, state)
  Object.assign(order, {
    status: 1,
    ostatus: isEaten ? OrderStatus.done : OrderStatus.paid,
    update_date: timeText(new Date()),
    ...(isWithoutDraw && { linkNo: 0, periodsid: 0 }),
    ...(order.way === Way.brought && !hasCoins && onDesk()),
  })
  const shop = state.shops.find(({ id }) => id === order.companyId)
  // The goods were bought with the deposit.
  const bought = order.printed === restOfDeposit ? 0 : numberOf(order)
  if (shop) shop[order.way === Way.brought ? 'ywmcnt' : 'ccnt'] += bought
  for (const place of state.periodOrders.filter(({ restOrderId }) => restOrderId === order.orderId)) place.printed = 5
}
/** So are its places in the draw, and the coins that it has brought. */
function takePart(order: OrderRow, state: State) {
  const places = state.periodOrders.filter(({ orderId }) => orderId === order.orderId)
  for (const place of places) order.linkNo === inDraw ? confirm(place, state) : release(place, state)
  handCoins(order, state)
}

const dues: Record<number, typeof orderDue> = {
  [PayKind.order]: orderDue,
  [PayKind.coins]: coinsDue,
  [PayKind.member]: memberDue,
  [PayKind.shop]: shopRechargeDue,
}

// ---- The money ----

/** Purses pay by themselves. Recharges are paid with cash alone. */
const purseOf = ({ payTag }: PrePayRequest) => (['purse', 'coins', 'stored'] as const).find(name => PayTag[name] === payTag)

function fromPurse(purse: Purse, yuan: number, { number, name, companyId }: Due, asked: Asked, state: State) {
  const { userId } = asked
  const owner = purse === 'stored' ? { userId, companyId, memberLevelId: usableCard(companyId, asked, state).memberLevelId } : { userId }
  spend(purse, cents(yuan), { ...owner, partner_trade_no: number, remark: name }, state)
}

/** They alone take what is left after a part in cash or coins. */
const providers = [PayTag.wechatPage, PayTag.wechat, PayTag.alipay]
const isAmount = (yuan: number) => yuan >= 0 && cents(yuan) / 100 === yuan

/** What is to be paid, with amounts that can be paid. Cash or coins pay a part of orders alone, and only beside a provider. */
function requestOf(wanted: PrePayRequest): PrePayRequest {
  // Merchants say how much in cents, all others in yuan.
  const payAmount = wanted.orderType === PayKind.shop ? wanted.payAmount / 100 : wanted.payAmount
  const comboPay = wanted.orderType === PayKind.order && wanted.comboPay ? 1 : 0
  const otherPayAmount = comboPay ? (wanted.otherPayAmount ?? 0) : 0
  if (!isAmount(payAmount) || !isAmount(otherPayAmount)) refuse('支付金额有误')
  if (comboPay && !payAmount) refuse('支付金额有误')
  const { payTag, comboPayType = PayTag.wechat } = wanted
  if (!(payTag in meansOf)) refuse('不支持该支付方式')
  if (comboPay && !([PayTag.purse, PayTag.coins].includes(payTag) && providers.includes(comboPayType))) refuse('不支持该组合支付方式')
  return { ...wanted, payAmount, comboPay, otherPayAmount }
}

function prepare(wanted: PrePayRequest, asked: Asked, state: State) {
  onlyFor(wanted.userId, asked)
  const request = requestOf(wanted)
  const due = (dues[request.orderType] ?? refuse('支付类型有误'))(request, asked, state)
  const purse = purseOf(request)
  if (request.orderType !== PayKind.order && purse && purse !== 'purse') refuse('充值不支持该支付方式')
  if (purse && !request.comboPay) {
    fromPurse(purse, request.payAmount, due, asked, state)
    due.grant()
    return null
  }

  const name = providerOf(request.comboPay ? request.comboPayType : request.payTag) === PaidBy.alipay ? '支付宝' : '微信'
  if (!asked.hasProviders) refuse(`${name}支付暂时无法使用，请选择其他支付方式`)
  const prepayid = crypto.randomUUID()
  state.prepared.set(prepayid, { request, userId: asked.userId, number: due.number, since: Date.now() })
  const signed = { appId: 'local', package: `prepay_id=${prepayid}`, sign: prepayid, signType: 'MD5' }
  const inApp = { partnerid: 'local', prepayid, noncestr: prepayid, timestamp: '0' }
  const form = `<form action="https://alipay.example/pay"><input name="out_trade_no" value="${prepayid}"></form>`
  const mweb_url = `https://wechat.example/pay?prepay_id=${prepayid}`
  // Only a member's recharge gets a number from here.
  const own = request.orderType === PayKind.member && { tradeNo: due.number }
  return { ...own, mweb_url, signMap: { ...signed, ...inApp, nonceStr: prepayid, timeStamp: '0' }, body: form }
}

/** A provider has taken the money. What was paid for can be gone by now, or paid by somebody else: then it goes into the payer's purse. */
function receive(prepayid: string, notice: Asked, state: State) {
  const { request, number, userId } = state.prepared.get(prepayid) ?? refuse('支付单不存在')
  const asked = { ...notice, userId }
  state.prepared.delete(prepayid)
  const payer = { userId, partner_trade_no: number }
  const pay_type = providerOf(request.comboPay ? request.comboPayType : request.payTag)
  book('outside', { ...payer, type: LedgerType.paidOutside, money: -request.payAmount, remark: '在线支付', pay_type }, state)
  try {
    const due = dues[request.orderType](request, asked, state)
    const purse = purseOf(request)
    if (request.comboPay && purse) fromPurse(purse, request.otherPayAmount ?? 0, due, asked, state)
    due.grant()
  } catch (fault) {
    if (!(fault instanceof Refusal)) throw fault
    book('purse', { ...payer, type: LedgerType.paidBack, money: request.payAmount, remark: '支付退回' }, state)
  }
}

export const paymentOperations: Operations = {
  'POST app/pay/getPayPreInfo': { role: 'personal', answer: (asked, state) => prepare(asked.body as PrePayRequest, asked, state) },
  // Only a test that plays WeChat or Alipay sends this: it alone has seen the number.
  'POST app/pay/notify': { answer: (asked, state) => receive((asked.body as { prepayid: string }).prepayid, asked, state) },
}
