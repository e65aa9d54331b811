import { sumOf } from '@/core/money'
import type { OrderDraws } from '@/services/groupbuy/orderDraws'
import { GWPeriodStatus, GWPrizeKind, inDraw, isForAll, OrderStatus, PrizePicture, SaleMode, WonPrize } from '@/services/terms'
import { matching, nextId, paged, sorted } from '../lists'
import { type Asked, checkCounter, maskedMobile, type Operations, refuse, Whole } from '../operation'
import { toldOfGroupBuy } from '../order/answeredFields'
import { lookedUp, rowOf } from '../order/orders'
import { gradeWon, isGoods, isInCoins, isReleasedByHand, winnings } from './draws'
import { periodAt, type PeriodRow, termsOf, toldOf } from './offers'
import { allPeriods, asItIs, drawDue, periodOf, placesOf, spellTypeOf, stateOf } from './periods'
import type { State } from '../state'
import type { PeriodOrder } from '../rows/places'
import { isPaid, type OrderRow } from '../rows/orders'
import { timeText } from '../time'

/** What zones sort by: how likely the best prize is, how likely a red envelope beside it, and how much is in one. */
function chancesOf({ type, totalNum, lotteryNum, successNum, mark, allCouponMoney, couponMoney }: PeriodRow) {
  const share = totalNum && (isForAll(type) ? lotteryNum : successNum) / totalNum
  const hasPacket = totalNum > 0 && mark !== SaleMode.drawOfCoins
  return { successNum: share, unNum: hasPacket ? 1 - share : 0, secend_couponMoney: hasPacket ? allCouponMoney || couponMoney : 0 }
}

function groupBuys(periods: PeriodRow[], asked: Asked, state: State, usual: Asked['params'] = {}) {
  const { uId, name = '' } = asked.params
  const marks = new Map(state.favourites.filter(({ userId }) => userId === asked.userId).map(({ id, pid }) => [pid, id]))
  const unwanted = (asked.params.nonum ?? '').split(',')
  const rows = periods
    .filter(({ gid, productName }) => productName.includes(name.trim()) && (!Number(uId) || marks.has(gid)))
    .filter(({ totalNum }) => !unwanted.includes(String(totalNum)))
    .map(period => ({ ...period, fid: marks.get(period.gid) ?? 0, snum: period.ccnt, pId: period.sid }))
  // Group buys that were taken down (`gstatus` 1) are listed only when they are asked for.
  const wanted = { ...asked, params: { gstatus: '0', ...usual, ...asked.params } }
  const fitting = matching(rows, wanted, {
    gid: 'gid',
    pid: 'pid',
    sid: 'sid',
    companyId: 'companyId',
    companyPId: 'companyPId',
    shopType: 'shopType',
    business: 'business',
    type: 'type',
    typeId: 'productTypeId',
    num: 'totalNum',
    status: 'pstatus',
    // Here `pstatus` asks for the state of the product, whatever its period has come to.
    pstatus: 'productStatus',
    gstatus: 'gstatus',
    mbfg: 'mbfg',
    mbId: 'mbId',
    takeOut: 'takeOut',
    display_switch: 'display_switch',
    rg: 'regimental',
    member_mall_switch: 'member_mall_switch',
  })
  const sortable = fitting.map(row => ({ ...row, ...chancesOf(row), row }))
  const byChance = ['successNum', 'unNum', 'secend_couponMoney'] as const
  const inOrder = sorted(sortable, asked, ...byChance, 'sort', 'ccnt', 'snum', 'pId', 'spellprice', 'endDate', 'maxdate', 'periods', 'sid')
  return paged(
    inOrder.map(({ row }) => toldOf(row)),
    asked,
  )
}

/** Those of commanders are left out unless they are asked for. */
const openPeriods = (asked: Asked, state: State) =>
  groupBuys(
    allPeriods(state).filter(({ pstatus }) => pstatus === GWPeriodStatus.open),
    asked,
    state,
    { mbfg: '0' },
  )

/** What a place has won where there are grades. */
function gradeRow(place: PeriodOrder, state: State) {
  const grade = gradeWon(place, termsOf(periodAt(place.periodsid, state), state))!
  const { gradeValue, gradeType, productName, productPhotos } = grade
  const spellGrade = { ...grade, spellGradeId: grade.id, isHx: place.prizes[0]?.isHx, prizeCount: 1 }
  return { prizeType: gradeType, gradeValue, ...(gradeType === GWPrizeKind.goods && { spellGrade, productName, productPhotos }) }
}

