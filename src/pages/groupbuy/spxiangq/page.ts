import { markRaw, reactive } from 'vue'
import type { GWCommanderCard } from '@/components/commanders/commander'
import { useVisit } from '@/components/frame/visit'
import { store } from '@/core/store'
import { getKnownSharer } from '@/core/user'
import type { Id } from '@/core/values'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import type { GWCommentRow } from '@/services/order/reviews'
import { isSpecialPrice } from '@/services/terms'
import type { BranchShopInfo } from './branchShop'
import { readEntry } from './entry'
import type { ProductSpec } from './specs'

/** A product in the period that is shown. */
export interface GWProductInfo extends GWProductRow {
  /** 1 for what has no draw. */
  mainPType: 0 | 1
}

/** A buyer in the draw of the product. */
export interface GWMemberHead {
  id: Id
  userId: number
  headerImg: string
}

/** Everything that is on the product page. Its parts (load, choice, purchase, sharing …) work on this one record. */
export function useProductPage() {
  return reactive({
    /** Goes on with each product that takes the place of the last one. */
    visit: markRaw(useVisit()),
    curUserId: store.sidebar.curUserId,
    /** Who shared the page with the user. */
    curShareUserId: getKnownSharer(),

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

export const isCanOpenShopCar = ({ proDataInfo }: ProductPage) =>
  store.sidebar.isOpenShopCar && proDataInfo?.tiktok_index !== 1 && !isSpecialPrice(proDataInfo?.type ?? 0)
