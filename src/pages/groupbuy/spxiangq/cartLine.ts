import { specidMIDOf } from '@/core/carts/lists'
import { store } from '@/core/store'
import type { ProductPage } from './page'

/** The line that the user has come to change, and the order in which it lies. */
export function lineToChange({ selSCDid, selSCLid, curGId, selTAWType, proDataInfo }: ProductPage) {
  const { shopCarList, shopCarTAWList } = store.sidebar
  const wanted = specidMIDOf({ detail_id: selSCDid, lbl_ids: selSCLid })
  const cart = (selTAWType === 0 ? shopCarList : shopCarTAWList).find(({ shopCarInfo }) => shopCarInfo.companyId === proDataInfo?.companyId)
  const orders = selSCDid ? (cart?.shopCarInfo.orderList ?? []) : []
  return orders
    .flatMap(order => order.detail.map(line => ({ order, line })))
    .find(({ line }) => line.gid === curGId && line.specidMID === wanted)
}
