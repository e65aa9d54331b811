import { formatAmount, sumOf } from '@/core/money'
import type { WalletSummary } from '@/services/wallet/wallet'

/** An unknown sum is --: nobody should think that his money is gone. */
export const sumText = (sum: number | undefined) => (sum === undefined ? '--' : formatAmount(sum))
/** Amounts that came in have a plus. Zero has no sign. */
export const signed = (amount: number) => (amount > 0 ? '+' : '') + formatAmount(amount)

export const coinSums = ({ bi_use, bi_hdec, bi_buy, bi_ret, bi_win }: WalletSummary) => ({
  spent: sumOf([bi_use, bi_hdec]),
  received: sumOf([bi_buy, bi_ret, bi_win]),
})
/** What the user has paid, in money and in coins. */
export const paidSum = ({ bi_use, bi_hdec, pay_wxzfb, pay_oth }: WalletSummary) => sumOf([bi_use, bi_hdec, pay_wxzfb, pay_oth])
