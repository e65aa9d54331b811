/*
 * Sends the app's own merchant requests to a server state in memory and checks the answers. Each
 * test gets a new state and logs in with usePhone, so that requests made through ask also pass the
 * checks of login, shop and phone code. Orders are put straight into the state with keep, which
 * returns the stored row itself, and some tests change or read that row later. Codes are read out
 * of the state by codeFor, and refund and prove pass them on.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ask } from '@/core/ask'
import { http } from '@/core/http'
import { verifyPhoneValideCode } from '@/core/loginChecks'
import { encryptByMD5 } from '@/core/signing'
import { loginByAccount } from '@/services/account/AuthApi'
import * as AppCommon from '@/services/AppCommon'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { sellerOrderOf } from '@/services/merchant/sellerOrder'
import { isWithoutDraw, OrderStatus, PayMeans, PhoneProof, tableBill, Way } from '@/services/terms'
import { createState } from '../history'
import { keep, lineOf } from '../order/orders'
import { offers } from '../groupbuy/offers'
import type { State } from '../state'
import { usePhone } from '../testing/phone'
import { balanceOf } from '../wallet/ledger'

const [buyer, merchant] = [1028846, 1020017]
const shop = { companyId: 101 }
let state: State
beforeEach(() => {
  state = createState()
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
})

/** Three bottles that were paid with cash and coins. */
function sold() {
  const beer = offers(state).find(({ productName }) => productName.startsWith('精酿小麦啤酒'))!
  // Status and sums are set by hand, so the order counts as paid without a payment: 10 yuan from
  // the purse and 0.55 in coins make the 10.55 that can be given back.
  const paid = { status: 1, ostatus: 1, pay: '5', payamount: 10, coinsAmount: 0.55 }
  return keep({ userId: buyer, ...shop, ...paid, lines: [lineOf(beer, 3, beer.spellprice)] }, state, new Date())
}
async function codeFor(mobile: string) {
  await ask(AppCommon.sendSMSCode, { companyId: -7, mobile })
  return state.codes.get(mobile)!.code
}
/** The step that a page makes before it changes something delicate. */
async function prove(type: number, mobile = '13800137001') {
  // A proof holds for this type and this phone. The server remembers it until a change uses it or
  // it has grown too old.
  return ask(verifyPhoneValideCode, { userId: merchant, mobile, code: await codeFor(mobile), type })
}
async function refund({ payNo, orderId }: ReturnType<typeof sold>, num: number, verifyCode?: string) {
  // The price is sent as 0. That the right sums still come back shows that the server reckons from
  // the stored order.
  const line = { orderId, num, productId: '', productName: '', sellPrice: 0 }
  const phone = state.papers.find(({ companyId }) => companyId === 101)!.leadingTel
  // Without a given code, a valid one is fetched for the shop's leadingTel.
  return ask(MerchantApi.refundOrder, { payNo, verifyCode: verifyCode ?? (await codeFor(phone)), detailReqVoList: [line] })
}
test('whoever is hired stands below his rank at once, and is gone when he was dismissed', async () => {
  const { staffName, staffPhone } = { staffName: '林小鹿', staffPhone: '13800132046' }
  usePhone(state, merchant, 101)
  const person = { id: 0, ...shop, staffName, staffPhone, staffRankId: 2, staffSex: 1, staffIcon: '', staffCard: '' }
  await ask(MerchantApi.createStaff, person)
  const { data: ranks } = await ask(MerchantApi.getStaffList, { ...shop, keyword: '小鹿' })
  expect(ranks).toMatchObject([{ rankName: '小组长', list: [{ staffName }] }])
  // The record was sent with id 0, so his real id has to come from the list. Afterwards the whole
  // rank is missing from the answer, not left as a group without people.
  await ask(MerchantApi.updateStaff, { id: ranks![0].list[0].id, invalid: 1 })
  expect((await ask(MerchantApi.getStaffList, { ...shop, keyword: '小鹿' })).data).toEqual([])
})

