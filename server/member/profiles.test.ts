/*
 * Checks two results that are worked out from orders: the receipt for one piece paid back out of
 * three, and the time of a member's last purchase. Each test puts orders into a fresh state with
 * keep and calls the operation's answer directly, without a server.
 */
import { expect, test } from 'vitest'
import { LedgerType, PayMeans } from '@/services/terms'
import { offers } from '../groupbuy/offers'
import { createState } from '../history'
import type { Asked } from '../operation'
import { keep, lineOf } from '../order/orders'
import { book } from '../wallet/ledger'
import { giveBack, returnMoney } from '../wallet/payBack'
import { memberProfileOperations } from './profiles'

test('where a draw makes a present of one of three, the receipt is about this one', () => {
  const state = createState()
  const [userId, companyId] = [1028846, 101]
  const lines = [lineOf(offers(state)[0], 3, 10)]
  // Three pieces at 10 make 30, and 27 is a tenth less.
  const order = keep({ userId, companyId, pay: PayMeans.stored, payamount: 27, lines }, state, new Date())
  const { payNo } = order
  const payment = { userId, companyId, memberLevelId: 12, partner_trade_no: payNo, remark: '' }
  book('stored', { ...payment, type: LedgerType.paidWithStored, money: -27 }, state)
  returnMoney(order, [0, 1, 3], 'purse', state, new Date())

  const asked: Asked = { params: { payno: payNo }, body: null, userId, channel: 'personal', rows: 0 }
  const rows = memberProfileOperations['GET memberCompany/QueryOrdRecords'].answer(asked, state) as { business_type: number }[]
  // One piece costs 10 and 9 comes back for it. The difference of 1 is all due to the level, so
  // damount is 9 and yh has nothing left.
  expect(rows.find(({ business_type }) => business_type === 4)).toMatchObject({ amount: 10, damount: 9, sf: 9, yh: 0 })
})

test('the shop sees when a member has last bought something there, and nothing before his first purchase', () => {
  const state = createState()
  const [userId, companyId] = [1028846, 110]
  state.members.cards.push({ ...state.members.cards[0], id: 99, companyId })
  // Sample orders at this shop would give a last purchase before the test makes one.
  state.orders = state.orders.filter(order => order.companyId !== companyId)
  const lastTime = () => {
    // shopId equals the companyId asked for, so the list is answered as for the shop.
    const asked: Asked = { params: { companyId: String(companyId) }, body: null, userId, shopId: companyId, channel: 'personal', rows: 0 }
    const [card] = memberProfileOperations['GET memberCompany/list'].answer(asked, state) as { lasttime: string }[]
    return card.lasttime
  }
  const buy = (date: string, status: number) =>
    keep(
      { userId, companyId, status, pay: PayMeans.wechat, payamount: 10, lines: [lineOf(offers(state)[0], 1, 10)] },
      state,
      new Date(date),
    )
  // Status 0 is an order not yet paid, which doesn't count.
  buy('2026-03-04T12:00', 0)
  expect(lastTime()).toBe('')
  const [first, second] = ['2026-03-05T12:00', '2026-03-06T12:00'].map(date => buy(date, 1))
  expect(lastTime()).toBe(second.create_date)
  // With the later order given back, the earlier one is the last purchase again.
  giveBack(second, 1, state, new Date())
  expect(lastTime()).toBe(first.create_date)
})
