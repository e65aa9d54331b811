import { clsCall, ownCall, wholeBody } from '@/core/answer'
import { ask } from '@/core/ask'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'
import { getDBColInt, getDBColStr } from '@/core/values'
import { stillServes } from '../system/keptLists'
import { fields, headPicture, type ListBody, money, type RawRow, rowsOf } from '../rows'

/** What a commander has to reach for a level, and what he may do there. Amounts are yuan, percentages 5 for 5 %. */
export type CommanderLevel = ReturnType<typeof levelOf>
declare module '@/core/store/types' {
  interface KeptRecords {
    commanderLevel: CommanderLevel
  }
}

const levelOf = (row: RawRow) => ({
  name: getDBColStr(row.name),
  gWRank: getDBColInt(row.rank),
  sort: getDBColInt(row.sort),
  gwNumber: getDBColInt(row.number),

  // His own purchases, the sales of his group buys in a year, new users, and his group buys that were drawn
  gwBuyAmount: money(row.headSpellMoney),
  gwGroupSellAmount: money(row.headGroupSpellMoney),
  gwPullNewCnt: getDBColInt(row.pullNewUserNum),
  gwGroupCnt: getDBColInt(row.completedNum),

  /** How many group buys he may have open. */
  gwGroupMaxCnt: getDBColInt(row.maxNum),
  gwPullNewRBPercentage: money(row.rebatePercentage),
  gwGroupRBPercentage: money(row.headPercentage),
  gwGroupSPInputCnt: getDBColInt(row.recommendNum),
  gwRankStoreCode: getDBColStr(row.storeCode),

  /** Markup. */
  gwTGRequirement: getDBColStr(row.requirement),
  gwRankDescribe: getDBColStr(row.content),
})

/** What a user without a level has: no rights, and no targets behind him. */
export const noLevel = () => levelOf({})

/** All levels, the lowest first. */
const getGWCommanderRank = clsCall('getGWCommanderRank', {
  cls: 'product_spell',
  action: 'QuerySpellRank',
  label: '查询团长级别',
  answer(body: ListBody) {
    const levels = rowsOf(body)
      .map(levelOf)
      .sort((a, b) => a.sort - b.sort)
    store.toggleGWCommanderRankList(levels)
    return levels
  },
})

/** The levels, from the last ten minutes' answer if there is one. */
export const getCommonGWCommanderRank = ownCall('getGWCommanderRank', async (): Promise<Outcome<CommanderLevel[]>> => {
  const kept = store.sidebar.gwCommanderRankList
  const serves = kept && stillServes(kept.gwCommanderRankList, kept.getTime, 10, 2)
  return serves ? { data: kept.gwCommanderRankList } : ask(getGWCommanderRank)
})

// ---- Commanders ----

const wholes = [
  'userId',
  'hrank',
  'isnext', // 1 marks the level that he holds.
  'opens', // His group buys that were drawn, and those that wait for it.
  'sopens',
  'news',
  'maxNum',
] as const
const amounts = [
  'buys', // His own purchases, and what his group buys sold in a year.
  'sells',
  'broks', // The commission that was paid, and that is still to come.
  'wbroks',
  'headp', // His own share of the profit, if he has one, and that of the level. In percent.
  'headPercentage',
] as const

/** Where a user stands, for each level that he has come to. */
export type GWUserRankRow = ReturnType<typeof standingOf>
const standingOf = (row: RawRow) => ({
  ...fields(row, wholes, getDBColInt),
  ...fields(row, amounts, money),
  contact: getDBColStr(row.contact),
  headerImg: headPicture(row.headerImg),
})

export const getUserGWCommanderRank = clsCall('getUserGWCommanderRank', {
  cls: 'product_spell',
  action: 'QuerySpellUserRank',
  label: '查询用户团长级别',
  answer: (body: ListBody) => rowsOf(body).map(standingOf),
})

/** How many cases a commander may have open: a number of his own, which can differ from that of his level. Nothing where the server says none. */
export const caseLimitOf = (standings: readonly GWUserRankRow[]): number | undefined =>
  (standings.find(({ isnext }) => isnext === 1) ?? standings.at(0))?.maxNum

/** Gives a user the level that he has reached. */
export const applyUpperRank = clsCall('ApplyUpperRank', {
  cls: 'product_spell',
  action: 'UpdateSpellUserRank',
  label: '更新团长级别',
  signed: ['userId'],
  answer: wholeBody<object>(),
})

/** The commanders (`mbId`) in whose group buys a user has bought. */
export const getUserOrderGWCommanderList = clsCall('getUserOrderGWCommanderList', {
  cls: 'product_custservice',
  action: 'QuerySpellMbOrder',
  label: '查询用户下单团长',
  answer: (body: ListBody) =>
    rowsOf(body).map(row => ({
      ...fields(row, ['mbId', 'userId', 'hrank'], getDBColInt),
      mb_contact: getDBColStr(row.mb_contact),
      mb_headerImg: headPicture(row.mb_headerImg),
    })),
})
