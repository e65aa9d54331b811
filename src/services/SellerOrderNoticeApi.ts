import type { RestResponse } from '@/core/requestApi'
import { requestClient } from '@/core/requestClient'

/** The merchant's new-order notices. Each call resolves with the body; whoever asks reads its `code`. */
const notice = <Parameters extends Record<string, string | number>, Data = unknown>(action: string) => {
  return (params: Parameters) => requestClient<RestResponse<Data>>({ url: `spell/app/seller/order/${action}`, method: 'GET', params })
}

/** An empty registration id stops the notices to this phone. */
export const updateUserRid = /* @__PURE__ */ notice<{ registrationId: string; userId: number | string }>('updateUserRid')
export const getUnreadOrderCount = /* @__PURE__ */ notice<{ companyId: number }, number>('unreadCount')
export const markOrderAsRead = /* @__PURE__ */ notice<{ companyId: number; payNo: string }>('markAsRead')
export const clearAllUnreadOrders = /* @__PURE__ */ notice<{ companyId: number }>('clearAllUnread')
