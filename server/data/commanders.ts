const level = (
  rank: number,
  name: string,
  [headSpellMoney, completedNum, headGroupSpellMoney, pullNewUserNum]: [buys: number, cases: number, sales: number, friends: number],
  headPercentage: number,
) => ({
  rank,
  sort: rank,
  number: rank,
  name,
  headSpellMoney,
  completedNum,
  headGroupSpellMoney,
  pullNewUserNum,
  maxNum: rank * 10,
  rebatePercentage: 1 + rank,
  headPercentage,
  recommendNum: rank > 2 ? rank * 5 : 0,
  storeCode: rank > 3 ? 'own' : '',
  requirement:
    rank === 1
      ? `<p>在平台购物满${headSpellMoney}元。</p>`
      : `<ul><li>在平台购物满${headSpellMoney}元</li><li>成功开奖${completedNum}个团</li><li>年开奖销售金额达${headGroupSpellMoney}元</li><li>拉新${pullNewUserNum}人</li></ul>`,
  content: `<p>可同时开${rank * 10}个团，每团返利${headPercentage}%，拉新返佣${1 + rank}%。</p>`,
})
export const commanderLevels = [
  level(1, '团长', [100, 1, 100, 1], 20),
  level(2, '老团长', [1000, 3, 150, 2], 30),
  level(3, '金牌团长', [2000, 5, 250, 4], 40),
  level(4, '王牌团长', [20000, 100, 30000, 50], 50),
]

/** The ranks of commanders. All other users have never led a group buy. */
export const sampleCommanders = () => [
  { userId: 1020017, hrank: 2 },
  { userId: 1036388, hrank: 3 },
]

/** The cases that they have led, by the day on which they were full. One of them still waits for its last buyer. */
export const sampleCases: [userId: number, product: string, daysAgo: number, missing?: number][] = [
  [1036388, '高山苹果五斤', 52],
  [1020017, '高山苹果五斤', 43],
  [1036388, '桂花糯米藕两节', 38],
  [1020017, '东北大板栗三斤', 29],
  [1036388, '高山苹果五斤', 24],
  [1020017, '桂花糯米藕两节', 20],
  [1036388, '闽南花生酥一盒', 11],
  [1020017, '闽南花生酥一盒', 6],
  [1020017, '桂花糯米藕两节', 0, 1],
]
