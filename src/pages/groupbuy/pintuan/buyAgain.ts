import {
  addMultiShopCarInfo,
  clearShopCarListByCompanyId,
  getShopCarListByCompanyId,
  saveRedisShopCarInfo,
  specidMIDOf,
} from '@/core/carts'
import { accMul, sumOf } from '@/core/money'
import { goInstead, goTo } from '@/core/navigation'
import { agreed } from '@/core/question'
import { orderSign } from '@/core/signing'
import { kept } from '@/core/storage'
import { type ShopCarOrder, store } from '@/core/store'
import { getCurrentTableNo, setCurrentTableNo } from '@/core/tables'
import { idOf } from '@/core/values'
import { money } from '@/services/rows'
import type { CompanyRecord } from '@/services/shops/shop'
import { reBuyTmpTeaSiteFilter } from '@/services/order/teaSite'
import { GWType, inDraw, isWithoutDraw, Way } from '@/services/terms'
import type { GWPayOrderData, GWSubOrder } from './order'

/** A paid order as a new line of the cart. */
export function cartOrderOf(order: GWSubOrder, { companyId, way, bgfee, fgfee }: GWPayOrderData, table_num: string): ShopCarOrder {
  const { curUserId: userId, userInfo, wxPublicOpenId } = store.sidebar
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
    specidMID: specidMIDOf(line),
    productPhoto: line.productPhotos,
    productName: line.productName,
    productSpec: line.attributeOne,
    receiveUser: order.receiveUser,
    promotionSwitch: 0,
    isSel: true,
  }))
  const [first] = detail
  const linkNo = isWithoutDraw(order.spellType) ? 0 : inDraw
  const whole = {
    linkNo,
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
    table_num,
    mark: order.mark,
    gidMID: [first.product_id, first.gid, linkNo, order.spellType, first.specidMID].join('-'),
    ...(way === Way.brought ? { way: String(way), bgfee, fgfee, exfee: 0 } : { way: order.way }),
  }
  return { ...whole, sign: orderSign(whole) }
}

/** Puts the same into the cart, or opens the product if it was only one. A guest who still sits at the table orders there again. */
export async function toBuyAgain(order: GWPayOrderData, shop: CompanyRecord | undefined) {
  const { companyId, companyName, way } = order
  const kind = Number(way === Way.brought)
  const table = getCurrentTableNo(companyId)
  const isAtTable = table !== '' && [table, `${table}桌`].includes(order.table_num)
  if (isAtTable) {
    const stays = await agreed(`您是否继续在桌号 “${table}” 下单？`, '提示', { confirm: '继续', cancel: '不在该桌' })
    setCurrentTableNo(companyId, stays ? table : '')
    return copyNewOrder(order, shop, stays ? table : '')
  }
  if (getShopCarListByCompanyId(companyId, companyName, kind).shopCarInfo.selCnt > 0) {
    if (!(await agreed('该店铺购物车将被清空，您确定再下一单吗？'))) return
    clearShopCarListByCompanyId(null, store.sidebar.curUserId, companyId, kind)
  }
  return copyNewOrder(order, shop, '')
}

function copyNewOrder(order: GWPayOrderData, shop: CompanyRecord | undefined, table: string) {
  const { companyId, way } = order
  const { curUserId: suid } = store.sidebar
  const wanted = reBuyTmpTeaSiteFilter(
    order.orderList.filter(({ detail }) => detail.length),
    shop ?? null,
  )
  const taw = Number(way === Way.brought)
  kept.teaSiteOrders.remove()
  if (!wanted.length) return
  if (wanted.length > 1) {
    const orders = wanted.map(sub => cartOrderOf(sub, order, table))
    addMultiShopCarInfo(null, companyId, orders, taw)
    void saveRedisShopCarInfo(suid, taw)
    kept.moreBuyOne.write(orders.map(({ gidMID }) => gidMID))
    return goTo('/lifeList', { id: companyId, taw })
  }

  const [{ linkNo, gid, detail, spellType, totalNum }] = wanted
  const product = linkNo === inDraw ? { gid } : { pid: detail[0].product_id, tp: spellType, ...(totalNum > 0 && { num: totalNum }) }
  return goInstead('/spxiangq', { ...product, srct: 1, suid, ...(taw && { taw }), tbn: table })
}
