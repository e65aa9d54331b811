import { expect, test } from 'vitest'
import { ask } from '@/core/ask'
import { store } from '@/core/store'
import * as AppCommon from '@/services/AppCommon'
import { tableBill } from '@/services/terms'
import { createState } from '../history'
import { plainOrder } from '../rows/orders'
import { usePhone } from '../testing/phone'
import { book } from '../wallet/ledger'

const [somebody, buyer] = [1031502, 1028846]
const all = { size: 10_000, index: 1 }

test('the bill of a table is open to who sits there, and to nobody else', async () => {
  const state = createState()
  const bill = { ...plainOrder, orderId: 'B1', payNo: 'P1', userId: buyer, companyId: 101, odtype: tableBill, table_num: 'A3' }
  state.orders.unshift(bill)
  usePhone(state, somebody)
  const found = async (wanted: object) => (await ask(AppCommon.getOrderList, { odtype: tableBill, ...wanted }, all)).data?.length
  const atTable = { tablenum: 'A3', companyId: 101 }
  expect(await Promise.all([{}, { status: 0 }, { companyId: 101 }, atTable, { payNo: 'P1' }].map(found))).toEqual([0, 0, 0, 1, 1])
  const read = async () => {
    const orders = (await ask(AppCommon.getOrderList, { payNo: 'P1' })).data!.map(({ orderId, status }) => [orderId, status])
    const numbers = (await ask(AppCommon.getNewGWOrderSingleByNoList, { payNo: 'P1' })).data!.map(({ mobile }) => mobile)
    return [...orders, numbers]
  }
  expect(await read()).toEqual([['B1', 0], ['138****2046']])
  bill.status = 1
  expect(await found(atTable)).toBe(0)
  expect(await read()).toEqual([['', 1], []])
  bill.payerId = somebody
  expect(await read()).toEqual([['B1', 1], ['138****2046']])
})

test('of another shop’s order a merchant learns whose it is not', async () => {
  const state = createState()
  const { orderId } = state.orders.find(({ userId, companyId }) => userId === buyer && companyId === 101)!
  const seen = async (companyId: number) => {
    usePhone(state, somebody, companyId)
    const [orders, lines] = [await ask(AppCommon.getOrderList, { orderId }, all), await ask(AppCommon.getOrderDetailList, { orderId })]
    return [orders.data![0], lines.data!.length > 0] as const
  }
  expect(await seen(101)).toMatchObject([{ companyId: 101, userId: buyer }, true])
  expect(await seen(102)).toMatchObject([{ companyId: 101, userId: 0, payNo: '', contact: '', mobile: '' }, false])
})

test('what others have earned, charged and bought in group buys keeps its numbers to itself', async () => {
  const state = createState()
  const coins = { userId: buyer, type: 34, money: 10, remark: '' }
  book('coins', { ...coins, buserId: buyer, bmoney: 10, partner_trade_no: 'CZ-1' }, state)
  book('coins', { ...coins, partner_trade_no: 'T1' }, state)
  const read = async (userId: number) => {
    usePhone(state, userId)
    store.tooggleCurUserId(userId)
    const receipt = async (partner_trade_no: string) => (await ask(AppCommon.getRechangePageList, { partner_trade_no })).data!
    const places = (await ask(AppCommon.getGWOrderList, { mbfg: '0,1' }, all)).data!.filter(place => place.userId === buyer)
    return {
      rewards: (await ask(AppCommon.getPublicizeRewardList, { companyId: 101, ...all })).data!.length > 0,
      mobile: (await receipt('CZ-1'))[0].mobile,
      coinsOfOrder: (await receipt('T1')).length,
      hasOrderNumbers: places.length > 0 && places.every(({ orderId }) => orderId !== ''),
    }
  }
  state.rewards.forEach(reward => Object.assign(reward, { userId: buyer, companyId: 101 }))
  expect(await read(buyer)).toEqual({ rewards: true, mobile: '13800132046', coinsOfOrder: 1, hasOrderNumbers: true })
  expect(await read(somebody)).toEqual({ rewards: false, mobile: '138****2046', coinsOfOrder: 0, hasOrderNumbers: false })
})
