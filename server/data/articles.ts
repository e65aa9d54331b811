/*
 * Holds the sample texts of the platform and of shop 101 and turns them into rows. The tables give
 * only what differs; the functions behind them add ids, pictures and dates counted back from now,
 * so the samples look recent whenever they are made. The order in a table therefore matters, since
 * id and date follow from an entry's place.
 */
import { samplePicture } from '../system/pictures'
import { day, timeText } from '../time'

/**
 * Text that starts with an angle bracket is taken as finished markup and stays as it is; any other
 * text becomes a paragraph of its own. The parts are joined without a gap.
 */
const html = (...paragraphs: string[]) => paragraphs.map(text => (text.startsWith('<') ? text : `<p>${text}</p>`)).join('')

/**
 * An entry gives only what it needs: sampleArticles sets a missing online to 0, and a missing
 * content or picture to an empty text.
 */
interface Sample {
  /** 0 news, 1 activities, 2 the platform itself, 3 what it does for shops, 4 what customers tell. */
  type: number
  /** Of activities: 0 online, 1 in the neighbourhood. */
  online?: number
  title: string
  description: string
  /**
   * The order counts, as the words go to samplePicture one by one as separate arguments.
   */
  picture?: string[]
  content?: string
}
/**
 * A new entry belongs on top. Ids count down to 1 at the end, so the 11 entries here have 11 to 1
 * and keep them when a twelfth comes first; added at the end, it would raise the id of each.
 */
const published: Sample[] = [
  {
    type: 0,
    title: '节假日照常提现，微信零钱即时到账',
    description: '冬至到元旦，提现不休息。',
    picture: ['butter', 'red-envelope', 'coin', 'party-popper'],
    content: html(
      '冬至到元旦期间，钱包提现照常办理，微信零钱和支付宝余额即时到账。',
      '<h3>有问题怎么办</h3>',
      '请在“我的—投诉与建议”里告诉我们。',
    ),
  },
  {
    type: 0,
    title: '外卖订单现在可以看到骑手到哪儿了',
    description: '骑手接单后，在订单详情里点配送状态，地图上就是骑手的位置。',
    picture: ['sky', 'motor-scooter', 'pot-of-food'],
  },
  {
    type: 1,
    online: 1,
    title: '周末火锅节：巷口老火锅满8人就开奖',
    description: '周五到周日，人人有红包。',
    picture: ['rose', 'pot-of-food', 'leafy-green', 'cut-of-meat'],
    content: html(
      '本周五到周日，在巷口老火锅买鲜切牛肉双人火锅套餐，满8人就开奖。',
      '<h3>怎么参加</h3>',
      '<ol><li>在门店页选好套餐，付款后自动参加抽奖。</li><li>满员后系统自动开奖，结果在订单里。</li><li>到店出示核销码。</li></ol>',
    ),
  },
  {
    type: 1,
    online: 1,
    title: '下午三点，去半山喝一杯',
    description: '现煮奶茶，付款就开奖。',
    picture: ['mint', 'bubble-tea', 'lemon', 'mango'],
  },
  {
    type: 1,
    online: 1,
    title: '跟着师傅包一次冬至饺子',
    description: '在阿婆手工水饺馆，材料由店里准备。报名请打门店电话。',
    picture: ['butter', 'dumpling', 'leafy-green', 'garlic'],
  },
  {
    type: 1,
    online: 0,
    title: '产地直发：高山苹果开团了',
    description: '两个人就开奖，没抽中退购物费。',
    picture: ['mint', 'red-apple', 'green-apple', 'basket'],
    content: html('今年第一批高山苹果，五斤装，从产地直接寄到家。两个人就开奖，没抽中的退购物费，还有2元红包。'),
  },
  {
    type: 1,
    online: 0,
    title: '年货先到先抽，红包自动到账',
    description: '坚果、大米和点心都在山里来货商城。',
    picture: ['rose', 'red-envelope', 'peanuts', 'chestnut'],
  },
  {
    type: 2,
    title: '关于禾木集',
    description: '发现身边的好店，和朋友一起拼优惠、拼红包、拼快乐。',
    content: html(
      '禾木集帮您发现身边的好店：附近的门店近的在前，和朋友一起买更便宜，满员就开奖。',
      '<h3>对顾客</h3>',
      '到店、外卖和快递都能买。没抽中的退费，还有红包。',
      '<h3>对商家</h3>',
      '门店提供菜品图片和价格，在商家后台设置抽奖，海报和收款由平台准备。',
    ),
  },
  {
    type: 3,
    title: '一家奶茶铺怎样让下午不再空着',
    description: '半山茶铺把两点到五点的空位做成了抽奖专场：老顾客带新顾客，三周里每天多卖出四十杯。',
    picture: ['mint', 'bubble-tea', 'teacup-without-handle', 'lemon'],
  },
  {
    type: 4,
    title: '“给妈妈点的鸡汤，抽中了大奖”',
    description: '周女士在西关姨妈下单时没想到抽奖，开奖那天正好是妈妈生日。奖金当天到了钱包，她又给全家点了一桌菜。',
    picture: ['peach', 'pot-of-food', 'wrapped-gift', 'chicken'],
  },
  {
    type: 4,
    title: '同事一起拼，天天有人请下午茶',
    description: '写字楼里的六位同事轮流开团，抽中的那位请客。',
    picture: ['butter', 'shortcake', 'bubble-tea', 'party-popper'],
  },
]

