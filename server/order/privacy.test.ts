/*
 * Checks how much of an order, a receipt, a reward or a place in a group buy is told to a reader
 * it doesn't belong to. Each test builds its own state, says with usePhone or useGuestPhone who is
 * asking, and then asks through AppCommon, so that what is compared is the answer a client gets.
 * The state is changed directly between two questions, and the same question is then answered
 * differently. Whoever asks has to be set first, since the answers hang on it.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import { tableBill } from '@/services/terms'
import { createState } from '../history'
import { longId } from '../lists'
import { plainOrder } from '../rows/orders'
import { useGuestPhone, usePhone } from '../testing/phone'
import { book } from '../wallet/ledger'

const [somebody, buyer] = [1031502, 1028846]
/** Nothing has happened to his money yet. */
const stranger = 1037015
const all = { size: 10_000, index: 1 }

test('the bill of a table is open to who sits there, and to nobody else', async () => {
  const state = createState()
  // The bill is the buyer's while the phone is somebody's, so every answer below is about another
  // person's bill.
  const bill = { ...plainOrder, orderId: 'B1', payNo: 'P1', userId: buyer, companyId: 101, odtype: tableBill, table_num: 'A3' }
  state.orders.unshift(bill)
  usePhone(state, somebody)
  const found = async (wanted: object) => (await ask(AppCommon.getOrderList, { odtype: tableBill, ...wanted }, all)).data?.length
  const atTable = { tablenum: 'A3', companyId: 101 }
  // Neither the status nor the shop alone leads to the bill. The table together with its shop
  // does, and so does the payment number.
  expect(await Promise.all([{}, { status: 0 }, { companyId: 101 }, atTable, { payNo: 'P1' }].map(found))).toEqual([0, 0, 0, 1, 1])
  const read = async () => {
    const orders = (await ask(AppCommon.getOrderList, { payNo: 'P1' })).data!.map(({ orderId, status }) => [orderId, status])
    const numbers = (await ask(AppCommon.getNewGWOrderSingleByNoList, { payNo: 'P1' })).data!.map(({ mobile }) => mobile)
    return [...orders, numbers]
  }
  expect(await read()).toEqual([['B1', 0], ['138****2046']])
  // The state holds this very object, so a change here shows in the next answer.
  bill.status = 1
  expect(await found(atTable)).toBe(0)
  // Once paid, the bill is gone from the table. Its payment number still tells that it is paid,
  // status 1, but without an order id, and the second call gives no row at all.
  expect(await read()).toEqual([['', 1], []])
  // Who paid for it gets the order id back, though the buyer's phone number stays masked.
  bill.payerId = somebody
  expect(await read()).toEqual([['B1', 1], ['138****2046']])
})

test('of another shop’s order a merchant learns whose it is not', async () => {
  const state = createState()
  const { orderId } = state.orders.find(({ userId, companyId }) => userId === buyer && companyId === 101)!
  const seen = async (companyId: number) => {
    // The same person asks both times, so only the shop he asks for can make the difference.
    usePhone(state, somebody, companyId)
    const [orders, lines] = [await ask(AppCommon.getOrderList, { orderId }, all), await ask(AppCommon.getOrderDetailList, { orderId })]
    return [orders.data![0], lines.data!.length > 0] as const
  }
  expect(await seen(101)).toMatchObject([{ companyId: 101, userId: buyer }, true])
  // The shop's own number is still told, as 101. The buyer, the payment number and the contact are
  // blanked, and the lines stay away altogether.
  expect(await seen(102)).toMatchObject([{ companyId: 101, userId: 0, payNo: '', contact: '', mobile: '' }, false])
})

test('what others have earned, charged and bought in group buys keeps its numbers to itself', async () => {
  const state = createState()
  const coins = { userId: buyer, type: 34, money: 10, remark: '' }
  // Only this entry has buserId and bmoney. Others can read it with a masked phone number, while
  // T1, which lacks both, isn't listed for them.
  book('coins', { ...coins, buserId: buyer, bmoney: 10, partner_trade_no: 'CZ-1' }, state)
  book('coins', { ...coins, partner_trade_no: 'T1' }, state)
  const read = async (userId: number) => {
    usePhone(state, userId)
    store.tooggleCurUserId(userId)
    const receipt = async (partner_trade_no: string) => (await ask(AppCommon.getRechangePageList, { partner_trade_no })).data!
    // Whoever asks, only the buyer's places are looked at. Their number is checked below because
    // every() is true of an empty list.
    const places = (await ask(AppCommon.getGWOrderList, { mbfg: '0,1' }, all)).data!.filter(place => place.userId === buyer)
    return {
      rewards: (await ask(AppCommon.getPublicizeRewardList, { companyId: 101, ...all })).data!.length > 0,
      mobile: (await receipt('CZ-1'))[0].mobile,
      coinsOfOrder: (await receipt('T1')).length,
      hasOrderNumbers: places.length > 0 && places.every(({ orderId }) => orderId !== ''),
    }
  }
  // With all rewards made the buyer's, at the shop asked for, an empty list for somebody can't
  // come from chance.
  state.rewards.forEach(reward => Object.assign(reward, { userId: buyer, companyId: 101 }))
  expect(await read(buyer)).toEqual({ rewards: true, mobile: '13800132046', coinsOfOrder: 1, hasOrderNumbers: true })
  expect(await read(somebody)).toEqual({ rewards: false, mobile: '138****2046', coinsOfOrder: 0, hasOrderNumbers: false })
})

test('who was sent a receipt or an order for points sees what it is for, and learns no address and no number', async () => {
  const state = createState()
  const coins = { userId: buyer, type: 34, money: 10, remark: '' }
  book('coins', { ...coins, buserId: buyer, bmoney: 10, partner_trade_no: 'CZ-1' }, state)
  book('coins', { ...coins, partner_trade_no: 'T1' }, state)
  // An empty remark would look the same whether shown or hidden.
  Object.assign(state.pointOrders[0], { remarks: '放门口' })
  const { payno } = state.pointOrders[0]
  const id = longId(state.pointOrders[0].id)
  const read = async () => {
    // A blank or absent number names no receipt and must not bring up the whole list.
    const numbers = ['CZ-1', 'T1', ' ', undefined]
    const receipts = numbers.map(partner_trade_no => ask(AppCommon.getRechangePageList, { partner_trade_no }, all))
    const { isOwn, productname, linkman, mobile, deliveryid, remarks } = (await ask(AppCommon.getPointOrder, { id })).data!
    const order = [isOwn, linkman, mobile, deliveryid, remarks]
    expect(productname).not.toBe('')
    return { receipts: (await Promise.all(receipts)).map(({ data }) => data?.map(entry => entry.mobile) ?? []), order }
  }
  const shared = { receipts: [['138****2046'], [], [], []], order: [false, '', '', 0, ''] }
  useGuestPhone(state)
  store.tooggleCurUserId(0)
  expect(await read()).toEqual(shared)
  usePhone(state, stranger)
  expect(await read()).toEqual(shared)
  // Knowing both the id and the payment number isn't enough to change the order.
  expect((await ask(AppCommon.updatePointOrder, { id, payno, status: 2 })).failure?.refused).toBe(true)

  usePhone(state, buyer)
  store.tooggleCurUserId(buyer)
  expect((await read()).order).toEqual([true, '林小鹿', '13800132046', 501, '放门口'])
  // He would take himself for somebody else if he weren't told.
  state.tokens.clear()
  // A buyer whose token is gone gets a failure, unlike the guest above, who gets the order with
  // blanks.
  expect((await ask(AppCommon.getPointOrder, { id })).failure?.code).toBe(401)
})
