import { watch } from 'vue'
import { ownCall } from '../answer'
import { ask } from '../ask'
import type { Outcome } from '../outcome'
import { type CacheEntry, getRedisInfo, setRedisInfo, setRedisInfoOnClose } from '../serverCache'
import { parsed } from '../storage'
import { type ShopCar, type ShopCarLines, type ShopCarOrder, store } from '../store'
import { addMultiShopCarInfo, addShopCarInfo, getShopCarListByCompanyId, cartsOf, fill, version } from './lists'
import {
  applyPendingCartRemoval,
  forgetShopCarDelInfo,
  isShopCarDelInfoSettled,
  ordersWithout,
  readShopCarDelInfo,
  settleShopCarDelInfo,
} from './ordered'

/** What the server keeps of one list. Older clients wrote the bare list. */
interface ShopCarCache {
  _ver: number
  _data: ShopCar[]
}
function copyIn(text: string | undefined): ShopCarCache {
  const copy = parsed<Partial<ShopCarCache> | ShopCar[]>(text)
  return Array.isArray(copy) ? { _ver: 0, _data: copy } : { _ver: copy?._ver || 0, _data: copy?._data || [] }
}

const keyOf = (kind: number) => `qzv-shopcarlist${kind === 0 ? '' : 1}-${store.sidebar.curUserId}`

/**
 * By kind, the carts of the current user as the server has them, in words. A list that has not been read is missing here and is
 * never written: it would replace what the user chose before. The next user gets a new record, so that no late answer for the
 * former one counts for him.
 */
let onServer: Record<number, string> = {}
/** Before its first reading a list has only what was chosen in this run. */
export const isRead = (kind: number) => kind in onServer

/** The carts of a user as the server is to have them. Shops where nothing is chosen are left out. */
function cartsToSave(kind: number, userId?: number): ShopCar[] {
  const pending = readShopCarDelInfo(userId)
  const carts = pending?.selTAWType === kind ? applyPendingCartRemoval(cartsOf(kind), pending) : cartsOf(kind)
  return carts.filter(({ shopCarInfo }) => shopCarInfo.orderList.length).map((cart, index) => ({ ...cart, index }))
}
const wordsOf = (kind: number) => JSON.stringify(cartsToSave(kind))

const ordersIn = (carts: ShopCar[]) => carts.flatMap(({ shopCarInfo }) => shopCarInfo.orderList)
const linesOf = ({ gidMID, detail }: ShopCarOrder): ShopCarLines => ({
  gidMID,
  lines: Object.fromEntries(detail.map(({ specidMID, number }) => [specidMID, number])),
})
/** What a user has chosen that the server does not know yet. */
const unsavedOrders = (kind: number, userId: number) =>
  ordersWithout(ordersIn(cartsToSave(kind, userId)), ordersIn(parsed<ShopCar[]>(onServer[kind]) ?? []).map(linesOf))

/** By kind, what could not be saved because the session had ended. It joins the cart of its user when he is back. */
let left: ShopCarOrder[][] = []
watch(
  () => store.sidebar.curUserId,
  (userId, former) => {
    const orders = [0, 1].map(kind => [...(left[kind] ?? []), ...unsavedOrders(kind, former)])
    onServer = {}
    orders.forEach((unsaved, kind) => {
      cartsOf(kind).forEach(cart => fill(cart, []))
      const own = unsaved.filter(order => order.userId === userId && order.detail.length)
      own.forEach(order => addShopCarInfo(null, order.companyId, order, kind))
    })
    left = userId > 0 ? [] : orders
  },
  { flush: 'sync' },
)

// ---- Reading ----

/** A list that is read for the first time joins what was chosen meanwhile. Later on, what changed here during the reading is newer. */
async function readCarts(kind: number): Promise<Outcome<ShopCar[]>> {
  const asked = onServer
  const { changes } = version
  const { data: text, failure } = await ask(getRedisInfo, { key: keyOf(kind) })
  if (failure) return { failure }
  const isNewer = asked !== onServer || (kind in asked && version.changes > changes)
  if (!isNewer) {
    takeOver(kind, copyIn(text))
    // The next start may come without warning: it finds on the server what there is now.
    void saveCarts(kind)
  }
  return { data: cartsOf(kind) }
}

function takeOver(kind: number, { _ver, _data }: ShopCarCache) {
  const chosen = kind in onServer ? [] : cartsOf(kind).map(({ shopCarInfo }) => ({ ...shopCarInfo }))
  const pending = readShopCarDelInfo()
  const isOrdered = pending?.selTAWType === kind
  const isFromBefore = isOrdered && _ver < (pending.ver ?? Infinity)
  const carts = isFromBefore ? applyPendingCartRemoval(_data, pending) : _data

  cartsOf(kind).forEach(cart => fill(cart, []))
  carts.forEach(({ shopCarInfo: { companyId, companyName, orderList } }) =>
    fill(getShopCarListByCompanyId(companyId, companyName, kind), orderList),
  )
  version.read = Math.max(version.read, _ver - version.changes)

  // From here on what was ordered is no longer in the cart, and the same product can be chosen anew.
  if (isFromBefore) settleShopCarDelInfo(pending)
  else if (isOrdered) forgetShopCarDelInfo()
  onServer[kind] = isFromBefore ? JSON.stringify(_data) : wordsOf(kind)
  chosen.forEach(({ companyId, orderList }) => addMultiShopCarInfo(null, companyId, orderList, kind))
}

/** Both lists of the user who has just become the current one. */
export async function getRedisShopInfo(userId: number) {
  if (userId > 0 && userId === store.sidebar.curUserId) await Promise.all([readCarts(0), readCarts(1)])
}

/** Reads one list for a page. */
export const getAsynRedisShopInfo = ownCall('getAsynRedisShopInfo', readCarts, 'dowitGetAsynRedisShopInfo')

// ---- Writing ----

/** 180 days. */
const lifetime = 15_552_000

function unsaved(kind: number): { words: string; entry: CacheEntry } | undefined {
  const words = wordsOf(kind)
  if (!(kind in onServer) || onServer[kind] === words) return undefined
  return { words, entry: { key: keyOf(kind), time: lifetime, value: `{"_ver":${version.current},"_data":${words}}` } }
}

async function saveCarts(kind: number) {
  if (!(kind in onServer)) await readCarts(kind)
  const saving = onServer
  const copy = unsaved(kind)
  if (!copy) return
  const { failure } = await ask(setRedisInfo, copy.entry)
  // What was lost on the way goes out with the next change, or when the page closes.
  if (failure) return
  saving[kind] = copy.words
  if (isShopCarDelInfoSettled()) forgetShopCarDelInfo()
}

/** With a kind below 0 both lists. Nobody waits for it. */
export async function saveRedisShopCarInfo(userId: number, kind: number) {
  if (userId > 0 && userId === store.sidebar.curUserId) await Promise.all((kind < 0 ? [0, 1] : [kind]).map(saveCarts))
}

/** Sends what has not been saved while the page closes. */
export function saveCartsOnClose() {
  for (const kind of [0, 1]) {
    const copy = unsaved(kind)
    if (copy) setRedisInfoOnClose(copy.entry)
  }
}
