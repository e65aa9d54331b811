import { broughtData, restCall, sent } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, type ListBody, listOf, type RawRow } from '../rows'

// ---- At a table ----

export interface ShopTable {
  id: number
  name: string
}
export const getShopTabNoList = restCall('getShopTabNoList', {
  path: 'company/scanCode/select/{companyId}',
  label: '获取店铺桌号列表',
  answer: (body: ListBody) => listOf(body.data).map((row): ShopTable => ({ id: getDBColInt(row.id), name: getDBColStr(row.name) })),
})

/** The tables that a user can choose from: those of the shop, or twenty when it has named none. */
export const getTableList = async (_companyId: number, tables: ShopTable[]): Promise<ShopTable[]> =>
  tables.length ? tables : Array.from({ length: 20 }, (_, at) => ({ id: at + 1, name: `${at + 1} 桌` }))

/** How much a user may buy at the special price in a day (0: any amount). `buyNum` counts against it, at a table `otherBuyNum`. */
export const getSpecialPriceLimit = restCall('getSpecialPriceLimit', {
  path: 'app/product/queryPromotionProductBuyCount',
  label: '获取特价限购数量',
  record: sent<{ companyId: number; userId: number; tableNum: string }>(),
  success: broughtData,
  answer: ({ data }: { data: RawRow }) => fields(data, ['promotionNum', 'buyNum', 'otherBuyNum'], getDBColInt),
})
