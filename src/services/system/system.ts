import { clsCall, dataOf, restCall, wholeBody } from '@/core/answer'
import { byItself } from '@/core/requestClient'
import type { SysParam } from '@/core/sysParams'

/** One system parameter for the page that asks. */
export const getSysInfoByParam = clsCall('getSysInfoByParam', {
  cls: 'product_shopapply',
  action: 'QuerySysInfo',
  label: '获取系统设置信息',
  answer: dataOf<SysParam[]>(),
})

/** A file of the server, by its address (`path`). */
export const getFileStream = clsCall('getFileStream', {
  cls: 'stone_UplodaImg',
  action: 'downloadFile',
  label: '获取文件流',
  answer: dataOf<unknown>(),
})

export const addVisitorBWFingerInfo = restCall('addVisitorBWFingerInfo', {
  path: 'stat/add',
  label: '添加访客浏览器指纹码',
  role: byItself,
  answer: wholeBody<object>(),
})
