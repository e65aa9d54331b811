import { expect, test } from 'vitest'
import { LedgerType, PayMeans } from '@/services/terms'
import { offers } from '../groupbuy/offers'
import { createState } from '../history'
import type { Asked } from '../operation'
import { keep, lineOf } from '../order/orders'
import { book } from '../wallet/ledger'
import { returnMoney } from '../wallet/payBack'
import { memberProfileOperations } from './profiles'

test('where a draw makes a present of one of three, the receipt is about this one', () => {
  const state = createState()
  const [userId, companyId] = [1028846, 101]
  const lines = [lineOf(offers(state)[0], 3, 10)]
  const order = keep({ userId, companyId, pay: PayMeans.stored, payamount: 27, lines }, state, new Date())
  const { payNo } = order
  const payment = { userId, companyId, memberLevelId: 12, partner_trade_no: payNo, remark: '' }
  book('stored', { ...payment, type: LedgerType.paidWithStored, money: -27 }, state)
  returnMoney(order, [0, 1, 3], 'purse', state, new Date())

  const asked: Asked = { params: { payno: payNo }, body: null, userId, channel: 'personal', rows: 0 }
  const rows = memberProfileOperations['GET memberCompany/QueryOrdRecords'].answer(asked, state) as { business_type: number }[]
  expect(rows.find(({ business_type }) => business_type === 4)).toMatchObject({ amount: 10, damount: 9, sf: 9, yh: 0 })
})
