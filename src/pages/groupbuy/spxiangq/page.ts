import { reactive } from 'vue'
import { store } from '@/core/store'
import type { GWProductRow } from '@/services/gwProductRow'
import type { GWCommentRow } from '@/services/reviews'
import type { BranchShopInfo, GWCommanderCard, GWMemberHead } from './around'
import { readEntry } from './entry'
import type { ProductSpec } from './specs'

/** A product in the period that is shown. */
export interface GWProductInfo extends GWProductRow {
  /** 1 for what has no draw. */
  mainPType: 0 | 1
}

/** Everything that is on the product page. Its parts (load, choice, purchase, sharing …) work on this one record. */
export function useProductPage() {
  return reactive({
    /** Counts the loads, see `whileShown`. */
    visit: 0,
    curUserId: store.sidebar.curUserId,
    /** Who shared the page with the user. */
    curShareUserId: store.sidebar.curShareUserId,

    ...readEntry({}),

    proDataInfo: null as GWProductInfo | null,
    /** What can be bought of it, and the groups of labels that go with that. */
    productDetailList: [] as ProductSpec[],
    productLabelDetailList: [] as ProductSpec[],
    isSellOut: false,

    brchShopDataInfo: null as BranchShopInfo | null,
    hasShopFailed: false,
    distance: '',
    orderItemList: [] as GWMemberHead[],
    gwCommentList: [] as GWCommentRow[],
    gwCommentCnt: 0,
    gwCommanderInfo: null as GWCommanderCard | null,
  })
}
export type ProductPage = ReturnType<typeof useProductPage>

/**
 * Passes an answer on. One that comes after the page has gone to another product, or is left, never arrives:
 * what must come to its end (`once`, `holdRefresh`) looks at `visit` itself.
 */
export function whileShown<Answer>(page: ProductPage, answer: Promise<Answer>): Promise<Answer> {
  const { visit } = page
  return new Promise((resolve, reject) =>
    answer.then(
      value => page.visit === visit && resolve(value),
      failure => page.visit === visit && reject(failure),
    ),
  )
}
export const later = (page: ProductPage, milliseconds: number) =>
  whileShown(page, new Promise<void>(done => setTimeout(done, milliseconds)))
