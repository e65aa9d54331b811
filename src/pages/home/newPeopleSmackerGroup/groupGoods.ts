import { getGWRuleText } from '@/components/products/gwTypes'
import type { GroupGoods } from '@/services/shops/offlineProductApi'

/** A group buy with what is said of its open period. */
export const shownGoods = <Goods extends Omit<GroupGoods, 'photos'>>(goods: Goods) => ({
  ...goods,
  groupTip: getGWRuleText(goods),
  groupStatus: goods.totalNum > goods.cnt ? `还差${goods.totalNum - goods.cnt}人` : '已拼满',
  percentage: goods.totalNum > 0 ? Math.round((goods.cnt / goods.totalNum) * 100) : 0,
  // Without the seconds.
  endDateText: goods.endDate && `截至:${goods.endDate.slice(0, -3)}`,
})
