/*
 * Lets the fake server answer `getFinMainInfo` and checks the summary: cents become yuan, what is
 * missing becomes 0 or empty text, and accounts are put in order.
 */
import { expect, test } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { ask } from '@/core/ask'
import { type FundAccount, getFinMainInfo } from './fundCentre'

const summaryFrom = (data: unknown, code = 0) => {
  fakeServer.reply = () => ({ body: { code, msg: '', data } })
  return ask(getFinMainInfo, { companyId: 5 })
}

test('the summary is in yuan, and the account of the platform comes last', async () => {
  const accountList = [
    { accountType: 'YS', availableAmount: 1999, bankAccount: '6222020233' },
    { accountType: 'QZV', validStatus: 2 },
    { accountType: 'wechat', accountName: '王芳' },
    { accountType: 'UNIONPAY' },
  ]
  // Code 200 is a yes here just like 0.
  const { curABalance, curAWithdraw, curAccountList } = (await summaryFrom({ totalBalance: 123456, accountList }, 200)).data!
  expect([curABalance, curAWithdraw]).toEqual([1234.56, 0])
  const facts = ({ acType, acName, acWAmount, acSortBNo, validStatus, isCanRecharge }: FundAccount) =>
    [acType, acName, acWAmount, acSortBNo, validStatus, isCanRecharge] as const
  // QZV was sent second but gets `sort` 5, the four accounts plus one, behind positions 0, 2 and
  // 3. `wechat` finds its kind because the type is put in upper case first.
  expect(curAccountList.map(facts)).toEqual([
    ['YS', '综合账户', 19.99, '*233', 0, false],
    ['WECHAT', '微信支付账户', 0, '', 0, false],
    ['UNIONPAY', '', 0, '', 0, false],
    ['QZV', '禾木集账户', 0, '', 2, true],
  ])
})

test('an answer without accounts is no summary', async () => {
  // `summaryOf` can't map a missing `accountList`, and that ends as a failure which is not the
  // server's refusal.
  expect((await summaryFrom({ totalBalance: 1 })).failure).toMatchObject({ refused: false })
})
