import { dataOf, restCall, sent } from '@/core/answer'
import { getDBColInt, getDBColStr } from '@/core/values'
import { fields, type ListBody, listOf, type RawRow } from '../rows'

/** Who works at a shop. */
export type ShopStaff = ReturnType<typeof staffOf>
const staffOf = (row: RawRow) => ({
  ...fields(row, ['id', 'companyId', 'staffRankId', 'staffSex' /* 1: a woman. */], getDBColInt),
  ...fields(row, ['staffName', 'staffPhone', 'staffIcon', 'staffCard'], getDBColStr),
})
const namedOf = (row: RawRow) => ({ id: getDBColInt(row.id), staffName: getDBColStr(row.staffName) })
/** The staff by its ranks, as far as anybody has them. It tells the names alone. */
export const getStaffList = restCall('getStaffList', {
  path: 'shopStaff/queryList',
  label: '获取员工列表',
  answer: (body: ListBody) =>
    listOf(body.data)
      .map(rank => ({ id: getDBColInt(rank.id), rankName: getDBColStr(rank.rankName), list: listOf(rank.list).map(namedOf) }))
      .filter(({ list }) => list.length),
})
export const getStaffById = restCall('getStaffById', {
  path: 'shopStaff/queryById',
  label: '获取员工信息',
  answer: ({ data }: { data: RawRow | null }) => data && staffOf(data),
})
export const createStaff = restCall('createStaff', {
  path: 'shopStaff/insert',
  label: '新增员工',
  record: sent<ShopStaff>(),
  answer: dataOf<unknown>(),
})
/** With `invalid` 1 somebody is taken off the list. */
export const updateStaff = restCall('updateStaff', {
  path: 'shopStaff/update',
  label: '修改员工',
  record: sent<ShopStaff | { id: number; invalid: 1 }>(),
  answer: dataOf<unknown>(),
})

export type ShopRank = ReturnType<typeof rankOf>
const rankOf = (row: RawRow) => ({ ...fields(row, ['id', 'companyId', 'sort'], getDBColInt), rankName: getDBColStr(row.rankName) })
export const getStaffRankList = restCall('getStaffRankList', {
  path: 'shopRank/queryList',
  label: '获取职级列表',
  answer: (body: ListBody) => listOf(body.data).map(rankOf),
})
export const getStaffRankById = restCall('getStaffRankById', {
  path: 'shopRank/queryById',
  label: '获取职级信息',
  answer: ({ data }: { data: RawRow | null }) => data && rankOf(data),
})
export const createStaffRank = restCall('createStaffRank', {
  path: 'shopRank/insert',
  label: '新增职级',
  record: sent<Omit<ShopRank, 'id'>>(),
  answer: dataOf<unknown>(),
})
export const updateStaffRank = restCall('updateStaffRank', {
  path: 'shopRank/update',
  label: '修改职级',
  record: sent<ShopRank>(),
  answer: dataOf<unknown>(),
})
