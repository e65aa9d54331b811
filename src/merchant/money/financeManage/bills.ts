import type { shopBillOf } from '@/services/merchant/subAccounts'
import { atTill, BillType, ShopBillType, shopRefunds, Way } from '@/services/terms'

/** What was paid with stored value: the shop has had that money before. */
const stored = BillType.paidWithStored
/** Not among all movements: the rebates for customers, and that. */
export const hidden = [stored, ShopBillType.rebate, ShopBillType.commission].join()

/** A page of the shop's bill. What isn't shown counts all the same: only a page that came empty ends it. */
export const billPage = ({ list }: ReturnType<typeof shopBillOf>) => ({
  rows: list.filter(({ type }) => type !== stored),
  given: list.length,
})

const income = [BillType.paid, BillType.paidOutside, BillType.paidWithCoins, stored].join()
const atShop = [Way.packed, Way.eatenIn].join()
const takeaway = String(Way.brought)
/** What can be looked at alone, by type, the way of the order and where it was placed. */
export const kinds: { text: string; type?: string; way?: string; odtype?: string }[] = [
  { text: '全部' },
  { text: '到店收入', type: income, way: atShop },
  { text: '到店红包', type: String(BillType.won), way: atShop },
  { text: '外卖收入', type: income, way: takeaway },
  { text: '外卖红包', type: String(BillType.won), way: takeaway },
  { text: '外卖配送费', type: String(ShopBillType.delivery), way: takeaway },
  { text: '收银机点单收入', type: income, odtype: String(atTill) },
  { text: '购物币收入', type: String(BillType.paidWithCoins) },
  { text: '购物币退款', type: String(BillType.coinsPaidBack) },
  { text: '余额提现', type: [ShopBillType.toWechat, BillType.withdrawn].join() },
  { text: '退款', type: shopRefunds.join() },
  { text: '技术服务', type: [ShopBillType.share, ShopBillType.service, ShopBillType.tax].join() },
]
