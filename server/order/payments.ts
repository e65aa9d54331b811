import { sharesOf, sumOf } from '@/core/money'
import type { PrePayRequest } from '@/services/order/payment'
import {
  BillType,
  inDraw,
  LedgerStatus,
  LedgerType,
  OrderStatus,
  PaidBy,
  PayKind,
  PayMeans,
  PayTag,
  ShopAccount,
  tableBill,
  Way,
} from '@/services/terms'
import { rechargeCoupon } from '../data/coupons'
import { coinPlans } from '../data/members'
import { thankInviter } from '../commander/earnings'
import { book, cents, centsIn, counts, entriesOf, isRecharge, spend } from '../wallet/ledger'
import { bookRecharge, bookSale } from '../wallet/shopLedger'
import { matching, nextId, paged, sorted } from '../lists'
import { rewardBuyer, rewardMember } from '../merchant/memberProgramme'
import { shopRechargeDue } from '../merchant/recharges'
import { usableCard } from '../member/members'
import { type Asked, maskedMobile, onlyFor, type Operations, Refusal, refuse, Whole } from '../operation'
import { handCoins, isOfCoins } from './boughtCoins'
import { chargesOf, costOf } from './orderCost'
import { keepReceiver, named } from './orders'
import { isTooLate } from './pieces'
import { isGoods } from '../groupbuy/draws'
import { confirm, release } from '../groupbuy/periods'
import { rewardPromoter } from '../commander/promoters'
import type { State } from '../state'
import { onDesk } from '../rows/applications'
import { isPaid, numberOf, type OrderRow } from '../rows/orders'
import { timeText } from '../time'
import type { LedgerEntry, Purse } from '../rows/ledger'
import type { Due } from '../rows/payments'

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
    for (const order of orders) hand(order, state)
    // What hangs on the purchase comes before its draws: they can pay it back at once, and all that with it.
    if (total > 0) rewardPromoter(orders[0], state)
    thankInviter(orders[0], state)
    rewardBuyer(orders[0], total, asked, state)
    const used = { isUsed: 1, useorderid: payNo, updateDate: timeText(new Date()) }
    for (const id of orders[0].couponids.split(',').map(Number))
      for (const coupon of state.coupons) if (coupon.id === id) Object.assign(coupon, used)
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
function noteSavings({ due, asMember, byCoupons, byFreeOrder, share }: ReturnType<typeof costOf>, isMember: boolean, orders: OrderRow[]) {
  const byLevel = isMember ? due - asMember : 0
  const saved = {
    couponAmount: byCoupons / 100,
    memberDiscountAmount: (byFreeOrder + byLevel) / 100,
    memberDiscountRate: byLevel > 0 ? share / 10 : 0,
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
  const bought = numberOf(order)
  if (shop) shop[order.way === Way.brought ? 'ywmcnt' : 'ccnt'] += bought
  for (const place of state.periodOrders.filter(({ restOrderId }) => restOrderId === order.orderId)) place.printed = 5
}
/** So are its places in the draw, and the coins that it has brought. */
function takePart(order: OrderRow, state: State) {
  const places = state.periodOrders.filter(({ orderId }) => orderId === order.orderId)
  for (const place of places) order.linkNo === inDraw ? confirm(place, state) : release(place, state)
  handCoins(order, state)
  // Goods that were won with coins are still to be fetched.
  if (isOfCoins(order, state) && !places.some(({ prizes }) => prizes.some(isGoods))) order.ostatus = OrderStatus.done
}

// ---- Recharges ----

/** Whether a user has bought a plan as often as he may. */
const isUsedUp = ({ name, tries_limit }: (typeof coinPlans)[number], userId: number, { coins }: State) =>
  tries_limit > 0 &&
  coins.filter(({ type, buserId, remark }) => type === LedgerType.recharged && buserId === userId && remark === name).length >= tries_limit

function coinsDue({ payNo = '', businessId, receiveUserId, payAmount, payTag }: PrePayRequest, { userId }: Asked, state: State): Due {
  const plan = coinPlans.find(({ id }) => id === businessId) ?? refuse('充值档位不存在')
  const receiver = receiveUserId ?? userId
  if (!(payAmount > 0) || (!plan.freely && payAmount !== plan.price)) refuse('充值金额有误')
  if (!state.users.some(({ id }) => id === receiver)) refuse('充值用户不存在')
  // Under the number of an order it would pass for coins that a shop has sold.
  if (!payNo.startsWith(`CZ-${receiver}-`)) refuse('充值单号有误')
  if (isUsedUp(plan, userId, state)) refuse('该档位已达到限充次数')
  if (state.coins.some(({ partner_trade_no }) => partner_trade_no === payNo)) refuse('该充值已完成')
  const entry = {
    userId: receiver,
    type: LedgerType.recharged,
    money: plan.freely ? payAmount : plan.num,
    bmoney: payAmount,
    buserId: userId,
  }
  const pay_type = payTag === PayTag.purse ? PaidBy.purse : providerOf(payTag)
  const grant = () => {
    book('coins', { ...entry, pay_type, remark: plan.name, partner_trade_no: payNo }, state)
    if (plan.num >= 200) state.coupons.push(rechargeCoupon(userId, payNo, nextId(state.coupons)))
  }
  return { number: payNo, name: plan.name, companyId: plan.companyId, grant }
}

function memberDue({ companyId = 0, memberRechargeRuleId, payAmount, payTag, attach }: PrePayRequest, asked: Asked, state: State): Due {
  const offer = state.members.offers.find(({ id }) => id === memberRechargeRuleId) ?? refuse('充值项不存在')
  const card = usableCard(companyId, asked, state)
  if (offer.companyId !== companyId || offer.pay_amount !== cents(payAmount)) refuse('充值金额有误')
  // The client numbers its recharges, the server makes of it a number of its own.
  const number = `M${/CZMBR-\d+-(\d+)/.exec(attach)?.[1] ?? refuse('充值单号有误')}`
  if (state.stored.some(({ partner_trade_no }) => partner_trade_no === number)) refuse('该充值已完成')
  const grant = () => {
    const money = (offer.pay_amount + offer.give_amount) / 100
    const gifts = { given: offer.give_amount / 100, givenOrder: offer.free_order_amount / 100 }
    const recharge = { type: LedgerType.recharged, money, ...gifts, remark: '会员储值', partner_trade_no: number }
    book('stored', { userId: asked.userId, companyId, ...recharge }, state)
    const accountType = payTag === PayTag.purse ? ShopAccount.platform : ShopAccount.yinsheng
    bookRecharge({ companyId, accountType, transactionNo: number, reason: '会员储值' }, offer.pay_amount, state)
    if (offer.free_order_amount) addFreeOrder(card, offer, state)
    rewardMember(card, 'recharged', offer.pay_amount, state)
  }
  return { number, name: '会员储值', companyId, grant }
}
function addFreeOrder(
  { memberId, companyId }: { memberId: number; companyId: number },
  { free_order_amount, pay_amount }: State['members']['offers'][number],
  { members: { freeOrders } }: State,
) {
  const id = nextId(freeOrders)
  const createDate = timeText(new Date())
  const memberRecordDto = { money: pay_amount }
  const unused = { status: 0, delFlag: 0, payNo: '' }
  freeOrders.push({ id, memberId, companyId, ...unused, freeOrderAmount: free_order_amount, memberRecordDto, createDate })
}

const dues: Record<number, typeof orderDue> = {
  [PayKind.order]: orderDue,
  [PayKind.coins]: coinsDue,
  [PayKind.member]: memberDue,
  [PayKind.shop]: shopRechargeDue,
}

// ---- The money ----

const providerOf = (tag: number | undefined) => (tag === PayTag.alipay ? PaidBy.alipay : PaidBy.wechat)
/** Purses pay by themselves. Recharges are paid with cash alone. */
const purseOf = ({ payTag }: PrePayRequest) => (['purse', 'coins', 'stored'] as const).find(name => PayTag[name] === payTag)

function fromPurse(purse: Purse, yuan: number, { number, name, companyId }: Due, asked: Asked, state: State) {
  const { userId } = asked
  const owner = purse === 'stored' ? { userId, companyId, memberLevelId: usableCard(companyId, asked, state).memberLevelId } : { userId }
  spend(purse, cents(yuan), { ...owner, partner_trade_no: number, remark: name }, state)
}

const isAmount = (yuan: number) => yuan >= 0 && cents(yuan) / 100 === yuan

/** What is to be paid, with amounts that can be paid. Cash or coins pay a part of orders alone, and only beside a provider. */
function requestOf(wanted: PrePayRequest): PrePayRequest {
  // Merchants say how much in cents, all others in yuan.
  const payAmount = wanted.orderType === PayKind.shop ? wanted.payAmount / 100 : wanted.payAmount
  const comboPay = wanted.orderType === PayKind.order && wanted.comboPay ? 1 : 0
  const otherPayAmount = comboPay ? (wanted.otherPayAmount ?? 0) : 0
  if (!isAmount(payAmount) || !isAmount(otherPayAmount)) refuse('支付金额有误')
  if (comboPay && !payAmount) refuse('支付金额有误')
  if (comboPay && !['purse', 'coins'].includes(purseOf(wanted) ?? '')) refuse('不支持该组合支付方式')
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
  return { tradeNo: due.number, mweb_url, signMap: { ...signed, ...inApp, nonceStr: prepayid, timeStamp: '0' }, body: form }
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

// ---- What somebody has ----

function summary({ userId }: Asked, state: State) {
  const sum = (purse: Purse | 'outside', fits: typeof counts, types: number[]) =>
    centsIn(
      entriesOf(purse, { userId }, state)
        .filter(entry => fits(entry) && (!types.length || types.includes(entry.type)))
        .filter(entry => purse !== 'outside' || !isRecharge(entry, state)),
    ) / 100
  const of = (purse: Purse | 'outside', ...types: number[]) => sum(purse, counts, types)
  /** What is still to be released. */
  const waiting = (purse: Purse, ...types: number[]) => sum(purse, ({ status }) => status === LedgerStatus.waiting, types)
  return {
    balance: of('purse'),
    bi_balance: of('coins'),
    bi_buy: of('coins', LedgerType.exchanged, LedgerType.recharged),
    bi_ret: of('coins', LedgerType.coinsPaidBack),
    bi_win: of('coins', LedgerType.won),
    bi_use: -of('coins', LedgerType.paidWithCoins),
    red1: of('purse', LedgerType.won),
    red2: waiting('purse', LedgerType.won),
    tguan1: of('purse', LedgerType.rebate),
    tguan2: waiting('purse', LedgerType.rebate),
    tzhang1: of('purse', LedgerType.commission),
    tzhang2: waiting('purse', LedgerType.commission),
    dfamt: waiting('purse'),
    dfamt_bi: waiting('coins'),
    retamt: of('purse', LedgerType.paidBack),
    pay_oth: -of('purse', LedgerType.paid),
    pay_wxzfb: -of('outside', LedgerType.paidOutside),
    pay_tx: -of('purse', LedgerType.withdrawn),
  }
}

const { ownRecharge, rechargeGiven, rechargeGot } = BillType
const typeNames: Record<number, string> = {
  [LedgerType.exchanged]: '购物额度兑换',
  [LedgerType.recharged]: '充值购物币',
  [LedgerType.paidWithCoins]: '购物币支付',
  [LedgerType.coinsPaidBack]: '购物币退款',
  52: '抽奖获得的购物币',
  [ownRecharge]: '自己充值购物币',
  [rechargeGiven]: '帮他人充值购物币',
  [rechargeGot]: '他人给我充值购物币',
}
/** Coins that were won have a number of their own here. A recharge has one for each of its sides, too. */
const coinType = ({ type }: LedgerEntry) => (type === LedgerType.won ? 52 : type)
const sidesOf = ({ userId, buserId }: LedgerEntry): number[] =>
  !buserId || buserId === userId ? [ownRecharge] : [rechargeGiven, rechargeGot]
/** The side that was asked for, or that of who asks. */
function sideType(entry: LedgerEntry, asker: number, wanted = 0): number {
  const [paid, got = paid] = sidesOf(entry)
  return sidesOf(entry).includes(wanted) ? wanted : entry.buserId === asker ? paid : got
}
/** With those who have paid and who have got it. */
function coinEntry({ userId, buserId = 0, ...entry }: LedgerEntry, asked: Asked, { users }: State) {
  const [owner, payer] = [userId, buserId].map(wanted => users.find(({ id }) => id === wanted))
  return {
    ...entry,
    typeValue: typeNames[entry.type] ?? '',
    userId,
    contact: owner?.contact,
    headerImg: owner?.headerImg,
    mobile: userId === asked.userId ? owner?.mobile : maskedMobile(owner?.mobile),
    buserId,
    bcontact: payer?.contact,
    bheaderImg: payer?.headerImg,
  }
}

export const paymentOperations: Operations = {
  'POST app/pay/getPayPreInfo': { role: 'personal', answer: (asked, state) => prepare(asked.body as PrePayRequest, asked, state) },
  'GET auth/getUserOpenId': {
    owner: 'userId',
    answer: ({ userId, hasProviders }) => (hasProviders ? { openId: `local-${userId}` } : refuse('微信支付暂时无法使用')),
  },
  // Only a test that plays WeChat or Alipay sends this: it alone has seen the number.
  'POST app/pay/notify': { answer: (asked, state) => receive((asked.body as { prepayid: string }).prepayid, asked, state) },
  'POST app/pay/getPayResult': {
    role: 'personal',
    answer({ body, userId }, { stored, shopRecharges }) {
      const { tradeNo } = body as { tradeNo: string }
      const isStored = stored.some(entry => entry.userId === userId && entry.partner_trade_no === tradeNo)
      return { payStatus: Number(isStored || shopRecharges.some(({ orderid, status }) => orderid === tradeNo && status === 1)) }
    },
  },

  'product_custservice/myBalanceNew': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer: (asked, state) => [summary(asked, state)],
  },
  'GET moneyChangeRecord/check': {
    owner: 'userId',
    answer: ({ params, userId }, state) =>
      Number(isUsedUp(coinPlans.find(({ id }) => String(id) === params.productId) ?? refuse('充值档位不存在'), userId, state)),
  },
  'main_member/memberList': {
    answer: asked => ({ payRankList: matching(coinPlans, asked, { companyId: 'companyId' }) }),
  },
  'redEnvelope_surplusMoney/saveIsRead': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer({ params, userId }, { coins }) {
      const ids = (params.ids ?? '').split(',').map(Number)
      for (const entry of coins) if (entry.userId === userId && ids.includes(entry.id)) entry.isRead = 1
    },
  },
  'redEnvelope_changePurse/getChongZhiList': {
    role: 'personal',
    answer(asked, state) {
      const { type = '', partner_trade_no: number, gtype, isRead } = asked.params
      // Whoever knows the number of a recharge was sent its receipt, and may see it. Of any other movement of coins he learns nothing.
      const own = state.coins.filter(
        ({ userId, buserId, type }) =>
          [userId, buserId].includes(asked.userId) || (number !== undefined && type === LedgerType.recharged && buserId !== undefined),
      )
      const rows = own.filter(
        entry =>
          (gtype !== '2' || sideType(entry, asked.userId) === rechargeGot) &&
          (isRead === undefined || Number(isRead) === (entry.isRead ?? 0)),
      )
      const bySide = [ownRecharge, rechargeGiven, rechargeGot].some(side => String(side) === type) || (number && !type)
      const typed = rows.map(entry => ({
        ...entry,
        type: bySide && entry.type === LedgerType.recharged ? sideType(entry, asked.userId, Number(type)) : coinType(entry),
      }))
      const fitting = matching(typed, asked, { type: 'type', status: 'status', partner_trade_no: 'partner_trade_no' })
      const newest = sorted(fitting, { ...asked, params: { orderby: 'createDate desc' } }, 'createDate')
      return new Whole({ data: paged(newest, asked).map(entry => coinEntry(entry, asked, state)) })
    },
  },
}
