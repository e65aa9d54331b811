import { pendingGet, pendingPost } from './rest'

/** How the draw of a group buy's period went. */
export const getGWDetailList = pendingGet<Record<string, unknown>>('获取抽奖详情列表', 'app/spell/period-detail')
export const updateGWMulitSpellGrade = pendingPost<object>('修改多等级抽奖信息', 'app/spellGrade/update')
