import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import { withdrawSubAccount } from './shopPayouts'
import { dowithCommonGetSubAccountList, getQZVSubAccountList } from './subAccounts'

const row = { type: 1, linkNo: 11, productName: 'A', typeValue: '拼团返佣', userId: 5, guserid: 8, money: '-12.5', way: 0 }
test.each([
  ['income from a draw', { spellType: 14, way: 72 }, '外卖-即时开奖-商家分成', '', 1, 'A', 8],
  ['guaranteed income', { clearingform: 1, way: 71 }, '到店-商家保底收入', '', 1, 'A', 8],
  ['what the platform keeps', { type: 3, guserid: null, pguserid: 9 }, '平台线上扣点-A', '', 0, '', 9],
  ['a payment at the till', { type: 27, odtype: 6, pay: 31 }, '收银机点单-A', '支付宝支付', -1, '', 5],
  ['a refund there', { type: 26, odtype: 6, productName: '' }, '收银机退款', '已退款', 0, '', 5],
  ['a commission for a direct purchase', { type: 28, linkNo: 0 }, '线上返佣-A', '直购返佣', 0, '', 5],
  ['anything else', { type: 99 }, '拼团返佣', '', 1, 'A', 5],
])('a shop reads of %s', (_, change, itemTitle, itemDescribe, isAdd, productName, userId) => {
  const [bill] = dowithCommonGetSubAccountList([{ ...row, ...change }])
  expect(bill).toMatchObject({ itemTitle, itemDescribe, isAdd, productName, userId, money: 12.5 })
})

test.each([{ pid: 33 }, { pId: '33' }])('the group of a movement is known by either name: %o', group =>
  expect(dowithCommonGetSubAccountList([{ ...row, ...group }])[0].pId).toBe(33),
)

test('a withdrawal has its parameters in the address; the movements are there with either code', async () => {
  fakeServer.requests = []
  fakeServer.reply = address => ({ body: address.includes('Query') ? { rspCode: 200, data: [row] } : { code: 0, data: 'W1' } })
  expect((await ask(withdrawSubAccount, { amount: 5 })).data).toBe('W1')
  expect((await ask(getQZVSubAccountList, { companyId: 7 }, { size: 20, index: 1 })).data).toHaveLength(1)
  expect(fakeServer.requests.map(({ address }) => address.split('spell/')[1])).toEqual([
    'fund/withdraw?amount=5',
    'spellorder/QueryShopMoney?companyId=7&pSize=20&pIndex=1',
  ])
})
