import { ask } from '@/core/ask'
import { accMul } from '@/core/money'
import { kept } from '@/core/storage'
import { type SMOrderInfo, store } from '@/core/store'
import { idOf } from '@/core/values'
import type { GWProductRow } from '../groupbuy/gwProductRow'
import { getGWProductDetail2, type ProductSpecRow } from '../groupbuy/productDetails'
import { money } from '../rows'
import type { CompanyRecord } from '../shops/shop'
import { GWType, writeOffTypeOf } from '../terms'

const charges: Record<number, string> = { 0: '茶位费', 1: '纸巾' }
/** Shops sell their charges for tea (kind 0) and tissues (kind 1) as products of these names. */
export const isTeaSitesProduct = (productName: string, kind: number) => kind in charges && productName.includes(charges[kind])

type Shop = Pick<CompanyRecord, 'id' | 'shopType' | 'coverChargeSwitch' | 'tissueSwitch' | 'tissueNum'>
type Specs = Partial<ProductSpecRow>[]

/** An order of one of the shop's charges. Whoever adds it to a bill signs it. */
function getTeaSiteOrderItem(product: GWProductRow, number: number, shopType: number, specs: Specs): SMOrderInfo {
  const { id, gid, type, companyId, totalNum, combo_num, mark, spellGroupPrice: price } = product
  const amount = money(accMul(price, number))
  const spec = specs.find(({ productId }) => idOf(productId) === id)
  return {
    linkNo: 0,
    spellType: type,
    amount,
    companyId,
    userId: 0,
    shareuserId: 0,
    mobile: '',
    deliveryId: 0,
    deliveryflag: 1,
    detail: [
      {
        product_id: id,
        detail_id: spec ? idOf(spec.id) : '',
        attributeOne: '',
        son_detail_id: '',
        son_attributeOne: '',
        lbl_ids: '',
        lblname: '',
        lblNa: String(gid),
        number,
        detail_price: price,
        price,
        amount,
        promotionSwitch: 0,
      },
    ],
    oug_trade_no: '',
    spellTotalNum: totalNum,
    openid: type === GWType.forNewUsers ? store.sidebar.wxPublicOpenId : '',
    wxtype: writeOffTypeOf(shopType),
    wxday: product.write_off_day,
    sign: '',
    synid: combo_num > 0 ? String(combo_num) : '',
    sourceId: '',
    table_num: '',
    mark,
    way: 0,
  }
}

/** Prepares what a shop charges its guests for tea and tissues, so that the first order of a table can bring it along. */
export async function dowithTeaSiteProduct(shop: Shop, products: GWProductRow[] | null, isAtTable: boolean) {
  kept.teaSiteOrders.remove()
  if (!store.sidebar.isOpenTmpTeaSite || !isAtTable || !products) return

  // By kind: tea for each guest, tissues for the table.
  const numbers = [Number(shop.coverChargeSwitch) === 1 ? 1 : 0, Number(shop.tissueSwitch) === 1 ? Number(shop.tissueNum) : 0]
  const charges = products.flatMap(product =>
    numbers.flatMap((number, kind) => (number > 0 && isTeaSitesProduct(product.productName, kind) ? { product, number, kind } : [])),
  )
  if (!charges.length) return
  const pidlist = charges.map(({ product }) => product.id)
  const { data: specs } = await ask(getGWProductDetail2, pidlist)
  if (!specs) return

  kept.teaSiteOrders.write({
    id: shop.id,
    list: charges.map(({ product, number }) => getTeaSiteOrderItem(product, number, shop.shopType, specs)),
    pidlist,
    perCntIdList: charges.filter(({ kind }) => kind === 0).map(({ product }) => product.id),
  })
}
