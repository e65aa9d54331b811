/*
 * Binds promoters to shops and customers to promoters, and pays for what they bring. An
 * application becomes a row in state.promoters, which promotersNow settles; an order names a
 * promoter by his code, rewardPromoter records and books the reward, and takeRewardBack cancels it
 * with a second, negative row. Rewards are never edited or removed here, so lists and figures come
 * from both kinds of rows. A reward carries two shops, the one that sold (companyId) and the one
 * the promoter belongs to (boundTo); his own views go by the latter.
 */
import { LedgerType, OrderStatus } from '@/services/terms'
import { promoter, promoterTerms } from '../data/promoters'
import { book, cents, centsIn } from '../wallet/ledger'
import { bookPromotion } from '../wallet/shopLedger'
import { longId, matching, paged } from '../lists'
import { type Asked, type Operations, refuse, Whole } from '../operation'
import type { State } from '../state'
import { isPaid, type OrderRow } from '../rows/orders'
import { day, timeText } from '../time'

/** So long a shop takes to look at an application. */
const reviewTime = 20_000

const termsOf = (companyId: number) => promoterTerms.find(terms => terms.companyId === companyId)
const shopOf = (companyId: number, { shops }: State) => shops.find(({ id }) => id === companyId) ?? refuse('没有这家门店')

/** All promoters, after the shops have looked at the applications that were due. */
function promotersNow({ promoters }: State) {
  // No timer settles applications: the first reader after the due time does, and the result stays
  // in the row. One made at 0 s is still open for a reader at 19 s and decided at 20 s.
  for (const applied of promoters.filter(({ state, due }) => state === 0 && due <= Date.now())) {
    const isStranger = applied.position === 3
    Object.assign(applied, isStranger ? { state: 2, remark: '没有查到您的员工信息，请联系平台。' } : { state: 1, remark: '' })
  }
  return promoters
}
/**
 * The shop id arrives as text, so the row's number is compared as text. A row in any state will
 * do, which lets a user end an application that is still waiting.
 */
const own = ({ userId, params }: Asked, state: State) =>
  promotersNow(state).find(row => row.userId === userId && String(row.companyId) === params.companyId) ?? refuse('您还不是该店的推广员')

/** Whose code the buyer has given. His own doesn't count. */
const promoterOf = ({ sourceId, companyId, userId }: OrderRow, state: State) =>
  promotersNow(state).find(
    row => row.code === sourceId && row.state === 1 && row.userId !== userId && (row.companyId === companyId || row.promo_code === 1),
  )
