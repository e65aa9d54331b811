import { watch } from 'vue'
import { ownCall } from '../answer'
import { ask } from '../ask'
import { accMul, sumOf } from '../money'
import type { Outcome } from '../outcome'
import { type CacheEntry, getCartInfo, keepRedisInfo, lookForCartInfo, setRedisInfo, setRedisInfoOnClose } from '../serverCache'
import { parsed } from '../storage'
import { type ShopCar, type ShopCarOrder, store } from '../store'
import { addShopCarInfo, cartsOf, fill, getShopCarListByCompanyId, setLine, version } from './lists'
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
 * By kind, the carts of the current user as the server had them when it was last heard of. A list that has not been read is missing here and
 * is never written: it would replace what the user chose before. The next user gets a new record, so that no late answer for the former
 * one counts for him.
 */
let server = nothingKnown()
/** `sent` is what went out last. Where its answer was lost, or the page closed, nobody has heard whether it has arrived. */
function nothingKnown() {
  return {
    known: {} as Record<number, ShopCar[]>,
    sent: {} as Record<number, ShopCar[] | undefined>,
    last: {} as Queue,
    next: {} as Queue,
    /** Whether the user wants the next exchange. Of what the app does by itself he hears nothing. */
    isWanted: {} as Record<number, boolean>,
  }
}
type Queue = Record<number, Promise<Outcome<ShopCar[]>> | undefined>
/** Before its first reading a list has only what was chosen in this run. */
export const isRead = (kind: number) => kind in server.known

/** The carts of a user as the server is to have them. Shops where nothing is chosen are left out. */
function cartsToSave(kind: number): ShopCar[] {
  const pending = readShopCarDelInfo()
  const carts = pending?.selTAWType === kind ? applyPendingCartRemoval(cartsOf(kind), pending) : cartsOf(kind)
  return carts.filter(({ shopCarInfo }) => shopCarInfo.orderList.length).map((cart, index) => ({ ...cart, index }))
}

// ---- What has changed, here and elsewhere ----

const linesIn = (carts: ShopCar[]) =>
  new Map(
    carts.flatMap(({ shopCarInfo: shop }) =>
      shop.orderList.flatMap(order =>
        order.detail.map(line => [[shop.companyId, order.gidMID, line.specidMID].join(), { shop, order, line }] as const),
      ),
    ),
  )
/**
 * How many more of each line there are now (below 0 fewer), and which have another price or period. What is selected is no change: each phone
 * selects for itself.
 */
function changesOf(before: ShopCar[], now: ShopCar[]) {
  const [old, all] = [linesIn(before), linesIn(now)]
  return [...new Map([...old, ...all])]
    .map(([key, found]) => {
      const [was, is] = [old.get(key)?.line, all.get(key)?.line]
      const isRenewed = Boolean(was && is && (was.price !== is.price || was.periods !== is.periods))
      return { ...found, key, more: (is?.number ?? 0) - (was?.number ?? 0), isRenewed }
    })
    .filter(({ more, isRenewed }) => more !== 0 || isRenewed)
}
type Change = ReturnType<typeof changesOf>[number]

const orderOf = ({ order, line }: Pick<Change, 'order' | 'line'>, number: number): ShopCarOrder => ({
  ...order,
  detail: [{ ...line, number, amount: accMul(line.price, number) }],
})

/** Another phone or tab of the user has changed his carts. Where it has only more or fewer of a line, the line keeps the terms that it has here. */
function follow(changes: Change[], kind: number) {
  for (const { key, more, isRenewed, ...theirs } of changes) {
    const { shop, order, line } = theirs
    const cart = getShopCarListByCompanyId(shop.companyId, shop.companyName, kind)
    const own = linesIn([cart]).get(key)
    if (own && isRenewed) {
      Object.assign(own.order, order, { detail: own.order.detail })
      setLine(own.line, line, own.line.number)
    }
    if (more > 0) addShopCarInfo(null, shop.companyId, orderOf(own ?? theirs, more), kind)
    else fill(cart, ordersWithout(cart.shopCarInfo.orderList, [{ gidMID: order.gidMID, lines: { [line.specidMID]: -more } }]))
  }
}

/** The carts of the last user, and what was known of them: when his session has ended he goes on with both after his login. */
let left: { userId: number; carts: ShopCarOrder[][]; server: typeof server } | undefined
watch(
  () => store.sidebar.curUserId,
  (userId, former) => {
    const carts = [0, 1].map(kind => cartsOf(kind).flatMap(({ shopCarInfo }) => shopCarInfo.orderList))
    const before = left?.userId === userId ? left : undefined
    if (former > 0) left = { userId: former, carts, server }
    // Copies: what is still on its way to the ended session will be old news.
    server = { ...nothingKnown(), known: { ...before?.server.known }, sent: { ...before?.server.sent } }
    carts.forEach((orders, kind) => {
      cartsOf(kind).forEach(cart => fill(cart, []))
      const own = [...(before?.carts[kind] ?? []), ...orders.filter(order => order.userId === userId)]
      own.forEach(order => addShopCarInfo(null, order.companyId, order, kind))
    })
  },
  { flush: 'sync' },
)

