import { computed, shallowRef } from 'vue'
import type { Visit } from '@/components/frame/visit'
import { changed } from '@/components/lists/changes'
import { getFullAddress, getMobile } from '@/core/addresses'
import { toastFailure } from '@/core/ask'
import { getSysImgUrl, getSysRelativeImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import { getStrLen2 } from '@/core/text'
import * as AppCommon from '@/services/AppCommon'
import type { OrderChange } from '@/services/order/orderChanges'
import type { ShipAddressRow } from '@/services/account/shipAddresses'
import { OrderStatus as state, Way } from '@/services/terms'
import type { GWPayOrderData } from './order'

/** What the buyer still writes onto his paid order: where it goes, the code that the shop scans, that he has it. */
export function useChanges({ ask }: Visit, order: () => GWPayOrderData, load: () => Promise<void>) {
  const save = (change: Omit<OrderChange, 'orderId' | 'payNo'>) =>
    ask(
      AppCommon.updateOrderList,
      order().orderList.map(({ orderId }) => ({ orderId, ...change })),
    )

  // ---- Where it goes ----

  const addresses = shallowRef<ShipAddressRow[]>([])
  async function getAddress() {
    const { way, wxtype } = order()
    if (way !== Way.brought && wxtype === 1) return
    const wanted = { userId: store.sidebar.curUserId, way: way === Way.brought ? 0 : 1 }
    const { data, failure } = await ask(AppCommon.getAddrList, wanted)
    if (failure) toastFailure(failure, '获取收货地址信息失败！')
    else addresses.value = data
  }
  /** Only its own: another address of the buyer's would be where it does not go. */
  const address = computed(() => {
    const row = addresses.value.find(({ id }) => id === order().deliveryId)
    return row && { who: `${row.name} ${getMobile(row.mobile)}`, where: `${row.area.replaceAll(',', '')} ${getFullAddress(row.address)}` }
  })

  /** The user comes back from his address book. */
  async function takeAddress(deliveryId: number) {
    const { deliveryId: before, orderStatus, way, wxtype } = order()
    if (deliveryId <= 0 || deliveryId === before || orderStatus !== state.paid) return
    const { failure } = await save({ deliveryId, way: way === Way.brought || wxtype === 0 ? way : Way.packed })
    if (failure) return toastFailure(failure, '订单信息提交失败！请重试')
    changed('orders')
    await load()
  }

  // ---- The code that the shop scans ----

  const made = shallowRef('')
  const codeImage = computed(() => made.value || order().woQRCodeImgUrl)
  async function makeCode() {
    const { payNo, mark, companyId, userId, wxtype, way, woQRCodeImgUrl } = order()
    const { curUserId, Url } = store.sidebar
    if (woQRCodeImgUrl || wxtype !== 1 || way === Way.brought || userId !== curUserId) return
    const ermcontent = `${Url}#/?mutag=17&pno=${payNo}&mark=${mark}&cid=${companyId}`
    const { data, failure } = await ask(AppCommon.createORCodeImg, { userId, ermcontent, w: 300, h: 300 })
    if (failure) return toastFailure(failure, '核销二维码生成失败！')
    made.value = getSysImgUrl(data.imageAddress)
    await save({ synimage: getSysRelativeImgUrl(made.value) })
  }

  // ---- He has it ----

  async function confirmReceived() {
    const { curUserId, userInfo } = store.sidebar
    const { failure } = await save({ status: state.done, update_by: getStrLen2(`${curUserId}[${userInfo?.contact ?? ''}]`, 120) })
    if (failure) return toastFailure(failure, '订单信息提交失败！请重试')
    changed('orders')
    await load()
  }

  return { address, codeImage, getAddress, takeAddress, makeCode, confirmReceived }
}
