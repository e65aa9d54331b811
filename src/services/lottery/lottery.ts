import { clsCall, dataOf } from '@/core/answer'
import { getDBColDate } from '@/core/dates'
import { parsed } from '@/core/storage'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr, idOf, isNull } from '@/core/values'
import { fields, fieldsLater, firstPicture, headPicture, listOf, money, type RawRow } from '../rows'

// ---- Activity lotteries: the platform draws prizes among its users, period after period ----

interface Listed {
  data: { dataList?: unknown } | null
}

/** `status` 2 is drawn, and `startDate` is when that happens. */
export type LotteryActivityRow = ReturnType<typeof activityOf>
const activityOf = (row: RawRow) => ({
  ...fields(row, ['id', 'type', 'periods', 'status'], getDBColInt),
  name: getDBColStr(row.name),
  photos: firstPicture(row.photos),
  startDate: getDBColDate(row.startDate),
})
export const getLotteryActiveList = clsCall('getLotteryActiveList', {
  cls: 'main_spellActivity',
  action: 'getSpellActivityList',
  label: '获取抽奖活动记录',
  paging: 'pageSize',
  answer: ({ data }: Listed) => listOf(data?.dataList).map(activityOf),
})

/** By a rule (`type` is a `LotteryPrize`) so many (`num`) among the ranks `rankStart` to `rankEnd` get the prize of its `grade`, 0 being the first. */
export type LotteryPrizeRow = ReturnType<typeof prizeOf>
const codeOf = (value: unknown) => (/^\s*\d/.test(String(value)) ? getDBColInt(value) : -1)
const prizeOf = (row: RawRow) => ({
  ...fields(row, ['id', 'rankStart', 'rankEnd', 'num'], getDBColInt),
  ...fields(row, ['type', 'grade'], codeOf),
  ...fields(row, ['money', 'shopNum'], money),
  productName: getDBColStr(row.productName),
  photos: firstPicture(row.photos),
})
export const getProductLotteryActiveList = clsCall('getProductLotteryActiveList', {
  cls: 'main_spellActivityProduct',
  action: 'getSpellActivityProductList',
  label: '获取抽奖奖品记录',
  paging: 'pageSize',
  answer: ({ data }: Listed) => listOf(data?.dataList).map(prizeOf),
})

/** Where a prize goes. */
export interface PrizeAddress {
  name: string
  mobile: string
  address: string
}
/** Some are plain text. */
function addressOf(value: unknown): PrizeAddress | null {
  const address = getDBColStr(value)
  const record = parsed<PrizeAddress | string | number>(address)
  if (typeof record === 'object' && record) return record
  return address ? { name: '', mobile: '', address } : null
}
/** A user's part in a period, with the kind and the grade of what he has won. */
export type LotteryRecordRow = ReturnType<typeof recordOf>
const recordOf = fieldsLater({
  id: idOf,
  activityId: getDBColInt,
  activityType: getDBColInt,
  name: getDBColStr,
  periods: getDBColInt,
  userId: getDBColInt,
  contact: getDBColStr,
  headerImg: headPicture,
  /** 1: the user has won. */
  win: getDBColInt,
  type: getDBColInt,
  grade: value => (isNull(value) ? -1 : getDBColInt(value)),
  rank: getDBColInt,
  /** An entry of his address book; -99 when he fetches the prize himself. */
  addrId: getDBColInt,
  addr: addressOf,
  readStatus: getDBColInt,
  crateDate: getDBColDate,
})
/** Where other users have their prizes sent is nobody's business, whatever the server tells. */
const discreet = (row: RawRow) => (!row.addr || getDBColInt(row.userId) === store.sidebar.curUserId ? row : { ...row, addr: '' })

export const getPersonLotteryActiveList = clsCall('getPersonLotteryActiveList', {
  cls: 'main_spellActivityRecord',
  action: 'getSpellActivityRecordList',
  label: '获取个人抽奖记录',
  paging: 'pageSize',
  answer: ({ data }: Listed) => listOf(data?.dataList).map(row => recordOf(discreet(row))),
})
export const savePersonLotteryActiveRecord = clsCall('savePersonLotteryActiveRecord', {
  cls: 'main_spellActivityRecord',
  action: 'updateSpellActivityRecord',
  label: '更新抽奖记录信息',
  answer: dataOf<unknown>(),
})

/** Somebody's place in a ranking: how often, and for how much. */
export type LotterySortRow = ReturnType<typeof rankedOf>
const rankedOf = fieldsLater({
  id: idOf,
  userId: getDBColInt,
  contact: getDBColStr,
  headerImg: headPicture,
  pcount: getDBColInt,
  rmoney: money,
})

/** The ranking by which a period was drawn. */
export const getLotteryActiveSortList = clsCall('getLotteryActiveSortList', {
  cls: 'main_spellActivitySort',
  action: 'getSpellActivitySortList',
  label: '获取抽奖活动期数排名记录',
  paging: 'pageSize',
  answer: ({ data }: Listed) => listOf(data?.dataList).map(rankedOf),
})

const runningOf = (list: unknown) => listOf(list).map(row => rankedOf({ ...row, pcount: row.wincnt ?? row.cnt }))
/** The rankings as they are now: by goods (`spList`) and by draws (`countList`). */
export const getGWSortList = clsCall('getGWSortList', {
  cls: 'main_spellActivityProduct',
  action: 'getSpellOrderList',
  label: '获取拼客王排名记录',
  paging: 'pageSize',
  answer: ({ data }: { data: { spList?: unknown; countList?: unknown } | null }) => ({
    spList: runningOf(data?.spList),
    countList: runningOf(data?.countList),
  }),
})

const meetingOf = (row: RawRow) => ({
  id: getDBColInt(row.id),
  ...fields(row, ['title', 'addr'], getDBColStr),
  photos: firstPicture(row.photos),
  ...fields(row, ['startDate', 'endDate'], getDBColDate),
})
export const getMeetLotteryList = clsCall('getMeetLotteryList', {
  cls: 'main_conferenceActivity',
  action: 'getConferenceActivityList',
  label: '获取会议抽奖记录',
  paging: 'pageSize',
  answer: ({ data }: Listed) => listOf(data?.dataList).map(meetingOf),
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
  /** 1: users who open a shared link need no code. */
  inputPassword: getDBColInt(row.inputPassword),
  /** 0: nothing is sent, so no address is needed. Where it is missing, the lottery before it counts. */
  is_addr: isNull(row.is_addr) ? undefined : codeOf(row.is_addr),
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
