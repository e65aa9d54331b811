import { clsCall, dataOf } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { listOf, type RawRow } from './rows'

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

// ---- Lottery codes: the server gets their MD5 ----

/** A code and what it is for, as the pages of the lotteries hand it on in their addresses. Its texts are URI-encoded. */
export interface LotteryCodeEntry {
  scanType: number
  qrCode: string
  /** 0 scanned, 1 typed. */
  qrCodeType: 0 | 1
  /** The type of products, or the meeting, whose lottery it is. */
  curProductTypeID: number
  curProductTypeName: string
  /** 0 for the lottery of a type of products, 1 for that of a meeting. */
  lt: 0 | 1
}

/** A lottery that a code opens, with the group buys in it. */
export type LotteryCodeCheckRow = ReturnType<typeof checkedOf>
const checkedOf = (row: RawRow) => ({
  /** Of the meeting. */
  id: getDBColInt(row.id),
  title: getDBColStr(row.title),
  /** Ids joined by commas. */
  spellids: getDBColStr(row.spellids),
  /** 1: who gets a shared link needs no code. */
  inputPassword: getDBColInt(row.inputPassword),
  /** 0: nothing is sent, so no address is needed. */
  is_addr: row.is_addr == null ? 1 : getDBColInt(row.is_addr),
})
const lotteriesOf = ({ data }: { data: { spellids?: unknown } | null }) => listOf(data?.spellids).map(checkedOf)

export const getLotteryCodeActiveList = clsCall('getLotteryCodeActiveList', {
  cls: 'main_productTypeActivity',
  action: 'checkProductTypeActivity',
  label: '获取抽奖码记录',
  between: ['lotteryCode_md5', 'typeId'],
  paging: 'pageSize',
  answer: lotteriesOf,
})
export const getMeetLotteryCodeActiveList = clsCall('getMeetLotteryCodeActiveList', {
  cls: 'main_conferenceActivity',
  action: 'checkConferenceActivity',
  label: '获取会议抽奖码记录',
  between: ['lotteryCode_md5'],
  paging: 'pageSize',
  answer: lotteriesOf,
})
