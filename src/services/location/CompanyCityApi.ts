import { broughtData, clsCall, dataOf, ownCall, restCall } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Value } from '@/core/query'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import { type ListBody, listOf, type RawRow } from '../rows'
import { companyOf } from '../shops/shop'
import { shopGoodsOf } from '../shops/shopGoods'

const queryShops = restCall('getShopListAPI', {
  path: 'companyMsg/queryCompany',
  label: '获取公司列表',
  success: broughtData,
  answer: (body: ListBody) => listOf(body.data).map(row => ({ ...companyOf(row), goods: listOf(row.goods).map(shopGoodsOf) })),
})
/** Shops that are open or about to open again, unless the caller wants others. With them come some of their goods. */
export const getShopListAPI = ownCall('getShopListAPI', (wanted: Readonly<Record<string, Value | undefined>>) =>
  ask(queryShops, { attentionUserId: store.sidebar.curUserId, pid: -7, state: 1, sOrder: 'desc', business: '0,1,3', ...wanted }),
)

/** What the shops of a `city` offer, and how many there are of each kind. */
export const getShopTypesOfCity = restCall('getShopTypesOfCity', {
  path: 'companyMsgType/list/byCompany',
  label: '获取行业分类列表',
  answer: (body: ListBody) =>
    listOf(body.data).map(row => ({ id: getDBColInt(row.id), name: getDBColStr(row.name), count: getDBColInt(row.numner) })),
})

/** The server keeps the city that a user (`userId`) chose last. */
export const setUserCity = clsCall('setUserCity', {
  cls: 'stone_CompanyMsgRedis',
  action: 'setCity',
  label: '保存城市',
  answer: dataOf<unknown>(),
})
export const queryUserCity = clsCall('queryUserCity', {
  cls: 'stone_CompanyMsgRedis',
  action: 'queryCity',
  label: '获取城市',
  answer: ({ data }: { data: { data?: RawRow | null } | null }) => getDBColStr(data?.data?.city),
})
