/*
 * Answers questions about commanders without storing anything. A standing is put together at each
 * question from user rows, commander rows, the level table and the periods of allPeriods, so a
 * user without a commander row still gets an answer.
 */
import { beginner, commanderLevels } from './data/commanders'
import { sorted } from './lists'
import type { Operations } from './operation'
import { allPeriods, placesOf } from './periods'

export const commanderOperations: Operations = {
  'product_spell/QuerySpellRank': { answer: asked => sorted(commanderLevels, asked, 'sort', 'rank') },
  'product_spell/QuerySpellUserRank': {
    answer({ params, userId: asking }, state) {
      const user = state.users.find(({ id }) => String(id) === params.userId)
      // An unknown user gives an empty list, not a refusal.
      if (!user) return []
      // What he has spent and earned is his own business.
      const { buys, broks, wbroks, ...standing } = state.commanders.find(({ userId }) => userId === user.id) ?? beginner
      // A hrank without a level leaves held undefined, and isnext, maxNum and headPercentage fall
      // to 0.
      const held = commanderLevels.find(({ rank }) => rank === standing.hrank)
      const isOpen = (period: { mbId: number; pstatus: number }) => period.mbId === user.id && period.pstatus === 0
      return [
        {
          ...standing,
          ...(user.id === asking && { buys, broks, wbroks }),
          userId: user.id,
          contact: user.contact,
          headerImg: user.headerImg,
          isnext: held ? 1 : 0,
          sopens: allPeriods(state).filter(isOpen).length,
          maxNum: held?.maxNum ?? 0,
          headPercentage: held?.headPercentage ?? 0,
        },
      ]
    },
  },
  'product_custservice/QuerySpellMbOrder': {
    owner: 'userId',
    answer({ userId: buyer }, state) {
      const joined = allPeriods(state).filter(({ sid }) => placesOf(sid, state).some(({ userId }) => userId === buyer))
      // Going through the users and not through the periods lists a commander once, however many
      // of his periods the buyer has joined.
      return state.users
        .filter(({ id }) => joined.some(({ mbfg, mbId }) => mbfg === 1 && mbId === id))
        .map(({ id, contact, headerImg }) => ({
          mbId: id,
          userId: id,
          mb_contact: contact,
          mb_headerImg: headerImg,
          hrank: state.commanders.find(({ userId }) => userId === id)?.hrank ?? 0,
        }))
    },
  },
}
