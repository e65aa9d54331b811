import { accAdd, roundToDecimals } from '@/core/money'
import type { WalletSummary } from '@/services/wallet'

const sum = (...amounts: number[]) => roundToDecimals(amounts.reduce(accAdd, 0), 2)

export const coinSums = ({ bi_use, bi_hdec, bi_buy, bi_ret, bi_win }: WalletSummary) => ({
  spent: sum(bi_use, bi_hdec),
  received: sum(bi_buy, bi_ret, bi_win),
})
/** In money and in coins. */
export const paidSum = ({ bi_use, bi_hdec, pay_wxzfb, pay_oth }: WalletSummary) => sum(bi_use, bi_hdec, pay_wxzfb, pay_oth)
