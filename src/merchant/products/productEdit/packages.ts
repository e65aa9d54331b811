import type { Fault } from '@/components/forms/form'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { SpellSetup } from '@/services/merchant/productSetups'
import { GWType, writeOffTypeOf } from '@/services/terms'
import type { ProductEditInfo } from './product'

/** What a package is good for: `scope`. */
export const Scope = { all: 0, some: 1 }

/** The package that a product has, or a new one, to be changed apart from the product. */
export function packageForm({ companyId, id, setMealList: [known] }: ProductEditInfo, shopType: number): SpellSetup {
  const terms = {
    companyId,
    productId: id,
    type: GWType.package,
    totalNum: 1,
    writeOffType: writeOffTypeOf(shopType),
    scope: Scope.all,
  }
  const row = known ?? MerchantApi.setupOf(terms)
  return {
    ...row,
    writeOffDay: row.writeOffDay || 180,
    postponeDay: row.postponeDay || 3,
    maxPeriods: row.maxPeriods || 10000,
    markList: [...row.markList],
  }
}

export function packageFault({ comboNum, writeOffDay }: SpellSetup): Fault<'comboNum' | 'writeOffDay'> {
  if (comboNum <= 0) return { comboNum: '请设置套餐份数！' }
  if (writeOffDay < 180 || writeOffDay > 800) return { writeOffDay: '核销码失效天数请输入180~800之间的值！' }
}
