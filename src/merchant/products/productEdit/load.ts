import type { Drafts } from '@/components/forms/draft'
import { laidOver } from '@/components/forms/editing'
import { ask, toastFailure } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import * as MerchantApi from '@/services/merchant/MerchantApi'
import type { MerchantProduct } from '@/services/merchant/merchantProducts'
import { editInfoOf, partsOf, unsavedIn } from './product'
import { readProduct } from './stored'

type Draft = Drafts['product']
interface Wanted {
  /** Empty for a new one. */
  id: string
  classId: number
  companyId: number
}

/** A new product comes behind the others of its class. */
async function newProduct({ classId, companyId }: Wanted): Promise<Outcome<MerchantProduct>> {
  const product = MerchantApi.merchantProductOf({ companyId, takeOut: store.sidebar.curPMClassID })
  if (!classId) return { data: product }
  const { data: last = -1, failure } = await ask(MerchantApi.getPMClassPrdMaxSort, { companyId, productTypeId: classId })
  if (failure) toastFailure(failure, '获取分类最大商品序号失败！')
  return { data: { ...product, productTypeIdList: [classId], sort: last + 1 } }
}

/**
 * The product that is edited. What was typed before its page was left is there again, over what another phone has changed since. What belongs
 * to a stored one is saved as soon as it is changed: there the server counts.
 */
export async function loadProduct(wanted: Wanted, left?: Draft): Promise<Outcome<Draft>> {
  const { id, companyId } = wanted
  if (!id && left?.info.takeOut === store.sidebar.curPMClassID) return { data: left }
  const product = await (id ? readProduct(id) : newProduct(wanted))
  if (product.failure) return product
  const classes = await ask(MerchantApi.getPMClassList, { companyId, takeOut: product.data.takeOut })
  if (classes.failure) return classes
  store.toggleCurPMClassID(product.data.takeOut)
  const info = editInfoOf(product.data, classes.data)
  const typed = id && left ? { ...laidOver(info, left.info, JSON.parse(left.stored)), ...partsOf(product.data) } : info
  return { data: { info: typed, stored: unsavedIn(info) } }
}
