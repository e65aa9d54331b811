/*
 * Lets tests order through the same functions as the client's product page, and end a period on
 * demand. orderFor leads an offer from the state through the row reader, the specs, the choice and
 * the shop to a completed order, while draw changes the state itself.
 */
import type { SMOrderInfo } from '@/core/store'
import { shopOf } from '@/pages/groupbuy/spxiangq/branchShop'
import { useChoice } from '@/pages/groupbuy/spxiangq/choice'
import { completed, orderOf } from '@/pages/groupbuy/spxiangq/order'
import type { GWProductInfo, ProductPage } from '@/pages/groupbuy/spxiangq/page'
import { firstChoice, readSpecs, withLabelsChecked } from '@/pages/groupbuy/spxiangq/specs'
import { dowithCommonGetGWProductList } from '@/services/groupbuy/gwProductRow'
import type { RawRow } from '@/services/rows'
import { companyOf } from '@/services/shops/shop'
import { isWithoutDraw } from '@/services/terms'
import type { UserRow } from '../data/users'
import { offers, periodAt } from '../groupbuy/offers'
import { drawDue } from '../groupbuy/periods'
import { specsOf } from '../groupbuy/product'
import type { State } from '../state'

/** Orders as the product page does, with its first choice. What is changed is signed. */
export function orderFor(gid: number, buyer: UserRow, state: State, buyNum = 1, change: Partial<SMOrderInfo> = {}): SMOrderInfo {
  // The gid has to be among the current offers: `!` only quiets the compiler, and without a row
  // the lines below fail.
  const row = offers(state).find(offer => offer.gid === gid)!
  const [product] = dowithCommonGetGWProductList({ rspCode: 0, data: [row] }) as GWProductInfo[]
  const { specs, groups } = readSpecs(specsOf([row.id], state) as unknown as RawRow[], product)
  const page = { proDataInfo: product, productDetailList: specs, productLabelDetailList: withLabelsChecked(groups, []) }
  // Writes into the very object that useChoice returned, so selSpec is read below only once
  // selDIndex is set.
  const choice = Object.assign(useChoice(page as ProductPage), { selDIndex: firstChoice(specs, 0), buyNum })
  const shop = shopOf(companyOf(state.shops.find(({ id }) => id === product.companyId)!))
  const around = { sellMode: Number(isWithoutDraw(product.type)), selTAWType: product.takeOut, curTableNo: '', shopInvCode: '' }
  const order = orderOf(product, shop, { ...choice, selSpec: choice.selSpec! }, around, 0)
  // `change` is spread after the order, so its fields win, and before completed runs, so that
  // completed works on the changed values.
  return completed({ ...order, ...change }, { userId: buyer.id, mobile: buyer.mobile, shareuserId: 0, openid: '' })
}

/** Ends a period before it is full. */
export function draw({ sid }: { sid: number }, state: State) {
  // The end has to be moved into the past first; set after drawDue, it would come too late for
  // this call.
  periodAt(sid, state).endDate = '2024-05-01 12:00:00'
  drawDue(state)
}
