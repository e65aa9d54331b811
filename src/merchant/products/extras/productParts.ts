import { useDraft } from '@/components/forms/draft'
import { useVisit } from '@/components/frame/visit'
import { toastFailure } from '@/core/ask'
import type { ProductDetail } from '@/services/merchant/productSpecs'
import { blankProduct } from '../productEdit/product'
import { readParts } from '../productEdit/stored'
import { followExtras } from './rows'

/** The product that is edited, on a page for what belongs to it. Of a stored one another phone can have changed that meanwhile. */
export function useProductParts() {
  const { record } = useDraft('product', { blank: () => ({ info: blankProduct(0) }) })
  const { whileShown } = useVisit()

  async function refresh() {
    const id = record.value?.info.id
    if (!id) return
    const { data, failure } = await whileShown(readParts(id))
    if (failure) return toastFailure(failure, '标签获取失败！请重试')
    const { info } = record.value!
    // What was taken from templates waits to be saved.
    const isWaiting = (row: ProductDetail) => !row.id
    info.IngrsList = data.IngrsList
    info.TasteList = [...data.TasteList, ...info.TasteList.filter(isWaiting)]
  }
  void refresh()
  followExtras(refresh)
  return record
}
