import { beforeEach, expect, test, vi } from 'vitest'
import { ask } from '@/core/ask'
import { encryptByMD5 } from '@/core/signing'
import { loginByAccount } from '@/services/account/AuthApi'
import * as AppCommon from '@/services/AppCommon'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { isWithoutDraw, OrderStatus, tableBill } from '@/services/terms'
import { createState } from '../history'
import { keep, lineOf } from '../order/orders'
import { offers } from '../groupbuy/offers'
import type { State } from '../state'
import { usePhone } from '../testing/phone'
import { balanceOf } from '../wallet/ledger'

const [buyer, merchant, foreman, waiter] = [1028846, 1020017, 1033370, 1031502]
const shop = { companyId: 101 }
let state: State
beforeEach(() => {
  state = createState()
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
})

/** Three bottles that were paid with cash and coins. */
function sold() {
  const beer = offers(state).find(({ productName }) => productName.startsWith('精酿小麦啤酒'))!
  const paid = { status: 1, ostatus: 1, pay: '5', payamount: 10, coinsAmount: 0.55 }
  return keep({ userId: buyer, ...shop, ...paid, lines: [lineOf(beer, 3, beer.spellprice)] }, state, new Date())
}
async function codeFor(mobile: string) {
  await ask(AppCommon.sendSMSCode, { companyId: -7, mobile })
  return state.codes.get(mobile)!.code
}
async function refund({ payNo, orderId }: ReturnType<typeof sold>, num: number, verifyCode?: string) {
  const line = { orderId, num, productId: '', productName: '', sellPrice: 0 }
  const phone = state.papers.find(({ companyId }) => companyId === 101)!.leadingTel
  return ask(MerchantApi.refundOrder, { payNo, verifyCode: verifyCode ?? (await codeFor(phone)), detailReqVoList: [line] })
}
const handOver = ({ payNo, orderId }: ReturnType<typeof sold>) =>
  ask(MerchantApi.writeOffOrder, {
    payNo,
    ...shop,
    createBy: '',
    createName: '',
    list: [{ redeemQuantity: 1, orderId, itemType: 0, isPrint: 0 }],
  })

test('a rank says what the staff may do behind the counter', async () => {
  const order = sold()
  const tried = async (userId: number) => {
    usePhone(state, userId, 101)
    const back = await refund(order, 1)
    const hired = await ask(MerchantApi.createStaffRank, { ...shop, rankName: '学徒', sort: 9 })
    return [await handOver(order), back, hired].map(({ failure }) => !failure)
  }
  expect(await tried(waiter)).toEqual([true, false, false])
  expect(await tried(foreman)).toEqual([true, true, false])
})

test('whoever is hired has his rank at once, and who was dismissed has no right left', async () => {
  const { staffName, staffPhone } = { staffName: '林小鹿', staffPhone: '13800132046' }
  usePhone(state, merchant, 101)
  const person = { id: 0, ...shop, staffName, staffPhone, staffRankId: 2, staffSex: 1, staffIcon: '', staffCard: '' }
  await ask(MerchantApi.createStaff, person)
  const { data: ranks } = await ask(MerchantApi.getStaffList, { ...shop, keyword: '小鹿' })
  expect(ranks).toMatchObject([{ rankName: '小组长', list: [{ staffName }] }])

  usePhone(state, buyer, 101)
  expect((await refund(sold(), 1)).failure).toBeUndefined()
  usePhone(state, merchant, 101)
  await ask(MerchantApi.updateStaff, { id: ranks![0].list[0].id, invalid: 1 })
  usePhone(state, buyer, 101)
  expect((await refund(sold(), 1)).failure?.message).toContain('权限')
})

test('piece by piece a buyer gets back what he has paid, the way he has paid it, and no more', async () => {
  const order = sold()
  usePhone(state, merchant, 101)
  const owner = { userId: buyer }
  const had = (['purse', 'coins'] as const).map(purse => balanceOf(purse, owner, state))
  const got = () => (['purse', 'coins'] as const).map((purse, at) => balanceOf(purse, owner, state) - had[at])
  expect((await refund(order, 1, '000000')).failure).toMatchObject({ refused: true })
  await refund(order, 1)
  expect(got()).toEqual([333, 18])
  expect((await refund(order, 3)).failure?.message).toBe('退款数量超出可退数量')
  await refund(order, 2)
  expect(got()).toEqual([1000, 55])
  expect(order).toMatchObject({ refundAmount: 10.55, ostatus: 4 })
})

