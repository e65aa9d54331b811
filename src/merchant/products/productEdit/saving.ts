import { useDeed } from '@/components/frame/deed'
import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import { type ProductEditInfo, productOf } from './product'

/** Saves what is edited: a new product whole and once, of a stored one what it says of itself. */
export function useSaving(info: () => ProductEditInfo) {
  const deeds = useDeed()

  return async (): Promise<Outcome<unknown> | undefined> => {
    const product = productOf(info())
    const { id, companyId, takeOut, productName } = product
    if (id) {
      return deeds.carryOut({ send: () => ask(MerchantApi.updatePMProduct, product), failed: '修改商品失败！请重试' }).then(done)
    }
    /** Those that already have this name. */
    async function look(): Promise<Outcome<string[]>> {
      const named = await ask(MerchantApi.getPMProductList, { companyId, takeOut, keyword: productName }, { size: 100, index: 1 })
      if (named.failure) return named
      return { data: named.data.filter(row => row.productName === productName).map(row => row.id) }
    }
    return deeds
      .carryOut({
        look,
        isDone: (now, isUnanswered, before) => isUnanswered && now.some(id => !before?.includes(id)),
        send: () => ask(MerchantApi.addPMProductInfo, product),
        noted: `product-${companyId}`,
        failed: '新增商品失败！请重试',
      })
      .then(done)
  }
}
const done = (answer: object | undefined) => answer && { data: answer }
