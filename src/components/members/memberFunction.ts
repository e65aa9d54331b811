import { ask, toastFailure } from '@/core/ask'
import { toast } from '@/core/toast'
import * as AppCommon from '@/services/AppCommon'

/**
 * The message when the platform has not opened the member function for a shop, or has closed it: for its merchant, for a customer, at the
 * till.
 */
const words = {
  merchant: ['会员功能未开启', '会员功能已过期', ',请联系禾木集平台开通'],
  customer: ['该门店会员功能未开启', '该门店会员功能暂停', ',请咨询门店工作人员！'],
  till: ['该门店会员功能未开启', '该门店会员功能暂停', ',请联系禾木集平台开通'],
}

/** Whether the shop can serve its members now. If not, the listener is told why. It is asked anew before each step that needs it. */
export async function getShopMbrStat(companyId: number, listener: keyof typeof words): Promise<boolean> {
  const { data: status, failure } = await ask(AppCommon.getMbrShopStat, { companyId })
  if (failure) {
    toastFailure(failure, '获取店铺会员功能状态信息失败！')
    return false
  }
  const [closed, expired, ending] = words[listener]
  if (status !== 1) toast((status === 2 ? expired : closed) + ending)
  return status === 1
}
