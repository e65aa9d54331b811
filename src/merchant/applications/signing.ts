import { ask, takeFrom } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import type { FundAccount } from '@/services/merchant/fundCentre'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { stageOf } from './wxApplication/application'
import { isUnsigned } from './ysJJData_stat/state'

const waitsForSignature: Record<string, ((companyId: number) => Promise<Outcome<boolean>>) | undefined> = {
  YS: companyId => takeFrom(ask(MerchantApi.getYSMerchantApply, { companyId }), known => Boolean(known && isUnsigned(known.status))),
  WECHAT: companyId =>
    takeFrom(
      ask(MerchantApi.getWXJJStat, { companyId }),
      ({ status, applymentState, application }) => stageOf(status, applymentState, Boolean(application)) === 10,
    ),
}
const underWay = 2

/** The accounts, by their type, that wait for nobody but their merchant: he has to sign. The summary only says that they are under way. */
export async function unsignedAmong(
  accounts: readonly Pick<FundAccount, 'acType' | 'validStatus'>[],
  companyId: number,
): Promise<string[]> {
  const asked = accounts
    .filter(({ validStatus }) => validStatus === underWay)
    .map(async ({ acType }) => ((await waitsForSignature[acType]?.(companyId))?.data ? [acType] : []))
  return (await Promise.all(asked)).flat()
}
