import type { Drafts } from '@/components/forms/draft'
import { useDeed } from '@/components/frame/deed'
import { changed } from '@/components/lists/changes'
import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { MerchantProduct } from '@/services/merchant/merchantProducts'
import { changesOf, productOf, withChanges } from './product'
import { readWithClasses } from './stored'

/** A product without a number could never be put in order: it comes behind the others of its first class. */
async function numbered(product: MerchantProduct): Promise<MerchantProduct> {
  const { companyId, productTypeIdList, sort } = product
  if (sort) return product
  const { data: last } = await ask(MerchantApi.getPMClassPrdMaxSort, { companyId, productTypeId: productTypeIdList[0] })
  return last === undefined ? product : { ...product, sort: last + 1 }
}

/** Saves what is edited: a new product whole and once, of a stored one what was changed here. */
export function useSaving(draft: () => Drafts['product']) {
  const deeds = useDeed()

  function insert(product: MerchantProduct) {
    const { companyId, takeOut, productName } = product
    /** Those that already have this name. */
    async function look(): Promise<Outcome<string[]>> {
      const found: string[] = []
      // The server lists those on the shelf, or those off it.
      for (const status of [0, 1]) {
        const wanted = { companyId, takeOut, status, keyword: productName }
        const { data, failure } = await ask(MerchantApi.getPMProductList, wanted, { size: 100, index: 1 })
        if (failure) return { failure }
        found.push(...data.filter(row => row.productName === productName).map(({ id }) => id))
      }
      return { data: found }
    }
    return deeds.carryOut({
      look,
      isDone: (now, isUnanswered, before) => isUnanswered && now.some(id => !before?.includes(id)),
      send: async () => ask(MerchantApi.addPMProductInfo, await numbered(product)),
      noted: `product-${companyId}`,
      done: '新增商品成功！',
      failed: '新增商品失败！请重试',
    })
  }

  /** What somebody else has changed meanwhile stays as it is. */
  function update({ id }: MerchantProduct) {
    const changes = changesOf(draft())
    return deeds.carryOut({
      look: () => readWithClasses(id),
      isDone: now => JSON.stringify(withChanges(now, changes)) === JSON.stringify(now),
      send: now => ask(MerchantApi.updatePMProduct, withChanges(now, changes)),
      done: '修改商品成功！',
      failed: '修改商品失败！请重试',
    })
  }

  return async (): Promise<Outcome<null> | undefined> => {
    const product = productOf(draft().info)
    const isSaved = await (product.id ? update(product) : insert(product))
    // Without an answer it may have been done.
    changed('products')
    return isSaved && { data: null }
  }
}
