import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { MerchantProduct } from '@/services/merchant/merchantProducts'
import type { ProductDetail } from '@/services/merchant/productSpecs'
import { partsOf } from './product'
import { isOnShelf } from './specs'

/** A product as the server has it now. */
export async function readProduct(id: string): Promise<Outcome<MerchantProduct>> {
  const { data, failure } = await ask(MerchantApi.getSinglePMProduct, { id })
  if (failure) return { failure }
  return data ? { data } : { failure: { refused: true, message: '该商品已被删除', code: 0 } }
}

/** The same with its classes: those that are gone since must not be sent again. */
export async function readWithClasses(id: string): Promise<Outcome<MerchantProduct>> {
  const product = await readProduct(id)
  if (product.failure) return product
  const { companyId, takeOut, productTypeIdList } = product.data
  const { data: classes, failure } = await ask(MerchantApi.getPMClassList, { companyId, takeOut })
  if (failure) return { failure }
  return { data: { ...product.data, productTypeIdList: productTypeIdList.filter(type => classes.some(({ id }) => id === type)) } }
}

export type Parts = ReturnType<typeof partsOf>
/** What belongs to it there, with the ids that it was given. */
export async function readParts(id: string): Promise<Outcome<Parts>> {
  const { data, failure } = await readProduct(id)
  return failure ? { failure } : { data: partsOf(data) }
}

/** Without a specification on sale nobody could buy the product any more. */
export function lastOnSaleFault({ specList }: Parts, id: string): string | undefined {
  const onSale = specList.filter(isOnShelf)
  return onSale.length === 1 && onSale[0].id === id ? '这是唯一在售的规格，请先保存或上架其他规格' : undefined
}
export const removalQuestion = (name: string) => `您确定删除该规格【${name}】吗？`
/** A specification is taken out of a product. */
export const specRemoval = (productId: string, { id, attributeOne }: ProductDetail) => ({
  look: () => readParts(productId),
  obstacle: (now: Parts) => lastOnSaleFault(now, id),
  question: removalQuestion(attributeOne),
  isDone: ({ specList }: Parts) => !specList.some(spec => spec.id === id),
  send: () => ask(MerchantApi.delPMSpecInfo, { id }),
  done: '规格删除成功！',
  failed: '规格删除失败！请重试',
})
