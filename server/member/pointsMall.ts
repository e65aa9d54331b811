/*
 * Sells products for points on a member card and lets buyers follow, redirect and complete their
 * orders. Orders are read through current, which first brings their status up to date, and own
 * narrows them to the member who asks. A purchase takes the points and adds the order in one go,
 * after all its checks. Rows leave without the written address and the member number.
 */
import type { PointOrder } from '@/services/member/pointsMall'
import { pointProducts } from '../data/points'
import { longId, matching, nextId, pagedShort, picked } from '../lists'
import { usableCard } from './members'
import { type Asked, type Operations, refuse } from '../operation'
import { receiverAt } from '../order/orders'
import { orderNumbers } from '../groupbuy/periods'
import type { State } from '../state'
import { timeText } from '../time'

/** So long a shop takes to send something. */
const packingTime = 20_000

/** The orders as they are now. */
function current({ pointOrders }: State) {
  // No timer moves an order on; reading does. One paid at 12:00:00 still has status 1 at 12:00:20
  // and gets 6 with the first reading after that. Code that reads state.pointOrders directly can
  // see the older status.
  for (const order of pointOrders) if (order.status === 1 && Date.now() - new Date(order.paytime).getTime() > packingTime) order.status = 6
  return pointOrders
}
function own({ userId }: Asked, state: State) {
  const profile = state.members.profiles.find(known => known.userId === userId)
  return current(state).filter(({ memberid }) => memberid === profile?.id)
}
/** One of the user's orders in the points mall. */
export const pointOrderOf = (name: 'id' | 'payno', value: unknown, asked: Asked, state: State) =>
  own(asked, state).find(order => (name === 'id' ? longId(order.id) : order.payno) === String(value)) ?? refuse('订单不存在')
/** The buyer reads whose address a parcel goes to, and not how it was written on it. */
const rowOf = ({ addr: _, memberid: _member, ...order }: State['pointOrders'][number]) => ({ ...order, id: longId(order.id) })
/** What those learn to whom he has passed his order on: not who he is, nor where he lives. */
const sharedFields = ['id', 'payno', 'status', 'paytime', 'companyid', 'productid', 'productname', 'productimage', 'price', 'number']

/**
 * Another user's address is refused just like one that doesn't exist.
 */
const addressOf = (deliveryid: number | undefined, { userId }: Asked, { addresses }: State) =>
  addresses.find(address => address.id === deliveryid && address.userId === userId) ?? refuse('收货地址不存在')

/**
 * Reads the first order of the list alone and sells one piece of it. Price, name and picture come
 * from pointProducts, not from the request.
 */
function save([{ productid, memberid, deliveryid, nickman: linkman, mobile, remarks }]: PointOrder[], asked: Asked, state: State) {
  const product = pointProducts.find(({ id }) => id === productid) ?? refuse('商品已下架')
  const { companyId: companyid, integral: price, productName: productname, photos: productimage } = product
  const card = usableCard(companyid, asked, state)
  if (card.memberId !== memberid) refuse('您还不是该店会员')
  const { addr } = receiverAt(addressOf(deliveryid, asked, state))
  // The checks stand above the subtraction, so a refused order costs no points. A card with
  // exactly the price passes and is left with 0.
  if (card.points < price) refuse('积分不足，无法兑换！')
  card.points -= price

  const now = new Date()
  const id = nextId(state.pointOrders)
  // J takes the place of the first character of an ordinary payment number.
  const payno = `J${orderNumbers(now, state).payNo.slice(1)}`
  const sold = { productid, productname, productimage, price, number: 1, companyid, memberid }
  state.pointOrders.unshift({
    ...sold,
    id,
    payno,
    status: 1,
    paytime: timeText(now),
    remarks,
    deliveryid,
    linkman,
    mobile,
    addr,
  })
  return { orderid: longId(id) }
}

export const pointsMallOperations: Operations = {
  'GET viporder/productlist': { answer: asked => pagedShort(matching(pointProducts, asked, { companyid: 'companyId' }), asked) },
  'GET viporder/getproduct/:id': {
    answer: ({ params }) => pointProducts.find(({ id }) => String(id) === params.id) ?? refuse('商品已下架'),
  },
  'POST viporder/save': { role: 'personal', answer: (asked, state) => save(asked.body as PointOrder[], asked, state) },
  'GET viporder/list': {
    role: 'personal',
    answer(asked, state) {
      const orders = matching(own(asked, state), asked, { companyid: 'companyid', memberid: 'memberid' })
      // No orders, or none that match the parameters, is a refusal here and not an empty list.
      return orders.length ? pagedShort(orders.map(rowOf), asked) : refuse('暂无积分订单')
    },
  },
  // What becomes of the address book later doesn't move a parcel: who has corrected an address there sends it again.
  'PUT viporder/edit': {
    role: 'personal',
    answer(asked, state) {
      const { id, status, deliveryid, linkman, mobile, addr } = asked.body as State['pointOrders'][number]
      const order = pointOrderOf('id', id, asked, state)
      if (order.status === 2) refuse('订单已完成')
      // Completing is the one status a buyer can set. Any other request counts as a new address
      // and leaves the status alone; addressOf refuses before anything is written if the address
      // isn't his.
      if (status === 2) order.status = status
      else if (addressOf(deliveryid, asked, state)) Object.assign(order, { deliveryid, linkman, mobile, addr })
    },
  },
  'GET viporder/:id': {
    role: 'personal',
    forGuests: true,
    answer(asked, state) {
      // Searched among all orders, as someone to whom an order was passed on doesn't own it.
      const order = current(state).find(({ id }) => longId(id) === asked.params.id) ?? refuse('订单不存在')
      const row = rowOf(order)
      // includes compares the objects themselves, which works because both lists hold those of the
      // state. The answer is a list of one.
      return [own(asked, state).includes(order) ? row : picked(row, sharedFields)]
    },
  },
}
