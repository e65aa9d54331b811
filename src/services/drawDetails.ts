import { dataOf, restCall, sent } from '@/core/answer'
import type { RawRow } from './rows'

/** How the draw of a group buy's period went. */
export const getGWDetailList = restCall('getGWDetailList', {
  path: 'app/spell/period-detail',
  label: '获取抽奖详情列表',
  answer: dataOf<RawRow | null>(),
})
export const updateGWMulitSpellGrade = restCall('updateGWMulitSpellGrade', {
  path: 'app/spellGrade/update',
  label: '修改多等级抽奖信息',
  record: sent<object>(),
  answer: dataOf<unknown>(),
})
