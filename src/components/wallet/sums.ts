import { accAdd, formatAmount, roundToDecimals } from '@/core/money'
import type { WalletSummary } from '@/services/wallet/wallet'

/** Nobody shall think that his money is gone while it is only not known yet. */
export const sumText = (sum: number | undefined) => (sum === undefined ? '--' : formatAmount(sum))
/** What has come has a sign as well, what came to nothing has none. */
export const signed = (amount: number) => (amount > 0 ? '+' : '') + formatAmount(amount)

const sum = (...amounts: number[]) => roundToDecimals(amounts.reduce(accAdd, 0), 2)

export const coinSums = ({ bi_use, bi_hdec, bi_buy, bi_ret, bi_win }: WalletSummary) => ({
  spent: sum(bi_use, bi_hdec),
  received: sum(bi_buy, bi_ret, bi_win),
})
/** In money and in coins. */
export const paidSum = ({ bi_use, bi_hdec, pay_wxzfb, pay_oth }: WalletSummary) => sum(bi_use, bi_hdec, pay_wxzfb, pay_oth)
