import { reactive } from 'vue'
import { accMul, accSub } from '@/core/money'
import { agreed } from '@/core/question'
import { walletRecord } from '@/core/storage'
import { store } from '@/core/store'
import type { WalletSummary } from '@/services/wallet/wallet'

/** What the mall of the wallet offers. */
export interface WalletMallItem {
  id: number
  name: string
  /** Stands in the place of a picture. */
  emoji: string
  price: number
  /** How many tickets for draws come with it. Where nothing is said, its price tells. */
  ticketBonus?: number
}

/** Money and coins as the ledger has told them, less what was bought in the mall: that is only played, and the ledger never hears of it. */
const blank = {
  balance: 0,
  frozenAmount: 0,
  coinBalance: 0,
  frozenCoins: 0,
  tickets: 0,
  isUnlocked: false,
  unlockFailedAttempts: 0,
  /** Whose they are, and what the ledger said last. */
  userId: 0,
  ledger: '',
}
type WalletRecord = typeof blank
declare module '@/core/store/types' {
  interface KeptRecords {
    walletRecord: WalletRecord
  }
}

/** What is kept can be damaged: a field of another kind counts as none. */
function keptRecord() {
  const kept: Record<string, unknown> = { ...walletRecord.read() }
  const fields = Object.entries(blank).map(([name, usual]) => [name, typeof kept[name] === typeof usual ? kept[name] : usual])
  return Object.fromEntries(fields) as WalletRecord
}
export const WALLET_STORE = reactive({
  record: keptRecord(),
  products: [] as WalletMallItem[],
  /** What was bought since the start, the latest first. */
  bills: [] as { id: string; title: string; subtitle: string; amount: number; coin: number; createdAt: string }[],
  /** How far a payment has come, 0 while there is none. */
  progressPercent: 0,
})

/** Takes over what the ledger says, as soon as something has moved there. Until then what is left from the mall counts. */
export function followLedger({ balance, dfamt: frozenAmount, bi_balance: coinBalance, dfamt_bi: frozenCoins }: WalletSummary) {
  const { record } = WALLET_STORE
  const { curUserId: userId } = store.sidebar
  const amounts = { balance, frozenAmount, coinBalance, frozenCoins }
  const ledger = Object.values(amounts).join()
  if (record.userId === userId && record.ledger === ledger) return
  const own = [0, userId].includes(record.userId) ? record : blank
  WALLET_STORE.record = { ...own, ...amounts, userId, ledger }
}

/** What something costs, and what it brings. Coins pay up to 30% of the price. */
export function termsOf({ price, ticketBonus = 0 }: WalletMallItem, isWithCoins: boolean) {
  const mostCoins = Math.floor(Math.min(accMul(price, 0.3), WALLET_STORE.record.coinBalance))
  const coins = isWithCoins ? mostCoins : 0
  const tickets = ticketBonus > 0 ? ticketBonus : price > 1000 ? 3 : price > 100 ? 2 : 1
  return { mostCoins, coins, due: Number(accSub(price, coins)), tickets }
}

/** How far the bar has come, and how many ms it stays there. */
const steps = [
  [6, 200],
  [18, 300],
  [42, 400],
  [76, 400],
  [100, 280],
]
async function simulateProgress() {
  for (const [percent, ms] of steps) {
    WALLET_STORE.progressPercent = percent
    await new Promise(done => setTimeout(done, ms))
  }
  WALLET_STORE.progressPercent = 0
}

const refuse = (title: string, reason: string) => void agreed(reason, title, { confirm: '知道了', cancel: '' })

/** Plays a purchase: no money leaves the purse. Answers how many tickets it has brought, or nothing where it was refused. */
export async function buyProduct(id: number, isWithCoins: boolean): Promise<number | undefined> {
  const product = WALLET_STORE.products.find(known => known.id === id)
  if (!product) return refuse('商品不存在', '请刷新后重试')
  await simulateProgress()
  const { record } = WALLET_STORE
  const { coins, due, tickets } = termsOf(product, isWithCoins)
  if (isWithCoins && record.coinBalance < 1) return refuse('支付失败', '购物币余额不足，请切换为余额支付或先充值购物币。')
  if (record.balance < due) return refuse('支付失败', '余额不足，请前往充值或使用购物币混合支付。')
  record.balance = Number(accSub(record.balance, due))
  record.coinBalance = Number(accSub(record.coinBalance, coins))
  record.tickets += tickets
  const now = new Date()
  const bill = { id: `BL-${now.getTime()}`, title: '特惠商城消费', subtitle: product.name, amount: due, coin: coins }
  WALLET_STORE.bills.unshift({ ...bill, createdAt: now.toLocaleString() })
  walletRecord.write(record)
  return tickets
}
