import { dataOf, restCall } from '@/core/answer'
import { getDBColInt } from '@/core/values'

/** The merchant's new-order notices. */

/** An empty `registrationId` stops the notices to this phone. */
export const updateUserRid = restCall('updateUserRid', {
  path: 'app/seller/order/updateUserRid',
  label: '上报推送注册',
  answer: dataOf<unknown>(),
})
export const getUnreadOrderCount = restCall('getUnreadOrderCount', {
  path: 'app/seller/order/unreadCount',
  label: '获取未读订单数',
  answer: ({ data }: { data: unknown }) => getDBColInt(data),
})
/** The order `payNo` of the shop `companyId`. */
export const markOrderAsRead = restCall('markOrderAsRead', {
  path: 'app/seller/order/markAsRead',
  label: '标记订单已读',
  answer: dataOf<unknown>(),
})
export const clearAllUnreadOrders = restCall('clearAllUnreadOrders', {
  path: 'app/seller/order/clearAllUnread',
  label: '清除未读订单',
  answer: dataOf<unknown>(),
})
