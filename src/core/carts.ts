import { type CartPage, computeAndSaveShopCarInfo, getShopCarListByCompanyId } from './carts/lists'
import { forgetOrderBefore, forgetShopCarDelInfo, ordersWithout, readShopCarDelInfo, waitingOrders } from './carts/ordered'
import { getRedisShopInfo, isRead, saveRedisShopCarInfo } from './carts/saved'
import { type ShopCarDelInfo, type ShopCarLines, store } from './store'

export {
  addMultiShopCarInfo,
  addShopCarInfo,
  computeAndSaveShopCarInfo,
  getShopCarListByCompanyId,
  gidMIDOf,
  specidMIDOf,
} from './carts/lists'
export { cacheDelShopCarInfo, exchangOrderListCurUser, getAddSCarOrderList, waitingOrders } from './carts/ordered'
export { getAsynRedisShopInfo, getRedisShopInfo, saveCartsOnClose, saveRedisShopCarInfo, saveUnsavedCarts } from './carts/saved'

/** Takes these orders out of the cart of a shop, or only the lines that they name. */
export function removeShopCarInfo(page: CartPage | null, companyId: number, rmOrderList: ShopCarLines[], kind: number) {
  const cart = getShopCarListByCompanyId(companyId, '', kind)
  cart.shopCarInfo.orderList = ordersWithout(cart.shopCarInfo.orderList, rmOrderList)
  computeAndSaveShopCarInfo(page, cart, kind)
  void saveRedisShopCarInfo(store.sidebar.curUserId, kind)
}

export function clearShopCarListByCompanyId(page: CartPage | null, userId: number, companyId: number, kind: number) {
  if (userId <= 0) return
  const cart = getShopCarListByCompanyId(companyId, '', kind)
  cart.shopCarInfo.orderList = []
  computeAndSaveShopCarInfo(page, cart, kind)
  void saveRedisShopCarInfo(userId, kind)
}

function isChosenHere({ companyId, selTAWType, rmOrderList }: ShopCarDelInfo): boolean {
  const { orderList } = getShopCarListByCompanyId(companyId, '', selTAWType).shopCarInfo
  const lies = ({ gidMID }: ShopCarLines) => orderList.some(order => order.gidMID === gidMID)
  return store.sidebar.shopCarDelInfo !== null && rmOrderList.some(lies)
}
/** Called for every order that is seen to be paid: what was bought by it leaves the cart. */
export function checkDelShopCarInfo(companyId: number | string, payNo: number | string) {
  const isPaid = (order: ShopCarDelInfo) => Number(companyId) === order.companyId && String(payNo) === String(order.payNo)
  const pending = waitingOrders().find(isPaid)
  // What the first reading has left out is kept until the server has the carts without it as well.
  if (!pending?.rmOrderList.length) return
  // A page can be faster than the first reading of the carts. What was chosen since the start is here alone.
  if (!isRead(pending.selTAWType) && !isChosenHere(pending))
    return void getRedisShopInfo(store.sidebar.curUserId).then(() => isRead(pending.selTAWType) && checkDelShopCarInfo(companyId, payNo))
  if (pending.payNo === readShopCarDelInfo()?.payNo) forgetShopCarDelInfo()
  else forgetOrderBefore(pending.payNo)
  removeShopCarInfo(null, pending.companyId, pending.rmOrderList, pending.selTAWType)
}
