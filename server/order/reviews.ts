/*
 * Lists reviews, saves and deletes them, and pays a small reward for the first review of an order.
 * Reviews and replies share one list in the state, and a reply is a row that has a parentId. One
 * operation both saves and deletes: a deleteStatus of 0 takes a row out, anything else adds one.
 * The reward is booked into the purse, and that entry is also how a later review of the same order
 * is known to have been rewarded.
 */
import type { ProductComment } from '@/services/order/reviews'
import { LedgerType, OrderStatus, restOfDeposit } from '@/services/terms'
import type { ReviewRow } from '../data/reviews'
import { matching, nextId, paged, sorted } from '../lists'
import { type Asked, type Operations, refuse } from '../operation'
import type { State } from '../state'
import { timeText } from '../time'
import { book } from '../wallet/ledger'
import { isOfCoins } from './boughtCoins'

function listed(asked: Asked, { reviews }: State) {
  // The counts below are taken from all rows that fit, and only dataList is cut to a page.
  const fitting = matching(reviews, asked, {
    id: 'id',
    parentId: 'parentId',
    orderId: 'orderId',
    userId: 'userId',
    mallProductId: 'mallProductId',
    productEvaluate: 'productEvaluate',
    havePic: 'havePic',
  })
  const withStars = (stars: number) => fitting.filter(({ productEvaluate }) => productEvaluate === stars).length
  // Counted in the whole list: when parentId 0 is asked for, the fitting rows hold no replies.
  const repliesTo = (review: ReviewRow) => reviews.filter(({ parentId }) => parentId === review.id).length
  return {
    dataList: paged(sorted(fitting, asked, 'havePic', 'productEvaluate', 'id'), asked).map(row => ({ ...row, replyCnt: repliesTo(row) })),
    // Replies are no reviews.
    countmap: { c: fitting.filter(({ parentId }) => !parentId).length },
    evaluatemaplist: [1, 2, 3, 4, 5].map(stars => ({ productEvaluate: stars, c: withStars(stars) })),
    picmap: { c: fitting.filter(({ havePic }) => havePic).length },
  }
}

/** Who has got what he bought wins some cents with his first review of it, and more with pictures. Answers how much, in yuan. */
function thankReviewer({ orderId, pic }: ProductComment, userId: number, state: State): number {
  // The review is already saved when this runs, so an order that earns nothing answers 0 and
  // doesn't refuse.
  const order = state.orders.find(order => order.orderId === orderId && order.userId === userId && order.ostatus === OrderStatus.done)
  // Who buys coins has them still: he would earn by every yuan that he changes. And what was paid in two parts was bought once.
  if (!order || isOfCoins(order, state) || order.printed === restOfDeposit) return 0
  // The purse remembers the reward even when the review is deleted, so writing it anew earns
  // nothing more.
  if (state.purse.some(entry => entry.type === LedgerType.reviewed && entry.orderId === orderId)) return 0
  // Reckoned in whole cents, then turned into yuan. With a luck of 0.5 it is 1 + 10 = 11 cents, or
  // 0.11, and with pictures 31 cents, or 0.31.
  const money = (1 + Math.floor(state.luck() * 20) + (pic ? 20 : 0)) / 100
  const [{ productName: remark }] = order.lines
  book('purse', { userId, type: LedgerType.reviewed, money, remark, partner_trade_no: order.payNo, orderId }, state)
  return money
}

export const reviewOperations: Operations = {
  'main_productComment/productCommentList': { answer: listed },
  'main_productComment/saveProductComment': {
    owner: 'userId',
    signed: ['userId', 'appId', 'timestamp'],
    answer({ body, userId }, state) {
      const { reviews, products } = state
      const record = body as ProductComment & { deleteStatus?: number }
      if (record.deleteStatus === 0) {
        const at = reviews.findIndex(({ id }) => id === record.id)
        // Its author may have deleted it already, on another phone.
        if (at >= 0 && reviews[at].userId !== userId) refuse('只能删除自己的评论')
        // Without the check, an index of -1 would take out the last review in the list. Replies to
        // the deleted one stay.
        if (at >= 0) reviews.splice(at, 1)
        return { dataModel: { id: record.id } }
      }
      // Replies, and reviews that name no order, can be as many as one likes.
      const { parentId, orderId } = record
      const isReviewed = !parentId && orderId && reviews.some(review => !review.parentId && review.orderId === orderId)
      if (isReviewed) refuse('您已评价过该订单')
      const id = nextId(reviews)
      // An unknown product is refused before anything is added to the list.
      const companyId = products.find(product => String(product.id) === record.mallProductId)?.companyId ?? refuse('商品不存在')
      // The record is spread first, so an id, user, shop or date sent along with it is
      // overwritten.
      reviews.push({ ...record, id, userId, companyId, createDate: timeText(new Date()) })
      return { dataModel: { id, redmoney: parentId ? 0 : thankReviewer(record, userId, state) } }
    },
  },
}