/** With the number of its order anybody could fetch the goods: so it is told to the buyer and the shop alone, and to whoever knows it already. */
function numbersOf({ userId, orderId, payNo }: PeriodOrder, { companyId }: Pick<PeriodRow, 'companyId'>, asked: Asked) {
  const isKnown = userId === asked.userId || companyId === asked.shopId || orderId === asked.params.orderId
  return isKnown ? { orderId, payNo } : { orderId: '', payNo: '', restOrderId: '' }
}

/** The number that all places of an order share in its draws. */
const oidOf = ({ orderId }: Pick<PeriodOrder, 'orderId'>, { periodOrders }: State) =>
  periodOrders.find(place => place.orderId === orderId)!.id

/** A place as the order queries answer it: with its buyer and its period. */
function orderRow(kept: PeriodOrder, state: State, asked: Asked) {
  const place = asItIs(kept, asked, state)
  const { gradeValue: _, ...period } = periodOf(place.periodsid, state)
  const buyer = state.users.find(({ id }) => id === place.userId)
  const gifts = state.gifts.filter(({ order_id }) => order_id === place.orderId)
  return {
    ...period,
    ...place,
    ...numbersOf(place, period, asked),
    spellType: spellTypeOf(period),
    periodsSwitch: Number(isReleasedByHand(place, state)),
    linkNo: inDraw,
    contact: buyer?.contact,
    headerImg: buyer?.headerImg,
    mobile: place.userId === asked.userId ? buyer?.mobile : '',
    product_id: period.productId,
    id: oidOf(place, state),
    oid: oidOf(place, state),
    sn: `${place.periodsid}${String(place.id).padStart(5, '0')}`,
    wxtype: period.write_off_type,
    anum: 1,
    owcnt: place.win,
    amount: period.spellprice,
    payamount: period.spellprice,
    cmoney: sumOf([place.redmoney, ...place.prizes.filter(({ type }) => type === WonPrize.money).map(({ money }) => money)]),
    cmoneysm: place.redmoneysm,
    pstatus: stateOf(periodOf(place.periodsid, state), asked),
    issp: place.win_date ? GWPeriodStatus.drawn : GWPeriodStatus.open,
    isrd: place.isbc === 1 ? 3 : 0,
    ...(place.grade > 0 ? gradeRow(place, state) : place.prizes.length > 0 && { winMark: 5, prizeRecordList: place.prizes }),
    ...(place.coupon > 0 && { winMark: SaleMode.drawOfCoupons }),
    zpall: gifts.length,
    zpcnt: gifts.filter(({ hx_status }) => hx_status === 1).length,
  }
}

/** An order with the period that it is in, as the lists of draws show it. */
function drawOrderRow(order: OrderRow, asked: Asked, state: State) {
  const row = {
    ...rowOf(order, asked, state),
    mbfg: 0,
    write_off_day: order.wxday,
    hxstatus: Number(order.ostatus === OrderStatus.done && order.hxcnt > 0),
  }
  if (!order.periodsid) return row
  const { photos, spellprice, spellGroupPrice, periods, cnt, endDate, mbfg, mbId, earnestMark } = periodOf(order.periodsid, state)
  const places = placesOf(order.periodsid, state)
    .filter(({ orderId }) => orderId === order.orderId)
    .map(place => asItIs(place, asked, state))
  // An order that was paid with a coupon, or was free, has left its draw.
  if (!places.length) return row
  const [{ id, printed }] = places
  // What is drawn at once has its result, however long the period stays open for others.
  const isDrawn = places.every(({ win_date }) => win_date)
  return {
    ...row,
    pstatus: isDrawn && row.pstatus === GWPeriodStatus.open ? GWPeriodStatus.drawn : row.pstatus,
    id,
    oid: id,
    printed,
    photos,
    spellprice,
    spellGroupPrice,
    periods,
    cnt,
    endDate,
    mbfg,
    mbId,
    earnestMark,
    redmoney: row.cmoney,
    win: Number(places.some(({ win }) => win === 1)),
    isrd: row.isbc === 1 ? 3 : 0,
  }
}