test('who has lost in a draw for goods has his money back, and the shop sees how much', async () => {
  usePhone(state, merchant, 101)
  const { data } = await ask(MerchantApi.getSellerOrderList, { ...shop, orderStatus: 13 }, { size: 20, index: 1 })
  const { payNo, payAmount } = data!.find(({ spellType }) => !isWithoutDraw(spellType))!
  const { data: order } = await ask(MerchantApi.getOrderByPayNo, { payNo })
  expect(order).toMatchObject({ orderStatus: 4, refundAmount: payAmount, refundInfoList: [{ goodsNum: 1, status: 4 }] })
})

test('what was brought to a table is handed over once it is paid, gifts as well', async () => {
  usePhone(state, merchant, 101)
  const [dish] = offers(state)
  const bill = keep({ userId: buyer, ...shop, odtype: tableBill, table_num: 'A3', lines: [lineOf(dish, 2, 60)] }, state, new Date())
  const standing = async () => {
    const { data } = await ask(MerchantApi.getOrderByPayNo, { payNo: bill.payNo })
    const { payOrderData: order } = (await MerchantApi.dowithCommonGetSellerOrderInfo(1, data))!
    return [order.orderStatus, order.couponAmount]
  }
  expect(await standing()).toEqual([OrderStatus.unpaid, 0])
  Object.assign(bill, { status: 1, ostatus: OrderStatus.paid, payamount: 120 })
  expect(await standing()).toEqual([OrderStatus.done, 0])
})

test('what a merchant saves of his shop shows on its front, and only he can save it', async () => {
  const password = encryptByMD5('xiangkou123')
  const save = (id: number) => {
    const record = { id, companyName: '巷口新店', businessTime: '18:00 - 02:00', photos: '/a.png', leadingTel: '1' }
    return ask(MerchantApi.saveCompanyInfo, record, { userId: merchant, username: 'xiangkou', password, id })
  }
  usePhone(state, merchant, 101)
  expect((await save(102)).failure).toMatchObject({ refused: true })
  expect((await save(101)).failure).toBeUndefined()
  const read = async () => (await ask(MerchantApi.getCompanyAllInfoList, { id: 101 })).data?.companyMsg
  expect(await read()).toMatchObject({ companyName: '巷口新店', leadingTel: '13800137001' })
  usePhone(state, buyer)
  expect(await read()).toBeUndefined()
  const { data: front } = await ask(AppCommon.getCompanyList, { Id: 101 }, { size: 1, index: 1 })
  expect(front).toMatchObject([{ companyName: '巷口新店', businessTime: '18:00 - 02:00', companyPhotos: '/a.png' }])
})

test('codes for refunds go to the phone that was named for them, with a code to the old one', async () => {
  usePhone(state, merchant, 101)
  const leadingTel = '13800137001'
  const change = async (code: string) => ask(MerchantApi.updateShopRefundPhone, { ...shop, leadingTel, code, refundPhone: '13900000000' })
  expect((await change('000000')).failure).toMatchObject({ refused: true })
  expect((await change(await codeFor(leadingTel))).failure).toBeUndefined()
  expect((await refund(sold(), 1)).failure).toMatchObject({ refused: true })
  expect((await refund(sold(), 1, await codeFor('13900000000'))).failure).toBeUndefined()
})

test('a new password takes the place of the old one', async () => {
  usePhone(state, merchant, 101)
  const [ypassword, newpassword] = ['xiangkou123', 'hotpot88'].map(encryptByMD5)
  const change = () => ask(MerchantApi.setPasswordStoreAdmin, { username: 'xiangkou', ypassword, newpassword, userId: merchant })
  expect((await change()).failure).toBeUndefined()
  expect((await change()).failure).toMatchObject({ refused: true })
  expect((await ask(loginByAccount, { username: 'xiangkou', password: 'hotpot88' })).data?.account.companyId).toBe(101)
})
