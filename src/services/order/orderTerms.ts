import { isPhoneApp } from '@/platform/phone'
import type { GWProductRow } from '../groupbuy/gwProductRow'
import { GWType } from '../terms'

// Orders number some kinds of group buy differently from products, and those in a commander's case once more.
const orderTypes: Record<number, number> = { 8: 10, 9: 11 }
const caseTypes: Record<number, number> = { 0: 9, 1: 9, 3: 9, 4: 8 }

export function getSpellType({ type, mbfg, mbId }: Pick<GWProductRow, 'type' | 'mbfg' | 'mbId'>): number {
  const isCase = mbfg === 1 && mbId > 0
  return orderTypes[type] ?? (isCase ? caseTypes[type] : undefined) ?? type
}

/** What an order says of the product that it is for. */
export const orderTermsOf = (product: GWProductRow) => ({
  spellType: getSpellType(product),
  spellTotalNum: product.totalNum,
  wxday: product.write_off_day,
  synid: product.combo_num > 0 ? String(product.combo_num) : '',
  mark: product.mark,
})

type Limits = Pick<GWProductRow, 'type' | 'receiveUser' | 'pay_max_num'>
/** Everybody gets one piece of it, and no more on the same bill. */
export const isOnceForEach = ({ type, receiveUser }: Limits) => type === GWType.forNewUsers || type === GWType.coins || receiveUser === 1
/** So many of it fit into one order. */
export const mostPerOrder = (product: Limits): number => (isOnceForEach(product) ? 1 : product.pay_max_num || Infinity)

/** Some things are sold in the app alone. In a browser their buyer has to get that first. */
export const lacksApp = ({ down_app_switch }: Pick<GWProductRow, 'down_app_switch'>) => down_app_switch === 1 && !isPhoneApp()
