import { markRaw } from 'vue'
import { changed } from '@/components/lists/changes'
import { ask, toastFailure } from '@/core/ask'
import { updateStoreProductTypeUserRelate } from '@/core/entry'
import { goTo } from '@/core/navigation'
import { checkYSValidShop } from '@/core/ordering'
import { readdress, router } from '@/core/router'
import { store } from '@/core/store'
import { toast, unsay } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'
import type { GWProductRow } from '@/services/groupbuy/gwProductRow'
import { dowithTeaSiteProduct } from '@/services/order/teaSiteOrders'
import { categoriesOf } from './categories'
import { getStoreScanPid, storeScanPid, tableAt } from './entry'
import { shopInfoOf, type ShopPageInfo, type Storefront } from './page'
import { allGoods, goodsWanted, shopWanted, typesWanted } from './questions'

/** Fetches the shop and its goods, both at once. `shown` is called with the shop. */
export function useShopLoad(page: Storefront, shown: (shop: ShopPageInfo) => unknown) {
  async function load() {
    page.fault = ''
    page.curCompanyData = null
    page.companyActiveList = null
    const { curUserId } = store.sidebar
    if (page.curTypeId > 0 && !(await isTypeOpen(curUserId))) return
    page.curTypeId ||= getStoreScanPid(page.curCompanyId)

    void getGoods()
    const shop = await getShop()
    if (shop) take(shop)
  }

  /** Some parts of a menu are only for those who have scanned their code. */
  async function isTypeOpen(userId: number): Promise<boolean> {
    const { curTypeId: productTypeId, curCompanyId } = page
    if (userId <= 0) {
      storeScanPid(curCompanyId, productTypeId)
      return true
    }
    const { failure } = await page.visit.ask(updateStoreProductTypeUserRelate, [{ productTypeId, userId }])
    if (failure) page.fault = failure.message || '店铺分类登记失败！'
    return !failure
  }

  // ---- The shop ----

  function queryShop() {
    return page.visit.ask(AppCommon.getCompanyList, shopWanted(page.curCompanyId, store.sidebar.curUserId), { size: 1, index: 1 })
  }

  async function getShop(): Promise<ShopPageInfo | undefined> {
    let { data: rows, failure } = await queryShop()
    if (failure) {
      await page.visit.pause(2000)
      ;({ data: rows, failure } = await queryShop())
    }
    if (rows?.length) return shopInfoOf(rows[0])
    page.fault = failure?.message || '获取公司信息失败！'
  }

  function take(shop: ShopPageInfo) {
    const isValid = checkYSValidShop(shop.ysMerchantApplyStatus)
    if (!isValid) shop.business = 3
    if (shop.business === 3) toast('待开业，准备中......')

    const { isRefused, ...table } = tableAt(shop, page)
    if (isRefused) toast('该店铺未开通扫码点餐')
    Object.assign(page, table, { curCompanyData: shop, isSetPersonCnt: shop.peopleSwitch })
    if (page.selTAWType === 1 && shop.takeOutSwitch !== 1) exchangeTAWType(0)
    void prepareCharges()
    shown(shop)
  }

  // ---- Its goods ----

  let products: GWProductRow[] | undefined

  async function getGoods() {
    const { curCompanyId: companyId, selTAWType: takeOut } = page
    page.companyActiveList = null
    page.goodsFault = ''
    products = undefined
    const wantedTypes = typesWanted(companyId, takeOut, store.sidebar.curUserId, page.curTypeId)
    const types = await page.visit.ask(AppCommon.getStoreProductTypeList, wantedTypes)
    // The user can have switched between shop and take-away meanwhile.
    if (takeOut !== page.selTAWType) return
    if (types.failure) return void (page.goodsFault = types.failure.message || '获取商品分类失败！')
    const goods = await page.visit.ask(AppCommon.getGWProductList, false, goodsWanted(companyId, takeOut, types.data), allGoods)
    if (takeOut !== page.selTAWType) return
    if (goods.failure) return void (page.goodsFault = goods.failure.message || '获取抽奖商品列表失败！')
    products = goods.data
    // Not reactive: a long menu scrolls badly when each of its fields is watched.
    page.companyActiveList = markRaw(categoriesOf(types.data, goods.data))
    void prepareCharges()
  }

  /** What the shop charges for tea and tissues goes with the first order of a table. It can be worked out once shop and goods are there. */
  async function prepareCharges() {
    if (!page.curCompanyData || !products) return
    await dowithTeaSiteProduct(page.curCompanyData, products, page.curTableNo !== '' || page.shopInvCode !== '')
  }

  function exchangeTAWType(kind: number) {
    page.selTAWType = kind
    // A reload shows the same menu again.
    void readdress({ ...router.currentRoute.value.query, taw: kind })
    void getGoods()
  }

  // ---- Whether the user follows it ----

  async function setAttention() {
    const { curUserId: userId } = store.sidebar
    if (userId <= 0) return goTo('/denglu')
    const shop = page.curCompanyData!
    const before = shop.ifAttention
    // The star changes with the tap, before the server has answered.
    shop.ifAttention = before === 1 ? 0 : 1
    const { failure } = await ask(AppCommon.getSChop, { GCompanyMsgId: page.curCompanyId, userId })
    // First, for the user may have left: then the shop is read no more.
    changed('favourites')
    // The answer can be lost although the server has done it, so the shop is read again.
    const now = failure?.refused ? before : (await queryShop()).data?.[0]?.ifAttention
    shop.ifAttention = now ?? (failure ? before : shop.ifAttention)
    if (failure && shop.ifAttention === before) return toastFailure(failure, '失败！')
    // The toast that the network is gone would be wrong now.
    if (failure) unsay()
  }

  return { load, getGoods, exchangeTAWType, setAttention }
}