/** The promoter who has brought a buyer gets his reward, once for each payment that the shop counts. At a table each guest can have named one. */
export function rewardPromoter(orders: OrderRow[], state: State, now = new Date()) {
  // Only the first order with a valid promoter earns a reward, so a table whose guests named
  // different promoters still pays one.
  const order = orders.find(order => promoterOf(order, state))
  if (!order) return
  const { companyId, userId, payNo } = order
  const found = promoterOf(order, state)!
  const terms = termsOf(companyId)
  if (!terms?.openswitch) return
  const earlier = state.rewards.filter(
    reward => reward.userId === found.userId && reward.companyId === companyId && reward.buyerId === userId,
  )
  // A reward that was taken back leaves two rows with the same payNo, and isKept drops both. With
  // num 1 and one reward taken back, 0 rows count and the buyer's next payment earns again. A num
  // of 0 sets no limit.
  if (terms.num && earlier.filter(({ payNo }) => isKept(payNo, state)).length >= terms.num) return

  const { companyName } = shopOf(companyId, state)
  // The amount comes from the shop's terms, not from the size of the order. boundTo can differ
  // from companyId when promo_code is 1.
  const reward = {
    id: longId(state.rewards.length + 1),
    orderid: order.orderId,
    userId: found.userId,
    buyerId: userId,
    companyId,
    companyName,
    boundTo: found.companyId,
    payNo,
    money: terms.money,
    promoCode: found.promo_code,
    businessType: 1,
    businessTypeStr: '已到账',
    createdate: timeText(now),
    paycode: '在线支付',
    remark: '',
  }
  state.rewards.unshift(reward)
  payReward(reward, state)
  bookPromotion(order, cents(reward.money), state, now)
}
const isKept = (payNo: string, { rewards }: State) => !rewards.some(reward => reward.payNo === payNo && reward.businessType === 2)
/** The promoter loses his reward when the buyer has got all his money back. */
export function takeRewardBack(payNo: string, state: State, now: Date) {
  const reward = state.rewards.find(reward => reward.payNo === payNo)
  // Goes by ostatus, so the caller has to mark the order as refunded before calling here. Of two
  // orders in one payment, refunding one leaves the reward in place.
  const isLeft = state.orders.some(order => order.payNo === payNo && order.ostatus !== OrderStatus.refunded)
  if (!reward || isLeft || !isKept(payNo, state)) return
  // Copies the reward with its sign turned, so that 0.6 and -0.6 add up to 0 in the figures. The
  // second row also makes isKept false, so a repeated call does nothing.
  const taken = { businessType: 2, businessTypeStr: '已扣减', money: -reward.money, paycode: '顾客退款', remark: '顾客退款' }
  const id = longId(state.rewards.length + 1)
  state.rewards.unshift({ ...reward, ...taken, id, createdate: timeText(now) })
  payReward(state.rewards[0], state)
  const order = state.orders.find(({ orderId }) => orderId === reward.orderid)
  if (order) bookPromotion(order, cents(taken.money), state, now)
}
/** A reward is cash at once. What a customer gives back is taken from it. */
export function payReward({ userId, businessType, money, payNo, createdate }: State['rewards'][number], state: State) {
  const remark = businessType === 2 ? '门店奖励退款' : '门店推广奖励'
  // A negative amount takes from the purse through the same booking, which carries the row's own
  // time and not the moment of the call.
  book('purse', { userId, type: LedgerType.promotion, money, remark, partner_trade_no: payNo }, state, new Date(createdate))
}

function figures(asked: Asked, state: State) {
  const { userId, companyId } = own(asked, state)
  const rewards = state.rewards.filter(reward => reward.userId === userId && reward.boundTo === companyId)
  const sum = (isMeant: (date: string) => boolean) => centsIn(rewards.filter(({ createdate }) => isMeant(createdate))) / 100
  // Dates are compared as text from the year downwards. Going back 6 days gives seven days with
  // today: on 2026-03-10 the week starts at 2026-03-04.
  const [today, yesterday, weekAgo] = [0, 1, 6].map(days => timeText(new Date(Date.now() - days * day)).slice(0, 10))
  const [month, year] = [today.slice(0, 7), today.slice(0, 4)]
  // One day before the first of a month falls in the month before: 2026-03-01 gives 2026-02, and
  // 2027-01-01 gives 2026-12.
  const lastMonth = timeText(new Date(new Date(`${month}-01T00:00`).getTime() - day)).slice(0, 7)
  // cnt leaves out the rows that take rewards back, while the sums include them: one reward paid
  // and lost gives cnt 1 and amt 0.
  return {
    userId,
    yq: state.promoted.filter(row => row.promoterId === userId && row.companyId === companyId).length,
    cnt: rewards.filter(({ businessType }) => businessType === 1).length,
    buy: 0,
    tday: sum(date => date.startsWith(today)),
    pday: sum(date => date.startsWith(yesterday)),
    day7: sum(date => date >= weekAgo),
    tmonth: sum(date => date.startsWith(month)),
    pmonth: sum(date => date.startsWith(lastMonth)),
    tyear: sum(date => date.startsWith(year)),
    pyear: sum(date => date.startsWith(String(Number(year) - 1))),
    amt: sum(() => true),
  }
}

