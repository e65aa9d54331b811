import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { MerchantProduct } from '@/services/merchant/merchantProducts'
import { partsOf } from './product'

/** A product as the server has it now. */
export async function readProduct(id: string): Promise<Outcome<MerchantProduct>> {
  const { data, failure } = await ask(MerchantApi.getSinglePMProduct, { id })
  if (failure) return { failure }
  return data ? { data } : { failure: { refused: true, message: '该商品已被删除', code: 0 } }
}

export type Parts = ReturnType<typeof partsOf>
/** What belongs to it there, with the ids that it was given. */
export async function readParts(id: string): Promise<Outcome<Parts>> {
  const { data, failure } = await readProduct(id)
  return failure ? { failure } : { data: partsOf(data) }
}

/** A specification is taken out of a product. */
export const specRemoval = (productId: string, id: string) => ({
  look: () => readParts(productId),
  isDone: ({ specList }: Parts) => !specList.some(spec => spec.id === id),
  send: () => ask(MerchantApi.delPMSpecInfo, { id }),
  done: '规格删除成功！',
  failed: '规格删除失败！请重试',
})
