/*
 * Checks that the three views of the money agree: the merchant's own, the operators' list of
 * flows, and the operators' balances and payment details. The tests share one state and run
 * through the same client calls as the app, switching between a phone and the office. Who is
 * asking depends on the last switch, so each test makes its own before it asks. Sums are compared
 * in cents, which keeps them exact.
 */
import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { PlatFeeFlowRecord } from '@/services/merchant/PlatformFinanceApi'
import { PayMeans } from '@/services/terms'
import { offers } from '../groupbuy/offers'
import { createState } from '../history'
import { keep, lineOf } from '../order/orders'
import { useOffice, usePhone } from '../testing/phone'
import { cents } from '../wallet/ledger'
import { bookPrize } from '../wallet/shopLedger'

/**
 * One page has to hold every flow, or the sums below would miss some.
 */
const all = { size: 100_000, index: 1 }
const state = createState()
const [account] = state.accounts
// Who has paid with what he had stored has won something: its shop had the money before.
const stored = { companyId: 101, pay: PayMeans.stored, payamount: 20, lines: [lineOf(offers(state)[0], 1, 20)] }
bookPrize(keep(stored, state, new Date()), false, 80, state)

/** What only passes through has no direction. */
const signs = [0, 1, -1]
/**
 * The direction picks the sign, as amounts themselves carry none: 12.50 in, 2.50 out and 40
 * passing through give 1250 - 250 + 0 = 1000 cents.
 */
const sum = (flows: readonly PlatFeeFlowRecord[]) =>
  flows.reduce((total, { direction, amount }) => total + cents(amount) * signs[direction], 0)
async function flowsOf(companyId: number, accountType: number, more: object = {}) {
  // The platform's id is negative, so companyCode becomes 1 for it and 0 for a shop.
  const { data } = await ask(MerchantApi.getYSRecordFeeList, { companyId, companyCode: Number(companyId < 0), accountType, ...more }, all)
  return data!
}

test.each(state.shops.map(({ companyName, id }) => [companyName, id] as const))(
  'operators see the money of %s as its merchant does: today, this month, and in all',
  async (_, companyId) => {
    // The account is made a member of the shop under test before the phone is used, so one account
    // serves for all shops.
    state.accounts = [{ ...account, companyId }]
    for (const accountType of [1, 2]) {
      // This stands inside the loop because the office takes over further down, and the second
      // round needs the merchant again.
      usePhone(state, 1020017, companyId)
      const { curAccountList } = (await ask(MerchantApi.getFinMainInfo, { companyId })).data!
      const flow = async (startCreateDate: string) => {
        const { income, expenditure } = (await ask(MerchantApi.getFundDayBillStat, { companyId, accountType, startCreateDate })).data!
        return cents(income) - cents(expenditure)
      }
      // These starts pair up by position with the periods below: today, this month, no limit. They
      // fit only while the clock stands on the first of these dates.
      const booked = [await flow('2026-12-22'), await flow('2026-12-01'), await flow('2000-01-01')]

      useOffice(state)
      const periods = [{ queryType: 1 }, { queryType: 4 }, {}]
      expect(await Promise.all(periods.map(async period => sum(await flowsOf(companyId, accountType, period))))).toEqual(booked)
      const { ysAmount, qzvAmount } = (await ask(MerchantApi.getYSAccountAmount, { companyId, companyCode: 0, accountType })).data!
      expect(accountType === 1 ? ysAmount : qzvAmount).toBe(curAccountList[accountType - 1].acWAmount)
    }
  },
)

test('what the platform has is what it has kept of each payment, and no cent of one is lost', async () => {
  useOffice(state)
  for (const accountType of [1, 2]) {
    const flows = await flowsOf(-7, accountType)
    let kept = 0
    // A payment has several flows, but its details are to be counted once.
    for (const transactionNo of new Set(flows.map(flow => flow.transactionNo))) {
      const { totalAmount, incomeTotalAmount, items } = (await ask(MerchantApi.getYSRecordFeeDetail, { transactionNo })).data!
      // Type 2, the service fee, is left out because incomeTotalAmount contains it already.
      const passedOn = items.reduce((total, { feeType, totalAmount }) => total + (feeType === 2 ? 0 : cents(totalAmount)), 0)
      // The number stands on both sides so that a failure tells which payment is wrong.
      expect([transactionNo, passedOn + cents(incomeTotalAmount)]).toEqual([transactionNo, cents(totalAmount)])
      kept += cents(incomeTotalAmount)
    }
    const amounts = (await ask(MerchantApi.getYSAccountAmount, { companyId: -7, companyCode: 1, accountType })).data!
    expect([sum(flows), cents(accountType === 1 ? amounts.ysAmount : amounts.qzvAmount)]).toEqual([kept, kept])
    expect(sum(flows.filter(({ feeType }) => feeType === 2))).toBe(cents(amounts.technicalAmount))
  }
})

test.each([
  ['余额提现', 6],
  ['退款', 7],
  ['平台补贴商家', 11],
  ['促销人员推广费', 14],
])('operators find movements of the kind %s', async (name, feeTypeCodeList) => {
  useOffice(state)
  const flows = await flowsOf(-7, 1, { feeTypeCodeList })
  // Comparing sets also fails when nothing was found, as an empty set lacks the name.
  expect(new Set(flows.map(({ feeTypeMessage }) => feeTypeMessage))).toEqual(new Set([name]))
})

test('operators alone see that, and what belongs to a shop only where they are meant to', async () => {
  const asked = { companyId: -7, companyCode: 1, accountType: 1 }
  usePhone(state, 1020017, 101)
  expect((await ask(MerchantApi.getYSAccountAmount, asked)).failure).toBeDefined()
  useOffice(state)
  expect((await ask(MerchantApi.getFinMainInfo, { companyId: 101 })).failure).toBeDefined()
})
