/*
 * Builds sample ranks and staff rows. A job holds only a user, a shop and a rank; name, phone,
 * picture and sex are copied from the user's row.
 */
import type { RankRow, StaffRow } from '../rows/staff'
import { platformId } from './shops'
import type { UserRow } from './users'

export const sampleRanks = (): RankRow[] => [
  { id: 1, companyId: platformId, rankName: '管理员', sort: 1 },
  { id: 2, companyId: platformId, rankName: '小组长', sort: 2 },
  { id: 3, companyId: platformId, rankName: '普通用户', sort: 3 },
  { id: 4, companyId: 101, rankName: '传菜员', sort: 4 },
]

/** Some customers work at a shop as well. */
const jobs: [userId: number, companyId: number, rank: number][] = [
  [1033370, 101, 2],
  [1031502, 101, 3],
  [1036540, 101, 4],
  [1036903, 102, 1],
]
export const sampleStaff = (users: UserRow[]): StaffRow[] =>
  jobs.map(([userId, companyId, staffRankId], at) => {
    // Each user id in jobs must be among the users passed in: for a missing one find gives
    // undefined, and taking it apart throws.
    const { contact, mobile, headerImg, sex } = users.find(({ id }) => id === userId)!
    const person = { staffName: contact, staffPhone: mobile, staffIcon: headerImg, staffSex: Number(sex === '女'), staffCard: '' }
    return { id: 1 + at, companyId, staffRankId, ...person, invalid: 0 }
  })
