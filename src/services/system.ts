import { clsCall, dataOf } from '@/core/answer'
import type { SysParam } from '@/core/sysParams'

/** One system parameter for the page that asks. */
export const getSysInfoByParam = clsCall('getSysInfoByParam', {
  cls: 'product_shopapply',
  action: 'QuerySysInfo',
  label: '获取系统设置信息',
  answer: dataOf<SysParam[]>(),
})
