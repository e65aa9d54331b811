import { clsCall, dataOf } from '@/core/answer'

/** A user's part in an activity lottery. */
export interface LotteryRecordRow {
  id: number
  /** 1 for who has won. */
  win: number
  grade: number
  rank: number
}

export const getPersonLotteryActiveList = clsCall('getPersonLotteryActiveList', {
  cls: 'main_spellActivityRecord',
  action: 'getSpellActivityRecordList',
  label: '获取个人抽奖记录',
  paging: 'pageSize',
  answer: dataOf<{ dataList?: Partial<LotteryRecordRow>[] } | null>(),
})
export const savePersonLotteryActiveRecord = clsCall('savePersonLotteryActiveRecord', {
  cls: 'main_spellActivityRecord',
  action: 'updateSpellActivityRecord',
  label: '更新抽奖记录信息',
  answer: dataOf<unknown>(),
})
