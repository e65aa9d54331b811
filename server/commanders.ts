import { sorted } from './lists'
import type { Operations } from './operation'
import { allPeriods, placesOf } from './periods'

const level = (rank: number, name: string, headSpellMoney: number, completedNum: number, headPercentage: number) => ({
  id: rank,
  rank,
  sort: rank,
  number: rank,
  name,
  headSpellMoney,
  completedNum,
  headGroupSpellMoney: completedNum * 800,
  pullNewUserNum: completedNum,
  maxNum: rank * 10,
  rebatePercentage: 1 + rank,
  headPercentage,
  recommendNum: rank > 2 ? rank * 5 : 0,
  storeCode: rank > 3 ? 'own' : '',
  requirement: `<p>自己消费满${headSpellMoney}元，开奖${completedNum}个团。</p>`,
  content: `<p>可同时开${rank * 10}个团，每团返利${headPercentage}%。</p>`,
})
export const commanderLevels = [
  level(1, '团长', 100, 3, 20),
  level(2, '老团长', 1000, 20, 30),
  level(3, '金牌团长', 5000, 100, 40),
  level(4, '王牌团长', 20000, 500, 50),
]

/** Where users stand. Who is not here has never led a group buy. */
export const sampleCommanders = () => [
  { userId: 1020017, hrank: 2, buys: 1860.5, opens: 38, sells: 30420, news: 27, broks: 1312.5, wbroks: 86 },
  { userId: 1036388, hrank: 3, buys: 6210, opens: 117, sells: 98300, news: 64, broks: 5240.8, wbroks: 152.4 },
]
const beginner = { hrank: 0, buys: 0, opens: 0, sells: 0, news: 0, broks: 0, wbroks: 0 }

export const commanderOperations: Operations = {
  'product_spell/QuerySpellRank': { answer: asked => sorted(commanderLevels, asked, 'sort', 'rank') },
  'product_spell/QuerySpellUserRank': {
    answer({ params }, state) {
      const user = state.users.find(({ id }) => String(id) === params.userId)
      if (!user) return []
      const standing = state.commanders.find(({ userId }) => userId === user.id) ?? beginner
      const held = commanderLevels.find(({ rank }) => rank === standing.hrank)
      const isOpen = (period: { mbId: number; pstatus: number }) => period.mbId === user.id && period.pstatus === 0
      return [
        {
          ...standing,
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
    answer({ params }, state) {
      const joined = allPeriods(state).filter(({ sid }) => placesOf(sid, state).some(({ userId }) => String(userId) === params.userId))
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
