import { usePop } from '@/components/pops/pop'

/** At a till nothing is described: what is sold there is no model for other products. */
const withoutRegister = [2]

/** Copies products of another main type: the merchant says first which one, then which products. Both pops stand in the template. */
export function useProductImport() {
  const sources = usePop(() => import('./BottomProductInputPop.vue'))
  const products = usePop(() => import('./BottomProductSelInputPop.vue'))
  async function importProducts(takeOut: number, classId = 0) {
    const source = await (await sources.ready())?.showComponentPop(takeOut, '商品', withoutRegister)
    if (source !== undefined) await products.open(source, takeOut, classId)
  }
  return { SourcePop: sources.Pop, ImportPop: products.Pop, importProducts }
}
