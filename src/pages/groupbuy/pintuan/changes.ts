import { computed, ref, shallowRef } from 'vue'
import { useDeed } from '@/components/frame/deed'
import type { Visit } from '@/components/frame/visit'
import { changed } from '@/components/lists/changes'
import { getFullAddress, getMobile } from '@/core/addresses'
import { leftOf, readPaidOrders } from '@/components/ordering/unpaidOrder'
import { ask, takeFrom, toastFailure } from '@/core/ask'
import { getSysImgUrl, getSysRelativeImgUrl } from '@/core/pictures'
import { store } from '@/core/store'
import { getStrLen2 } from '@/core/text'
import * as AppCommon from '@/services/AppCommon'
import type { ShipAddressRow } from '@/services/account/shipAddresses'
import type { OrderQueryRow } from '@/services/order/order'
import type { OrderChange } from '@/services/order/orderChanges'
import { OrderStatus as state, Way, WriteOffType } from '@/services/terms'
import type { GWPayOrderData } from './order'

/** What the buyer can still change on a paid order: its address, the code that the shop scans, and that it has arrived. */
export function useChanges({ ask: askHere }: Visit, order: () => GWPayOrderData, load: () => Promise<void>) {
  const save = (rows: { orderId: string }[], change: Omit<OrderChange, 'orderId' | 'payNo'>) =>
    ask(
      AppCommon.updateOrderList,
      rows.map(({ orderId }) => ({ orderId, ...change })),
    )
  const deeds = useDeed()
  const look = () => takeFrom(readPaidOrders(order().payNo), leftOf)
  const unsaved = '订单信息提交失败！请重试'

  // ---- Where it goes ----

  const addresses = shallowRef<ShipAddressRow[]>([])
  /** The order's address when the address book was last read. */
  let readFor = 0
  async function getAddress() {
    const { way, wxtype, addr, deliveryId } = order()
    const isKnown = addr && (way === Way.brought || readFor === deliveryId)
    if (isKnown || (way !== Way.brought && wxtype === WriteOffType.atShop)) return
    const wanted = { userId: store.sidebar.curUserId, way: way === Way.brought ? 0 : 1 }
    const { data, failure } = await askHere(AppCommon.getAddrList, wanted)
    if (failure) return addr ? undefined : toastFailure(failure, '获取收货地址信息失败！')
    readFor = deliveryId
    addresses.value = data
  }
  const inBook = ({ name, mobile, area, address }: ShipAddressRow) => ({
    who: `${name} ${getMobile(mobile)}`,
    where: `${area.replaceAll(',', '')} ${getFullAddress(address)}`,
  })
  /** The address that was chosen here for the order. */
  const chosenId = ref(0)
  /**
   * The order's own copy of the address counts, whatever becomes of the address book. Older orders have none and are looked up there, and
   * so are those that go to another address since: the copy can still be that of the one before.
   */
  const address = computed(() => {
    const { deliveryId, linkman, tele, addr } = order()
    const own = addr ? { who: `${linkman} ${getMobile(tele)}`, where: getFullAddress(addr) } : undefined
    const [row] = addresses.value.filter(({ id }) => id === deliveryId).map(inBook)
    const isOfOther = addresses.value.some(other => other.id !== deliveryId && inBook(other).where === own?.where)
    return own && !(row && (isOfOther || chosenId.value === deliveryId)) ? own : row
  })

  /** The user comes back from his address book. */
  async function takeAddress(deliveryId: number) {
    const { deliveryId: before, way, wxtype } = order()
    if (deliveryId <= 0 || deliveryId === before) return
    const isDone = await deeds.carryOut({
      look,
      obstacle: (rows: OrderQueryRow[]) => (rows.every(({ ostatus }) => ostatus === state.paid) ? undefined : fixedAddress(way)),
      isDone: rows => rows.every(row => row.deliveryId === deliveryId),
      send: rows => save(rows, { deliveryId, way: way === Way.brought || wxtype === WriteOffType.sent ? way : Way.packed }),
      failed: unsaved,
    })
    if (isDone) {
      chosenId.value = deliveryId
      changed('orders')
    }
    await load()
  }

  // ---- The code that the shop scans ----

  const made = shallowRef('')
  const codeImage = computed(() => made.value || order().woQRCodeImgUrl)
  async function makeCode() {
    const { payNo, mark, companyId, userId, wxtype, way, orderList, isCancelled } = order()
    const { curUserId, Url } = store.sidebar
    if (codeImage.value || isCancelled || wxtype !== WriteOffType.atShop || way === Way.brought || userId !== curUserId) return
    const ermcontent = `${Url}#/?mutag=17&pno=${payNo}&mark=${mark}&cid=${companyId}`
    const { data, failure } = await askHere(AppCommon.createORCodeImg, { userId, ermcontent, w: 300, h: 300 })
    if (failure) return toastFailure(failure, '核销二维码生成失败！')
    made.value = getSysImgUrl(data.imageAddress)
    const coded = orderList.filter(({ ostatus }) => ostatus !== state.cancelled)
    await save(coded, { synimage: getSysRelativeImgUrl(made.value) })
  }

  // ---- The buyer has received it ----

  async function confirmReceived() {
    const { curUserId, userInfo } = store.sidebar
    const isDone = await deeds.carryOut({
      look,
      isDone: (rows: OrderQueryRow[]) => rows.every(({ ostatus }) => ostatus === state.done),
      send: rows => save(rows, { status: state.done, update_by: getStrLen2(`${curUserId}[${userInfo?.contact ?? ''}]`, 120) }),
      failed: unsaved,
    })
    if (isDone) changed('orders')
    await load()
  }

  return { address, codeImage, deeds, getAddress, takeAddress, makeCode, confirmReceived }
}

/** Why the address can't be changed any more. */
const fixedAddress = (way: number) =>
  way === Way.brought ? '你的订单已打单，暂时不允许修改地址，如需修改请联系商家！' : '订单已发货暂不允许修改地址，如需修改请联系商家！'
