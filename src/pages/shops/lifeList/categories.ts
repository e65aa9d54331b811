import { handleGroupType } from '@/components/frame/screenHelpers'
import { store } from '@/core/store'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import type { ShopProductType } from '@/services/shops/shopMenu'
import { GWType, isSpecialPrice } from '@/services/terms'

export interface ShopGoodsCategory extends ShopProductType {
  gwDataList: GWProductRow[]
}

const everything: ShopProductType = { id: -1, productTypeName: '商品列表', sort: 0, show: 0 }

/** A product can stand in several categories. When all its categories are hidden, it isn't on the menu. */
export const categoriesOf = (types: ShopProductType[], products: GWProductRow[]): ShopGoodsCategory[] =>
  types.length
    ? types.map(type => ({ ...type, gwDataList: products.filter(({ productTypeIdList }) => productTypeIdList.includes(type.id)) }))
    : [{ ...everything, gwDataList: products }]

export const isPromotion = ({ show }: ShopProductType) => show === 2

const headerTabs = [
  { value: 'all', text: '全部', fits: () => true },
  { value: 'newPeople', text: '新人', fits: handleGroupType.isSpecialItem },
  { value: 'onlyOne', text: '特价', fits: handleGroupType.isOnlyOne },
] as const
export type HeaderTab = (typeof headerTabs)[number]['value']

/** Tabs to look at the goods for new users, or at those that each user can buy once, by themselves. */
export function tabsOf({ gwDataList }: ShopGoodsCategory) {
  const tabs = headerTabs.filter(({ fits }) => gwDataList.some(fits))
  return tabs.length > 1 ? tabs : []
}
export const getFilteredGoods = ({ gwDataList }: ShopGoodsCategory, tab: HeaderTab = 'all') =>
  gwDataList.filter(headerTabs.find(({ value }) => value === tab)!.fits)

/** Goods that have to be shared first, special offers and coins are bought one by one, without the cart. */
export const isForCart = ({ tiktok_index, type }: GWProductRow) =>
  store.sidebar.isOpenShopCar && tiktok_index !== 1 && !isSpecialPrice(type) && type !== GWType.coins
