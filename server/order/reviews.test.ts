// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import { OrderStatus } from '@/services/terms'
import { billOperations } from '../wallet/bills'
import { isPurchase } from './boughtCoins'
import { couponOperations } from './coupons'
import type { Asked, Operations } from '../operation'
import { reviewOperations } from './reviews'
import type { State } from '../state'
import { createState } from '../history'

let state: State
// Each test starts from a fresh state, so reviews and rewards from one don't reach the next.
beforeEach(() => void (state = createState()))
/**
 * The answer function is called directly, so the user is whoever is passed here, the buyer 1028846
 * unless a test names another. What a test passes replaces a default as a whole.
 */
const ask = (operations: Operations, name: string, asked: Partial<Asked>) =>
  operations[name].answer({ params: {}, body: {}, userId: 1028846, channel: 'personal', rows: 0, ...asked }, state)
const listed = (params: Asked['params']) =>
  ask(reviewOperations, 'main_productComment/productCommentList', { params }) as {
    dataList: (State['reviews'][number] & { replyCnt: number })[]
  }
const save = (body: object, userId = 1028846) => ask(reviewOperations, 'main_productComment/saveProductComment', { body, userId })

test('the best review comes first: with pictures, then by its stars, then the newest', () => {
  // Pictures outweigh stars: [1, 5] leads, and those without pictures follow by 5, 4 and 3 stars.
  const { dataList } = listed({ parentId: '0', mallProductId: '20001', orderby: 'havePic desc,productEvaluate desc,id desc' })
  expect(dataList.map(({ havePic, productEvaluate }) => [havePic, productEvaluate])).toEqual([
    [1, 5],
    [0, 5],
    [0, 4],
    [0, 3],
  ])
})

test('a reply is counted, and only its author can delete a review', () => {
  const { dataModel } = save({ id: 0, parentId: 1, mallProductId: '20001', content: '同感' }) as { dataModel: { id: number } }
  // The shop 101 was never sent with the reply. It is looked up from product 20001.
  expect(listed({ parentId: '1' }).dataList.at(-1)).toMatchObject({ id: dataModel.id, content: '同感', companyId: 101 })
  // One reply to review 1 is there from the start, and the new one makes two.
  expect(listed({ id: '1' }).dataList[0].replyCnt).toBe(2)
  expect(() => save({ id: dataModel.id, deleteStatus: 0 }, 1020017)).toThrow('只能删除自己的评论')
  // A second phone can still show it.
  for (const _ of [1, 2]) save({ id: dataModel.id, deleteStatus: 0 })
  expect(listed({ id: String(dataModel.id) }).dataList).toEqual([])
})

test('an order has one review, also when a second phone still shows the form', () => {
  const review = { id: 0, parentId: 0, mallProductId: '20001', orderId: '2612241649639', content: '好' }
  const { dataModel } = save(review) as { dataModel: { id: number } }
  expect(() => save(review)).toThrow('您已评价过该订单')
  // A reply may carry the same order id, since only rows without a parent count as the order's
  // review.
  save({ ...review, parentId: dataModel.id })
  save({ id: dataModel.id, deleteStatus: 0 })
  // With the review deleted the order can be reviewed again. The reply that stays behind doesn't
  // stand in the way.
  save(review)
})

test('who reviews what he has got wins some cents, more with pictures, and once for each order', () => {
  const me = 1028846
  const [first, second] = state.orders.filter(
    order => order.userId === me && order.ostatus === OrderStatus.done && isPurchase(order, state),
  )
  const waiting = state.orders.find(({ userId, ostatus }) => userId === me && ostatus === OrderStatus.paid)!
  const won = ({ orderId }: { orderId: string }, pic = '', userId = me) => {
    const { dataModel } = save({ id: 0, parentId: 0, mallProductId: '20001', orderId, pic, content: '好' }, userId) as {
      dataModel: { id: number; redmoney: number }
    }
    // Deleting it at once lets the same order be reviewed again, so that a second try gets as far
    // as the reward and isn't refused before.
    save({ id: dataModel.id, deleteStatus: 0 }, userId)
    return dataModel.redmoney
  }
  const [plain, withPictures] = [won(first), won(second, 'a.png')]
  // The first order has had its reward, the waiting one is paid but not done, and the second isn't
  // the order of 1020017. All three reviews are saved all the same, with nothing won.
  expect([won(first), won(waiting), won(second, '', 1020017)]).toEqual([0, 0, 0])
  // Without pictures it is 1 to 20 cents, with them 21 to 40, so 0.2 yuan parts the two.
  expect([plain > 0, plain <= 0.2, withPictures > 0.2]).toEqual([true, true, true])

  const newest = { userId: String(me), type: '1', pageSize: '2', pageIndex: '1' }
  // The later reward is expected first, and each bill carries the payment number of its order.
  const bills = ask(billOperations, 'redEnvelope_changePurse/changePurseInfo', { params: newest })
  expect(bills).toMatchObject([
    { typeValue: '评价红包', money: withPictures, payNo: second.payNo },
    { typeValue: '评价红包', money: plain, payNo: first.payNo },
  ])
})

// The counts rest on the coupons that createState gives the default user, so a change there moves
// them. Naming shop 102 leaves 3 of the 4 usable ones.
test.each([
  ['can be used', { isUsed: '0' }, 4],
  ['can be used at a shop', { isUsed: '0', companyId: '102' }, 3],
  ['can be used no more', { isUsed: '1', isover: '3' }, 2],
])('the coupons that %s', (_, params, cnt) =>
  expect(ask(couponOperations, 'product_coupons/QueryUserSpellCoupons', { params })).toMatchObject({ body: { cnt } }),
)
