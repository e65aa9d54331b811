import { pagingText } from '@/core/answer'
import { clsQuery, type Extra, wireExtra } from '@/core/query'
import { getCommonRestAPI, type OldApiResponse, postCommonClsAPI, type RestResponse } from '@/core/requestApi'
import { requestClient } from '@/core/requestClient'
import type { CompanyRecord } from './shop'

/** Gives the pending answer where `getCompanyList` tells its page. */
export const getNewCompanyList = (parameters: Extra, size: number, index: number) =>
  postCommonClsAPI<OldApiResponse<Partial<CompanyRecord>[] | null>>(
    '获取公司列表',
    'm',
    clsQuery('product_shopapply', 'QueryCompany'),
    wireExtra(parameters) + pagingText('pSize', size, index),
  )

/** Gives the pending answer where `createORCodeImg` tells its page. */
export const createNewORCodeImg = (userId: number, parameters: Extra) =>
  postCommonClsAPI<OldApiResponse<{ imageAddress: string } | null>>(
    '生成二维码',
    'w',
    clsQuery('main_WXQRCode', 'getEWMPicture', [], [], [['userId', userId]]),
    parameters,
  )

// ---- At a table ----

export interface ShopTable {
  id: number
  name: string
}
export const getShopTabNoList = (companyId: number) =>
  getCommonRestAPI<RestResponse<ShopTable[] | null>>('获取店铺桌号列表', `company/scanCode/select/${companyId}`)

/** The tables that a user can choose from: those of the shop, or twenty when it has named none. */
export const getTableList = async (_companyId: number, tables: ShopTable[]): Promise<ShopTable[]> =>
  tables.length ? tables : Array.from({ length: 20 }, (_, at) => ({ id: at + 1, name: `${at + 1} 桌` }))

/** How much a user may buy at the special price in a day (0: any amount). `buyNum` counts against it, at a table `otherBuyNum`. */
export const getSpecialPriceLimit = (buyer: { companyId: number; userId: number; tableNum: string }) =>
  requestClient<RestResponse<{ promotionNum: number; buyNum: number; otherBuyNum: number } | null>>({
    url: 'spell/app/product/queryPromotionProductBuyCount',
    method: 'POST',
    data: buyer,
  })
