import { clsCall, wholeBody } from '@/core/answer'
import { getDBColInt, getDBColStr, isNull } from '@/core/values'
import { dowithCommonGetGWOrderList } from './gwOrderRow'
import { type ListBody, rowsOf } from '../rows'
import { isInstant, OrderStatus } from '../terms'

/** What a user (`userId`) has ordered in one period (`pid`, `periods`, `sid`) of a product, and not cancelled. */
export const getPeriodOrderList = clsCall('getPeriodOrderList', {
  cls: 'product_goodtype',
  action: 'QuerySpellOrder',
  label: '获取拼团订单列表',
  answer: (body: ListBody) =>
    rowsOf(body)
      .filter(({ ostatus }) => getDBColInt(ostatus) !== OrderStatus.cancelled)
      .map(({ payNo, pstatus, ostatus }) => ({
        payNo: getDBColStr(payNo),
        pstatus: getDBColInt(pstatus),
        isPaid: isNull(ostatus) || getDBColInt(ostatus) !== OrderStatus.unpaid,
      })),
})

/** The orders with which a user (`userId`) takes part in draws. `status` names states of their periods. */
export type DrawOrder = ReturnType<typeof drawOrdersOf>[number]
const drawOrdersOf = (body: ListBody) =>
  dowithCommonGetGWOrderList(body).map(order => {
    const { orderId, type, sid, oid, sn } = order
    return { ...order, key: isInstant(type) ? orderId : [orderId, sid, oid, sn].join() }
  })
/** What is drawn at once comes once for each piece that was bought, and is listed once. */
export const eachOrderOnce = (orders: readonly DrawOrder[]) =>
  orders.filter(({ type, orderId }, at) => !isInstant(type) || orders.findIndex(other => other.orderId === orderId) === at)
export const getDrawOrderList = clsCall('getDrawOrderList', {
  cls: 'product_goodtype',
  action: 'QueryOnlyOrder',
  label: '获取拼团订单列表',
  paging: 'pSize',
  answer: drawOrdersOf,
})

/** With `checked=1` the results of a user's draws count as seen: all of them, or those named by `id`. */
export const updateGWOrder = clsCall('updateGWOrder', {
  cls: 'product_goodtype',
  action: 'UpdateSpellOrder',
  label: '更新拼团订单',
  answer: wholeBody<object>(),
})
