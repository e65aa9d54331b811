import { clsCall, restCall, sent } from '@/core/answer'
import { replaceStrMiddleChar } from '@/core/text'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, headPicture, type ListBody, listOf, money, type RawRow } from '../rows'

// ---- Who takes part in group buys, and what it brings ----

/** The ends of a name or a phone number, so that its owner knows it and nobody else. */
export function maskedName(name: string): string {
  if (name.length < 3) return `*${name.slice(1)}`
  return name.length < 11 ? replaceStrMiddleChar(name, 1, 1, '*') : replaceStrMiddleChar(name, 3, 4, '*')
}

/** `seq` is the rank, `cnt` how often, and `total` what for, in yuan. */
export type SpellUserSeqRow = ReturnType<typeof spellUserOf>
const spellUserOf = (row: RawRow) => ({
  ...fields(row, ['userId', 'seq', 'cnt'], getDBColInt),
  total: money(row.total),
  contact: getDBColStr(row.contact) || maskedName(getDBColStr(row.mobile)),
  headerImg: headPicture(row.headerImg),
})

/** A user's own figures: of red envelopes (`no`), of goods (`win`) and of all draws. */
export type SpellUserSeqSummary = ReturnType<typeof summaryOf>
const summaryOf = (row: RawRow) => ({
  ...fields(row, ['nocnt', 'noseq', 'wincnt', 'winseq', 'cnt', 'seq'], getDBColInt),
  ...fields(row, ['nototal', 'wintotal'], money),
  contact: getDBColStr(row.contact),
  headerImg: headPicture(row.headerImg),
})

/** `flag` 1 ranks by red envelopes, 2 by goods, 3 by draws; with `sort` "asc" the last come first. */
export const getGWSpellPersonSortList = clsCall('getGWSpellPersonSortList', {
  cls: 'product_shopapply',
  action: 'QuerySpellUserSeq',
  label: '获取拼客王排名记录',
  paging: 'pSize',
  answer({ list, user }: { list?: unknown; user?: unknown }) {
    const [own] = listOf([user].flat())
    return { rows: listOf(list).map(spellUserOf), user: own && Object.keys(own).length ? summaryOf(own) : undefined }
  },
})

// ---- Who spends most in a month, a quarter or a year, at one shop (`companyId`) or at all ----

export interface RankedPeriod {
  year: number
  month?: number
  quarter?: number
}
type Ranking = RankedPeriod & { companyId?: number }

/** `rankPosition` is 0 for a user who has spent nothing. */
export type ConsumptionRankRow = ReturnType<typeof consumerOf>
const consumerOf = (row: RawRow) => ({
  ...fields(row, ['rankPosition', 'userId', 'count'], getDBColInt),
  ...fields(row, ['totalRedmoneysm', 'totalAmount'], money),
  contact: getDBColStr(row.contact),
  headerImg: headPicture(row.headerImg),
})

export const getRankList = restCall('getRankList', {
  path: 'ranking/list',
  label: '获取排行榜列表',
  record: sent<Ranking>(),
  paging: 'pageSize',
  answer: (body: ListBody) => listOf(body.data).map(consumerOf),
})
export const getUserRankList = restCall('getUserRankList', {
  path: 'ranking/userRanking',
  label: '获取用户排行榜',
  record: sent<Ranking & { userId: number }>(),
  answer: ({ data }: { data: RawRow | null }) => (data ? consumerOf(data) : null),
})

const honours = [
  'monthlyChampionCount',
  'monthlyRunnerUpCount',
  'monthlySecondRunnerUpCount',
  'quarterlyChampionCount',
  'quarterlyRunnerUpCount',
  'quarterlySecondRunnerUpCount',
  'yearlyChampionCount',
  'yearlyRunnerUpCount',
  'yearlySecondRunnerUpCount',
] as const
/** How often a user was among the first three. */
export type RankHonorInfo = Record<(typeof honours)[number], number>
export const getUserRankDetail = restCall('getUserRankDetail', {
  path: 'ranking/honorInfo',
  label: '获取用户排行榜详情',
  record: sent<{ userId: number; year: number; companyId?: number }>(),
  answer: ({ data }: { data: RawRow | null }): RankHonorInfo | null => (data ? fields(data, honours, getDBColInt) : null),
})
