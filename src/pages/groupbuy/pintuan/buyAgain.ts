/*
 * Lets a buyer repeat a paid order. `toBuyAgain` turns the paid orders into cart orders; a single
 * one leads to its product page, several go into the cart. Both ways first ask how the goods are
 * sold now, then settle the table through `tableFor`, and only then navigate. Undefined means
 * "stop here" throughout: the user has left the page or wants to keep his cart.
 */
import { comLoading } from '@/components/frame/loading'
import { readPeriods, renewLines } from '@/components/ordering/renewedLines'
import {
  addMultiShopCarInfo,
  clearShopCarListByCompanyId,
  getShopCarListByCompanyId,
  gidMIDOf,
  saveRedisShopCarInfo,
  specidMIDOf,
} from '@/core/carts'
import { accMul, sumOf } from '@/core/money'
import { goTo } from '@/core/navigation'
import { agreed, notice } from '@/core/question'
import { router } from '@/core/router'
import { orderSign } from '@/core/signing'
import { kept } from '@/core/storage'
import { type ShopCarOrder, store } from '@/core/store'
import { getCurrentTableNo, setCurrentTableNo } from '@/core/tables'
import { once } from '@/core/timing'
import { toast } from '@/core/toast'
import { idOf } from '@/core/values'
import { money } from '@/services/rows'
import { reBuyTmpTeaSiteFilter } from '@/services/order/teaSite'
import type { CompanyRecord } from '@/services/shops/shop'
import { GWType, inDraw, isWithoutDraw, Way } from '@/services/terms'
import type { GWPayOrderData, GWSubOrder } from './order'

/** A paid order as it would lie in a cart, on the terms of then. */
function cartOrderOf(order: GWSubOrder, { companyId, way, bgfee, fgfee }: GWPayOrderData): ShopCarOrder {
  const { curUserId: userId, userInfo, wxPublicOpenId } = store.sidebar
  // A line's amount is its price times its number, and the order's amount below is the sum of
  // these: two at 9.9 and one at 5 make 24.8.
  const detail = order.detail.map(line => ({
    product_id: idOf(line.product_id),
    detail_id: idOf(line.detail_id),
    attributeOne: line.srcAttributeOne,
    son_detail_id: '',
    son_attributeOne: '',
    lbl_ids: line.lbl_ids,
    lblname: line.lblname,
    lblNa: line.lblNa,
    number: line.number,
    detail_price: line.detail_price,
    price: line.price,
    amount: money(accMul(line.price, line.number)),
    periods: line.periods,
    gid: order.gid || line.gid,
    specidMID: specidMIDOf({ ...line, detail_id: idOf(line.detail_id) }),
    productPhoto: line.productPhotos,
    productName: line.productName,
    productSpec: line.attributeOne,
    receiveUser: order.receiveUser,
    promotionSwitch: 0,
    isSel: true,
  }))
  // `table_num`, `gidMID` and `sign` are only placeholders here; `putIntoCart` fills them in. The
  // fees come along only for orders that are brought, and `synid` only for a combination of more
  // than one: 3 becomes '3'.
  return {
    linkNo: isWithoutDraw(order.spellType) ? 0 : inDraw,
    spellType: order.spellType,
    amount: sumOf(detail, ({ amount }) => amount),
    companyId,
    userId,
    shareuserId: 0,
    mobile: userInfo?.mobile ?? '',
    deliveryId: 0,
    deliveryflag: 1,
    detail,
    oug_trade_no: '',
    spellTotalNum: order.totalNum,
    openid: order.spellType === GWType.forNewUsers ? wxPublicOpenId : '',
    wxtype: order.wxtype,
    wxday: order.wxday,
    synid: order.combo_num > 1 ? String(order.combo_num) : '',
    sourceId: '',
    table_num: '',
    mark: order.mark,
    gidMID: '',
    sign: '',
    ...(way === Way.brought ? { way: String(way), bgfee, fgfee, exfee: 0 } : { way: order.way }),
  }
}

/** Puts the same into the cart, or opens the product if it was only one. A guest who still sits at the table orders there again. */
export const toBuyAgain = once(async (payment: GWPayOrderData, shop: CompanyRecord | undefined) => {
  // Orders without lines are dropped first, so the choice between product page and cart counts
  // only what can be bought again.
  const bought = reBuyTmpTeaSiteFilter(
    payment.orderList.filter(({ detail }) => detail.length),
    shop ?? null,
  )
  kept.teaSiteOrders.remove()
  const orders = bought.map(order => cartOrderOf(order, payment))
  if (orders.length) await (orders.length > 1 ? putIntoCart(orders, payment) : openProduct(orders[0], payment))
})

