import { samplePicture } from '../system/pictures'
import { day, timeText } from '../time'

/** 0 is the first prize. Among the ranks `from` to `to` so many (`num`) get it: goods by their name, yuan or shopping coins. */
interface Tier {
  from: number
  to: number
  num: number
  prize: { productName: string } | { money: number } | { shopNum: number }
  photos: string
}
const goods = (productName: string) => ({ productName })
const tier = (from: number, to: number, num: number, prize: Tier['prize'], ...picture: string[]): Tier => ({
  from,
  to,
  num,
  prize,
  photos: samplePicture('detail', ...picture),
})

/** Lotteries of the platform, period after period. What they place their users by: 0 goods, 1 draws, 2 chance. */
export const lotterySeries = [
  {
    name: '拼客嘉年华',
    type: 0,
    photos: samplePicture('strip', 'night', '拼客嘉年华', '拼得越多，离自行车越近', 'bicycle', 'party-popper', 'coin'),
    /** Days from draw to draw, the number of the first period that is known, and when that one was drawn, in hours from now. */
    day: 7,
    first: 4,
    drawn: 123 - 3 * 168,
    tiers: [
      tier(1, 3, 1, goods('城市轻便自行车'), 'sky', 'bicycle', 'backpack'),
      tier(1, 8, 2, { money: 88 }, 'rose', 'red-envelope', 'coin'),
      tier(1, 100, 9, goods('五常大米10斤'), 'butter', 'cooked-rice', 'sheaf-of-rice'),
    ],
  },
  {
    name: '双周幸运星',
    type: 2,
    photos: samplePicture('strip', 'mint', '双周幸运星', '人人机会一样，全凭手气', 'four-leaf-clover', 'game-die', 'coin'),
    day: 14,
    first: 11,
    drawn: 76 - 336,
    tiers: [
      tier(1, 100, 1, { money: 188 }, 'rose', 'red-envelope', 'four-leaf-clover'),
      tier(1, 100, 3, { shopNum: 20 }, 'butter', 'coin', 'party-popper'),
    ],
  },
  {
    name: '天天抽一抽',
    type: 1,
    photos: samplePicture('strip', 'peach', '天天抽一抽', '参加过抽奖的，今天都有机会', 'wrapped-gift', 'coin', 'red-envelope'),
    day: 1,
    first: 127,
    drawn: -2,
    tiers: [
      tier(1, 5, 1, goods('头戴式耳机'), 'sky', 'headphone', 'musical-notes'),
      tier(1, 100, 4, { shopNum: 5 }, 'butter', 'coin', 'party-popper'),
    ],
  },
]

/** Lotteries that are held at a place, with the code that opens them. */
export const sampleMeetings = (now: Date) => {
  const on = (days: number, time: string) => `${timeText(new Date(now.getTime() + days * day)).slice(0, 10)} ${time}`
  return [
    {
      id: 5,
      title: '商户年会',
      addr: '深圳市南山区海德三道海岸城宴会厅',
      photos: samplePicture('strip', 'night', '商户年会', '到场的都有一次机会', 'clinking-glasses', 'party-popper', 'red-envelope'),
      startDate: on(0, '09:00:00'),
      endDate: on(2, '21:00:00'),
      code: 'NIANHUI',
      spellids: '3001,3009',
    },
    {
      id: 7,
      title: '新店开业',
      addr: '深圳市福田区福华三路皇庭广场一楼',
      photos: samplePicture('strip', 'mint', '新店开业', '剪彩之后开始抽奖', 'convenience-store', 'balloon', 'wrapped-gift'),
      startDate: on(0, '10:00:00'),
      endDate: on(1, '18:00:00'),
      code: 'NIANHUI',
      // What is sent needs an address, and friends of the guests get in by the link alone.
      spellids: '3013,3064',
      inputPassword: 1,
      is_addr: 1,
    },
    {
      id: 8,
      title: '社区团拼日',
      addr: '深圳市南山区科技园北区文化广场',
      photos: samplePicture('strip', 'peach', '社区团拼日', '邻居一起来，越拼越热闹', 'balloon', 'red-envelope', 'basket'),
      startDate: on(6, '14:00:00'),
      endDate: on(6, '20:00:00'),
      code: 'LINJU',
      spellids: '3010',
    },
  ]
}
