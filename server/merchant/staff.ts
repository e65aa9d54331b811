/*
 * Lists and changes the staff of a shop and the ranks that they hold. Both ranksOf and staffOf
 * narrow the shared tables to the shop at the counter, and most searches run within their results,
 * so a person of another shop is simply not found. What is sent passes checkStaff or checkRank
 * before it is written, except when somebody is dismissed.
 */
import { platformId } from '../data/shops'
import { nextId } from '../lists'
import { type Asked, onlyAtCounter, type Operations, refuse, shopAtCounter } from '../operation'
import type { RankRow, StaffRow } from '../rows/staff'
import type { State } from '../state'

/** Ranks that a shop can give: the platform's and its own. */
function ranksOf(asked: Asked, { ranks }: State) {
  const shops = [platformId, shopAtCounter(asked)]
  // toSorted makes a new array, so the order of the stored ranks stays.
  return ranks.filter(({ companyId }) => shops.includes(companyId)).toSorted((a, b) => a.sort - b.sort)
}
/**
 * Whoever is marked invalid is gone from here, and so can't be read or changed by the operations
 * below.
 */
function staffOf(asked: Asked, { staff }: State) {
  const shop = shopAtCounter(asked)
  return staff.filter(({ companyId, invalid }) => companyId === shop && !invalid)
}

/**
 * The rank must be one that this shop can give, and its id must have the same type: a number sent
 * as text finds none.
 */
function checkStaff({ staffName, staffPhone, staffRankId }: StaffRow, asked: Asked, state: State) {
  if (!staffName?.trim()) refuse('请填写员工姓名')
  if (!/^1[3-9]\d{9}$/.test(staffPhone)) refuse('手机号不正确！')
  if (!ranksOf(asked, state).some(rank => rank.id === staffRankId)) refuse('职级不存在')
}
const checkRank = ({ rankName, sort }: RankRow) => {
  if (!rankName?.trim()) refuse('请填写职级')
  // A number sent as text is refused too. ranksOf subtracts these values to sort by them.
  if (!Number.isInteger(sort)) refuse('序号不正确')
}

export const staffOperations: Operations = {
  'GET shopStaff/queryList': {
    shop: 'companyId',
    answer(asked, state) {
      const { keyword = '' } = asked.params
      // The comma keeps name and phone apart, so a keyword can't match across the two. An empty
      // one finds everybody.
      const found = staffOf(asked, state).filter(({ staffName, staffPhone }) => `${staffName},${staffPhone}`.includes(keyword.trim()))
      // Who wants to know more of somebody asks for him.
      const listed = (rank: number) =>
        found.filter(({ staffRankId }) => staffRankId === rank).map(({ id, staffName }) => ({ id, staffName }))
      // Ranks without anybody found stay in the answer with an empty list.
      return ranksOf(asked, state).map(({ id, rankName }) => ({ id, rankName, list: listed(id) }))
    },
  },
  'GET shopStaff/queryById': {
    role: 'personal',
    answer(asked, state) {
      const { invalid: _, ...person } = staffOf(asked, state).find(({ id }) => String(id) === asked.params.id) ?? refuse('员工不存在')
      return person
    },
  },
  'POST shopStaff/insert': {
    shop: 'companyId',
    answer(asked, state) {
      const person = asked.body as StaffRow
      checkStaff(person, asked, state)
      // The id and invalid stand after the spread, so values sent for them don't count.
      state.staff.push({ ...person, id: nextId(state.staff), invalid: 0 })
    },
  },
  // To dismiss somebody takes no more than his id.
  'POST shopStaff/update': {
    role: 'personal',
    answer(asked, state) {
      // The companyId is taken out, so a change can't move a person to another shop.
      const { companyId: _, ...change } = asked.body as StaffRow
      const person = staffOf(asked, state).find(({ id }) => id === change.id) ?? refuse('员工不存在')
      // The check runs on a merged copy, so the stored row stays untouched if it refuses. A new
      // phone alone is checked with the stored name and rank, while { id, invalid: 1 } passes
      // unchecked.
      const changed = { ...person, ...change }
      if (!changed.invalid) checkStaff(changed, asked, state)
      Object.assign(person, changed)
    },
  },

  'GET shopRank/queryList': { shop: 'companyId', answer: ranksOf },
  'GET shopRank/queryById': {
    role: 'personal',
    // An unknown rank gives undefined here and no refusal, unlike an unknown person.
    answer: (asked, state) => ranksOf(asked, state).find(({ id }) => String(id) === asked.params.id),
  },
  'POST shopRank/insert': {
    shop: 'companyId',
    answer({ body }, { ranks }) {
      const { companyId, rankName, sort } = body as RankRow
      checkRank(body as RankRow)
      ranks.push({ id: nextId(ranks), companyId, rankName, sort })
    },
  },
  'POST shopRank/update': {
    shop: 'companyId',
    answer(asked, { ranks }) {
      const { id, rankName, sort } = asked.body as RankRow
      checkRank(asked.body as RankRow)
      // This search covers the ranks of all shops, so the owner has to be checked before anything
      // is written.
      const rank = ranks.find(rank => rank.id === id) ?? refuse('职级不存在')
      onlyAtCounter(rank.companyId, asked)
      Object.assign(rank, { rankName, sort })
    },
  },
}
