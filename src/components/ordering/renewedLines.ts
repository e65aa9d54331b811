import { ask, toastFailure } from '@/core/ask'
import { computeAndSaveShopCarInfo, getShopCarListByCompanyId, saveRedisShopCarInfo } from '@/core/carts'
import { accMul, sumOf } from '@/core/money'
import type { Failure } from '@/core/outcome'
import { notice } from '@/core/question'
import { type ShopCarItem, type ShopCarOrder, store } from '@/core/store'
import { getDBColInt, getNumListByStr, getSourceType, idOf } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { type GWProductRow, isOnSale, isOpenCase } from '@/services/groupbuy/gwProductRow'
import type { OrderLineRow } from '@/services/order/order'
import { lacksApp, mostPerOrder, orderTermsOf } from '@/services/order/orderTerms'
import { listOf, money, type RawRow } from '@/services/rows'
import { GWType, inDraw, isSpecialPrice, isWithoutDraw, SpecType } from '@/services/terms'
import { piecesIn, readOwnOrders, readShare, unlimited } from './ownShare'

// ---- How a dish is sold now ----

/** The period in which a line was chosen, and the one in which its dish can be had now, if there is any. */
export async function readPeriods({ gid, product_id: pid, periods: sid }: Pick<ShopCarItem, 'gid' | 'product_id' | 'periods'>) {
  const all = { gstatus: '0,1', lottery: '0,1', business: '0,1,2' }
  const first = { size: 1, index: 1 }
  const search = (wanted: object) => ask(AppCommon.getGWProductList, false, { ...all, mbfg: 0, ...wanted }, first)
  const [known, chosen] = await Promise.all([
    search(gid ? { gid } : { pid, gstatus: 0 }),
    sid ? ask(AppCommon.getGWProductList, true, { sid, mbfg: '0,1', ...all }, first) : { data: [], failure: undefined },
  ])
  // A shop can have changed the way in which it sells a dish: then that has another group buy now.
  const open = known.failure || known.data.some(isOnSale) ? known : await search({ pid, gstatus: 0 })
  const before = chosen.data?.[0]
  return {
    failure: open.failure ?? chosen.failure,
    before,
    offer: before && isOpenCase(before) ? before : open.data?.find(isOnSale),
  }
}

/** So many pieces its period has left, with those that are `held` for the user. */
const leftOf = ({ type, sid, cnt, totalNum }: GWProductRow, held: OrderLineRow[]): number =>
  isWithoutDraw(type) || !totalNum ? Infinity : totalNum - cnt + piecesIn(held.filter(({ periods }) => periods === sid))

/** Nothing when the server can't be asked. Without an `offer` the dish isn't sold any more. */
async function readDish({ detail: [line] }: ShopCarOrder, reading: ReturnType<typeof readOwnOrders>) {
  const { failure, before, offer } = await readPeriods(line)
  if (failure) return undefined
  if (!offer) return { before, specs: [], held: [], share: unlimited }
  const { data: specs } = await ask(AppCommon.getGWProductDetail, { status: 0, invalid: 0, pid: offer.id })
  const { data: own } = await reading
  return specs && own && { before, offer, specs: listOf(specs), held: own.held, share: await readShare(offer, own.onBill) }
}
type Dish = NonNullable<Awaited<ReturnType<typeof readDish>>>

// ---- What was chosen, as it is sold now ----

const specOf = ({ detail_id }: ShopCarItem, specs: RawRow[]) => specs.find(({ id }) => idOf(id) === idOf(detail_id))
function stockOf(line: ShopCarItem, specs: RawRow[], held: OrderLineRow[]): number {
  const spec = specOf(line, specs)
  if (getDBColInt(spec?.ckstock) !== 1) return Infinity
  return getDBColInt(spec?.stock) + piecesIn(held.filter(({ detail_id }) => idOf(detail_id) === idOf(line.detail_id)))
}

