import { beforeEach, expect, test, vi } from 'vitest'
import type { WalletSummary } from '@/services/wallet/wallet'

const pot = { id: 1, name: '茶壶', emoji: '🫖', price: 99.9 }
const ledger = (balance: number, bi_balance: number) => ({ balance, bi_balance, dfamt: 0, dfamt_bi: 0 }) as WalletSummary

/** The mall after a restart of the client. */
async function open(userId = 7) {
  vi.resetModules()
  const { store } = await import('@/core/store')
  store.tooggleCurUserId(userId)
  const mall = await import('./walletStore')
  mall.WALLET_STORE.products = [pot]
  const left = () => {
    const { balance, coinBalance, tickets } = mall.WALLET_STORE.record
    return [balance, coinBalance, tickets]
  }
  async function buy(isWithCoins: boolean, id = pot.id) {
    const bought = mall.buyProduct(id, isWithCoins)
    await vi.runAllTimersAsync()
    return bought
  }
  return { ...mall, left, buy }
}
beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})

test.each([
  ['30% of the price', pot, 50, [29, 70.9, 1]],
  ['what there is, in whole coins', pot, 10.5, [10, 89.9, 1]],
  ['0.3 of a price without a rest', { ...pot, price: 230 }, 500, [69, 161, 2]],
  ['tickets of its own', { ...pot, price: 1000.01, ticketBonus: 5 }, 0, [0, 1000.01, 5]],
])('with coins: %s', async (_, product, coins, expected) => {
  const { followLedger, termsOf } = await open()
  followLedger(ledger(0, coins))
  const { coins: used, due, tickets } = termsOf(product, true)
  expect([used, due, tickets]).toEqual(expected)
})

test('a purchase takes what its sheet has shown, and outlives a restart until the ledger moves; another user has his own', async () => {
  const mall = await open()
  mall.followLedger(ledger(100, 50))
  expect(await mall.buy(true)).toBe(1)
  expect(mall.left()).toEqual([29.1, 21, 1])

  const later = await open()
  later.followLedger(ledger(100, 50))
  expect(later.left()).toEqual([29.1, 21, 1])
  later.followLedger(ledger(100, 150))
  expect(later.left()).toEqual([100, 150, 1])
  const others = await open(8)
  others.followLedger(ledger(100, 50))
  expect(others.left()).toEqual([100, 50, 0])
})

test('what is refused takes nothing, and says why', async () => {
  const told: string[] = []
  const { buy, followLedger, left } = await open()
  const question = await import('@/core/question')
  question.askThrough(async message => told.push(message) > 0)
  followLedger(ledger(99, 0.5))
  expect([await buy(false), await buy(true), await buy(false, 2)]).toEqual([undefined, undefined, undefined])
  expect(told).toEqual([expect.stringContaining('余额不足，请前往充值'), expect.stringContaining('购物币余额不足'), '请刷新后重试'])
  expect(left()).toEqual([99, 0.5, 0])
})
