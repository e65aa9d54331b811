import { getSysImgUrl } from '@/core/pictures'
import { firstPicture } from '@/services/rows'
import type { CompanyRecord } from '@/services/shops/shop'

/** The shop that sells the product, as its page shows it. */
export type BranchShopInfo = ReturnType<typeof shopOf>
export const shopOf = (shop: CompanyRecord) => ({
  ...shop,
  companyName: shop.companyShopName || shop.companyName,
  photo: shop.companyLogo ? getSysImgUrl(shop.companyLogo) : firstPicture(shop.companyPhotos),
})
