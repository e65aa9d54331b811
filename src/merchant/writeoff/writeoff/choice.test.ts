/*
 * Checks what the merchant's choice makes of an order: which lines are marked, how many pieces of
 * each, and what list of items is sent for them. Every test starts from a fresh order that
 * `sellerOrderOf` has built from raw server data, with every line chosen in full. The tests then
 * change lines in place and read the result through `countsOf`, `itemsOf` and `faultOf`, which
 * keep nothing of their own.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { askThrough } from '@/core/question'
import { store, type UserInfo } from '@/core/store'
import { sellerOrderOf } from '@/services/merchant/sellerOrder'
import { changeWOCntItem, countsOf, faultOf, handOf, isAllSel, itemsOf, keepChoice, pendingOf, selAllOrderDetailItem } from './choice'

const waiting = { redeemStatus: 1, orderId: 'A' }
/**
 * Three pieces won in one line, with a record number for each: handing over two of them has to
 * name two of these numbers.
 */
const grade = { ...waiting, winType: 0, spellGradeId: 4, prizeCount: 3, spellGradeRecordId: '31,32,33' }
let order: ReturnType<typeof sellerOrderOf>
beforeEach(() => {
  order = sellerOrderOf({
    odtype: 2,
    orderStatus: 1,
    goodsInfo: {
      tobeWrittenOff: [
        { ...waiting, productId: 1, goodsNum: 3, num: 3 },
        { ...waiting, productId: 1, attributeOne: '大杯', goodsNum: 1, num: 1 },
      ],
    },
    prizeInfo: { tobeWrittenOff: [grade, { ...waiting, winType: 1, type: 3, spellPrizeRecordId: 9, prizeCount: 1 }] },
    giftInfo: { pendingWriteOffList: [{ id: 7, orderId: 'A', giftNum: 1 }] },
  })
})

test('goods go first, then gifts, then prizes with as many of their records as are handed over', async () => {
  const { goods, prizes } = pendingOf(order)
  await changeWOCntItem(goods[0], 2, '商品')
  await changeWOCntItem(prizes[0], 2, '奖品')
  // Waiting are 3 + 1 goods, 1 gift and 3 + 1 prizes, which makes 9. With the first goods line and
  // the first prize each lowered from 3 to 2, 7 are left chosen.
  expect(countsOf(order)).toEqual({ pending: 9, chosen: 7 })
  // Both goods lines belong to order A, so their 2 and 1 pieces become one item of 3. The prize
  // line of two pieces takes the first two of its three record numbers.
  expect(itemsOf(order)).toEqual([
    { redeemQuantity: 3, orderId: 'A', itemType: 0, isPrint: 0 },
    { redeemQuantity: 1, orderId: 'A', itemType: 5, isPrint: 0, giftRedeemList: [{ giftId: 7, redeemQuantity: 1 }] },
    { redeemQuantity: 2, orderId: 'A', itemType: 2, isPrint: 0, spellGradeIdList: [31, 32] },
    { redeemQuantity: 1, orderId: 'A', itemType: 3, isPrint: 0, spellGradeIdList: [9] },
  ])
})

test('all are chosen or none, but for the gifts', () => {
  // Everything is chosen at first, so this call takes the choice away from goods and prizes, and
  // only the gift is left.
  selAllOrderDetailItem(order)
  expect([isAllSel(order), itemsOf(order).map(({ itemType }) => itemType)]).toEqual([false, [5]])
  pendingOf(order).gifts[0].isSel = false
  expect(faultOf(order)).toBe('请选择核销记录！')
  selAllOrderDetailItem(order)
  expect([isAllSel(order), faultOf(order)]).toEqual([true, undefined])
})

test('the last piece is taken away only if the merchant means it', async () => {
  const [line] = pendingOf(order).goods
  const answer = vi.fn().mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  // The first question is answered with no, the second with yes. A no has to leave both the mark
  // and the count of the line as they were.
  askThrough(answer)
  await changeWOCntItem(line, 0, '商品')
  expect(line).toMatchObject({ isSel: true, woRealCnt: 3 })
  await changeWOCntItem(line, 0, '商品')
  expect(line).toMatchObject({ isSel: false, woRealCnt: 0 })
  expect(answer).toHaveBeenCalledWith('您确定不核销该商品吗？', '提示', { confirm: '不核销' })
})

test('what was chosen stays chosen when the order is read anew, as far as there is so much left', async () => {
  const { goods, prizes } = pendingOf(order)
  await changeWOCntItem(goods[0], 2, '商品')
  prizes[0].isSel = false
  // A deep copy stands for the order read anew: changing its lines must not touch those of the
  // order before.
  const readAnew = structuredClone(order)
  Object.assign(pendingOf(readAnew).goods[0], { noHXCnt: 1, woRealCnt: 1 })
  Object.assign(pendingOf(readAnew).prizes[0], { isSel: true, woRealCnt: 3 })
  keepChoice(readAnew, order)
  // Of the 2 pieces chosen in the first goods line only 1 is left, which makes 2 with the other
  // line. The first prize is missing because its removed mark was carried over as well.
  expect(itemsOf(readAnew)).toMatchObject([{ redeemQuantity: 2 }, { itemType: 5 }, { itemType: 3 }])
  // The other way round the count stays at 1 although 3 wait: a choice is lowered to what is left,
  // but not raised.
  keepChoice(order, readAnew)
  expect(pendingOf(order).goods[0]).toMatchObject({ noHXCnt: 3, woRealCnt: 1 })
})

test('a long name is cut where the server would cut it', () => {
  store.toggleUserInfo({ id: 5, contact: '名'.repeat(70) } as UserInfo)
  const { createBy } = handOf()
  // The user number, 70 characters and the ending make 77, which is below the limit of 120. That
  // it is cut all the same shows that a wide character counts for more than one.
  expect(createBy).toMatch(/^\d+,名+\.\.\.$/)
  expect(createBy.length).toBeLessThan(70)
})