/** A place as everybody may see it who looks at its period. */
function entryRow(kept: PeriodOrder, period: PeriodRow, state: State, asked: Asked) {
  const place = asItIs(kept, asked, state)
  const { userId, retmoney, prizes, win } = place
  const buyer = state.users.find(({ id }) => id === userId)
  const terms = termsOf(periodAt(period.sid, state), state)
  const { money, coins } = winnings(place, terms)
  const isCoins = isInCoins(place, terms) || (coins > 0 && !money)
  const won = [
    ...(money > 0 ? [`${money}元红包`] : []),
    ...(coins > 0 ? [`${coins}枚购物币`] : []),
    ...prizes.filter(isGoods).map(({ prizeName, prizeCount }) => `${prizeName}x${prizeCount}`),
    ...(place.coupon > 0 ? ['优惠券'] : []),
    ...(retmoney > 0 ? [`退款${retmoney}元`] : []),
  ]
  return {
    groupOrderId: oidOf(place, state),
    orderId: numbersOf(place, period, asked).orderId,
    userId,
    userName: buyer?.contact,
    userPhone: maskedMobile(buyer?.mobile),
    headerImg: buyer?.headerImg,
    prizeType: gradeWon(place, terms)?.gradeType ?? (isCoins ? GWPrizeKind.coins : GWPrizeKind.money),
    prizeFlag: money > 0 || coins > 0 || retmoney > 0 ? (isCoins ? PrizePicture.coins : PrizePicture.byKind) : PrizePicture.own,
    // A group that was dissolved has no draw to wait for.
    prizeInfo: place.win_date || retmoney > 0 ? won.join('+') || (win ? '抽中商品' : '未抽中') : '****',
    prizeValue: place.grade > 0 ? `${'一二三四五六七八九十'[place.grade - 1] ?? place.grade}等奖` : '',
    productImg: (prizes.find(isGoods)?.prizePhotos ?? period.photos).split(',')[0],
    periodsSwitch: Number(isReleasedByHand(place, state)),
    companyId: period.companyId,
    redmoneysm: money || coins,
    createDate: place.create_date,
    pstatus: stateOf(period, asked),
    totalNum: period.totalNum,
  }
}

/** The gifts of an order or a payment: for its buyer, and for any shop, where the buyer shows the code. */
function giftsOf({ params, userId, shopId }: Asked, { periodOrders, gifts }: State) {
  const seen = periodOrders.filter(place => place.userId === userId || shopId)
  const wanted = params.orderId?.split(',') ?? []
  const orders = seen.filter(({ orderId, payNo }) => wanted.includes(orderId) || payNo === params.payNo)
  return gifts.filter(({ order_id }) => orders.some(({ orderId }) => orderId === order_id))
}

/** A merchant asks for what his shop has sold, not for what he has bought himself. */
const isOfShop = ({ params, shopId }: Asked) => Boolean(shopId) && Number(params.companyId) === shopId && !params.userId && !params.orderId
/** With `zp` those whose gifts are all fetched (1), or not (4). */
function soldInDraws({ params, shopId }: Asked, state: State) {
  const { zp, winstart = '', winend = '~' } = params
  const isWanted = (orderId: string) => {
    const gifts = state.gifts.filter(({ order_id }) => order_id === orderId)
    const isWaiting = gifts.some(({ hx_status }) => hx_status !== 1)
    return zp === '4' ? isWaiting : zp !== '1' || (gifts.length > 0 && !isWaiting)
  }
  return state.orders.filter(
    ({ companyId, periodsid, status, orderId, create_date }) =>
      companyId === shopId && periodsid && status && create_date >= winstart && create_date <= winend && isWanted(orderId),
  )
}

const anybody = ['appId', 'timestamp']