/**
 * Articles lie 4 days apart, at 1, 5, 9 and up to 41 days back, and their time is cut to the
 * minute. Channels lie 3 days apart, from 2 to 26 days back, and keep the whole of timeText.
 */
const daysBefore = (now: Date, days: number) => timeText(new Date(now.getTime() - days * day))

/** What the platform has published, newest first. */
export const sampleArticles = (now: Date) =>
  published.map(({ picture, online = 0, content = '', ...article }, at) => ({
    id: published.length - at,
    online,
    content,
    photo: picture ? samplePicture('detail', ...picture) : '',
    createdate: daysBefore(now, at * 4 + 1).slice(0, 16),
    ...article,
  }))

/** What a shop has published in its channels, by `type`: 1 are its activities, every other one is a single text. */
const channels: [type: number, title: string, content: string, picture?: string[]][] = [
  [0, '巷口老火锅', html('牛油锅底每天现炒，牛肉每天两次从市场送来。', '开在巷口十一年，街坊都叫它“巷口”。')],
  [
    1,
    '周末火锅节',
    html('周五到周日，鲜切牛肉双人火锅套餐满8人就开奖。', '抽中的顾客到店出示核销码即可。'),
    ['rose', 'pot-of-food', 'cut-of-meat'],
  ],
  [1, '会员消费有积分', html('会员每消费10元得1分，可以在积分商城换本店的商品。'), ['butter', 'coin', 'party-popper']],
  [1, '生日送长寿面', html('生日当天出示会员码，送一碗长寿面。'), ['peach', 'steaming-bowl', 'birthday-cake']],
  [2, '联系客服', html('订位和团餐请打门店电话，或在门店页点“电话”。')],
  [3, '加盟优势', html('<h3>选址</h3>', '总店协助看铺，测算客流。', '<h3>供应</h3>', '锅底和牛肉由总店统一配送。')],
  [4, '引流复购工具', html('抽奖和会员储值都在商家后台设置。已有人参加的一期按原来的奖品开奖，修改从下一期起生效。')],
  [
    5,
    '投资预算分析',
    html(
      '<table><tr><th>项目</th><th>说明</th></tr><tr><td>装修</td><td>按面积和现场情况报价</td></tr><tr><td>设备</td><td>锅具、冷柜和收银</td></tr><tr><td>首批物料</td><td>约十天的用量</td></tr></table>',
    ),
  ],
  [6, '城市合伙人招募', html('负责一座城市的选址和培训，共同分享新店收益。')],
]
/**
 * Ids count up from the top here, unlike those of the articles, so a new row leaves the others'
 * ids alone only at the end.
 */
export const sampleChannels = (now: Date) =>
  channels.map(([type, title, content, picture], at) => ({
    id: at + 1,
    companyId: 101,
    type,
    title,
    content,
    photo: picture ? samplePicture('detail', ...picture) : '',
    create_date: daysBefore(now, at * 3 + 2),
  }))

/**
 * Ids run on through all three kinds in sampleHelp: the 5 answers have 1 to 5, the 7 complaints 6
 * to 12 and the 3 guides 13 to 15. A new answer shifts the ids of everything behind it.
 */
const answered = (title: string, ...answer: string[]) => ({ type: 0, title, content: html(...answer), photos: '' })
/**
 * The empty fields give each kind the same shape, so that one list can hold them.
 */
const complaint = (title: string) => ({ type: 1, title, content: '', photos: '' })
/** Its small picture lies on the card, the big one is the guide. */
const guide = (title: string, line: string, tone: string, ...things: string[]) => ({
  type: 2,
  title,
  content: '',
  photos: `${samplePicture('strip', tone, title, line, ...things)},${samplePicture('guide', title, line, tone, ...things)}`,
})

/** What helps, by its kind: 0 answers questions, 1 are the kinds of complaints, 2 the guides. */
export const sampleHelp = () =>
  [
    answered('没抽中怎么退款？', '开奖后没抽中的，购物费自动退回，不用申请。', '可以在“我的—钱包”里查看。'),
    answered('核销码在哪里？', '打开“我的订单”，点开已支付的订单，最上面就是核销码。到店时出示给店员即可。'),
    answered('提现多久到账？', '微信零钱和支付宝余额即时到账。'),
    answered('订单可以取消吗？', '还没付款的订单，可以在“我的订单”里取消。付款后需要退款的，请联系门店办理。抽奖商品不退单。'),
    answered('怎样更换手机号？', '在“我的”点头像进入“我的账号”，点“手机号”，按提示验证新号码。'),
    ...['商品质量', '商家服务', '配送问题', '退款与提现', '抽奖结果', '功能建议', '其他（请注明）'].map(complaint),
    guide('购物送抽奖怎么玩', '下单、满员、开奖，三步看懂', 'butter', 'red-envelope', 'coin', 'party-popper'),
    guide('到店怎么用核销码', '出示给店员，当场享用', 'mint', 'bubble-tea', 'lemon', 'mango'),
    guide('邀请好友得返佣', '好友第一单完成就到账', 'peach', 'shopping-bags', 'red-envelope', 'coin'),
  ].map((row, at) => ({ id: at + 1, ...row }))
