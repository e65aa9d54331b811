/*
 * Checks which setup rows count as done for given accounts. Each case lists the accounts and the
 * `acType` values expected as done.
 */
import { expect, test } from 'vitest'
import { setupRowsOf } from './accounts'

type Account = Parameters<typeof setupRowsOf>[0]['curAccountList'][number]
const account = (acType: string, change: Partial<Account> = {}) =>
  ({ acType, validStatus: 0, wxAccount: '', alipayAccount: '', ...change }) as Account

// Status 1 counts like a missing account, so 2 makes YS done. QZV ignores the status and needs a
// bound WeChat or Alipay account.
test.each([
  ['nothing yet', [], []],
  ['an application that nobody has made', [account('YS', { validStatus: 1 })], []],
  ['an application in review', [account('YS', { validStatus: 2 })], ['YS']],
  ['the own account, bound to nothing', [account('QZV')], []],
  ['the own account, bound to Alipay', [account('QZV', { alipayAccount: 'a' })], ['QZV']],
])('a shop with %s', (_, curAccountList, done) =>
  expect(
    setupRowsOf({ curAccountList })
      .filter(({ isDone }) => isDone)
      .map(({ acType }) => acType),
  ).toEqual(done),
)
