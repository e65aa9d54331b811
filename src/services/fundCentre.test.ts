import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/testing/fakeServer'
import { waitFor } from '@/testing/waitFor'
import { type FundAccount, type FundSummary, getFinMainInfo } from './fundCentre'

async function told(tag: number, data: unknown, code = 0) {
  fakeServer.reply = () => ({ body: { code, msg: '', data } })
  const dowithGetFinMainInfo = vi.fn()
  getFinMainInfo({ dowithGetFinMainInfo }, '&companyId=5', tag)
  await waitFor(() => expect(dowithGetFinMainInfo).toHaveBeenCalledOnce())
  return dowithGetFinMainInfo.mock.calls[0]
}

test('the summary is in yuan, and the account of the platform comes last', async () => {
  const accountList = [
    { accountType: 'YS', availableAmount: 1999, bankAccount: '6222020233' },
    { accountType: 'QZV', validStatus: 2 },
    { accountType: 'wechat', accountName: '王芳' },
    { accountType: 'UNIONPAY' },
  ]
  const [summary, status] = await told(-1, { totalBalance: 123456, accountList }, 200)
  const { curABalance, curAWithdraw, curAccountList } = summary as FundSummary
  expect([status, curABalance, curAWithdraw]).toEqual([1, 1234.56, 0])
  const facts = ({ acType, acName, acWAmount, acSortBNo, validStatus, isCanRecharge }: FundAccount) =>
    [acType, acName, acWAmount, acSortBNo, validStatus, isCanRecharge] as const
  expect(curAccountList.map(facts)).toEqual([
    ['YS', '综合账户', 19.99, '*233', 0, false],
    ['WECHAT', '微信支付账户', 0, '', 0, false],
    ['UNIONPAY', '', 0, '', 0, false],
    ['QZV', '禾木集账户', 0, '', 2, true],
  ])
})

test('an answer without accounts is no summary, but the body for whoever wants that', async () => {
  expect((await told(-1, { totalBalance: 1 })).slice(0, 2)).toEqual([null, 0])
  expect((await told(0, { totalBalance: 1 })).slice(0, 2)).toEqual([{ code: 0, msg: '', data: { totalBalance: 1 } }, 1])
})