test('piece by piece a buyer gets back what he has paid, the way he has paid it, and no more', async () => {
  const order = sold()
  usePhone(state, merchant, 101)
  const owner = { userId: buyer }
  const had = (['purse', 'coins'] as const).map(purse => balanceOf(purse, owner, state))
  const got = () => (['purse', 'coins'] as const).map((purse, at) => balanceOf(purse, owner, state) - had[at])
  // A wrong code has to stop the refund before money moves: the sums after the next call are those
  // of a single bottle.
  expect((await refund(order, 1, '000000')).failure).toMatchObject({ refused: true })
  await refund(order, 1)
  // A third of 1055 cents is 351.67, rounded to 352: 334 go to the purse and 18 are coins.
  expect(got()).toEqual([334, 18])
  expect((await refund(order, 3)).failure?.message).toBe('退款数量超出可退数量')
  await refund(order, 2)
  // The last two bottles bring 666 and 37, which evens out the rounding of the first: 334 + 666 is
  // 1000, and 18 + 37 is 55.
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

test('an order whose gift still waits is found among those that are to be handed over', async () => {
  usePhone(state, merchant, 101)
  const [dish] = offers(state)
  // Both dishes count as handed over, hxcnt being 2 of 2, so the gift alone can keep the order in
  // the list.
  const done = { odtype: 2, way: Way.eatenIn, status: 2, ostatus: OrderStatus.done, hxcnt: 2 }
  const { payNo } = keep({ userId: buyer, ...shop, ...done, wxtype: 1, lines: [lineOf(dish, 2, 60)] }, state, new Date())
  const waiting = async () => (await ask(MerchantApi.getSellerOrderList, { ...shop, orderStatus: 2 }, { size: 1, index: 1 })).data![0]
  expect(await waiting()).toMatchObject({ payNo })
  // Two dishes bring one gift, so with 1 handed out nothing is open any more.
  state.giftsHanded.set(payNo, 1)
  expect(await waiting()).not.toMatchObject({ payNo })
})

test('the gift of an order that was paid back goes with it, unless it was handed out', async () => {
  usePhone(state, merchant, 101)
  const [dish] = offers(state)
  const gifts = async (handed: number) => {
    const paid = { status: 1, ostatus: OrderStatus.paid, pay: PayMeans.purse, payamount: 120 }
    const order = keep({ userId: buyer, ...shop, ...paid, lines: [lineOf(dish, 2, 60)] }, state, new Date())
    if (handed) state.giftsHanded.set(order.payNo, handed)
    await refund(order, 2)
    const { data } = await ask(MerchantApi.getOrderByPayNo, { payNo: order.payNo })
    const { hxList, refundList } = sellerOrderOf(data!).goodsFreeGift
    return [hxList, refundList].map(list => list.map(({ cnt }) => cnt))
  }
  // Each pair holds the gifts handed out and then those taken back. A gift still waiting moves to
  // the second list, while one already handed out stays in the first, though both dishes were paid
  // back.
  expect([await gifts(0), await gifts(1)]).toEqual([
    [[], [1]],
    [[1], []],
  ])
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
  // The stored row is changed in place of a payment. ostatus becomes paid and no dish is written
  // off, yet the merchant has to see the order as done.
  Object.assign(bill, { status: 1, ostatus: OrderStatus.paid, payamount: 120 })
  expect(await standing()).toEqual([OrderStatus.done, 0])
})

test('what a merchant saves of his shop shows on its front, and only he can save it', async () => {
  const password = encryptByMD5('xiangkou123')
  const save = (id: number) => {
    // The save goes through although leadingTel is '1', but that number is not taken over, as the
    // old one read back below shows.
    const record = { id, companyName: '巷口新店', businessTime: '18:00 - 02:00', photos: '/a.png', leadingTel: '1' }
    return ask(MerchantApi.saveCompanyInfo, record, { userId: merchant, username: 'xiangkou', password, id })
  }
  usePhone(state, merchant, 101)
  expect((await save(102)).failure).toMatchObject({ refused: true })
  expect((await save(101)).failure).toBeUndefined()
  const read = async () => (await ask(MerchantApi.getCompanyAllInfoList, { id: 101 })).data?.companyMsg
  expect(await read()).toMatchObject({ companyName: '巷口新店', leadingTel: '13800137001' })
  // Another user gets no record of the shop, but finds the saved name, hours and picture in the
  // public list, where photos is called companyPhotos.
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
  // refund fetches its code for leadingTel unless it is given one. That is refused after the
  // change, so the new number replaces the old one and does not just join it.
  expect((await refund(sold(), 1)).failure).toMatchObject({ refused: true })
  expect((await refund(sold(), 1, await codeFor('13900000000'))).failure).toBeUndefined()
})

test('money goes to another account once the phone of the shop was proven for that, a moment ago', async () => {
  usePhone(state, merchant, 101)
  const login = { userId: merchant, username: 'xiangkou', password: encryptByMD5('xiangkou123'), id: 101 }
  const bind = async (account: string) => {
    const record = { id: 101, companyName: '巷口老火锅', wxWithdrawClientUserId: account }
    return !(await ask(MerchantApi.saveCompanyInfo, record, login)).failure
  }
  expect(await bind('stranger')).toBe(false)
  // A proof of another type does not count, nor does one of the right type from a phone that is
  // not the shop's.
  await prove(PhoneProof.alipay)
  expect(await bind('stranger')).toBe(false)
  await prove(PhoneProof.wechat, '13800132046')
  expect(await bind('stranger')).toBe(false)
  await prove(PhoneProof.wechat)
  // Just the date is faked, so promises and timers still run. After 301 seconds the proof is too
  // old.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 301_000 })
  expect(await bind('boss')).toBe(false)
  vi.useRealTimers()
  await prove(PhoneProof.wechat)
  // The calls run one after the other. The first uses up the proof, the second names the account
  // that is bound already and needs none, and the third would change it again and is turned down.
  expect([await bind('boss'), await bind('boss'), await bind('stranger')]).toEqual([true, true, false])
})

test('a new password takes a proof, and ends all other logins of the shop', async () => {
  usePhone(state, merchant, 101)
  // The sender of the first login is kept, because the next usePhone puts its own into http.send.
  // So there are two logins of one merchant.
  const elsewhere = http.send
  usePhone(state, merchant, 101)
  const [ypassword, newpassword] = ['xiangkou123', 'hotpot88'].map(encryptByMD5)
  const change = async () =>
    (await ask(MerchantApi.setPasswordStoreAdmin, { username: 'xiangkou', ypassword, newpassword, userId: merchant })).failure
  expect(await change()).toMatchObject({ refused: true })
  await prove(PhoneProof.password)
  expect(await change()).toBeUndefined()
  expect(await change()).toMatchObject({ refused: true })
  const count = () => ask(MerchantApi.getUnreadOrderCount, shop)
  expect((await count()).failure).toBeUndefined()
  expect((await ask(loginByAccount, { username: 'xiangkou', password: 'hotpot88' })).data?.account.companyId).toBe(101)
  http.send = elsewhere
  // Here refused is false and the code 401: the login has ended, unlike the failures above, where
  // a rule turned the request down.
  expect((await count()).failure).toMatchObject({ refused: false, code: 401 })
  const list = [{ redeemQuantity: 1, orderId: '', itemType: 0, isPrint: 0 }]
  const handOver = ask(MerchantApi.writeOffOrder, { payNo: sold().payNo, ...shop, createBy: '', createName: '', list })
  expect((await handOver).failure).toMatchObject({ refused: false, code: 401 })
})
