/*
 * Sends the same four requests twice, first with a frozen member card and then with the card in
 * use. The first round must be refused and leave stored value, purse and card unchanged. The
 * second must succeed, which shows that the refusals came from the freeze and not from faulty
 * requests.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import * as AppCommon from '@/services/AppCommon'
import { getJavaPrePayInfo2 } from '@/services/order/payment'
import { PayKind } from '@/services/terms'
import { createState } from '../history'
import { costOf } from '../order/orderCost'
import type { Asked } from '../operation'
import { usePhone } from '../testing/phone'
import { timeText } from '../time'
import { book } from '../wallet/ledger'

const userId = 1028846
const [memberId, companyId] = [501, 101]

test('a card that its shop has frozen pays nothing, and nothing is stored on it', async () => {
  const state = createState()
  usePhone(state, userId)
  book('purse', { userId, type: 22, money: 300, remark: '' }, state)
  const unpaid = state.orders.find(order => order.userId === userId && order.companyId === companyId)!
  Object.assign(unpaid, { status: 0, ostatus: 0, create_date: timeText(new Date()) })

  const goods = { memberid: memberId, productid: 902, number: 1, price: 30, remarks: '', deliveryid: 501, mobile: '', nickman: '' } as const
  const request = { userId, openId: '', companyId }
  // Worked out at each call, because costOf gets the state and the card differs between the two
  // rounds. asMember is in cents, hence the division.
  const payment = () => {
    const { asMember } = costOf([unpaid], 0, { userId } as Asked, state)
    return { ...request, payNo: unpaid.payNo, orderType: PayKind.order, payTag: 12, payAmount: asMember / 100, attach: '' }
  }
  const recharge = { orderType: PayKind.member, payTag: 5, memberRechargeRuleId: 31, payAmount: 300, attach: 'CZMBR-31-17' }
  const deeds = () =>
    Promise.all([
      ask(AppCommon.getMbrPayforCode, { companyId, memberId }),
      ask(AppCommon.savePointOrder, [goods]),
      ask(getJavaPrePayInfo2, payment()),
      ask(getJavaPrePayInfo2, { ...request, ...recharge }),
    ])

  const card = state.members.cards.find(card => card.memberId === memberId && card.companyId === companyId)!
  // usableCard reports 2 as frozen; cardAt accepts nothing but 0.
  card.delFlag = 2
  // A deep copy is needed: the objects themselves would be compared with themselves below, and any
  // change would go unnoticed.
  const before = structuredClone([state.stored, state.purse, card])
  const refusal = { failure: { refused: true, message: '该会员已冻结请联系店铺管理员解冻处理！' } }
  expect(await deeds()).toMatchObject([refusal, refusal, refusal, refusal])
  expect([state.stored, state.purse, card]).toEqual(before)
  card.delFlag = 0
  for (const { failure } of await deeds()) expect(failure).toBeUndefined()
})