/** Asks how something is sold now. Nothing when the user has left the page meanwhile. */
async function asked<Answer>(question: Promise<Answer>): Promise<Answer | undefined> {
  // The path is noted before the wait and compared after it. Otherwise a slow answer would pull a
  // user who has moved on to another page.
  const { fullPath } = router.currentRoute.value
  comLoading.showComponent()
  const answer = await question
  comLoading.closeComponent()
  return router.currentRoute.value.fullPath === fullPath ? answer : undefined
}

async function openProduct({ spellType, spellTotalNum, detail: [line] }: ShopCarOrder, payment: GWPayOrderData) {
  const { product_id, gid } = line
  const sale = await asked(readPeriods({ product_id, gid }))
  if (!sale) return
  const { failure, offer } = sale
  // Only a successful answer without an offer means that the product is gone. After a failure the
  // page is still opened, on the terms of the old order.
  if (!failure && !offer) return toast('该商品现在买不到了')
  const tbn = await tableFor(payment)
  // Compared with undefined and not just tested for truth, because an empty table number is a
  // valid answer: he orders without a table.
  if (tbn === undefined) return
  // Some orders don't say what was bought: the rest after a deposit is one.
  const { type: tp, totalNum: num } = offer ?? { type: spellType, totalNum: spellTotalNum }
  // Goods without a draw are found by product and type, and those in a draw by the `gid` on sale
  // now, or the old one if no offer is known.
  const product = isWithoutDraw(tp) ? { pid: line.product_id, tp, ...(num > 0 && { num }) } : { gid: offer?.gid ?? line.gid }
  const taw = payment.way === Way.brought && { taw: 1 }
  return goTo('/spxiangq', { ...product, srct: 1, suid: store.sidebar.curUserId, ...taw, tbn })
}

async function putIntoCart(orders: ShopCarOrder[], payment: GWPayOrderData) {
  const renewal = await asked(renewLines(orders, { isNew: true }))
  if (!renewal) return
  // The user reads what has changed before he is asked about the table or his cart.
  const news = [renewal.news, renewal.fewer].filter(Boolean).join('\n')
  if (news) await notice(news)
  // Has to come before the orders are added: `tableFor` may empty the cart of this shop, and would
  // take the new lines with it.
  const table_num = orders.length ? await tableFor(payment) : undefined
  if (table_num === undefined) return
  const taw = Number(payment.way === Way.brought)
  const again = orders.map(order => ({ ...order, table_num, gidMID: gidMIDOf(order), sign: orderSign(order) }))
  addMultiShopCarInfo(null, payment.companyId, again, taw)
  // Not awaited, so the user goes on to the shop without waiting for the server's copy of the
  // cart.
  void saveRedisShopCarInfo(store.sidebar.curUserId, taw)
  kept.moreBuyOne.write(again.map(({ gidMID }) => gidMID))
  return goTo('/lifeList', { id: payment.companyId, taw })
}

/** The table at which the user orders again, if he does. Nothing when he would rather keep what is in his cart. */
async function tableFor({ companyId, companyName, way, table_num }: GWPayOrderData): Promise<string | undefined> {
  // Orders that are brought have a cart of their own: 1 stands for that one, 0 for the other.
  const kind = Number(way === Way.brought)
  const table = getCurrentTableNo(companyId)
  // The order may carry the bare number or the number with 桌. At table 5, both '5' and '5桌' count
  // as the same table.
  if (table !== '' && [table, `${table}桌`].includes(table_num)) {
    const stays = await agreed(`您是否继续在桌号 “${table}” 下单？`, '提示', { confirm: '继续', cancel: '不在该桌' })
    // A guest who has moved is no longer tied to the table, so it is forgotten for this shop.
    // Neither answer touches the cart.
    setCurrentTableNo(companyId, stays ? table : '')
    return stays ? table : ''
  }
  // Asked only when something in this cart is selected. Refusing returns undefined, which makes
  // the callers stop with the cart unchanged.
  if (getShopCarListByCompanyId(companyId, companyName, kind).shopCarInfo.selCnt > 0) {
    if (!(await agreed('该店铺购物车将被清空，您确定再下一单吗？'))) return undefined
    clearShopCarListByCompanyId(null, store.sidebar.curUserId, companyId, kind)
  }
  return ''
}
