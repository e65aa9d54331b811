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
    /** The category that the scanned code was for. */
    curTypeId: 0,
    /** The code of the promoter who has invited the guest. */
    shopInvCode: '',
    /** The table, or the word for one that is still to be chosen. */
    curTableNo: '',
    /** 1: the guest has to choose the table. */
    tableSwitch: 0,
    /** 1: the shop asks for the number of guests. */
    isSetPersonCnt: 0,
    /** 0 in the shop, 1 take-away. */
    selTAWType: 0,

    curCompanyData: null as ShopPageInfo | null,
    /** Why there is no shop. */
    fault: '',
    /** Null until the goods have come. */
    companyActiveList: null as ShopGoodsCategory[] | null,
    goodsFault: '',
  })
}
export type Storefront = ReturnType<typeof useStorefront>

export const hasTable = ({ curTableNo }: Pick<Storefront, 'curTableNo'>) => !['', store.sidebar.curSelTabNo].includes(curTableNo)
