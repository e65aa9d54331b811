import { type OldApiResponse, postQuickClsAPI, type RestResponse } from '@/core/requestApi'
import { requestClient } from '@/core/requestClient'
import { store } from '@/core/store'
import type { CompanyRecord } from './shop'

/** Shops that are open or about to open again, unless the caller wants others. */
export const getShopListAPI = (params: Record<string, string | number | undefined>) =>
  requestClient<RestResponse<CompanyRecord[]>>({
    url: 'spell/companyMsg/queryCompany',
    method: 'GET',
    params: { attentionUserId: store.sidebar.curUserId, pid: -7, state: 1, sOrder: 'desc', business: '0,1,3', ...params },
  })

/** The server keeps the city that a user chose last. */
const cityCall = <Data>(action: string, params: Record<string, string> = {}) =>
  postQuickClsAPI<OldApiResponse<Data>>('web', 'stone_CompanyMsgRedis', action, { ...params, userId: store.sidebar.curUserId })

export const setUserCity = (params: { city: string }) => cityCall('setCity', params)
export const queryUserCity = () => cityCall<{ data?: { city?: string } | null } | null>('queryCity')
