import { formatAmount, sumOf } from '@/core/money'
import type { WalletSummary } from '@/services/wallet/wallet'

/** Nobody shall think that his money is gone while it is only not known yet. */
export const sumText = (sum: number | undefined) => (sum === undefined ? '--' : formatAmount(sum))
/** What has come has a sign as well, what came to nothing has none. */
export const signed = (amount: number) => (amount > 0 ? '+' : '') + formatAmount(amount)

export const coinSums = ({ bi_use, bi_hdec, bi_buy, bi_ret, bi_win }: WalletSummary) => ({
  spent: sumOf([bi_use, bi_hdec]),
  received: sumOf([bi_buy, bi_ret, bi_win]),
})
/** In money and in coins. */
export const paidSum = ({ bi_use, bi_hdec, pay_wxzfb, pay_oth }: WalletSummary) => sumOf([bi_use, bi_hdec, pay_wxzfb, pay_oth])