/** The line at today's price, in the period that is open. Nothing when its specification or one of its labels is gone. */
export function renewedLine(line: ShopCarItem, offer: GWProductRow, specs: RawRow[]): ShopCarItem | undefined {
  const spec = specOf(line, specs)
  const isUnspecified = !idOf(line.detail_id) && !specs.some(({ spec_type }) => getDBColInt(spec_type) === SpecType.specification)
  const wanted = getNumListByStr(line.lbl_ids, ',')
  const labels = specs.flatMap(row => listOf(row.labels)).filter(({ id }) => wanted.includes(getDBColInt(id)))
  if ((!spec && !isUnspecified) || labels.length < wanted.length) return undefined

  const detail_price = (offer.type !== GWType.forNewUsers && money(spec?.spellprice)) || offer.spellGroupPrice
  const whole = sumOf([detail_price, ...labels.map(({ lblprice }) => Math.max(0, money(lblprice)))])
  const price = offer.earnestMark === 1 ? offer.earnestMoney : whole
  const { id: product_id, gid, sid, receiveUser, promotionSwitch } = offer
  return {
    ...line,
    product_id,
    gid,
    lblNa: String(gid),
    // What never had a draw stays as it was.
    periods: isWithoutDraw(offer.type) ? line.periods && 0 : sid,
    receiveUser,
    promotionSwitch,
    detail_price,
    price,
    amount: accMul(price, line.number),
  }
}

/** What has become of lines that were chosen a while ago. */
export interface Renewal {
  /** Something that the user sees is different now. */
  isChanged: boolean
  /** Nothing is, and yet the lines were out of date: they have moved on to the next period, and can be ordered as they are. */
  isMoved: boolean
  /** What he can't see in his cart. */
  news: string
  /** What he sees there: some dishes are fewer now. */
  fewer?: string
}

/** What buyers are told of a draw. */
const drawOf = ({ type, totalNum, listAlertStr }: GWProductRow) => [type, totalNum, listAlertStr].join()
const named = ([first, ...others]: Set<string>) => `“${first}”${others.length ? `等${others.length + 1}种商品` : ''}`

/** What has lost its tick, and how many pieces of it. */
const unselected = new Set<string>()
const keyOf = ({ gidMID }: ShopCarOrder, { specidMID, number }: ShopCarItem) => [gidMID, specidMID, number].join()
/** Whether a line has lost its tick as it is: then only the user gives it back. */
export const hasLostTick = (order: ShopCarOrder, line: ShopCarItem) => unselected.has(keyOf(order, line))

/** Takes the tick from what the user himself can't have now. Answers with the reasons, and what each of them keeps from him. */
function unselect(dishes: { order: ShopCarOrder; dish?: Dish }[]): Map<string, Set<string>> {
  const kept = new Map<string, Set<string>>()
  const taken = new Map<string, number>()
  for (const { order, dish } of dishes)
    for (const line of order.detail) {
      if (!line.isSel || !dish?.offer) continue
      const { offer, specs, share } = dish
      const [spec, groupBuy] = [`specification ${line.detail_id}`, `group buy ${line.gid}`]
      const limits: [dish: string, most: number, why: string][] = [
        [groupBuy, lacksApp(offer) ? 0 : Infinity, '要在APP里购买'],
        [groupBuy, share.most, share.why],
        [groupBuy, leftOf(offer, []), '剩下的在您未付款的订单里'],
        [spec, stockOf(line, specs, []), '剩下的在您未付款的订单里'],
      ]
      const reason = limits.find(([dish, most]) => (taken.get(dish) ?? 0) + line.number > most)?.[2]
      if (reason) {
        line.isSel = false
        unselected.add(keyOf(order, line))
        kept.set(reason, (kept.get(reason) ?? new Set()).add(line.productName))
      } else for (const dish of [spec, groupBuy]) taken.set(dish, (taken.get(dish) ?? 0) + line.number)
    }
  return kept
}

interface Circumstances {
  /** The bill of a table onto which the dishes go. */
  bill?: string
  /** They are only about to lie in the cart: of what the user himself can't have there will be fewer, or none. */
  isNew?: boolean
}

/**
 * Lines that were chosen a while ago can have another price by now, be sold out, or lie in a period that is full, and the server refuses such an
 * order. Corrects the lines. What only the user himself can't have stays, but is selected no more: so it keeps him from nothing else.
 */
