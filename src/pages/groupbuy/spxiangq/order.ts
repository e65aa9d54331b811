/*
 * Turns what the user has chosen into the order that is sent or laid in a cart. `orderOf` joins
 * the product's terms, the shop's rules and the page's circumstances around a single line, and
 * leaves the buyer empty. From there `completed` adds the buyer and the digest, while
 * `cartOrderOf` adds the keys and the product data that a cart needs. Each step returns a new
 * object and leaves the order it was given as it was.
 */
import { gidMIDOf, specidMIDOf } from '@/core/carts'
import { accMul } from '@/core/money'
import { orderSign } from '@/core/signing'
import type { ShopCarOrder, SMOrderDetail, SMOrderInfo } from '@/core/store'
import { orderTermsOf } from '@/services/order/orderTerms'
import { inDraw, Pickup, ShopType, Way, WriteOffType } from '@/services/terms'
import type { BranchShopInfo } from './branchShop'
import type { Choice } from './choice'
import type { GWProductInfo, ProductPage } from './page'
import type { LabelChoice, ProductSpec } from './specs'

/**
 * An order can't be built without a specification, so a caller must have one at hand first.
 */
type Chosen = Pick<Choice, 'mustSelList' | 'unitPrice' | 'buyNum'> & { selSpec: ProductSpec }
type Circumstances = Pick<ProductPage, 'sellMode' | 'selTAWType' | 'curTableNo' | 'shopInvCode'>

function lineOf(product: GWProductInfo, { selSpec, mustSelList, unitPrice, buyNum }: Chosen): SMOrderDetail {
  // Joins one field of all choices, in the order of choosing; with no choices it gives an empty
  // text. A choice may hold several ids itself, so the positions in `lbl_ids` need not match those
  // in `son_detail_id`.
  const labels = (field: keyof LabelChoice, separator = ',') => mustSelList.map(choice => choice[field]).join(separator)
  return {
    product_id: product.id,
    detail_id: selSpec.productDetailId,
    attributeOne: selSpec.specs,
    son_detail_id: labels('selLblSpecId'),
    son_attributeOne: labels('selLblSpec'),
    lbl_ids: labels('selLblIds'),
    lblname: labels('selLblNames', '/'),
    lblNa: String(product.gid),
    number: buyNum,
    detail_price: selSpec.spellGroupPrice,
    price: unitPrice,
    amount: accMul(unitPrice, buyNum),
    promotionSwitch: product.promotionSwitch,
  }
}

/** How the goods come to the buyer. */
function wayOf({ selTAWType, curTableNo }: Circumstances, { write_off_type }: GWProductInfo, shop: BranchShopInfo) {
  // Comes first because take-away overrules a table number and the shop's own rules. Only this way
  // carries the two fees; otherwise the order lacks these fields altogether.
  if (selTAWType === 1) return { way: String(Way.brought), bgfee: shop.packingCharges, fgfee: shop.coverCostUse }
  return { way: curTableNo || write_off_type === WriteOffType.atShop || shop.shopType === ShopType.local ? String(Way.eatenIn) : Way.sent }
}

/** The order of what is chosen. It has no buyer until it is `completed`. */
export function orderOf(
  product: GWProductInfo,
  shop: BranchShopInfo,
  chosen: Chosen,
  page: Circumstances,
  deliveryId: number,
): SMOrderInfo {
  // Any mode but 1 counts as a group buy. Only then does the line name its period.
  const isGroupBuy = page.sellMode !== 1
  const line = lineOf(product, chosen)
  // The amount is that of the one line; with more lines it would have to be their sum. The spread
  // of `wayOf` adds the fees only for take-away, but `table_num` is sent even then.
  return {
    ...orderTermsOf(product),
    linkNo: isGroupBuy ? inDraw : 0,
    amount: line.amount,
    companyId: product.companyId,
    userId: 0,
    shareuserId: 0,
    mobile: '',
    deliveryId: page.selTAWType === 1 ? deliveryId : 0,
    deliveryflag: Pickup.now,
    detail: [isGroupBuy ? { ...line, periods: product.sid } : line],
    oug_trade_no: '',
    openid: '',
    wxtype: shop.shopType === ShopType.local ? WriteOffType.atShop : product.write_off_type,
    sign: '',
    sourceId: page.shopInvCode,
    table_num: page.curTableNo,
    ...wayOf(page, product, shop),
  }
}

/** Makes it the order of a buyer. The server compares the digest with what it gets. */
export function completed<Order extends SMOrderInfo>(
  order: Order,
  buyer: Pick<SMOrderInfo, 'userId' | 'shareuserId' | 'mobile' | 'openid'>,
): Order {
  // The digest must be made after the merge, since it covers the buyer's fields too. If the amount
  // or the buyer changes later, the order has to be completed again.
  const whole = { ...order, ...buyer }
  return { ...whole, sign: orderSign(whole) }
}

/** The order as it lies in a cart. There the same choice is the same line, whatever the order of its labels. */
export function cartOrderOf(order: SMOrderInfo, product: GWProductInfo, productPhoto: string): ShopCarOrder {
  // Takes the first line only, which is all that `orderOf` makes.
  const [line] = order.detail
  const specidMID = specidMIDOf(line)
  // An empty part leaves no stray slash in `productSpec`: '大份' with 'L4/L1' gives '大份/L4/L1',
  // without labels just '大份'.
  const item = {
    ...line,
    gid: product.gid,
    specidMID,
    productPhoto,
    productName: product.productName,
    productSpec: [line.attributeOne, line.lblname].filter(Boolean).join('/'),
    receiveUser: product.receiveUser,
    isSel: true,
  }
  // Put together before `gidMIDOf` is called, because that key ends with the line's `specidMID`:
  // 5-3-11-12 followed by 11-9,10.
  const inCart = { ...order, mark: product.mark, detail: [item] }
  return { ...inCart, gidMID: gidMIDOf(inCart) }
}
