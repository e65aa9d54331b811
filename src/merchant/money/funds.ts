import { computed } from 'vue'
import { useRecord } from '@/components/frame/record'
import { accMul } from '@/core/money'
import { goTo } from '@/core/navigation'
import { useCounter } from '@/merchant/counter'
import type { FundAccount, FundSummary } from '@/services/merchant/fundCentre'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { MerchantWithdrawRecord } from '@/services/merchant/shopPayouts'

/** What the shop has, in all and in each of its accounts. Every page on which money moves reads it anew. */
export function useFunds() {
  const { companyId, account, ask } = useCounter()
  return useRecord(() => ask(MerchantApi.getFinMainInfo, { companyId, gUserId: account.value.id }))
}

/** The one that the platform itself keeps. The others are with payment providers, and are paid out to the bank. */
export const isOwnAccount = ({ acType }: Pick<FundAccount, 'acType'>) => acType === 'QZV'
export const ownAccountIn = ({ curAccountList }: FundSummary) => curAccountList.find(isOwnAccount)

/** What a shop has left with the platform as a deposit. It takes none yet. */
export const deposited = 0

/** Said wherever money is on its way to a bank. */
export const arrivalAtBank = '提现一般为T+1到账，最迟三个工作日到账，请耐心等待'

/** The account that a page is about. */
export function useFundAccount(find: (summary: FundSummary) => FundAccount | undefined) {
  const funds = useFunds()
  return { ...funds, data: computed(() => funds.data.value && (find(funds.data.value) ?? null)), summary: funds.data }
}

/** Shows a withdrawal with all its steps. The record travels in the address, in cents as the server writes it. */
export function openWithdrawal(record: MerchantWithdrawRecord) {
  const [amount, serviceCharge] = [record.amount, record.serviceCharge].map(yuan => accMul(yuan, 100))
  return goTo('/withdrawalDetail', { data: JSON.stringify({ ...record, amount, serviceCharge }) })
}
