/*
 * Checks that `logOutMerchant` carries on after a failing step, and what it writes to the error
 * log about the account.
 */
import { expect, test, vi } from 'vitest'
import { setStoreAccountInfo } from '@/core/accounts'
import * as errorLog from '@/core/errorLog'
import { store } from '@/core/store'
import { logOutMerchant } from './session'

test('a merchant is logged out whatever goes wrong, and the log that tells of it holds no password', () => {
  const log = vi.spyOn(errorLog, 'setErrorLogMsg')
  // The step before the account is cleared throws, so the null below proves that the loop went on.
  vi.spyOn(store, 'toggleMerchantOutLogin').mockImplementation(() => {
    throw new Error('no cookies')
  })
  setStoreAccountInfo({ id: 7001, companyId: 101, password: 'digest' } as never)
  logOutMerchant()
  expect(store.sidebar.adminAccountInfo).toBeNull()
  const told = JSON.stringify(log.mock.calls)
  expect(told).toMatch(/商户退出登录出错：.*no cookies.*7001/)
  expect(told).not.toContain('digest')
})