export const groupBuyOperations: Operations = {
  'product_custservice/QuerySpellfast': { owner: 'uId?', answer: openPeriods },
  'product_goodtype/QuerySpellPeriods': { owner: 'uId?', answer: (asked, state) => groupBuys(allPeriods(state), asked, state) },
  'product_goodtype/QuerySpellOrder_new': {
    role: 'personal',
    answer(asked, state): OrderDraws {
      const list = state.periodOrders
        .filter(({ payNo, userId, ostatus }) => payNo === asked.params.payNo && userId === asked.userId && ostatus !== OrderStatus.unpaid)
        .map(place => orderRow(place, state, asked))
      const prizes = list.flatMap(place => place.prizes).filter(isGoods)
      const usedAwardCount = prizes.filter(({ isHx }) => isHx === 1).length
      return { remainAwardCount: prizes.length - usedAwardCount, usedAwardCount, list: list.map(toldOfGroupBuy) }
    },
  },
  // The results of a user's draws, all or some of them, have been shown to him.
  'product_goodtype/UpdateSpellOrder': {
    role: 'personal',
    answer(asked, state) {
      const own = state.periodOrders.filter(({ userId, win_date }) => userId === asked.userId && win_date)
      const named = own.map(place => ({ place, id: oidOf(place, state) }))
      for (const { place } of matching(named, asked, { id: 'id' })) place.checked = Number(asked.params.checked ?? 0)
    },
  },
  'product_shopapply/QuerySpellHot2': {
    answer: (asked, state) => paged(matching(state.results, asked, { pstatus: 'pstatus' }), asked),
  },
  'product_goodtype/QuerySpellOrder': {
    owner: 'userId?',
    answer(asked, state) {
      // Type 3 asks for what was bought at a new user's price.
      const isWanted = ({ receiveUser }: { receiveUser: number }) => asked.params.type !== '3' || receiveUser === 1
      const rows = state.periodOrders.map(place => orderRow(place, state, asked)).filter(isWanted)
      const fitting = matching(rows, asked, {
        id: 'id',
        orderId: 'orderId',
        sid: 'periodsid',
        pid: 'pid',
        userId: 'userId',
        status: 'pstatus',
        checked: 'checked',
        mbfg: 'mbfg',
      })
      return paged(sorted(fitting, asked, 'orderId', 'create_date'), asked).map(toldOfGroupBuy)
    },
  },

  'product_goodtype/QueryOnlyOrder': {
    role: 'personal',
    owner: 'userId?',
    answer(asked, state) {
      const isOfDraws = asked.params.status !== undefined
      const orders = (isOfShop(asked) ? soldInDraws(asked, state) : lookedUp(asked, state)).filter(
        order => !isOfDraws || (order.periodsid && isPaid(order)),
      )
      const rows = orders.map(order => drawOrderRow(order, asked, state))
      const fields = {
        orderId: 'orderId',
        payNo: 'payNo',
        companyId: 'companyId',
        status: 'pstatus',
        checked: 'checked',
        mbfg: 'mbfg',
      } as const
      return paged(matching(rows, asked, fields), asked).map(toldOfGroupBuy)
    },
  },

  'GET app/spell/period-detail': {
    answer(asked, state) {
      const period = periodOf(asked.params.periodId, state)
      const places = placesOf(period.sid, state).filter(({ ostatus }) => ostatus !== OrderStatus.unpaid)
      return {
        status: stateOf(period, asked),
        full: Number(period.cnt >= period.totalNum),
        detailList: places.map(place => entryRow(place, period, state, asked)),
      }
    },
  },

  // ---- Terms ----

  'product_custservice/QuerySpellCondition': {
    answer: asked => matching([{ type: 5, num: 3 }], asked, { type: 'type' }),
  },
  // Special offers are for everybody once.
  'product_order/QueryTjAllow': {
    answer({ params, userId }, state) {
      if (placesOf(Number(params.sid), state).some(place => place.userId === userId)) refuse('本期特价您已买过，请参加下一期')
    },
  },

  // ---- Favourites ----

  'product_shopapply/SaveFav': {
    role: 'personal',
    answer({ body, userId }, state) {
      const ids = (body as { id?: number; del?: number; pid?: number }[]).map(change => {
        const old = state.favourites.findIndex(mark => mark.userId === userId && (mark.id === change.id || mark.pid === change.pid))
        if (change.del) return state.favourites.splice(old, Number(old >= 0))[0]?.id
        if (old >= 0) return state.favourites[old].id
        const id = nextId(state.favourites)
        state.favourites.push({ id, userId, pid: Number(change.pid) })
        return id
      })
      return new Whole({ ids: ids.join() })
    },
  },

  // ---- Draws ----

  // Draws are held and paid by themselves. Clients only hurry them.
  'product_spell/spellonopen': { answer: (_, state) => drawDue(state) },
  'product_spell/spellimmedopen': { answer: (_, state) => drawDue(state) },
  'product_spell/spellcancelorred': { answer: (_, state) => drawDue(state) },

  // ---- Group buys of commanders ----

  // ---- Gifts ----

  'product_business/QueryGift': {
    role: 'personal',
    signed: [...anybody, 'userId?'],
    answer: giftsOf,
  },
  // Hands out so many of an order's gifts, which only their shop does, or keeps the picture of the code that they are fetched with.
  'product_business/UpdateGift': {
    role: 'personal',
    signed: [...anybody, 'userId'],
    answer(asked, state) {
      const { params } = asked
      const gifts = giftsOf(asked, state)
      const waiting = gifts.filter(({ hx_status }) => hx_status !== 1)
      const count = Number(params.zpcnt ?? 0)
      if (params.zpcnt !== undefined && !(Number.isInteger(count) && count > 0)) refuse('核销数量有误')
      if (count) checkCounter(asked)
      if (count && gifts.some(gift => gift.cid_gift !== asked.shopId)) refuse('无权核销该赠品')
      if (count > waiting.length) refuse('赠品已核销')
      const update_date = timeText(new Date())
      for (const gift of waiting.slice(0, count)) Object.assign(gift, { hx_status: 1, update_date })
      // The buyer's own phone draws the code.
      if (params.qrcode) for (const gift of giftsOf({ ...asked, shopId: undefined }, state)) gift.qrcode = params.qrcode
    },
  },
  // Gifts are there as soon as a place is sold.
  'product_business/getgifttest': { answer: () => null },
}
