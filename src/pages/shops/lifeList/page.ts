import { markRaw, reactive } from 'vue'
import { useVisit } from '@/components/frame/visit'
import { getSysImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import { defaultPicture, isPicture, pathsOf } from '@/services/rows'
import type { CompanyRecord } from '@/services/shops/shop'
import type { ShopGoodsCategory } from './categories'

export type ShopPageInfo = ReturnType<typeof shopInfoOf>
export function shopInfoOf(shop: CompanyRecord) {
  const photos = pathsOf(shop.companyPhotos || shop.photos)
    .filter(isPicture)
    .map(getSysImgUrl)
  return { ...shop, photoList: photos.length ? photos : [defaultPicture()], shippingFree: shop.coverCostUse === 0 ? shop.shippingFree : 0 }
}

/** Everything that is on the page of a shop. Its parts work on this one record. */
export function useStorefront() {
  return reactive({
    visit: markRaw(useVisit()),
    curCompanyId: 0,
    /** 1: the guest has come by the code of the shop, or of one of its tables. */
    isScan: 0,
    /** The part of the menu that the code was for. */
    curTypeId: 0,
    /** By whose recommendation he comes. */
    shopInvCode: '',
    /** The table, or the word for one that is still to be chosen. */
    curTableNo: '',
    /** 1: he has to choose it. */
    tableSwitch: 0,
    /** 1: the shop counts who eats. */
    isSetPersonCnt: 0,
    /** 0 in the shop, 1 take-away. */
    selTAWType: 0,

    curCompanyData: null as ShopPageInfo | null,
    /** Why there is no shop. */
    fault: '',
    /** Nothing while they are on their way. */
    companyActiveList: null as ShopGoodsCategory[] | null,
    goodsFault: '',
  })
}
export type Storefront = ReturnType<typeof useStorefront>

export const hasTable = ({ curTableNo }: Pick<Storefront, 'curTableNo'>) => !['', store.sidebar.curSelTabNo].includes(curTableNo)