export async function renewLines(orders: ShopCarOrder[], { bill = '', isNew = false }: Circumstances = {}): Promise<Renewal> {
  const before = JSON.stringify(orders)
  const reading = readOwnOrders(orders[0]?.companyId, bill)
  const dishes = await Promise.all(orders.map(async order => ({ order, dish: await readDish(order, reading) })))

  // The same dish with other tastes stands in a line of its own. All its lines share the stock, and what is ordered together the other limits.
  const taken = new Map<string, number>()
  function take({ number, isSel, detail_id, gid }: ShopCarItem, { stock, most }: { stock: number; most: number }): number {
    const limits: [dish: string, left: number][] = [
      [`specification ${detail_id}`, stock],
      [`group buy ${gid}`, isSel ? most : Infinity],
    ]
    const had = (dish: string) => taken.get(dish) ?? 0
    const left = Math.max(0, Math.min(number, ...limits.map(([dish, left]) => left - had(dish))))
    for (const [dish] of limits) taken.set(dish, had(dish) + left)
    return left
  }

  const [gone, fewer, altered, apart] = [new Set<string>(), new Set<string>(), new Set<string>(), new Set<string>()]
  let isChanged = false
  function renew(line: ShopCarItem, { order, dish }: (typeof dishes)[number]): ShopCarItem[] {
    if (!dish) return [line]
    const { before, offer, specs, held, share } = dish
    // No menu lets anybody put a special price into his cart. Who has bought one can do so again.
    if (offer && isSpecialPrice(offer.type) && !isSpecialPrice(getSourceType(order.spellType))) {
      apart.add(line.productName)
      return []
    }
    const renewed = offer && renewedLine(line, offer, specs)
    const most = offer ? Math.min(mostPerOrder(offer), leftOf(offer, held), isNew ? share.most : Infinity) : 0
    const number = renewed ? take(renewed, { stock: stockOf(line, specs, held), most }) : 0
    const isSame = renewed?.price === line.price
    isChanged ||= !isSame || number < line.number
    if (!renewed || !number) {
      gone.add(line.productName)
      return []
    }
    if (number < line.number) fewer.add(line.productName)
    const isSameDraw = isSame && !line.periods === !renewed.periods && (!before || drawOf(before) === drawOf(offer))
    if (renewed.periods !== line.periods && !isSameDraw) altered.add(line.productName)
    return [{ ...renewed, number, amount: accMul(renewed.price, number) }]
  }
  // What the user is about to order comes first.
  for (const isSelected of [true, false])
    for (const each of dishes)
      each.order.detail = each.order.detail.flatMap(line => (Boolean(line.isSel) === isSelected ? renew(line, each) : line))

  const kept = isNew ? new Map<string, Set<string>>() : unselect(dishes)
  for (const { order, dish } of dishes) {
    if (dish?.offer) Object.assign(order, orderTermsOf(dish.offer), { linkNo: isWithoutDraw(dish.offer.type) ? 0 : inDraw })
    if (!order.detail.length) orders.splice(orders.indexOf(order), 1)
  }
  const news = [
    gone.size && `${named(gone)}现在买不到了`,
    apart.size && `${named(apart)}改为特价抽奖了，请单独购买`,
    altered.size && `${named(altered)}新一期的价格或抽奖有变动，请核对后再下单`,
    ...[...kept].map(([why, names]) => `${named(names)}${why}，已取消勾选`),
  ]
  isChanged ||= altered.size + apart.size + kept.size > 0
  return {
    isChanged,
    isMoved: !isChanged && JSON.stringify(orders) !== before,
    news: news.filter(Boolean).join('\n'),
    fewer: fewer.size ? `${named(fewer)}现在买不到这么多，数量已减少` : undefined,
  }
}

/** Tells why the server has refused an order, and what has become of its lines. */
export const tellRefusal = (failure: Failure, { news }: Renewal) =>
  void (news
    ? notice([!news.includes(failure.message) && failure.message, news].filter(Boolean).join('\n'))
    : toastFailure(failure, '新增订单失败！'))

/** The same for the cart of a shop, so that the user isn't offered there what the server has just refused. */
export async function renewCart(companyId: number, kind: number, bill?: string): Promise<Renewal> {
  const cart = getShopCarListByCompanyId(companyId, '', kind)
  const renewal = await renewLines(cart.shopCarInfo.orderList, { bill })
  if (renewal.isChanged || renewal.isMoved) {
    computeAndSaveShopCarInfo(null, cart, kind)
    void saveRedisShopCarInfo(store.sidebar.curUserId, kind)
  }
  return renewal
}