// ---- Reading and writing ----

/** Takes over what has changed on the server, then sends it what has changed here: with two phones open nothing is lost. */
async function exchange(kind: number): Promise<Outcome<ShopCar[]>> {
  // The server keeps nothing for guests.
  if (store.sidebar.curUserId <= 0) return { data: cartsOf(kind) }
  const asked = server
  const [reading, writing] = server.isWanted[kind] ? [getCartInfo, setRedisInfo] : [lookForCartInfo, keepRedisInfo]
  server.isWanted[kind] = false
  const { data: text, failure } = await ask(reading, { key: keyOf(kind) })
  if (failure) return { failure }
  if (asked === server) {
    takeOver(kind, copyIn(text))
    await save(kind, writing)
  }
  return { data: cartsOf(kind) }
}
/** One after the other. What has changed since one was begun goes along with the next. */
function syncQuietly(kind: number): Promise<Outcome<ShopCar[]>> {
  const { last, next } = server
  return (next[kind] ??= Promise.resolve(last[kind]).then(() => {
    next[kind] = undefined
    return (last[kind] = exchange(kind))
  }))
}
function sync(kind: number) {
  server.isWanted[kind] = true
  return syncQuietly(kind)
}

function takeOver(kind: number, { _ver, _data }: ShopCarCache) {
  const isFirst = !isRead(kind)
  const pending = readShopCarDelInfo()
  const isOrdered = isFirst && pending?.selTAWType === kind
  const isFromBefore = isOrdered && _ver < (pending.ver ?? Infinity)
  // What this phone has said itself is no news, if it has arrived. Another one can have saved since, so the copy needn't be the same.
  const sent = server.sent[kind]
  const piecesFrom = (carts: ShopCar[]) => sumOf(changesOf(carts, _data), ({ more }) => Math.abs(more))
  if (sent && piecesFrom(sent) < piecesFrom(server.known[kind])) server.known[kind] = sent
  server.sent[kind] = undefined
  follow(changesOf(server.known[kind] ?? [], isFromBefore ? applyPendingCartRemoval(_data, pending) : _data), kind)
  version.read = Math.max(version.read, _ver - version.changes)
  server.known[kind] = _data
  // From here on what was ordered before this start is no longer in the cart, and the same product can be chosen anew.
  if (isFromBefore) settleShopCarDelInfo(pending)
  else if (isOrdered) forgetShopCarDelInfo()
}

/** 180 days. */
const lifetime = 15_552_000

function unsaved(kind: number): { copy: ShopCar[]; entry: CacheEntry } | undefined {
  const carts = cartsToSave(kind)
  if (!isRead(kind) || !changesOf(server.known[kind], carts).length) return undefined
  const words = JSON.stringify(carts)
  return { copy: JSON.parse(words), entry: { key: keyOf(kind), time: lifetime, value: `{"_ver":${version.current},"_data":${words}}` } }
}

async function save(kind: number, writing: typeof setRedisInfo) {
  const { known, sent } = server
  const news = unsaved(kind)
  if (!news) return
  sent[kind] = news.copy
  const { failure } = await ask(writing, news.entry)
  // What was lost on the way goes out with the next change, or when the page closes.
  if (failure) return
  known[kind] = news.copy
  if (isShopCarDelInfoSettled()) forgetShopCarDelInfo()
}

/** Both lists of the current user, at the start and whenever he comes back. */
export async function getRedisShopInfo(userId: number) {
  if (userId > 0 && userId === store.sidebar.curUserId) await Promise.all([syncQuietly(0), syncQuietly(1)])
}
/** Reads one list for a page. */
export const getAsynRedisShopInfo = ownCall('getAsynRedisShopInfo', sync, 'dowitGetAsynRedisShopInfo')

/** With a kind below 0 both lists. Nobody waits for it. */
export async function saveRedisShopCarInfo(userId: number, kind: number) {
  if (userId > 0 && userId === store.sidebar.curUserId) await Promise.all((kind < 0 ? [0, 1] : [kind]).map(sync))
}

/** Most changes are saved at once. What was lost on the way goes out when the user puts the page away. */
export const saveUnsavedCarts = () => [0, 1].filter(unsaved).forEach(kind => void syncQuietly(kind))

/** Sends what has not been saved while the page closes: there is no time left to ask. */
export function saveCartsOnClose() {
  for (const kind of [0, 1]) {
    const news = unsaved(kind)
    if (!news) continue
    setRedisInfoOnClose(news.entry)
    server.sent[kind] = news.copy
  }
}