export const promoterOperations: Operations = {
  'stone_GPromoCodeRec/queryCompany': {
    answer({ params }, state) {
      const shop = state.shops.find(({ id }) => String(id) === params.companyId)
      const terms = shop && termsOf(shop.id)
      if (!terms) return null
      const { companyName, companySite, companyLogo } = shop
      const { companyId: _companyId, ...promised } = terms
      return { ...promised, companyName, companySite, companyLogo }
    },
  },
  'stone_GPromoCodeRec/queryBind': {
    owner: 'userId',
    answer({ userId }, state) {
      const bound = promotersNow(state).filter(row => row.userId === userId)
      if (!bound.length) refuse('您还没有绑定门店')
      return bound.map(({ due: _due, userId: _userId, ...row }) => ({ ...row, companyName: shopOf(row.companyId, state).companyName }))
    },
  },
  'stone_GPromoCodeRec/bind': {
    owner: 'userId',
    answer({ userId, params }, state) {
      const { id } = shopOf(Number(params.companyId), state)
      if (!termsOf(id)) refuse('该门店暂未开放推广')
      if (!params.name?.trim() || !params.phone?.trim()) refuse('申请信息不完整')
      const known = promotersNow(state).find(row => row.userId === userId && row.companyId === id)
      // Only a refused applicant may apply again. His old row is then replaced, so that binding
      // adds no second row for the same user and shop.
      if (known && known.state !== 2) refuse(known.state === 0 ? '您的申请正在审核中，请勿重复提交' : '您已经是该店的推广员')
      const rest = state.promoters.filter(row => row !== known)
      const remark = '门店正在审核您的申请，请稍后查看。'
      state.promoters = [...rest, promoter(userId, id, Number(params.position), 0, remark, Date.now() + reviewTime)]
    },
  },
  'stone_GPromoCodeRec/secureBind': {
    owner: 'userId',
    answer(asked, state) {
      const ended = own(asked, state)
      state.promoters = state.promoters.filter(row => row !== ended)
    },
  },
  // A customer gives the code of the promoter who has brought him.
  'stone_GPromoCodeRec/scanCode': {
    owner: 'userId',
    answer({ userId, params }, state) {
      const { companyId, userId: promoterId } =
        promotersNow(state).find(({ code, state }) => code === params.code && state === 1) ?? refuse('邀请码无效')
      // The first promoter of a customer in a shop stays. A later code, or the promoter's own,
      // raises no error and changes nothing.
      const isKnown = state.promoted.some(row => row.userId === userId && row.companyId === companyId)
      if (promoterId !== userId && !isKnown) state.promoted.push({ userId, companyId, promoterId })
    },
  },
  'stone_GPromoCodeRec/queryUserList': {
    owner: 'userId',
    answer(asked, state) {
      const { userId, companyId } = own(asked, state)
      return state.promoted
        .filter(row => row.promoterId === userId && row.companyId === companyId)
        .map(({ userId: ouserid }) => {
          const { contact, headerImg } = state.users.find(({ id }) => id === ouserid) ?? {}
          const hasBought = state.orders.some(order => order.userId === ouserid && order.companyId === companyId && isPaid(order))
          return { ouserid, contact, headerImg, status: Number(hasBought) }
        })
    },
  },
  'stone_GPromoCodeRec/queryInvitation': {
    owner: 'userId',
    answer({ userId, params }, { promoted, promoters }) {
      const bond = promoted.find(row => row.userId === userId && String(row.companyId) === params.companyId)
      // Without a bond promoterId is undefined and matches no row, so bond.companyId isn't read
      // and the answer is an empty text.
      return promoters.find(row => row.userId === bond?.promoterId && row.companyId === bond.companyId)?.code ?? ''
    },
  },
  'product_shopapply/QueryShopReward': {
    owner: 'userid',
    answer: (asked, { rewards }) =>
      new Whole({ rspCode: 0, list: paged(matching(rewards, asked, { userid: 'userId', companyId: 'boundTo' }), asked) }),
  },
  'product_shopapply/QueryShopRewardCnt': { owner: 'userid', answer: (asked, state) => [figures(asked, state)] },

  'main_cooperationInfo/saveCooperationInfo': {
    owner: 'userId?',
    signed: ['userId', 'xcxAppId', 'appId', 'timestamp'],
    answer({ params }, { cooperations }) {
      const { contact, mobile, addr, ...more } = JSON.parse(params.datajson ?? '{}') as Record<string, unknown>
      if (!contact || !mobile || !addr) refuse('申请信息不完整')
      cooperations.push({ contact, mobile, addr, ...more })
    },
  },
}
