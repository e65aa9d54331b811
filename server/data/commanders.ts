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
export const beginner = { hrank: 0, buys: 0, opens: 0, sells: 0, news: 0, broks: 0, wbroks: 0 }
